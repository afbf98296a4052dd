/*
 * Shows a web page through a helper program and turns the lines it sends into events. `_page` is
 * the page that counts: a Listen loop runs as long as its own page is still there, so replacing or
 * dropping `_page` ends it. Without a display no helper is started, and the address is reported as
 * if the page had come.
 */
#include "engine/services/WebView.h"

#include "base/Waits.h"
#include "engine/services/Helper.h"
#include "engine/services/Recorder.h"

#include <SDL.h>

namespace Engine {

WebView::WebView() = default;
WebView::~WebView() = default;

void WebView::Open(const std::string& address, Ref<SceneObject> container)
{
    _page = nullptr;
    OpenLater(address);
}

Task<void> WebView::OpenLater(std::string address)
{
    ServiceAnswer answer = co_await Recorder::AskLater("web.open", {address});
    if (!answer.IsSuccess())
        FAILED.Invoke();
    else if (SDL_WasInit(SDL_INIT_VIDEO))
        Listen(_page = std::make_shared<Helper>("webpage", std::vector{address}));
    else
        ADDRESS_CHANGED.Invoke(address);
}

// Hears what the page says, until another one takes its place.
Task<void> WebView::Listen(std::shared_ptr<Helper> page)
{
    // Tells a helper that never spoke, which is a failure, from one that ended after speaking,
    // which counts as closed.
    bool hasCome = false;
    while (page == _page) {
        auto lines = page->TakeLines();
        if (!lines) {
            _page = nullptr;
            if (!hasCome)
                Console::Warn("the program that shows web pages doesn't run");
            (hasCome ? CLOSE_REQUESTED : FAILED).Invoke();
            co_return;
        }
        for (const std::string& line : *lines) {
            hasCome = true;
            Hear(line);
            co_await NextFrame(); // whoever has heard it may have done away with this view
            if (page != _page)
                co_return;
        }
        co_await NextFrame();
    }
}

void WebView::Hear(const std::string& line)
{
    // "message hi there" splits at the first space into "message" and "hi there"; without a space
    // the whole line is the kind and the text is empty.
    size_t space = std::min(line.find(' '), line.size());
    std::string_view kind = std::string_view(line).substr(0, space);
    std::string text = line.substr(std::min(space + 1, line.size()));
    if (kind == "address") {
        ADDRESS_CHANGED.Invoke(text);
    } else if (kind == "message") {
        MESSAGE.Invoke(text);
    } else if (kind == "failed") {
        _page = nullptr;
        FAILED.Invoke();
    }
}

void WebView::Tell(const char* wish)
{
    Recorder::Ask(std::string("web.") + wish);
    if (_page)
        _page->Write(wish);
}

void WebView::Close()
{
    CloseLater();
}

Task<void> WebView::CloseLater()
{
    co_await Recorder::AskLater("web.close");
    _page = nullptr;
    CLOSE_REQUESTED.Invoke();
}

}
