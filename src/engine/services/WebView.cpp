#include "engine/services/WebView.h"

#include "base/Waits.h"
#include "engine/services/Recorder.h"

namespace Engine {

void WebView::Open(const std::string& address, Ref<SceneObject> container)
{
    OpenLater(address);
}

Task<void> WebView::OpenLater(std::string address)
{
    ServiceAnswer answer = co_await Recorder::AskLater("web.open", {address});
    if (answer.IsSuccess())
        ADDRESS_CHANGED.Invoke(address);
    else
        FAILED.Invoke();
}

void WebView::GoBack()
{
    Recorder::Ask("web.back");
}

void WebView::GoForward()
{
    Recorder::Ask("web.forward");
}

void WebView::Reload()
{
    Recorder::Ask("web.reload");
}

void WebView::Close()
{
    CloseLater();
}

Task<void> WebView::CloseLater()
{
    co_await Recorder::AskLater("web.close");
    CLOSE_REQUESTED.Invoke();
}

}
