#pragma once

#include "sdk/shop/logics/CustomLogic.h"
#include "sdk/shop/offers/Offer.h"

namespace ZandorraSDK {

// Offers that go on as the player buys and plays: chains, tasks, passes and stamp cards. Each kind has a
// config, which the catalogue brings, and a state, which the server keeps. Here is what all kinds have in
// common. Times are Unix seconds, lengths of time are seconds.

struct LogicConfig : Record {
    int32_t priority = 0;    // among those of its kind
    List<String> placements; // of the game, where it begins and where it is shown
    OfferTrigger trigger = OfferTrigger::Undefined;
    String schedule; // when it may begin, see OfferTimer; a client trigger needs none
    bool isLocalTime = false;
    int32_t duration = 0;     // seconds until it ends, if the schedule names no end
    int32_t minAvailable = 0; // seconds that must be left until that end, or it doesn't begin
    int32_t throttle = 0;     // seconds from its beginning until it may begin anew
    int32_t cooldown = 0;     // seconds from its last change until then
    Json ui;                  // how it looks

    FIELDS(Record, FIELD(priority), FIELD(placements), FIELD(trigger), FIELD(schedule),
        FIELD(isLocalTime, "loc"), FIELD(duration), FIELD(minAvailable), FIELD(throttle), FIELD(cooldown),
        FIELD(ui))

    struct Lifetime {
        std::optional<int64_t> expire; // none: for ever
    };
    bool IsEmpty() const { return false; } // whether nobody could do anything with it

    // How long it lasts if it begins now. None: it may not begin.
    std::optional<Lifetime> GetLifetime(int64_t now) const;
    // Whether one that was made and changed at these times may begin anew.
    bool HasRested(int64_t generated, int64_t updated, int64_t now) const;
};

struct LogicState : Record {
    String conditionalKey; // the variant of the config
    String hash;           // the version of the config
    int64_t started = 0;
    std::optional<int64_t> expire;
    int64_t updated = 0;
    String dsn; // names it in the orders that count for it

    FIELDS(Record, FIELD(conditionalKey, "key"), FIELD(hash), FIELD(started), FIELD(expire), FIELD(updated),
        FIELD(dsn, "dsn", leftOutWhenNull))

    bool isRefused = false;   // it is over, and the server refuses to pay what it owes
    bool isForgotten = false; // the server has its config no longer

    bool IsExpired(int64_t now) const { return expire && *expire < now; }
    // Whether it may go. It stays until the player has taken all prizes that were reached.
    bool IsOver(int64_t now, bool hasPrize) const { return IsExpired(now) && (!hasPrize || isRefused); }
};

// All states of a kind, by the keys of their logics.
template <class State> struct LogicStates : Record {
    Map<String, State> states;
    std::optional<int64_t> version; // another one with every change

    FIELDS(Record, FIELD(states), FIELD(version, "v"))
};

template <class Config> struct OfferLogic : ConditionalLogic<Config> {
    static constexpr CustomLogicType type = Config::type;

    String logicHash; // another one with every change

    FIELDS(ConditionalLogic<Config>, FIELD(logicHash, "hash"))
};

// A logic as the player has it. It keeps the state that it was made with.
template <class T> struct LogicInfo {
    String Key;
    std::shared_ptr<const T> State;
    std::shared_ptr<const typename T::Config> Config;
    std::vector<Offer> Offers; // that it sells or gives

    // None outside of them.
    Offer GetOffer(int32_t index) const
    {
        return index >= 0 && index < int32_t(Offers.size()) ? Offers[index] : Offer();
    }
};

struct LogicClaimResult {
    bool Success = false;
    List<Entity> Rewards; // that the player gets
};

}
