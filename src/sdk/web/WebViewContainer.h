#pragma once

#include "engine/scene/Fields.h"
#include "engine/services/WebView.h"
#include "engine/ui/Button.h"

namespace ZandorraSDK {

// Shows a web page above the game, with a bar to get around in it and out of it:
//
//     auto container = WebViewContainer::DefaultInstance();
//     container->WebViewCreated(&page);
//     page.Open(address, container->webViewRoot->Object());
class WebViewContainer final : public Component {
public:
    SLOT(LayoutRect, webViewRoot); // where the page lies
    OPTIONAL(Button, goBack);
    OPTIONAL(Button, goForward);
    OPTIONAL(Button, reload);
    OPTIONAL(Button, close);

    // The one that everybody may use. It outlives all scenes.
    static Ref<WebViewContainer> DefaultInstance();

    void WebViewCreated(Ref<WebView> webView);
    void WebViewDestroyed();

    void OnCreate() override;

private:
    void Wire(const Slot<Button>& button, void (WebView::*action)());

    Ref<WebView> _webView; // none while it is hidden
};

}
