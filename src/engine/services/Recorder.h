#pragma once

#include "base/Task.h"

namespace Engine {

struct ServiceAnswer {
    enum Kind { Success, Failure, Silence, Exception } kind = Success;
    int32_t code = 0; // what it means is up to the service
    std::string text;
    bool isScripted = false; // set by the recorder

    bool IsSuccess() const { return kind == Success; }
};

struct ServiceCall {
    std::string operation; // such as "store.buy"
    std::vector<std::string> arguments;

    bool operator==(const ServiceCall&) const = default;
};

// All services outside the game are played by stand-ins. This is the list of what they were asked, and the
// script of their answers. On the main thread only.
namespace Recorder {

const std::vector<ServiceCall>& Calls(); // the latest ones

// Sets the answer to the operation's next call. Several of them answer as many calls, one after the other,
// and without any each call is a success.
void Next(std::string operation, ServiceAnswer answer);

// For the stand-ins: notes the call and takes its answer. A scripted exception is thrown here.
ServiceAnswer Ask(std::string operation, std::vector<std::string> arguments = {});
// The same, answered in the next frame, and with silence never.
Task<ServiceAnswer> AskLater(std::string operation, std::vector<std::string> arguments = {});

void Reset();

}

}
