#pragma once

#include "base/Format.h"
#include "framework/log/LogChannel.h"
#include "server/sync/GameSyncErrorData.h"
#include "shared/board/BoardState.h"
#include "shared/board/CommunityChestState.h"
#include "shared/board/DicesState.h"
#include "shared/profile/Calendar.h"
#include "shared/profile/CardsState.h"
#include "shared/profile/CheckPoints.h"
#include "shared/profile/Chests.h"
#include "shared/profile/Missions.h"

namespace Game {

// Where a state of a service comes from: the answer to something that the player did, or a message that the
// service has sent by itself.
enum class StateSource { Answer, Message };

// Holds a state as a service has it against the game's own. Each difference is a line in the log; the first
// that must not be is the reason why the two disagree, and ends the comparison.
class Comparison {
public:
    explicit Comparison(GameSyncErrorType type);

    StateSource Source = StateSource::Answer;
    bool IsCompleted = false; // the game's own state is, so that the service may have begun anew

    // Whether the two are of the same day, season or round. If not, midnight has come between a move and its
    // answer, or one side has begun the next one first. Then they have nothing to agree on.
    bool IsSamePeriod(const FormatArgument& server, const FormatArgument& client) const;

    // Nothing happens where the two values are the same.
    void Note(std::string_view what, const FormatArgument& server, const FormatArgument& client);
    void Warn(std::string_view what, const FormatArgument& server, const FormatArgument& client);
    void Require(std::string_view what, const FormatArgument& server, const FormatArgument& client);

    void Tell(std::string_view line) const;
    void Fail(std::string reason);

    const String& Reason() const { return _reason; } // missing when the two agree

private:
    std::string _name;
    LogChannel _channel = LogChannel::Game;
    String _reason;
};

void Compare(Comparison& comparison, const Board::BoardState& server, const Board::BoardState& client);
void Compare(Comparison& comparison, const Board::DicesState& server, const Board::DicesState& client);
void Compare(Comparison& comparison, const Board::CommunityChestState& server,
    const Board::CommunityChestState& client);
void Compare(Comparison& comparison, const Profile::CardsState& server, const Profile::CardsState& client);
void Compare(
    Comparison& comparison, const Profile::MissionsState& server, const Profile::MissionsState& client);
void Compare(
    Comparison& comparison, const Profile::CheckPointsState& server, const Profile::CheckPointsState& client);
void Compare(
    Comparison& comparison, const Profile::CalendarState& server, const Profile::CalendarState& client);
void Compare(Comparison& comparison, const Profile::ChestState& server, const Profile::ChestState& client);

}
