/*
 * Lays a bar over a window's card, lets it run empty and then clicks the button, unless a click
 * has come first.
 */
#include "ui/windows/AutoPress.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "ui/windows/WindowView.h"

namespace Game {

namespace {

class AutoPressView : public Component {
public:
    SLOT(ProgressBar, bar);

    Routine RunOut(Ref<Button> button)
    {
        bar->ShowPart(1, "");
        // Hidden before the first wait, so that it fades in from nothing.
        Object()->Get<CanvasGroup>()->SetAlpha(0);
        co_await Tween::Fade(Object(), 1, 0.2f);
        co_await bar->MoveTo(0, 3).With(Ease::Linear);
        // The button may have gone during the waits.
        if (button)
            button->Click();
    }
};

void BuildAutoPress(Build& b)
{
    using namespace Placement;
    b.Lie(Bottom(20).Sized(420, 24));
    b.Root()->Add<CanvasGroup>()->blocksTouches = false;
    // A layout on the card would otherwise move the bar and make room for it.
    b.Root()->Add<LayoutElement>()->SetIgnoresLayout(true);
    b.Progress("bar", Fill());
}

}

void PressSoon(const Ref<Button>& button)
{
    if (!button->IsInteractable()) // the player was faster
        return;
    Ref<WindowView> window = button->Object()->FindAbove<WindowView>();
    // A window without a card carries the bar itself.
    auto view = Views::Make<AutoPressView>(window->card ? window->card->Object() : window->Object());
    view->Start(view->RunOut(button));
    button->CLICKED.Add(view.Get(), [view] { Destroy(view->Object()); }); // the player may be faster
}

void AddAutoPress(Views& views)
{
    views.Add<AutoPressView>(BuildAutoPress);
}

}
