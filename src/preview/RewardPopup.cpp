/*
 * Shows a reward that has been won, with its title, dice and money. The builder names the elements
 * after the slots of RewardView, and the mediator fills them once from the RewardData with which
 * the popup was opened.
 */
#include "preview/RewardPopup.h"

#include "base/Format.h"
#include "engine/assets/Build.h"
#include "ui/windows/WindowMediator.h"

namespace Preview {

using namespace Placement;

namespace {

class RewardView : public Component {
public:
    SLOT(Text, title);
    SLOT(ItemCard, dice);
    SLOT(ItemCard, money);
    SLOT(Button, collect);
};

class RewardMediator : public WindowMediator<RewardView, RewardData> {
    void Bind() override
    {
        _view->title->SetText(_data->Title);
        _view->dice->Show("icon_dice", Format("+{0}", _data->Dice));
        _view->money->Show("icon_money", Format("+{0:N0}", _data->Money));
        // A reward without money hides this card. That is the case after a mission, which fills in
        // just the title and the dice.
        SetActive(_view->money, _data->Money > 0);
        // Collecting only closes the popup. For missions Town has added the prize before the popup
        // opens.
        _view->collect->CLICKED.Add(this, &RewardMediator::Close);
    }
};

void BuildRewardPopup(Build& b)
{
    b.Celebration([&] {
        b.Hero("chest", Size(340, 340), "icon_chest");
        b.Title();
        b.Row("prizes", {}, [&] {
            b.Item("dice");
            b.Item("money");
        });
        b.Button("collect", Size(500, 160), "COLLECT", Theme::yesButton);
    });
}

}

void AddRewardPopup(ModuleManager& modules)
{
    modules.AddWindow<RewardMediator>(BuildRewardPopup);
}

}
