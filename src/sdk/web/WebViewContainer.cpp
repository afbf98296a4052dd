/*
 * Builds the view for a web page with its bar of buttons, and keeps one shared instance that stays
 * hidden until a page is handed over. WebViewCreated stores the page and shows the container, and
 * a click on the bar acts on that page. WebViewDestroyed lets the page go and hides the container
 * again.
 */
#include "sdk/web/WebViewContainer.h"

#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/SafeArea.h"

namespace ZandorraSDK {

using namespace Placement;

static void BuildContainer(Build& b)
{
    constexpr int32_t aboveTheOverlays = 200;
    // The bar starts at 10 and is 110 high, so it ends at 120 and 10 remain free between it and
    // the page.
    constexpr float barHeight = 130;
    b.Root()->GetOrAdd<Toucher>();
    b.Root()->Get<Canvas>()->order = aboveTheOverlays;
    b.Root()->Get<Canvas>()->overridesOrder = true;

    b.Panel("paper", Fill(), {.color = Theme::cream}, [&] {
        b.Box("safe", Fill(), [&] {
             b.Box("webViewRoot", Stretch(0, barHeight, 0, 0));
             b.Row("bar", Top(10).Sized(512, 110), [&] {
                 b.Button("goBack", Size(110, 110), "‹");
                 b.Button("goForward", Size(110, 110), "›");
                 b.Button("reload", Size(110, 110), "↻");
                 b.Button("close", Size(110, 110), "×", Theme::closeButton);
             });
         }).With<SafeArea>();
    });
}

Ref<WebViewContainer> WebViewContainer::DefaultInstance()
{
    static Ref<WebViewContainer> instance;
    if (!instance) {
        Views::Get().Add<WebViewContainer>("WebViewContainer", BuildContainer);
        instance = ViewTemplate("WebViewContainer").Instantiate<WebViewContainer>();
        instance->Object()->SetActive(false);
        Scenes::KeepAcross(instance->Object());
    }
    return instance;
}

void WebViewContainer::OnCreate()
{
    Wire(goBack, &WebView::GoBack);
    Wire(goForward, &WebView::GoForward);
    Wire(reload, &WebView::Reload);
    Wire(close, &WebView::Close);
}

void WebViewContainer::Wire(const Slot<Button>& button, void (WebView::*action)())
{
    if (button) {
        button->CLICKED.Add(this, [this, action] {
            // Looks for the page when the click comes, not when the button is wired, since pages
            // come and go after OnCreate.
            if (_webView)
                (*_webView.*action)();
        });
    }
}

void WebViewContainer::WebViewCreated(Ref<WebView> webView)
{
    _webView = webView;
    Object()->SetActive(true);
}

void WebViewContainer::WebViewDestroyed()
{
    _webView = nullptr;
    Object()->SetActive(false);
}

}
