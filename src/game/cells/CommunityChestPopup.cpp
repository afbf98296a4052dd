/*
 * Tells the player how much money waits in the closed chest and counts down to its opening. The
 * window gets the items and the opening time when it is opened; from then on only the countdown
 * changes, once a second, until the time is up and the window closes itself.
 */
#include "game/cells/CommunityChestPopup.h"

#include "app/helpers/ItemsHelper.h"
#include "app/helpers/PriceFormat.h"
#include "app/services/TimeManager.h"
#include "app/settings/LocalizationManager.h"
#include "base/Format.h"
#include "engine/assets/Build.h"
#include "framework/application/TimerManager.h"
#include "sdk/time/INtpTimer.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class CommunityChestPopupView : public Component {
public:
    SLOT(Counter, money);
    SLOT(Text, timer);
};

class CommunityChestPopupMediator : public WindowMediator<CommunityChestPopupView, CommunityChestPopupData> {
    void Bind() override
    {
        _view->money->number->SetText(
            PriceFormat::Format(ItemsHelper::GetItemsByType(_data->Items, ItemType::Money), 5));
        _timer->ONE_SECOND_TICK.Add(this, &CommunityChestPopupMediator::OnSecond);
        // Fills in the time at once, as the first tick may come up to a second later.
        ShowTime();
    }

    // Seconds until the opening, zero or negative once it has passed.
    int64_t TimeLeft() const { return _data->AvailableAt - _clock->GetCurrentUnixTimeInt(); }

    void OnSecond()
    {
        // With AvailableAt at 1000, the clock at 999 still shows one second, and at 1000 the
        // window closes, so no tick writes a zero or negative time.
        if (TimeLeft() < 1)
            Close();
        else
            ShowTime();
    }

    void ShowTime()
    {
        _view->timer->SetText(
            Format(_texts->Get("COMMUNITY_CHEST_OPENS"), _times->FormatTimer(double(TimeLeft()))));
    }

    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<TimeManager> _times{this};
    Inject<LocalizationManager> _texts{this};
};

void BuildCommunityChestPopup(Build& b)
{
    b.Popup([&] {
        b.Title("COMMUNITY_CHEST_TITLE");
        b.CloseButton();
        b.Image("van", Size(260, 260), "icon_van");
        b.Counter("money", Size(480, 120), "icon_money").With<Image>([](Image& plate) {
            plate.SetPlate(Theme::well);
        });
        b.Text("description", {}, Theme::textSize, "COMMUNITY_CHEST_DESCRIPTION");
        b.Caption("timer", Size(700, 80), Theme::buttonSize);
    });
}

}

void AddCommunityChestPopup(ModuleManager& modules)
{
    modules.AddWindow<CommunityChestPopupMediator>(BuildCommunityChestPopup);
}

}
