#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "framework/context/Inject.h"
#include "game/items/Reward.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class IContext;
}

namespace Game {

struct RewardKind;

// One reward: a heap of it that grows with its worth, and its amount or name. A tap tells more, where there
// is more to tell.
class RewardCellView : public Component, public Injectable {
public:
    SLOTS(Image, pictures); // the heap, from the back to the front
    SLOT(Image, glow);      // behind the heap
    SLOT(Text, words);

    // These parts are only seen on packs.
    OPTIONAL(Text, packStars);
    OPTIONAL(Text, packCount);       // how many things are in the pack
    OPTIONAL(SceneObject, packInfo); // a tap tells more

    void Show(const Reward& reward);
    const Reward& Content() const { return _reward; }

private:
    void ShowContent(const RewardKind& kind);

    Reward _reward;
    Inject<IContext> _game{this};
};

// The rewards of a window, a row or a tooltip. However many there are, they are as large as their place in
// the template allows:
//
//     b.Use<RewardCellsView>("rewards", Size(900, 500));
//     ...
//     _view->rewards->SetItems(_items->Owe(won));
class RewardCellsView : public Component, public LayoutSource {
public:
    TEMPLATE(RewardCellView, cell);

    void SetItems(const Rewards& rewards);
    const Rewards& Items() const { return _items; }
    const std::vector<Ref<RewardCellView>>& Cells() const { return _cells; }

    Routine PopUp(); // the cells appear one after another

    LayoutSize WishedSize(Axis axis) const override;

private:
    virtual Vec2 Arrange(const Vec2& room); // returns how much of the room the cells take

    Rewards _items;
    std::vector<Ref<RewardCellView>> _cells;
    std::optional<Vec2> _room;
    Vec2 _size{};
    float _scale = 1;
};

// The same without plates, for scenes that aren't made of paper.
class BareRewardCellsView : public RewardCellsView {};
// The same for tooltips, where nothing can be tapped.
class TooltipRewardCellsView : public RewardCellsView {};
// The same for cards of paper, with dark letters and no plates.
class PaperRewardCellsView : public RewardCellsView {};
// The same for the counter of a shop, which runs through the middle: the rewards stand on it, and their
// amounts hang below.
class StandingRewardCellsView : public RewardCellsView {};

// Cells for rows and panels: small, and with the amounts beside the pictures. One lies above the other where
// that makes them larger.
class RewardLineView : public RewardCellsView {
    Vec2 Arrange(const Vec2& room) override;
};

void AddRewardCells(Views& views);

}
