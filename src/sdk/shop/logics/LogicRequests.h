#pragma once

#include "engine/net/Url.h"
#include "sdk/shop/logics/OfferLogic.h"

namespace ZandorraSDK {

// What the shop server is asked about offer logics, and what it tells by itself.

// The player has come further.
RECORD(OfferProgressNotifyEvent, Record,
    (String) logic,
    (CustomLogicType) type,
    (int64_t) started, // in Unix seconds, as the next
    (int64_t) updated,
    (Json) data); // in a form of its own for each type

// The name of the file that holds a logic as it was in one version, in a folder for each game.
inline std::string GetSnapshotName(const String& logicKey, const String& hash)
{
    return fmt::format("/logic/{}.{}.json", EscapeUrlData(logicKey), EscapeUrlData(hash));
}

constexpr std::string_view logicStatePath = "v1/state";

template <class State> struct LogicStateResponseData : Record {
    Nested<LogicStates<State>> states; // none: nothing has changed
    List<String> deleted;              // the kinds of which what is known counts no longer

    FIELDS(Record, FIELD(states, State::type), FIELD(deleted, "$del"))
};

template <class State> struct LogicStateRequestData : Record {
    using Answer = LogicStateResponseData<State>;
    static constexpr std::string_view path = logicStatePath;

    int64_t version = 0; // of what is known; 0: nothing is

    FIELDS(Record, FIELD(version, State::type))
};

// A reward of a pass, by its place in the config.
struct BattlePassClaimDataItem : Record {
    int64_t ChainIndex = 0;
    int64_t ProgressIndex = 0;
    Json DeveloperPayload;

    FIELDS(Record, FIELD(ChainIndex, "chain"), FIELD(ProgressIndex, "progress"),
        FIELD(DeveloperPayload, "developerPayload", leftOutWhenNull))
};

// The data of all actions. Each uses some of the fields.
struct LogicActionData : Record {
    String conditionalKey; // of the variant that begins
    List<String> offers;
    String offer;
    String next; // the offer of the task that follows
    std::optional<int64_t> expire;
    List<int32_t> endless;
    std::optional<int32_t> position;
    std::optional<int64_t> claimed; // how many the player has claimed by now
    List<BattlePassClaimDataItem> items;
    std::optional<int32_t> stamps;
    bool claim = false;
    std::optional<int32_t> action, progress; // for developers: how far the player has come
    Json developerPayload;                   // for whoever gives the player the prize

    FIELDS(Record, FIELD(conditionalKey, "sub", leftOutWhenNull), FIELD(offers, "offers", leftOutWhenNull),
        FIELD(offer, "offer", leftOutWhenNull), FIELD(next, "next", leftOutWhenNull),
        FIELD(expire, "expire", leftOutWhenNull), FIELD(endless, "endless", leftOutWhenNull),
        FIELD(position, "pos", leftOutWhenNull), FIELD(claimed, "claimed", leftOutWhenNull),
        FIELD(items, "items", leftOutWhenNull), FIELD(stamps, "stamps", leftOutWhenNull),
        FIELD(claim, "claim", leftOutWhenZero), FIELD(action, "action", leftOutWhenNull),
        FIELD(progress, "progress", leftOutWhenNull),
        FIELD(developerPayload, "developerPayload", leftOutWhenNull))
};

struct LogicActionRequestData : Record {
    static constexpr std::string_view path = "v1/logic.action";
    static constexpr bool isDated = true;

    String key;
    String hash; // of the version that the action is for
    String action;
    LogicActionData data;

    FIELDS(Record, FIELD(key), FIELD(hash), FIELD(action), FIELD(data))
};

template <class State> struct LogicActionRequest : LogicActionRequestData {
    using Answer = LogicStates<State>; // of those that have changed

    FIELDS(LogicActionRequestData)
};

// --- What only developers ask for

// The player has never had any logic of this kind.
struct CheatResetLogicRequestData : Record {
    using Answer = Json;
    static constexpr std::string_view path = "cheats/logic.reset";

    CustomLogicType type = CustomLogicType::Unknown;

    FIELDS(Record, FIELD(type))
};

// The player gets what a task of a chain pays.
struct CheatOfferTaskRewardsRequestData : Record {
    using Answer = Json;
    static constexpr std::string_view path = "cheats/logic.reward";

    String key;
    String sub; // the variant
    int32_t step = 0;
    std::optional<bool> collect;

    FIELDS(Record, FIELD(key), FIELD(sub, "sub", leftOutWhenNull), FIELD(step),
        FIELD(collect, "collect", leftOutWhenNull))
};

}
