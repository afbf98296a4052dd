#pragma once

#include "sdk/log/ZandorraDebug.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/logics/LogicRequests.h"

#include <set>

namespace ZandorraSDK {

enum class LogicActionResult {
    Done,
    Failed,  // nobody has answered, or not to the point: it can be tried again
    Refused, // for good
};

// The player's states of one kind of offer logic. The server keeps them, and this follows its answers. It is
// a part of the service that it serves.
template <class State> class LogicMirror final : public Tracked {
public:
    explicit LogicMirror(Injectable* owner) : _iap(owner), _storage(owner) {}

    Event<const String&> CHANGED; // the logic with this key has another state, or none any more

    // None where the player hasn't got it. Whoever keeps one sees what changes here, but not what the server
    // answers.
    std::shared_ptr<State> Find(const String& key) const { return _states.Get(key); }
    std::vector<String> Keys() const
    {
        std::vector<String> keys;
        for (const auto& [key, state] : _states)
            keys.push_back(key);
        return keys;
    }

    // The part of the state that only actions change. There is none without a state.
    auto GetStage(const String& key) const
    {
        std::shared_ptr<State> state = Find(key);
        return state ? std::optional(state->GetStage()) : std::nullopt;
    }

    // Reads the states as they were when the game ended.
    void Load()
    {
        try {
            auto stored = _storage->Data().logicStates.Get(State::type).template As<LogicStates<State>>();
            for (const auto& [key, state] : stored.states)
                _states[key] = std::make_shared<State>(state);
            _version = stored.version.value_or(0);
        } catch (const JsonError& error) {
            ZandorraDebug::LogError("IAP", "{} states are asked for anew: {}", State::type, error.what());
        }
    }

    void Store()
    {
        LogicStates<State> stored{.version = _version};
        for (const auto& [key, state] : _states)
            stored.states[key] = *state;
        _storage->Change([&](IapLocalData& data) { data.logicStates[State::type] = Json::Of(stored); });
    }

    // Keeps a state that the kit has changed by itself. The server may have counted that before, so it is
    // asked as if an older version were known, and tells all.
    void Save()
    {
        --_version;
        ++_changes;
        Store();
    }

    // Says that the server has told of a step by itself. Answers that are on their way may be older.
    void NoteNews() { ++_changes; }

    // Asks the server what has changed.
    Task<bool> Read()
    {
        int32_t changes = _changes;
        auto answer = co_await _iap->Ask(LogicStateRequestData<State>{.version = _version});
        bool isDeleted = answer.data.deleted.Contains(State::type);
        if (isDeleted && _version)
            answer = co_await _iap->Ask(LogicStateRequestData<State>()); // there may be others
        if (answer.IsError()) {
            ZandorraDebug::LogWarning("IAP", "{} states can't be read: {}", State::type, answer.errorText);
            co_return false;
        }
        if (changes != _changes)
            co_return co_await Read(); // what has come meanwhile may be newer
        if (answer.data.states || isDeleted) {
            _version = answer.data.states->version.value_or(0);
            Take(answer.data.states->states, Keys());
        }
        co_return true;
    }

    // Lets the server act. Done: it has, whatever became of its answer. One action on a logic waits for
    // another. If that has changed the logic, it was meant for something that is gone, as the second of two
    // taps is.
    Task<LogicActionResult> Act(String key, String hash, String action, LogicActionData data)
    {
        auto stage = GetStage(key);
        while (!_actions.Get(key).IsDone())
            co_await _actions.Get(key).Ended();
        if (GetStage(key) != stage)
            co_return LogicActionResult::Failed;
        Task<LogicActionResult> answered = _actions[key] =
            Send({{.key = key, .hash = hash, .action = action, .data = data}});
        co_return co_await answered;
    }

    // Forgets the player who has left. Whatever is under way ends without a word.
    void Clear()
    {
        RenewLife();
        _states = {};
        _version = 0;
        _actions = {};
        _unanswered.clear();
    }

private:
    // Sends an action. When the answer is lost, the states tell whether the server has heard it. If not, it
    // is sent once more. After a mere refusal they tell what the player has done on another device.
    Task<LogicActionResult> Send(LogicActionRequest<State> request)
    {
        using enum LogicActionResult;
        auto stage = GetStage(request.key);
        bool isSame = true, isRefused = false;
        for (int32_t tries = 0; isSame && !isRefused && tries < 2; ++tries) {
            int32_t changes = _changes;
            auto answer = co_await _iap->Ask(request);
            bool isEmpty = answer.data.states.IsNull() && request.action != "clean";
            ZandorraDebug::LogDebug(
                "IAP", "{} {}: {} {}", State::type, request.action, request.key, !answer.IsError());
            if (!answer.IsError() && !isEmpty) {
                _unanswered.erase(request.key);
                if (changes == _changes || !co_await Read()) // what has come meanwhile may be newer
                    Take(answer.data.states, {request.key});
                co_return Done;
            }
            isRefused = IsRefusal(answer);
            if (!isRefused)
                _unanswered.insert(request.key);
            isSame = co_await Read() && GetStage(request.key) == stage;
        }
        if (isSame) // the server has done nothing
            _unanswered.erase(request.key);
        if (Find(request.key) && GetStage(request.key) != stage && _unanswered.erase(request.key))
            co_return Done;
        co_return isRefused ? Refused : Failed;
    }

    // A server that fails or wants another token has decided nothing.
    static bool IsRefusal(const ServerResult& answer)
    {
        bool hasReason = answer.errorType == ServerResponseErrorType::InternalServerError;
        return (hasReason || answer.IsRefused()) && !answer.IsLost() && answer.httpStatusCode != 401;
    }

    // The states of an answer. Those that it should have and lacks are gone.
    void Take(const Map<String, State>& states, std::vector<String> changed)
    {
        ++_changes;
        for (const String& key : changed)
            _states.Remove(key);
        for (const auto& [key, state] : states) {
            _states[key] = std::make_shared<State>(state);
            if (std::ranges::find(changed, key) == changed.end())
                changed.push_back(key);
        }
        Store();
        for (const String& key : changed)
            CHANGED.Invoke(key);
    }

    Inject<IapService> _iap;
    Inject<IapLocalStorage> _storage;

    Map<String, std::shared_ptr<State>> _states;
    int64_t _version = 0; // of the states when they were read
    int32_t _changes = 0;
    Map<String, Task<LogicActionResult>> _actions; // the last one on each logic
    std::set<String> _unanswered;                  // logics on which the server may have acted without a word
};

}
