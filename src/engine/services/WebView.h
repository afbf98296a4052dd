#pragma once

#include "base/Event.h"
#include "base/Task.h"

namespace Engine {

class Helper;
class SceneObject;

// A web page that belongs to the game. On a desktop it has a window of its own in front of the game, made by
// the program `webpage`. The page sends a message with `webkit.messageHandlers.game.postMessage("text")`.
//
// Without a display there is a stand-in, scripted by "web.open": it says that the page has come, and the rest
// is up to the events that a test raises.
class WebView : public Tracked {
public:
    WebView();
    ~WebView() override;

    void Open(const std::string& address, Ref<SceneObject> container);
    void GoBack() { Tell("back"); }
    void GoForward() { Tell("forward"); }
    void Reload() { Tell("reload"); }
    void Close(); // CLOSE_REQUESTED follows, as when the player closes the page

    // Forgets what the page has stored, such as cookies. On a desktop that also ends with its window.
    void TryClearAllData() { Tell("clear"); }

    Event<const std::string&> ADDRESS_CHANGED;
    Event<> FAILED;
    Event<> CLOSE_REQUESTED;
    Event<const std::string&> MESSAGE; // from the page

private:
    void Tell(const char* wish);
    Task<void> OpenLater(std::string address);
    Task<void> Listen(std::shared_ptr<Helper> page);
    void Hear(const std::string& line);
    Task<void> CloseLater();

    std::shared_ptr<Helper> _page; // none without a display
};

}
