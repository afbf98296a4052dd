#include "ui/core/PreloaderManager.h"

#include "base/Format.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/motion/Tween.h"
#include "engine/ui/SafeArea.h"
#include "framework/views/PrefabManager.h"
#include "framework/views/UILayers.h"

namespace Game {

using namespace Placement;

// --- The view

class PreloaderView : public Component {
public:
    SLOT(ProgressBar, progress);

    void MoveTo(float part, float seconds)
    {
        Tween::KillAll(this);
        Tween::Change<float>(this, _part, part, seconds, [this](float now) {
            _part = now;
            progress->ShowPart(now, Format("{0:0} %", now * 100));
        }).With(Ease::Linear);
    }

private:
    float _part = 0;
};

// What the splash scene shows already.
static void BuildCover(Build& b)
{
    b.Panel("sky", Fill(), {.color = Color::Hex(0x74b6b8), .top = Color::Hex(0x9bd3d0)});
    b.Image("dice", Centre().Sized(300, 300), "icon_dice");
}

static void BuildLoadingScreen(Build& b)
{
    b.Use("LoadingCover", "cover");
    b.Box("safe", Fill(), [&] {
         b.Caption("name", Centre(0, 420).Sized(900, 360), 180, "GAME_NAME");
         b.Progress("progress", Bottom(300).Sized(700, 56));
         b.Text("hint", Bottom(220).Sized(900, 60), Theme::textSize, "PRELOADER_LOADING");
     }).With<SafeArea>();
}

void AddLoadingScreen(Views& views)
{
    views.Add("LoadingCover", BuildCover);
    views.Add<PreloaderView>(BuildLoadingScreen);
}

// --- The manager

void PreloaderManager::Initialize()
{
    Manager::Initialize();
    _view = _layers->Show<PreloaderView>(UILayer::WINDOWS);
    _view->Object()->SetSiblingIndex(0);
    _view->Object()->SetActive(false);
}

bool PreloaderManager::IsVisible() const
{
    return _view->Object()->IsActive();
}

void PreloaderManager::SetVisible(bool isVisible)
{
    _view->Object()->SetActive(isVisible);
    STATE_CHANGED.Invoke(isVisible);
}

void PreloaderManager::SetProgress(float progress, float seconds)
{
    _view->MoveTo(progress, seconds);
}

}
