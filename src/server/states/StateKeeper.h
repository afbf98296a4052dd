#pragma once

#include "server/states/GameStorageManager.h"
#include "server/states/IStateKeeper.h"

namespace Game {

// A manager that keeps a part of the player's progress. It is installed once, like any other. Its base gets
// the state from the services or the device, stores it, and tells whoever shows it:
//
//     class GameCalendarManager : public StateKeeper<Profile::CalendarState, StateFile::Calendar> {
//     public:
//         const State* GetState() const override { return &_rules.GetState(); }
//
//         void CollectDay()
//         {
//             if (auto reward = _rules.TryCompleteDaily(Now())) {
//                 Changed();
//                 _profileServer->CalendarCompleteDaily();
//             }
//         }
//
//     private:
//         void OnBegin(State newest) override { _rules.Init(GetConfig(), std::move(newest)); }
//
//         Profile::CalendarManager _rules;
//     };
template <IsRecord TState, StateFile file>
class StateKeeper : public Manager, public IStateKeeper<TState>, public IStoredState {
public:
    using State = TState;
    using KnownAs = Interfaces<IStateKeeper<State>>;

    Event<> CHANGE_STATE; // it is stored by then

    // Missing: that of a new player.
    void SetState(Nested<State> newest) override { _newest = newest ? *std::move(newest) : State(); }
    const State* GetState() const override = 0;
    bool HasBegun() const final { return _hasBegun; }

    // Makes the change now, or else as soon as there is a state.
    void WhenBegun(std::function<void()> change)
    {
        if (_hasBegun)
            change();
        else
            _changes.push_back(std::move(change));
    }

protected:
    // Takes the newest state, when all other keepers have theirs, too.
    virtual void OnBegin(State newest) = 0;

    void Store()
    {
        if (_hasBegun)
            _storage->Store(*this);
    }
    void Changed()
    {
        Store();
        CHANGE_STATE.Invoke();
    }

    // Answers the state that came since the last beginning, else the present one.
    const State& Newest() const { return _newest ? *_newest : *GetState(); }
    State TakeNewest() { return _newest ? *std::exchange(_newest, {}) : *GetState(); }

    Inject<GameStorageManager> _storage{this};

private:
    StateFile File() const final { return file; }
    void Restore() override
    {
        auto state = _storage->Read<State>(file);
        SetState(state ? Nested<State>(*std::move(state)) : nullptr);
    }
    void Begin() final
    {
        OnBegin(TakeNewest());
        _hasBegun = true;
        Changed();
        for (const auto& change : std::exchange(_changes, {}))
            change();
    }
    std::function<std::string()> Text() const override
    {
        return [state = *GetState()] { return ToJson(state, JsonLayout::Indented); };
    }

    std::optional<State> _newest;
    bool _hasBegun = false;
    std::vector<std::function<void()>> _changes; // those that came before there was a state
};

}
