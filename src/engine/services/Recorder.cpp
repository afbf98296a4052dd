/*
 * Answers in place of outside services: Ask records each call and returns the next answer scripted
 * for that operation, or a default one. AskLater does the same but lets a frame pass.
 */
#include "engine/services/Recorder.h"

#include "base/Waits.h"

#include <deque>
#include <limits>
#include <map>

namespace Engine::Recorder {

static constexpr size_t maxCalls = 10'000; // players play for hours
static std::vector<ServiceCall> calls;
static std::map<std::string, std::deque<ServiceAnswer>> script;

const std::vector<ServiceCall>& Calls()
{
    return calls;
}

void Next(std::string operation, ServiceAnswer answer)
{
    script[std::move(operation)].push_back(std::move(answer));
}

ServiceAnswer Ask(std::string operation, std::vector<std::string> arguments)
{
    ServiceAnswer answer;
    if (auto& answers = script[operation]; !answers.empty()) {
        answer = std::move(answers.front());
        answer.isScripted = true;
        answers.pop_front();
    }
    // At 10,000 calls the oldest 5,000 go, so positions in Calls shift.
    if (calls.size() == maxCalls)
        calls.erase(calls.begin(), calls.begin() + maxCalls / 2);
    calls.push_back({std::move(operation), std::move(arguments)});
    // Thrown only after the call is recorded and its answer used up.
    if (answer.kind == ServiceAnswer::Exception)
        throw std::runtime_error(answer.text);
    return answer;
}

Task<ServiceAnswer> AskLater(std::string operation, std::vector<std::string> arguments)
{
    ServiceAnswer answer = Ask(std::move(operation), std::move(arguments));
    // An infinite wait: whoever awaits this answer isn't resumed.
    if (answer.kind == ServiceAnswer::Silence)
        co_await RealSeconds(std::numeric_limits<double>::infinity());
    co_await NextFrame();
    co_return answer;
}

void Reset()
{
    calls.clear();
    script.clear();
}

}
