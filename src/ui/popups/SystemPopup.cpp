/*
 * Shows a message with either a text for the time left or a button to confirm. The fixed texts are
 * set once; after that a refresh, at once and on every tick of a second, overwrites those that
 * have a getter. The button runs the action from the data or, without one, closes the popup.
 */
#include "ui/popups/SystemPopup.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "framework/application/TimerManager.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class SystemPopupView : public Component {
public:
    SLOT(Image, picture);
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(Text, timer);
    SLOT(Button, confirm);
};

class SystemPopupMediator : public WindowMediator<SystemPopupView, SystemPopupData> {
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        _view->picture->SetSprite(Assets::Load<Sprite>(_data->Picture));
        _view->title->SetText(_data->TitleText);
        _view->description->SetText(_data->DescriptionText);
        _view->confirm->SetCaption(_data->ConfirmText);
        _view->confirm->CLICKED.Add(this, &SystemPopupMediator::Confirm);
        _timer->ONE_SECOND_TICK.Add(this, &SystemPopupMediator::Refresh);
        // Without this, the getters' texts and the choice between timer and button would wait for
        // the first tick.
        Refresh();
    }

    void Refresh()
    {
        // A text without a getter keeps what it was given when the popup was bound.
        if (_data->TitleTextGetter)
            _view->title->SetText(_data->TitleTextGetter());
        if (_data->DescriptionTextGetter)
            _view->description->SetText(_data->DescriptionTextGetter());
        if (_data->ConfirmTextGetter)
            _view->confirm->SetCaption(_data->ConfirmTextGetter());

        // No getter counts as no time left, so the button is there from the start.
        std::string timeLeft = _data->TimerTextGetter ? _data->TimerTextGetter() : "";
        _view->timer->SetText(timeLeft);
        // The two take turns: "0:05" shows the timer and hides the button, and an empty text does
        // the reverse.
        SetActive(_view->timer, !timeLeft.empty());
        SetActive(_view->confirm, timeLeft.empty());
    }

    void Confirm()
    {
        // The action replaces closing, so the popup stays open unless the action itself ends it.
        if (_data->ConfirmAction)
            _data->ConfirmAction();
        else
            Close();
    }

    Inject<ITimer> _timer{this};
};

void BuildSystemPopup(Build& b)
{
    b.Popup([&] {
        b.Image("picture", Size(170, 170));
        b.Caption("title", Size(740, 80), Theme::titleSize);
        b.Text("description", {});
        b.Answers([&] {
            b.Caption("timer", Size(740, 130), Theme::titleSize);
            b.Button("confirm", {}, {}, Theme::yesButton);
        });
    });
}

}

void AddSystemPopup(ModuleManager& modules)
{
    modules.AddWindow<SystemPopupMediator>(BuildSystemPopup);
}

}
