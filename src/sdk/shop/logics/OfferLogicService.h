#pragma once

#include "base/Waits.h"
#include "engine/platform/App.h"
#include "sdk/remoteconfigs/RemoteConfigsService.h"
#include "sdk/shop/logics/LogicMirror.h"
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
// When somebody else plays, whatever is under way ends without a word, and `Init` has to be called again.
template <class State> class OfferLogicService : public Manager {
public:
    using Config = typename State::Config;
    using Info = LogicInfo<State>;

    // A logic has another state, or none any more.
    Event<const String&, const std::optional<Info>&> UPDATED;

    Event<bool> INITIALIZED; // true after `Init`, false when the player is forgotten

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
        TakeCatalogue();
        for (const String& key : _states.Keys()) {
            if (ProceedsAt(key, placement))
                co_await Proceed(key);
        }
        for (const auto& [key, logic] : Logics(_logics)) {
            if (HasPlacement(*logic, placement) && !_states.Find(key) &&
                co_await Begin(key, logic, placement, player))
                begun.push_back(key);
        }
        co_return begun;
    }

    // All places of the game where logics of this kind may begin.
    List<String> GetPlacements() const
    {
        List<String> placements;
        for (const auto& [key, logic] : _logics) {
            for (const Conditional<Config>& variant : logic->conditionals) {
                for (const String& placement : variant.config.placements) {
                    if (!placements.Contains(placement))
                        placements.push_back(placement);
                }
            }
        }
        return placements;
    }

    // The logics that the player has in this place of the game, and the one with the key.
    std::vector<Info> GetInfos(std::string_view placement, const String& key = {}) const
    {
        std::vector<Info> infos;
        for (const auto& [name, logic] : _logics) {
            auto info = HasPlacement(*logic, placement) ? GetInfo(name) : std::nullopt;
            if (info)
                infos.push_back(std::move(*info));
        }
        if (auto info = GetInfo(key))
            infos.push_back(std::move(*info));
        return infos;
    }

    // All that the player has, also what the shop has no longer for others.
    std::vector<Info> GetInfos() const
    {
        std::vector<Info> infos;
        for (const String& key : _states.Keys()) {
            if (auto info = GetInfo(key))
                infos.push_back(std::move(*info));
        }
        return infos;
    }

    // None if the player hasn't got it, or if its config or an offer of it is missing.
    std::optional<Info> GetInfo(const String& key) const
    {
        ConfigRef config = FindConfig(key);
        if (!config)
            return {};
        Info info{key, _states.Find(key), config};
        for (const String& offerKey : info.State->GetOffers(*config)) {
            info.Offers.push_back(FindOffer(offerKey));
            if (!info.Offers.back()) {
                ZandorraDebug::LogError("IAP", "Can't find offer {} in chain {}", offerKey, key);
                return {};
            }
        }
        return info;
    }

    // Whether the shop has yet to answer an order for it.
    bool IsBuying(const String& key) const { return !_purchases.Get(key).IsDone(); }

    // Asks the server for what no notice has told.
    Task<bool> UpdateState() { co_return _isInitialized ? co_await _states.Read() : false; }

    // For developers: as if the player had never had any.
    Task<bool> ClearCheat()
    {
        if (App::Build().stage == ReleaseStage::Production) {
            ZandorraDebug::LogError("IAP", "Can't use ClearCheat in production build");
            co_return false;
        }
        auto answer = co_await _iap->Ask(CheatResetLogicRequestData{.type = Config::type});
        co_return !answer.IsError() && co_await _states.Read();
    }

protected:
    using ConfigRef = std::shared_ptr<const Config>;

    void Initialize() override
    {
        Manager::Initialize();
        _states.CHANGED.Add(this, &OfferLogicService::Tell);
        _iap->PLAYER_CHANGED.Add(this, &OfferLogicService::Clear);
        _store->PURCHASED.Add(this, &OfferLogicService::OnPurchased);
    }

    // --- What each kind does in its own way

    // Adds to "init" what only this kind says. False: there is nothing to begin with.
    virtual bool Prepare(LogicActionData& init, const Config& config, const CheckContext& player) const
    {
        return true;
    }

    // Tells the server what it may not have heard, because the game has ended.
    virtual Task<> Resume(String key) { co_return; }

    // Whether something may have become due when this place is reached.
    virtual bool ProceedsAt(const String& key, const String& placement) const
    {
        LogicRef logic = _logics.Get(key);
        return logic && HasPlacement(*logic, placement);
    }

    // Does what has become due. A logic that is over stays while the player pays for something that counts
    // for it. One that the server has forgotten only bars the next one. It stays for a month all the same: a
    // later start may find it again, and with it the prizes that the player has yet to take.
    virtual Task<> Proceed(String key)
    {
        constexpr int64_t month = 30 * 86400;
        auto state = _states.Find(key);
        ConfigRef config = FindConfig(key);
        bool isOver = config ? state->CanClean(*config, Now())
                             : state && state->isForgotten && state->IsExpired(Now() - month);
        if (isOver && !_store->IsPaying(NameInOrders(key)))
            co_await _states.Act(key, state->hash, "clean", {});
    }

    // Called when something is paid that counts for the logic, perhaps long after it was ordered.
    virtual void OnBought(const String& key, State& state, const IapHistoryOrder& order) {}

    // --- What the kinds do it with

    int64_t Now() const { return _time->GetCurrentUnixTimeInt(); }

    // The player's variant, in the version with which it has begun.
    ConfigRef FindConfig(const String& key) const
    {
        auto state = _states.Find(key);
        for (const Logics* logics : {&_logics, &_snapshots}) {
            LogicRef logic = logics->Get(key);
            if (!state || !logic || logic->logicHash != state->hash)
                continue;
            for (const Conditional<Config>& variant : logic->conditionals) {
                if (variant.key == state->conditionalKey && !variant.config.IsEmpty())
                    return {logic, &variant.config};
            }
        }
        return nullptr;
    }

    virtual Offer FindOffer(const String& extKey) const
    {
        return _offers->GetOfferByKey(extKey, _configs->GetDefaultCheckContext());
    }

    // True: the server has done it.
    Task<bool> Act(String key, String action, LogicActionData data = {})
    {
        if (!FindConfig(key))
            co_return false;
        auto result = co_await _states.Act(key, _states.Find(key)->hash, action, data);
        co_return result == LogicActionResult::Done;
    }

    // The same for an action that brings rewards. If the server refuses all that a logic still owes when it
    // is over, the logic goes: it would never end otherwise.
    Task<LogicClaimResult> Claim(
        String key, String action, LogicActionData data, List<Entity> rewards, bool isAll = true)
    {
        if (!FindConfig(key))
            co_return {};
        auto result = co_await _states.Act(key, _states.Find(key)->hash, action, data);
        if (result == LogicActionResult::Done)
            co_return {true, rewards};
        auto state = _states.Find(key);
        if (result == LogicActionResult::Refused && isAll && state && state->IsExpired(Now())) {
            state->isRefused = true;
            co_await Proceed(key);
        }
        co_return {};
    }

    // Asks the server at once what it hasn't told at the start, since the player needs it now.
    Task<bool> BeReady() { co_return _isInitialized || co_await Init(); }

    // Buys an offer for a logic, one at a time.
    Task<PurchaseResult> Order(String key, Offer offer, List<int32_t> slots, Json metaData)
    {
        using enum PurchaseStatus;
        if (!_isInitialized)
            co_return {.status = NotInitializedError};
        if (!offer) {
            ZandorraDebug::LogError("IAP", "Not found offer in {}", key);
            co_return {.status = OfferIsNull};
        }
        if (IsBuying(key))
            co_return {.status = DuplicateProductError};
        auto purchase = _store->Buy(offer, slots, metaData, {NameInOrders(key)});
        _purchases[key] = purchase;
        PurchaseResult result = co_await During(&_states, purchase);
        if (result.status == NoConnectionError || result.status == GetOrderIdError)
            co_await _states.Read(); // the server may have sold it all the same
        co_return result;
    }

    String NameInOrders(const String& key) const
    {
        auto state = _states.Find(key);
        return state && !state->dsn.empty() ? state->dsn : key;
    }

    void Tell(const String& key)
    {
        if (_isInitialized)
            UPDATED.Invoke(key, GetInfo(key));
    }

    Inject<IapService> _iap{this};
    Inject<OfferService> _offers{this};
    Inject<StoreService> _store{this};
    Inject<RemoteConfigsService> _configs{this};
    Inject<INtpTimer> _time{this};

    LogicMirror<State> _states{this};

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
        TakeCatalogue();
        _states.Load();
        for (const String& key : _states.Keys())
            co_await Resume(key); // before its states take the place of these
        if (!co_await _states.Read())
            co_return false;
        for (const String& key : _states.Keys())
            co_await LoadSnapshot(key);
        for (const String& key : _states.Keys())
            co_await Proceed(key);
        _isInitialized = true;
        INITIALIZED.Invoke(true);
        co_return true;
    }

    // Reads the logics anew when the catalogue has changed. States go on under those with which they began.
    void TakeCatalogue()
    {
        const OfferCatalogue& catalogue = _offers->GetCatalogue();
        if (std::exchange(_nonce, catalogue.Nonce()) == catalogue.Nonce())
            return;
        Logics old = std::exchange(_logics, catalogue.template GetLogics<OfferLogic<Config>>());
        for (const auto& [key, logic] : old) {
            if (_states.Find(key) && !FindConfig(key))
                _snapshots[key] = logic;
        }
    }

    // Gets the config with which a state began. Without it the logic rests until the next start.
    Task<> LoadSnapshot(String key)
    {
        auto state = _states.Find(key); // none if news from the server have taken it away meanwhile
        if (LogicRef logic = _logics.Get(key); !state || (logic && logic->logicHash == state->hash))
            co_return;
        String hash = state->hash;
        auto answer = co_await During(&_states, _iap->GetSnapshot(key, hash));
        auto logic = answer.data.template GetConcreteLogic<OfferLogic<Config>>();
        if (!logic) {
            state->isForgotten = answer.httpStatusCode == 404; // else the next start may get it
            co_return ZandorraDebug::LogError("IAP", "There is no snapshot of {} {}", key, hash);
        }
        logic->logicHash = hash; // it may lack its own
        _snapshots[key] = logic;
    }

    void Clear()
    {
        _states.Clear();
        _start = {};
        _isInitialized = false;
        _logics = _snapshots = {};
        _nonce = 0;
        _purchases = {};
        INITIALIZED.Invoke(false);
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
            const Config& config = variant.config;
            return !config.IsEmpty() && config.placements.Contains(placement) && variant.IsFor(player);
        });
        if (variant == logic->conditionals.end()) {
            ZandorraDebug::LogDebug("IAP", "Not found conditional for key {}", key);
            co_return false;
        }
        auto lifetime = variant->config.GetLifetime(Now());
        if (!lifetime)
            co_return false;
        LogicActionData init{.conditionalKey = variant->key, .expire = lifetime->expire};
        if (!Prepare(init, variant->config, player)) {
            ZandorraDebug::LogDebug("IAP", "Not found chain offers for key {}", key);
            co_return false;
        }
        co_return co_await _states.Act(key, logic->logicHash, "init", init) == LogicActionResult::Done;
    }

    void OnPurchased(const IapHistoryOrder& order, const List<String>& logicKeys)
    {
        for (const String& key : _states.Keys()) {
            if (logicKeys.Contains(NameInOrders(key)))
                OnBought(key, *_states.Find(key), order);
        }
    }

    Task<bool> _start;
    bool _isInitialized = false;
    int64_t _nonce = 0;                           // of the catalogue that was read
    Logics _logics;                               // as the catalogue has them
    Logics _snapshots;                            // as they were when states began under them
    Map<String, Task<PurchaseResult>> _purchases; // the last one of each logic
};

}
