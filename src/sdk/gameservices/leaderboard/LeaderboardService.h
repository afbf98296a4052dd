/*
 * Describes the records of the ladders and declares the calls that read them. Each public call has
 * a private `Get` member, which holds the path, the trigger name and the type of the answer. The
 * records' `FIELDS` tie each member to its JSON name, so a member can be renamed here as long as
 * the quoted name stays.
 */
#pragma once

#include "sdk/gameservices/GameService.h"

namespace ZandorraSDK {

// `MemberNotFound` has its number written out because it doesn't follow on from the one before.
ENUM(LeaderboardError, (NoError), (LadderKeyInvalidFormat), (MemberNotFound, 10));

// Names a ladder.
struct LeaderboardKey : Record {
    String Type;
    String Guid;

    FIELDS(Record, FIELD(Type, "type"), FIELD(Guid, "guid"))
};

struct LeaderboardItem : Record {
    String Member; // a player's id, as a rule
    int64_t Place = 0;
    int64_t Score = 0;

    FIELDS(Record, FIELD(Member, "member"), FIELD(Place, "place"), FIELD(Score, "score"))
};

struct LeaderboardItemResult : Record {
    LeaderboardItem Item;

    // A single entry comes wrapped under "item", while lists come under "items"; hence two result
    // types.
    FIELDS(Record, FIELD(Item, "item"))
};

struct LeaderboardItemsResult : Record {
    List<LeaderboardItem> Items;

    FIELDS(Record, FIELD(Items, "items"))
};

// For developers. Without a score somebody leaves the ladder.
struct LeaderboardCheatRequestData : Record {
    LeaderboardKey LadderKey;
    String Member;
    std::optional<int64_t> Score;

    // An empty `Score` is left out of the JSON altogether, whereas 0 is sent as a real score.
    FIELDS(Record, FIELD(LadderKey, "ladderKey"), FIELD(Member, "member"),
        FIELD(Score, "score", leftOutWhenNull))
};

// Reads the ladders on which players and others are ranked:
//
//     auto answer = co_await _leaderboards->Range(ladder, 1, 50);
//     if (answer.Success)
//         Show(answer.Data->Items);
class LeaderboardService final : public GameService<LeaderboardError> {
public:
    // The final `false` is `reportsErrors`.
    LeaderboardService() : GameService({"Leaderboard", "1.0.0", &KitHosts::Leaderboards, false}) {}

    using ItemAnswer = Task<Answer<LeaderboardItemResult>>;
    using ItemsAnswer = Task<Answer<LeaderboardItemsResult>>;

    ItemsAnswer Top(const LeaderboardKey& ladder, int64_t count, std::string_view member);
    ItemsAnswer Range(const LeaderboardKey& ladder, int64_t place, int64_t count); // places begin with 1
    ItemAnswer Member(const LeaderboardKey& ladder, std::string_view member);
    // The two counts are separate: 2 and 3 ask for `numberUp=2&numberDown=3`.
    ItemsAnswer Neighbours(
        const LeaderboardKey& ladder, std::string_view member, int64_t countUp, int64_t countDown);

private:
    Get<LeaderboardItemsResult> _top{this, "ladder/top", "Top"};
    Get<LeaderboardItemsResult> _range{this, "ladder/range", "Range"};
    Get<LeaderboardItemResult> _member{this, "ladder/member", "Member"};
    Get<LeaderboardItemsResult> _neighbours{this, "ladder/neighbours", "Neighbours"};
};

}
