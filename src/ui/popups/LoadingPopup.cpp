/*
 * Covers the screen with a veil and a turning spinner while something loads. Two windows share
 * this layout and mediator and differ in their data class alone. Nothing in here closes them, and
 * Escape is refused, so that falls to the opener.
 */
#include "ui/popups/LoadingPopup.h"

#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class LoadingPopupParts : public Component {
public:
    SLOT(CanvasGroup, content);
    SLOT(Image, spinner);
};

// A mediator is found by its view's class.
template <class TData> class LoadingPopupView : public LoadingPopupParts {};

template <class TData> class LoadingPopupMediator : public WindowMediator<LoadingPopupView<TData>, TData> {
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        LoadingPopupParts& view = *this->_view;
        // A full turn at an even pace ends where it began, so the repeats join without a jerk.
        Tween::Spin(view.spinner, {0, 0, -360}, 1.5f).With(Ease::Linear).Repeat();
        if (this->_data->Animated) {
            view.content->SetAlpha(0);
            // A wait of less than 0.3 seconds shows nothing; after 0.5 seconds all is fully
            // visible. The content is there from the start, though transparent.
            Tween::Fade(view.content, 1, 0.2f).After(0.3f);
        }
    }
};

void BuildLoadingPopup(Build& b)
{
    b.Group("content", Fill(), [&] {
        b.Panel("veil", Fill(), Theme::veil);
        b.Panel("disc", Size(240, 240), {.color = Theme::cream, .corners = 120, .shadow = 10},
            [&] { b.Image("spinner", Size(170, 170), "preloader_00"); });
    });
}

}

void AddLoadingPopup(ModuleManager& modules)
{
    modules.AddWindow<LoadingPopupMediator<LoadingPopupData>>(BuildLoadingPopup);
    modules.AddWindow<LoadingPopupMediator<InterstitialLoadingPopupData>>(BuildLoadingPopup);
}

}
