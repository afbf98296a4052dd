#include "game/rewards/RewardWindow.h"

#include "engine/assets/Build.h"
#include "engine/ui/SafeArea.h"
#include "game/rewards/CollectMediator.h"

namespace Game {

using namespace Placement;

namespace {

class RewardWindowParts : public Component {
public:
    SLOT(Image, picture);
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(RewardCellsView, rewards);
    SLOT(Button, collect);
};

// A mediator is found by its view's class.
template <class TData> class RewardWindowView : public RewardWindowParts {};

template <class TData> class RewardWindowMediator : public CollectMediator<RewardWindowView<TData>, TData> {
    void Bind() override
    {
        const TData& data = *this->_data;
        this->_view->picture->SetSprite(Assets::Load<Sprite>(data.Picture));
        this->Celebrate(data.Title, data.Description, data.Items);
    }
};

void BuildRewardWindow(Build& b)
{
    BuildRewardStage(b, [&] { b.Image("picture", Fill(), "icon_reward"); });
}

template <class... Data> void Add(ModuleManager& modules)
{
    (modules.AddWindow<RewardWindowMediator<Data>>(BuildRewardWindow), ...);
}

}

void BuildRewardStage(Build& b, const Build::Children& hero)
{
    b.Panel("veil", Fill(), Theme::veil);
    Place lower{.anchorMin = {0, 0}, .anchorMax = {1, 0.5f}};
    b.Panel("dusk", lower.Sized(0, 0), {.color = Theme::navy, .top = Theme::navy.WithAlpha(0)});
    b.Box("safe", Fill(), [&] {
         b.Confetti("confetti");
         b.Box("card", Size(1080, 1920), [&] {
             b.Rays("rays", Centre(0, 450).Sized(2300, 2300), Theme::light.WithAlpha(0.6f));
             b.Glow("glow", Centre(0, 450).Sized(1000, 1000), Theme::light.WithAlpha(0.7f));
             b.Box("hero", Top(300).Sized(420, 420), hero);
             b.Ribbon("title", Top(690).Sized(840, 150), {}, Theme::grape);
             b.Text("description", Top(880).Sized(860, 110));
             b.Box("room", Top(1000).Sized(940, 560),
                 [&] { b.Use<RewardCellsView>("rewards", Size(940, 560)); });
             BuildCollectButton(b);
         });
     }).With<SafeArea>();
}

void AddRewardWindows(ModuleManager& modules)
{
    Add<RewardWindowData, RewardCheckpointsEventWindowData, RewardMapPopupData, RewardVariationsPopupData>(
        modules);
}

}
