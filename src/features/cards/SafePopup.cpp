/*
 * Lets the player pay stars for the content of a safe, or pay to skip its cooldown. Bind makes a
 * row for each safe in the settings; after that ShowStates redraws the rows when the cards change
 * and once a second, and Press chooses by the same SafeState what a click does. The lists of safes
 * and rows run in parallel, so one index serves both. A safe that gives something leads on to the
 * reward window.
 */
#include "features/cards/SafePopup.h"

#include "app/audio/VibrationHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/services/TimeManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "features/cards/GameCardsManager.h"
#include "framework/application/TimerManager.h"
#include "game/items/GameItemsManager.h"
#include "game/lobby/GameUIManager.h"
#include "game/rewards/RewardCells.h"
#include "game/rewards/RewardWindow.h"
#include "game/shop/ShopWindow.h"
#include "sdk/time/INtpTimer.h"
#include "ui/core/ToastManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

class SafePopupRow : public Component {
public:
    SLOT(Image, picture);
    SLOT(RewardLineView, rewards);
    SLOT(ProgressBar, progress);
    SLOT(Button, open);
};

class SafePopupView : public Component {
public:
    SLOT(Text, stars);
    SLOT(LayoutRect, rows);
    TEMPLATE(SafePopupRow, row);
};

std::string PictureOf(size_t safe)
{
    // Indexes 0 to 2 give icon_safe_01 to icon_safe_03, and a fourth safe or later one falls back
    // to the first picture.
    return fmt::format("icon_safe_0{}", safe < 3 ? safe + 1 : 1);
}

class SafePopupMediator : public WindowMediator<SafePopupView, SafePopupData> {
    void Bind() override
    {
        _safes = _cards->Config().RepeatsSafe.Items;
        for (size_t i = 0; i < _safes.size(); ++i) {
            _rows.push_back(Clone(_view->row, _view->rows->Object()));
            _rows[i]->picture->SetSprite(Assets::Load<Sprite>(PictureOf(i)));
            _rows[i]->rewards->SetItems(_items->ToRewards(_safes[i].CompleteRewards));
            // The click keeps the index and not the state, because what the button means can
            // change while the popup is open.
            _rows[i]->open->CLICKED.Add(this, [this, i] { Press(i); });
        }
        // Needs the finished rows, since it walks through _safes and takes the row of the same
        // index.
        ShowStates();
        _cards->CHANGE_STATE.Add(this, &SafePopupMediator::ShowStates);
        // The tick moves the countdown on, and also unlocks a row when GetSafeState stops calling
        // it locked, even if no CHANGE_STATE comes.
        _timer->ONE_SECOND_TICK.Add(this, &SafePopupMediator::ShowStates);
    }

    void ShowStates()
    {
        int64_t stars = _cards->GetState()->Safe.StarsCount;
        _view->stars->SetText(Format("🌟 {0:N0}", stars));
        for (size_t i = 0; i < _safes.size(); ++i)
            ShowState(*_rows[i], _safes[i], stars);
    }

    void ShowState(const SafePopupRow& row, const CardRepeatsSafeItemDto& safe, int64_t stars)
    {
        SafeState state = _cards->GetSafeState(safe);
        Color color = Theme::leaf;
        if (state == SafeState::Locked) {
            // The cooldown is kept as the Unix time at which it ends: an end at 1000 with the
            // clock at 940 leaves 60 seconds.
            int64_t left = _cards->GetState()->Safe.Cooldown.Get(safe.Key) - _clock->GetCurrentUnixTimeInt();
            row.progress->ShowPart(0, "⏳ " + _times->FormatTimer(double(left)));
            row.open->SetCaption("💵 " + PriceFormat::Format(SkipPriceOf(safe)));
            color = Theme::azure;
        } else {
            // Spare stars don't overfill the bar: 700 stars for a price of 500 show as 500 of 500.
            row.progress->Show(std::min(stars, safe.StarsPrice), safe.StarsPrice);
            row.open->SetCaption("🌟 " + PriceFormat::Format(safe.StarsPrice, 5));
            if (state == SafeState::NeedsStars)
                color = Theme::grey;
        }
        // Grey is just a look. The button still takes clicks, and Press answers them with a toast.
        row.open->Object()->Get<Image>()->SetPlate(Theme::ButtonOf(color));
    }

    int64_t SkipPriceOf(const CardRepeatsSafeItemDto& safe) const
    {
        // Shows the amount of the first item in the price, or 0 if there is no price.
        ItemDefinitionList price = _cards->GetSkipPrice(safe.Key);
        return price.empty() ? 0 : price[0].Amount;
    }

    void Press(size_t index)
    {
        const CardRepeatsSafeItemDto& safe = _safes[index];
        // Asks for the state anew, as it may have changed since the row was last drawn. What
        // remains after the first two cases is a locked safe: its cooldown is skipped if possible,
        // and if SkipCooldown returns false, the shop opens.
        SafeState state = _cards->GetSafeState(safe);
        if (state == SafeState::NeedsStars)
            _toasts->Show("WINDOW_COLLECTION_NOT_ENOUGH_STARS");
        else if (state == SafeState::CanOpen)
            Open(safe.Key, PictureOf(index));
        else if (!_cards->SkipCooldown(safe.Key))
            _ui->Open(ShopWindowData::Id(), ShopWindowData{.TriggerId = PurchaseTriggerId::OfferPopup,
                                                .TriggerSourceId = PurchaseTriggerSourceId::NoMoney});
    }

    void Open(const String& safeKey, const std::string& picture)
    {
        // No content means that there is nothing to celebrate, so the popup stays as it is.
        Rewards content = _cards->OpenSafe(safeKey);
        if (content.empty())
            return;
        VibrationHelper::TriggerPlay(VibrationTrigger::CollectionsSafeBuy);
        LeadTo(RewardWindowData{.Items = content, .Picture = picture});
    }

    List<CardRepeatsSafeItemDto> _safes; // as they were when the window opened; a new season may begin
    std::vector<Ref<SafePopupRow>> _rows;

    Inject<GameCardsManager> _cards{this};
    Inject<GameItemsManager> _items{this};
    Inject<GameUIManager> _ui{this};
    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<TimeManager> _times{this};
    Inject<ToastManager> _toasts{this};
};

void BuildSafePopup(Build& b)
{
    b.Popup([&] {
        b.Title("ALBUM_SAFES", Theme::grape);
        b.CloseButton();
        b.Caption("stars", Size(740, 90), Theme::titleSize);
        b.Column("rows", {}, [&] {
            // Sleeps as a pattern for Bind, which clones it into the column for each safe.
            b.Sleeping<SafePopupRow>("row", Size(780, 230), Theme::row, [&] {
                b.Image("picture", Left(20).Sized(150, 150), "icon_safe_01");
                b.Use<RewardLineView>("rewards", Left(190).Moved(0, 40).Sized(340, 80));
                b.Progress("progress", Left(190).Moved(0, -50).Sized(350, 46));
                b.Button("open", Right(20).Sized(196, 130));
            });
        });
    });
}

}

void AddSafePopup(ModuleManager& modules)
{
    modules.AddWindow<SafePopupMediator>(BuildSafePopup);
}

}
