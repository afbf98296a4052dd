#pragma once

#include "base/DateTime.h"
#include "base/List.h"
#include "base/String.h"
#include "base/Task.h"
#include "sdk/profiles/ProfileDataMap.h"
#include "shared/city/CityState.h"

namespace Game {

// What everybody may know of a player.
struct PlayerInfo : ProfileInfoBase {
    int64_t UserId = 0;
    String Name;
    String Avatar;

    FIELDS(ProfileInfoBase, FIELD(UserId, "uid"), FIELD(Name, "data.name"), FIELD(Avatar, "data.avatar"))
};

// Without it opponents have no names.
class IPlayerInfos {
public:
    virtual ~IPlayerInfos() = default;
    virtual Task<List<PlayerInfo>> GetPlayerInfoListAsync(List<int64_t> userIds) = 0;
};

struct GameOpponentData {
    int64_t UserId = 0; // negative for a bot
    String Name;
    String Avatar;
    DateTime ProlongateAt;            // when another one must be fetched
    std::optional<int32_t> CellIndex; // on the board, for a spy
};

struct GameOpponentCityData {
    int32_t CityIndex = 0;
    List<City::CityItemState> CityItems;
    bool ShieldOn = false;
};

}
