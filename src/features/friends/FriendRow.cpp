/*
 * Lays out and fills the rows in which windows list players. A table tells which parts a kind of
 * row has; Build reads it to make a sleeping template, and the Show methods later write a player
 * into a row. Since the place, the experience and the buttons exist only in some kinds, code that
 * touches them has to fit the kind or test for them first.
 */
#include "features/friends/FriendRow.h"

#include "app/helpers/PlayerInfoHelper.h"
#include "app/helpers/PriceFormat.h"
#include "features/friends/Ranking.h"
#include "game/profile/PlayerInfoManager.h"
#include "ui/core/Harmless.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

using namespace Placement;

namespace {

// Members that an entry of the table leaves out are false or null, so a short entry means fewer
// parts.
struct Look {
    FriendItemType type;
    bool hasPlace;
    bool canBeChosen;
    const char* yes; // missing for rows without buttons
    Plate plate;
    bool hasNo;
};
const Look looks[] = {
    {FriendItemType::Ranked, true},
    {FriendItemType::Friend, true, true},
    {FriendItemType::Request, false, false, "WINDOW_FRIENDS_ITEM_BTN_ADD", Theme::yesButton, true},
    {FriendItemType::Suggestion, false, false, "WINDOW_FRIENDS_ITEM_BTN_INVITE", Theme::goButton, true},
    {FriendItemType::Opponent, false, false, "WINDOW_FRIENDS_ITEM_BTN_GO", Theme::yesButton},
};

}

void FriendRow::Show(const FriendInfo& player)
{
    playerName->SetText(Harmless(player.Name));
    _sprites->Show(avatar, player.Avatar, PlayerInfoHelper::GetPlayerAvatar(player.UID));
}

// Writes the place and the experience without a test, so the row must be of a kind with
// `hasPlace`.
void FriendRow::Show(const RankedPlayer& ranked)
{
    constexpr int32_t maxDigits = 10;
    constexpr const char* medals[] = {"🥇", "🥈", "🥉"};
    Show(ranked.Player);
    bool hasMedal = ranked.Place >= 1 && ranked.Place <= std::ssize(medals);
    // Place 2 gives medals[1], the silver one, place 4 gives "4", and 0, which stands for no
    // place, gives an empty text.
    place->SetText(hasMedal ? medals[ranked.Place - 1] : ranked.Place ? std::to_string(ranked.Place) : "");
    experience->SetText("👑 " + PriceFormat::Format(ranked.Player.Experience, maxDigits));
    // The colours are set but not put back here, so a row that has shown the player himself keeps
    // them.
    if (ranked.Player.UID == _players->GetMyPlayerInfo().UserId) {
        Object()->Get<Image>()->SetColor(Theme::azure);
        for (const Ref<Text>& words : {place, playerName, experience})
            words->SetColor(Colors::white);
    }
}

void FriendRow::Lock()
{
    for (const Ref<Button>& button : {no, yes}) {
        if (button)
            button->SetInteractable(false);
    }
}

void FriendRow::SetSelected(bool isSelected)
{
    Object()->Get<Image>()->SetBorder(isSelected ? 8 : 0, Theme::azure);
}

void FriendRow::Build(Engine::Build& b, std::string name, FriendItemType type)
{
    // The result is used without a test, so a new kind of row needs an entry in the table.
    const Look& look = *std::ranges::find(looks, type, &Look::type);
    float left = look.hasPlace ? 130 : 28;
    // Keeps the name clear of what stands at the right: "no" ends 264 + 110 = 374 from the edge,
    // hence 390, and "yes" alone ends at 18 + 226 = 244, hence 270.
    float right = look.hasPlace ? 250 : look.hasNo ? 390 : 270;
    b.Sleeping<FriendRow>(std::move(name), Size(width, height), Theme::row, [&] {
        if (look.canBeChosen)
            b.Button("choose", Fill(), Theme::clear, [] {});
        if (look.hasPlace) {
            b.Caption("place", Left(20).Sized(100, 80))->EditFormat().alignment = {0.5f, 0.5f};
            b.Caption("experience", Right(30).Sized(220, 70));
        }
        b.Image("avatar", Left(left).Sized(96, 96));
        b.Caption("playerName", Stretch(left + 120, 20, right, 20))->EditFormat().alignment = {0, 0.5f};
        if (look.hasNo) {
            Plate paper{.color = Theme::sand, .corners = 36, .edge = 10, .shadow = 4};
            b.Button("no", Right(264).Sized(110, 110), paper,
                [&] { b.Caption("sign", Centre(0, 4).Sized(90, 90), 80, "×")->SetColor(Theme::softInk); });
        }
        if (look.yes)
            b.Button("yes", Right(18).Sized(226, 110), look.plate,
                [&] { b.Caption("caption", Stretch(14, 10, 14, 16), 50, look.yes); });
    });
}

}
