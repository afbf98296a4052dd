#include "ui/popups/LoadingPopup.h"

#include "engine/assets/Build.h"
#include "engine/motion/Tween.h"
#include "ui/windows/WindowMediator.h"

namespace Game {

using namespace Placement;

namespace {

class LoadingPopupView : public Component {
public:
    SLOT(CanvasGroup, content);
    SLOT(Image, spinner);
};

class LoadingPopupMediator : public WindowMediator<LoadingPopupView, LoadingPopupData> {
    bool CanCloseByEscape() const override { return false; }

    void Bind() override
    {
        Tween::Spin(_view->spinner, {0, 0, -360}, 1.5f).With(Ease::Linear).Repeat();
        if (_data->Animated) {
            _view->content->SetAlpha(0);
            Tween::Fade(_view->content, 1, 0.2f).After(0.3f);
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
    modules.AddWindow<LoadingPopupMediator>(BuildLoadingPopup);
}

}
