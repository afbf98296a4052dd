/*
 * Looks up the link under a click and opens it as a page, or passes a local one to its listeners.
 */
#include "ui/widgets/UIOpenHyperlink.h"

#include "engine/platform/App.h"

namespace Game {

void UIOpenHyperlink::OnPointerClick(PointerEvent& event)
{
    auto found = Object()->Get<Text>()->FindLink(event.position);
    if (!found)
        return;
    std::string link(*found);
    if (link.starts_with('#'))
        return onLocalLinkOpen.Invoke(link);
    App::OpenUrl(link);
    onHyperlinkOpen.Invoke(link);
}

}
