#pragma once

#include "base/Event.h"
#include "base/Task.h"

namespace Engine {

class SceneObject;

// A web page inside the game. The stand-in shows none: it says that the page has come, and the rest is up to
// the events that a test raises. Scripted by "web.open".
class WebView : public Tracked {
public:
    void Open(const std::string& address, Ref<SceneObject> container);
    void GoBack();
    void GoForward();
    void Reload();
    void Close(); // the page is asked first: CLOSE_REQUESTED follows

    Event<const std::string&> ADDRESS_CHANGED;
    Event<> FAILED;
    Event<> CLOSE_REQUESTED;
    Event<const std::string&> MESSAGE; // from the page

private:
    Task<void> OpenLater(std::string address);
    Task<void> CloseLater();
};

}
