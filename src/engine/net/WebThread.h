#pragma once

#include "engine/net/Url.h"
#include "engine/net/WebAnswer.h"

#include <atomic>

namespace Engine {

// A request on its way.
struct WebTransfer {
    WebQuery query;
    std::function<void(WebAnswer)> done; // called on the network thread, unless nobody wants it any more
    std::atomic<bool> isWanted = true;
    std::string host = HostOf(query.url);
};

// The thread on which all requests run side by side. It lives from the first one to `Stop`.
namespace WebThread {

void Start(std::shared_ptr<WebTransfer> transfer);
void BreakOff(WebTransfer& transfer);
void Stop();

// Whoever moves the game's clock by hand waits here until all requests are answered, save those whose server
// says that it takes a while (status 102).
void WaitForAnswers();

}

}
