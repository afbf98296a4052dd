#pragma once

#include "framework/Manager.h"
#include "ui/core/TooltipView.h"
#include "ui/windows/ModuleManager.h"

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

// Shows small bubbles that explain something:
//
//     _tooltips->ShowTooltip({.Target = _view->safe->Object()}, _texts->Get("SAFE_OPENS_LATER"));
//     if (auto rewards = _tooltips->ShowTooltip<RewardsTooltipView>({.Target = _view->chest->Object()}))
//         rewards->SetItems(items);
class GameTooltipsManager : public Manager {
public:
    void ShowTooltip(const TooltipData& data, std::string_view text);

    // None while the target has one. Those without a target count as having the same.
    template <std::derived_from<TooltipView> View> Ref<View> ShowTooltip(const TooltipData& data)
    {
        if (HasTooltip(data.Target))
            return nullptr;
        Ref<View> view = Views::Make<View>(LayerOf(data.Target));
        _open.push_back(view);
        view->Bind(*_modules);
        view->Show(data);
        return view;
    }

private:
    bool HasTooltip(const Ref<SceneObject>& target);
    Ref<SceneObject> LayerOf(const Ref<SceneObject>& target) const;

    std::vector<Ref<TooltipView>> _open;

    Inject<ModuleManager> _modules{this};
    Inject<UILayers> _layers{this};
};

void AddTextTooltip(Views& views);

}
