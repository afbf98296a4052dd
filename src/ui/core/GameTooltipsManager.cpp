/*
 * Shows bubbles with text and keeps the list of open ones, by which a target gets only one at a
 * time.
 */
#include "ui/core/GameTooltipsManager.h"

#include "engine/assets/Views.h"
#include "framework/log/Log.h"
#include "framework/views/UILayers.h"

namespace Game {

class TextTooltipView : public TooltipView {
public:
    SLOT(Text, message);
};

void AddTextTooltip(Views& views)
{
    views.Add<TextTooltipView>([](Build& b) { TooltipView::BuildBubble(b, [&] { b.Text("message", {}); }); });
}

void GameTooltipsManager::ShowTooltip(const TooltipData& data, std::string_view text)
{
    if (auto view = ShowTooltip<TextTooltipView>(data))
        view->message->SetText(text);
}

bool GameTooltipsManager::HasTooltip(const Ref<SceneObject>& target)
{
    // Closed views leave empty references behind, which have to go before Target is called on the
    // rest.
    std::erase(_open, nullptr);
    if (std::ranges::none_of(_open, [&](const auto& view) { return view->Target() == target; }))
        return false;
    Log::Info(LogChannel::UI, "Target tooltip is active.");
    return true;
}

Ref<SceneObject> GameTooltipsManager::LayerOf(const Ref<SceneObject>& target) const
{
    // Uses the canvas the target itself lies on, or the layer of the windows if there is no
    // target.
    auto canvas = target ? RectOf(*target)->RootCanvas() : _layers->GetLayer(UILayer::WINDOWS).GetCanvas();
    return canvas->Object();
}

}
