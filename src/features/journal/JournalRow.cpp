/*
 * Builds one journal line, fills it from an event and later adds who the opponent was. Show puts
 * up amount, text, age and icon at once, with the name and picture that follow from the id alone.
 * Introduce then asks for the opponents of several rows in one request and calls ShowOpponent
 * again with the answer.
 */
#include "features/journal/JournalRow.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Assets.h"
#include "ui/core/Harmless.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

using namespace Placement;

void JournalRow::Build(Engine::Build& b)
{
    b.Image("avatar", Left(30).Sized(120, 120));
    b.Caption("name", Left(180).Moved(0, 38).Sized(440, 60));
    b.Text("message", Left(180).Moved(0, -32).Sized(530, 90), 36);
    b.Image("event", Right(40).Moved(0, 26).Sized(90, 90));
    b.Caption("time", Right(30).Moved(0, -54).Sized(150, 40), 36)->SetColor(Theme::softInk);
}

static int64_t AmountOf(const JournalItemInfo& info)
{
    // DebitDelta must be set here. Just the first loss counts, and an event without losses shows
    // 0.
    ItemDefinitionList losses = GetLosses(*info.DebitDelta);
    return losses.empty() ? 0 : losses.front().Amount;
}

void JournalRow::Show(const JournalItemInfo& info)
{
    constexpr int32_t maxDigits = 5;
    auto amount =
        fmt::format("<color={}>{}</color>", lossColor, PriceFormat::Format(AmountOf(info), maxDigits));
    message->SetText(Format(_texts->Get(info.DescriptionKey()), amount));
    time->SetText(Format(_texts->Get("WINDOW_EVENT_TIME_AGO"), _times->GetTimeAgo(info.CreatedAt)));
    event->SetSprite(Assets::Load<Sprite>(info.IconName()));
    _opponentId = info.OpponentId;
    ShowOpponent({.UserId = _opponentId});
}

void JournalRow::ShowOpponent(const PlayerInfo& player)
{
    bool isNamed = !player.Name.empty();
    name->SetText(isNamed ? Harmless(player.Name) : PlayerInfoHelper::GetPlayerName(player.UserId));
    _sprites->Show(avatar, player.Avatar, PlayerInfoHelper::GetPlayerAvatar(player.UserId));
}

Routine JournalRow::Introduce(std::vector<Ref<JournalRow>> rows)
{
    std::set<int64_t> opponents;
    for (const Ref<JournalRow>& row : rows)
        opponents.insert(row->_opponentId);
    // 0 is the value of a row without an opponent, so there is nobody to ask for. An empty list of
    // rows also ends here, before front() is used.
    opponents.erase(0);
    if (opponents.empty())
        co_return;

    auto players =
        co_await rows.front()->_players->GetPlayerInfoListAsync({opponents.begin(), opponents.end()});
    for (const PlayerInfo& player : players) {
        for (const Ref<JournalRow>& row : rows) {
            // A row can be gone by the time the answer comes. The id is compared anew, so a row
            // that meanwhile shows another event keeps its own opponent.
            if (row && row->_opponentId == player.UserId)
                row->ShowOpponent(player);
        }
    }
}

}
