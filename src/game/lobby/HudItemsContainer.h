#pragma once

#include "engine/assets/Assets.h"
#include "engine/assets/Views.h"
#include "engine/ui/Button.h"
#include "engine/ui/Indicators.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"

namespace Game {

class ModuleManager;

// A button beside the board. Rewards that belong behind it fly to its icon.
class BaseHudItemView : public Component {
public:
    SLOT(Button, button);
    SLOT(Image, icon);
    SLOT(Badge, news);
    SLOT(Text, timer); // or a name
};

// A column of buttons that features put there:
//
//     _lobby->rightHudItems->FILL.Add(this, &WheelManager::AddButton);
//
//     void WheelManager::AddButton()
//     {
//         auto item = _lobby->rightHudItems->AddItem<WheelHudItemView>("WheelHudItem", 3);
//     }
class HudItemsContainerView : public Component {
public:
    SLOT(ScrollView, list);
    SLOT(Button, up);
    SLOT(Button, down);
    float hiddenX = 0; // how far its buttons slide away

    Event<> FILL;                  // the board is about to be shown, and the column is empty
    Event<BaseHudItemView&> ADDED; // it has its place, but no mediator yet

    // Lower priorities stand higher up, and the newest first among equals. The view is filled before anything
    // else happens to it. Missing: it has removed itself again.
    template <std::derived_from<BaseHudItemView> View>
    Ref<View> AddItem(
        const std::string& templateName, int32_t priority, const std::function<void(View&)>& fill = {})
    {
        Ref<SceneObject> place = MakePlace();
        auto item = Assets::Load<ViewTemplate>(templateName)->Instantiate<View>(place);
        if (fill)
            fill(*item);
        Insert({item, place, priority});
        return item;
    }
    void DeleteItem(const Ref<BaseHudItemView>& item);
    void Clear();

    bool IsVisible() const { return _isVisible; }
    void Show(bool immediately = false) { Slide(true, immediately); }
    void Hide(bool immediately = false) { Slide(false, immediately); }

    void OnCreate() override;
    void OnLateUpdate() override;

private:
    struct Item {
        Ref<BaseHudItemView> view;
        Ref<SceneObject> place; // in the list; the view slides within it
        int32_t priority;
    };

    Ref<SceneObject> MakePlace();
    void Insert(const Item& item);
    void Slide(bool isVisible, bool immediately);
    Routine SlideOneByOne();
    void Move(const Item& item, float seconds) const;

    std::vector<Item> _items; // from top to bottom
    bool _isVisible = true;
    RoutineHandle _slide;
};

void AddHudItemsContainer(ModuleManager& modules);

}
