/*
 * Asks a question with two answers and leaves the answer in the popup's own data. The mediator
 * copies the texts in, and confirming raises IsConfirmed before it closes. Cancelling closes
 * without touching the flag, so it keeps the value that the opener gave it, which is false by
 * default.
 */
#include "ui/popups/ConfirmationPopup.h"

#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class ConfirmationPopupView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(Button, cancel);
    SLOT(Button, confirm);
    SLOT(Button, close);
};

class ConfirmationPopupMediator : public WindowMediator<ConfirmationPopupView, ConfirmationPopupData> {
    void Bind() override
    {
        _view->title->SetText(_data->TitleText);
        _view->description->SetText(_data->DescriptionText);
        _view->cancel->SetCaption(_data->CancelText);
        _view->confirm->SetCaption(_data->ConfirmText);
        // The template has a close button in any case; the data decides whether it is seen.
        SetActive(_view->close, _data->isActiveCloseBtn);

        _view->cancel->CLICKED.Add(this, &ConfirmationPopupMediator::Close);
        _view->confirm->CLICKED.Add(this, [this] {
            // Set before closing, so that whoever waits for the popup to end finds the answer in
            // place.
            _data->IsConfirmed = true;
            Close();
        });
    }
};

void BuildConfirmationPopup(Build& b)
{
    b.Popup([&] {
        b.CloseButton();
        b.Caption("title", Size(740, 80), Theme::titleSize);
        b.Text("description", {});
        b.Answers([&] {
            b.Button("cancel", {});
            b.Button("confirm", {}, {}, Theme::yesButton);
        });
    });
}

}

void AddConfirmationPopup(ModuleManager& modules)
{
    modules.AddWindow<ConfirmationPopupMediator>(BuildConfirmationPopup);
}

}
