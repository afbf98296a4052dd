/*
 * Registers the same reward window once for each of several data types. View and mediator are
 * templates over that type, which gives each window a view class of its own, while the slots, the
 * layout and `Bind` are shared. A new kind needs only a data type with the same fields and a place
 * in the list in `AddRewardWindows`.
 */
#include "game/rewards/RewardWindow.h"

#include "game/rewards/CollectMediator.h"
#include "game/rewards/PictureFrame.h"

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
        // `this->` is required, because the base class depends on `TData`.
        const TData& data = *this->_data;
        // Asked first, so that nothing is loaded or celebrated when the answer is no.
        if (!this->HasToShow(data.Items))
            return;
        this->_view->picture->SetSprite(Assets::Load<Sprite>(data.Picture));
        FramePicture(this->_view->picture, data.Frame);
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

void AddRewardWindows(ModuleManager& modules)
{
    AddPictureFrames(Views::Get());
    Add<RewardWindowData, RewardCheckpointsEventWindowData, RewardMapPopupData, RewardVariationsPopupData>(
        modules);
}

}
