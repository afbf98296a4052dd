#pragma once

#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/shop/IapLocalStorage.h"
#include "sdk/shop/IapService.h"
#include "sdk/shop/logics/LogicRequests.h"
#include "sdk/shop/offers/OfferService.h"
#include "sdk/shop/orders/StoreService.h"
#include "sdk/time/INtpTimer.h"

namespace ZandorraSDK {

// Runs the offer logics of one kind:
//
//     co_await _chains->Init();
//     co_await _chains->Generate("MainScreenTrigger", player);
//     for (const EndlessChainInfo& chain : _chains->GetInfos("MainScreen"))
//         Show(chain);
//
// The server keeps their states, and what is here follows its answers. When somebody else plays, whatever is
// under way ends without a word, and `Init` has to be called again.
template <class State> class OfferLogicService : public Manager {
public:
    using Config = typename State::Config;
    using Info = LogicInfo<State>;

    // A logic has another state, or none any more.
    Event<const String&, const std::optional<Info>&> UPDATED;

    // Learns what the player has. The catalogue has to be there.
    Task<bool> Init()
    {
        if (_start.IsDone())
            _start = Load();
        return _start;
    }
    bool IsInitialized() const { return _isInitialized; }

    // A place of the game is reached: what is over there goes, and what may begin for this player begins.
    // Answers the keys of the latter.
    Task<List<String>> Generate(String placement, CheckContext player)
    {
        List<String> begun;
        if (!_isInitialized) {
            ZandorraDebug::LogError("IAP", "{} isn't initialized!", State::type);
            co_return begun;
        }
        for (const auto& [key, logic] : _logics) {
            if (!HasPlacement(*logic, placement))
                continue;
            if (_states.Contains(key))
                co_await Proceed(key);
            if (!_states.Contains(key) && co_await Begin(key, logic, placement, player))
                begun.push_back(key);
        }
        co_return begun;
    }

    // What the player has there.
    std::vector<Info> GetInfos(std::string_view placement) const
    {
        std::vector<Info> infos;
        for (const auto& [key, logic] : _logics) {
            auto info = HasPlacement(*logic, placement) ? GetInfo(key) : std::nullopt;
            if (info)
                infos.push_back(std::move(*info));
        }
        return infos;
    }

    // None where he hasn't got it, and where its config or an offer of it is missing.
    std::optional<Info> GetInfo(const String& key) const
    {
        ConfigRef config = FindConfig(key);
        if (!config)
            return {};
        Info info{key, _states.At(key), config};
        for (const String& offerKey : info.State->GetOffers(*config)) {
            info.Offers.push_back(FindOffer(offerKey));
            if (!info.Offers.back()) {
                ZandorraDebug::LogError("IAP", "Can't find offer {} in chain {}", offerKey, key);
                return {};
            }
        }
        return info;
    }

protected:
    using ConfigRef = std::shared_ptr<const Config>;

    void Initialize() override
    {
        Manager::Initialize();
        _iap->PLAYER_CHANGED.Add(this, &OfferLogicService::Clear);
        _store->PURCHASED.Add(this, &OfferLogicService::OnPurchased);
    }

    // --- What each kind does in its own way

    // Adds to "init" what only this kind says. False: there is nothing to begin with.
    virtual bool Prepare(LogicActionData& init, const Config& config, const CheckContext& player) const
    {
        return true;
    }

    // Does what has become due.
    virtual Task<> Proceed(String key)
    {
        ConfigRef config = FindConfig(key);
        if (config && FindState(key)->CanClean(*config, Now()))
            co_await Act(key, "clean");
    }

    // Something is paid that counts for the logic, perhaps long after it was ordered.
    virtual void OnBought(const String& key, State& state, const IapHistoryOrder& order) {}

    // --- What the kinds do it with

    int64_t Now() const { return _time->GetCurrentUnixTimeInt(); }

    State* FindState(const String& key) const { return _states.Get(key).get(); }

    // The player's variant, in the version under which it has begun for him.
    ConfigRef FindConfig(const String& key) const
    {
        const State* state = FindState(key);
        for (const Logics* logics : {&_logics, &_snapshots}) {
            LogicRef logic = logics->Get(key);
            if (!state || !logic || logic->logicHash != state->hash)
                continue;
            for (const Conditional<Config>& variant : logic->conditionals) {
                if (variant.key == state->conditionalKey)
                    return {logic, &variant.config};
            }
        }
        return nullptr;
    }

    Offer FindOffer(const String& extKey) const
    {
        return _offers->GetOfferByKey(extKey, _configs->GetDefaultCheckContext());
    }

    // What changes only by actions. None without a state.
    auto GetStage(const String& key) const
    {
        const State* state = FindState(key);
        return state ? std::optional(state->GetStage()) : std::nullopt;
    }

    // Lets the server act. True: it has done it, whatever became of the answer.
    Task<bool> Act(String key, String action, LogicActionData data = {})
    {
        if (!FindConfig(key))
            co_return false;
        co_return co_await Send({{.key = key, .hash = FindState(key)->hash, .action = action, .data = data}});
    }

    // Asks for the states if they have changed.
    Task<bool> ReadStates()
    {
        int32_t answers = _answers;
        auto answer = co_await During(&_player, _iap->Ask(LogicStateRequestData<State>{.version = _version}));
        bool isDeleted = answer.data.deleted.Contains(State::type);
        if (isDeleted && _version)
            answer =
                co_await During(&_player, _iap->Ask(LogicStateRequestData<State>())); // there may be others
        if (answer.IsError()) {
            ZandorraDebug::LogWarning("IAP", "{} states can't be read: {}", State::type, answer.errorText);
            co_return false;
        }
        if (answers != _answers)
            co_return co_await ReadStates(); // what has come meanwhile may be newer
        if (answer.data.states || isDeleted) {
            _version = answer.data.states->version.value_or(0);
            Ids known;
            for (const auto& [key, state] : _states)
                known.insert(key);
            Take(answer.data.states->states, known);
        }
        co_return true;
    }

    // The same for something that brings rewards, which are those of the state before.
    Task<LogicClaimResult> Claim(String key, String action, LogicActionData data, List<Entity> rewards)
    {
        bool isClaimed = co_await Act(key, action, data);
        co_return {isClaimed, isClaimed ? rewards : List<Entity>()};
    }

    // Buys an offer for a logic, one at a time.
    Task<PurchaseResult> Order(String key, Offer offer, Json metaData)
    {
        using enum PurchaseStatus;
        if (!_isInitialized || !offer || IsBuying(key))
            co_return {.status = !_isInitialized ? NotInitializedError
                                 : !offer        ? OfferIsNull
                                                 : DuplicateProductError};
        Task<PurchaseResult> purchase = _purchases[key] =
            _store->Buy(offer, {}, metaData, {NameInOrders(key, *FindState(key))});
        PurchaseResult result = co_await During(&_player, purchase);
        if (result.status == NoConnectionError || result.status == GetOrderIdError)
            co_await ReadStates(); // the server may have sold it all the same
        co_return result;
    }
    static String NameInOrders(const String& key, const State& state)
    {
        return state.dsn.empty() ? key : state.dsn;
    }
    bool IsBuying(const String& key) const { return !_purchases.Get(key).IsDone(); }

    // After a change that no answer has brought.
    void Tell(const String& key)
    {
        if (_isInitialized)
            UPDATED.Invoke(key, GetInfo(key));
    }
    void Save()
    {
        LogicStates<State> stored{.version = _version};
        for (const auto& [key, state] : _states)
            stored.states[key] = *state;
        _storage->Change([&](IapLocalData& data) { data.logicStates[State::type] = Json::Of(stored); });
    }

    Inject<IapService> _iap{this};
    Inject<IapLocalStorage> _storage{this};
    Inject<OfferService> _offers{this};
    Inject<StoreService> _store{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<INtpTimer> _time{this};

    Map<String, std::shared_ptr<State>> _states;

private:
    using LogicRef = std::shared_ptr<const OfferLogic<Config>>;
    using Logics = Map<String, LogicRef>;

    Task<bool> Load()
    {
        if (_isInitialized || !_offers->HasCatalogue()) {
            ZandorraDebug::LogError(
                "IAP", "{}", _isInitialized ? "Already initialized" : "Offers initialization required!");
            co_return false;
        }
        _logics = _offers->GetCatalogue().template GetLogics<OfferLogic<Config>>();
        ReadStored();
        if (!co_await ReadStates())
            co_return false;
        for (const auto& [key, state] : Map(_states))
            co_await LoadSnapshot(key, state->hash);
        for (const auto& [key, state] : Map(_states))
            co_await Proceed(key);
        co_return _isInitialized = true;
    }

    void ReadStored()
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

    // Without it the state rests until the next start.
    Task<> LoadSnapshot(String key, String hash)
    {
        if (LogicRef logic = _logics.Get(key); logic && logic->logicHash == hash)
            co_return;
        auto answer = co_await During(&_player, _iap->GetSnapshot(key, hash));
        auto logic = answer.data.template GetConcreteLogic<OfferLogic<Config>>();
        if (!logic)
            co_return ZandorraDebug::LogError("IAP", "There is no snapshot of {} {}", key, hash);
        logic->logicHash = hash; // it may lack its own
        _snapshots[key] = logic;
    }

    void Clear()
    {
        _player.RenewLife();
        _start = {};
        _isInitialized = false;
        _version = 0;
        _logics = _snapshots = {};
        _states = {};
        _actions = {};
        _purchases = {};
    }

    static bool HasPlacement(const OfferLogic<Config>& logic, std::string_view placement)
    {
        return std::ranges::any_of(logic.conditionals, [&](const Conditional<Config>& variant) {
            return variant.config.placements.Contains(placement);
        });
    }

    Task<bool> Begin(String key, LogicRef logic, String placement, CheckContext player)
    {
        auto variant = std::ranges::find_if(logic->conditionals, [&](const Conditional<Config>& variant) {
            return variant.config.placements.Contains(placement) && variant.IsFor(player);
        });
        if (variant == logic->conditionals.end())
            co_return false;
        auto lifetime = variant->config.GetLifetime(Now());
        LogicActionData init{.conditionalKey = variant->key};
        if (!lifetime || !Prepare(init, variant->config, player))
            co_return false;
        init.expire = lifetime->expire;
        co_return co_await Send({{.key = key, .hash = logic->logicHash, .action = "init", .data = init}});
    }

    // One action on a logic waits for another. If that has changed the logic, it was meant for something that
    // is gone, as the second of two taps is.
    Task<bool> Send(LogicActionRequest<State> request)
    {
        String key = request.key;
        auto stage = GetStage(key);
        while (!_actions.Get(key).IsDone())
            co_await During(&_player, _actions.Get(key).Ended());
        if (GetStage(key) != stage)
            co_return false;
        Task<bool> action = _actions[key] = Exchange(request);
        co_return co_await action;
    }

    // When an answer is lost, the states tell whether the server has heard of the action. If not, it is sent
    // once more.
    Task<bool> Exchange(LogicActionRequest<State> request)
    {
        auto stage = GetStage(request.key);
        for (int32_t tries = 0; tries < 2 && GetStage(request.key) == stage; ++tries) {
            auto answer = co_await During(&_player, _iap->Ask(request));
            bool isEmpty = answer.data.states.IsNull() && request.action != "clean";
            ZandorraDebug::LogDebug(
                "IAP", "{} {}: {} {}", State::type, request.action, request.key, !answer.IsError());
            if (!answer.IsError() && !isEmpty) {
                Take(answer.data.states, {request.key});
                co_return true;
            }
            if (!co_await ReadStates())
                break;
        }
        co_return FindState(request.key) && GetStage(request.key) != stage;
    }

    // The states of an answer. Those that it should have and lacks are gone.
    void Take(const Map<String, State>& states, Ids changed)
    {
        ++_answers;
        for (const std::string& key : changed)
            _states.Remove(key);
        for (const auto& [key, state] : states) {
            _states[key] = std::make_shared<State>(state);
            changed.insert(key);
        }
        Save();
        for (const std::string& key : changed)
            Tell(key);
    }

    void OnPurchased(const IapHistoryOrder& order, const List<String>& logicKeys)
    {
        for (const auto& [key, state] : Map(_states)) {
            if (logicKeys.Contains(NameInOrders(key, *state)))
                OnBought(key, *state, order);
        }
    }
    Tracked _player; // whose life ends when somebody else plays
    bool _isInitialized = false;
    Task<bool> _start;
    Logics _logics;       // as the catalogue has them
    Logics _snapshots;    // as they were when states began under them
    int64_t _version = 0; // of the states when they were read
    int32_t _answers = 0;
    Map<String, Task<bool>> _actions;
    Map<String, Task<PurchaseResult>> _purchases;
};

}
