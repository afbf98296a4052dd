/*
 * Shows the first active booster of one kind as a small pill with its icon, factor and remaining
 * time. The mediator compares the booster list at each change and animates the pill only if the
 * list differs, while a tick each second renews the time. PutBooster sets the view's kind when the
 * pill is put into a bar, and the mediator reads everything through that kind. A tap opens the
 * popup that explains the booster.
 */
#include "game/lobby/BoosterPill.h"

#include "app/settings/LocalizationManager.h"
#include "engine/motion/Tween.h"
#include "framework/application/TimerManager.h"
#include "game/items/GameBoosterManager.h"
#include "game/lobby/EventBoosterAnnouncePopup.h"
#include "game/lobby/GameUIManager.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

using namespace Placement;

// The time begins behind the icon, or behind the sign if there is one.
constexpr float iconEnd = 24, signEnd = 106;

namespace {

class BoosterPillMediator : public Mediator<BoosterPillView> {
    void Bind() override
    {
        _view->button->CLICKED.Add(this, [this] {
            if (_ui->TakeTap())
                _ui->Open(
                    EventBoosterAnnouncePopupData::Id(), EventBoosterAnnouncePopupData{.Kind = _view->kind});
        });
        _boosters->CHANGE_STATE.Add(this, &BoosterPillMediator::Show);
        _timer->ONE_SECOND_TICK.Add(this, &BoosterPillMediator::ShowTime);
        // The pill starts at scale zero. If there is no booster, Show finds the empty list equal
        // to the empty _shown and returns, which leaves the pill invisible; otherwise Show makes
        // it grow from here.
        _view->GetTransform()->SetLocalScale({});
        _view->title->SetText(_texts->Get(BoosterKind::Of(_view->kind).HudTitle));
        Show();
    }

    void Show()
    {
        List<Poly<Booster>> boosters = _boosters->GetBoosters(_view->kind);
        // _shown is replaced before the comparison, because ShowActive and ShowTime below read the
        // new list from it.
        List<Poly<Booster>> before = std::exchange(_shown, boosters);
        if (before == boosters)
            return;
        // Only a change from one non-empty list to another gives a punch. The first booster and
        // the end of the last one are told by the scaling below.
        if (!before.empty() && !boosters.empty())
            Tween::PunchScale(_view->button, Vec3(0.2f), 0.5f); // the pill itself may still be growing
        // Stops a growing or shrinking that is still under way, so that two tweens don't pull the
        // scale in opposite directions.
        Tween::KillAll(_view);
        Tween::Scale(_view, boosters.empty() ? 0 : 1, 0.4f)
            .With(boosters.empty() ? Ease::InBack : Ease::OutBack);
        if (!boosters.empty())
            ShowActive(boosters[0]);
        ShowTime();
    }

    void ShowActive(const Poly<Booster>& booster)
    {
        const auto& definition = *_boosters->FindDefinition(booster->BoosterKey);
        // The icon can depend on how many boosters are in the list, not just on the first one.
        String icon = HudIconOf(definition, _shown.size());
        ShowPicture(_view->icon, icon);
        ShowPicture(_view->frame, definition->HudButtonName);
        bool hasSign =
            icon.empty() || BoosterKind::Of(booster).Factor(*booster) != 0; // else the icon is enough
        SetActive(_view->sign, hasSign);
        _view->sign->SetText(SignOf(booster, *definition));
        // Only the left edge of the time moves: to 106 when the sign stands before it, to 24 when
        // the icon is alone.
        RectOf(*_view->time)->SetOffsetMin({hasSign ? signEnd : iconEnd, 7});
    }

    static void ShowPicture(const Ref<Image>& image, const String& name)
    {
        SetActive(image, !name.empty());
        if (!name.empty())
            image->SetSprite(Assets::Load<Sprite>(std::string(name)));
    }

    void ShowTime()
    {
        // With no booster left, the last time stays on the pill while it shrinks.
        if (!_shown.empty())
            _view->time->SetText(_boosters->GetBoosterTimerText(_shown[0]));
    }

    List<Poly<Booster>> _shown; // the active one, and those that wait behind it

    Inject<GameBoosterManager> _boosters{this};
    Inject<GameUIManager> _ui{this};
    Inject<ITimer> _timer{this};
    Inject<LocalizationManager> _texts{this};
};

}

// --- How it looks

static void BuildBoosterPill(Build& b)
{
    b.Button("button", Fill(), {.color = Theme::grape, .corners = 30, .edge = 6, .shadow = 6}, [&] {
        b.Image("frame", Fill()).Hidden();
        b.Image("icon", Left(-40).Sized(64, 64)).Hidden();
        b.Caption("title", Top(4).Moved(iconEnd / 2, 0).Sized(180, 36), Theme::smallSize);
        b.Box("line", Bottom(-2).Sized(220, 60), [&] {
            // The sign gets what lies between the two edges less a gap of 4: 106 - 24 - 4 = 78
            // wide.
            b.Caption("sign", Left(iconEnd).Sized(signEnd - iconEnd - 4, 46), 36);
            b.Caption("time", Stretch(signEnd, 7, 12, 7), Theme::smallSize);
        });
    });
}

void AddBoosterPill(ModuleManager& modules)
{
    modules.Add<BoosterPillMediator>();
    Views::Get().Add<BoosterPillView>(BuildBoosterPill);
}

}
