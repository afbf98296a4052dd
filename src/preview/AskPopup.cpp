/*
 * Shows a question with a picture and two answers, and leaves the player's choice in the data that
 * opened it. BuildAskPopup lays out the parts under the names of the AskView slots, and
 * AskMediator fills them from AskData and handles the clicks.
 */
#include "preview/AskPopup.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Preview {

using namespace Placement;

namespace {

class AskView : public Component {
public:
    SLOT(Image, picture);
    SLOT(Text, title);
    SLOT(Text, message);
    SLOT(Button, no);
    SLOT(Button, yes);
};

class AskMediator : public WindowMediator<AskView, AskData> {
    void Bind() override
    {
        _view->picture->SetSprite(Assets::Load<Sprite>(_data->Picture));
        _view->title->SetText(_data->Title);
        _view->message->SetText(_data->Message);
        _view->no->SetCaption(_data->No);
        _view->yes->SetCaption(_data->Yes);
        _view->no->CLICKED.Add(this, &AskMediator::Close);
        _view->yes->CLICKED.Add(this, [this] {
            // Set before Close(), so that the answer is in place when the window goes. The other
            // button leaves IsYes at its default of false.
            _data->IsYes = true;
            Close();
        });
    }
};

void BuildAskPopup(Build& b)
{
    b.Popup([&] {
        b.CloseButton();
        b.Image("picture", Size(170, 170));
        b.Caption("title", Size(740, 80), Theme::titleSize);
        b.Text("message", {});
        b.Answers([&] {
            b.Button("no", {});
            b.Button("yes", {}, {}, Theme::yesButton);
        });
    });
}

}

void AddAskPopup(ModuleManager& modules)
{
    modules.AddWindow<AskMediator>(BuildAskPopup);
}

}
