#pragma once

#include "framework/context/Injector.h"
#include "sdk/tourneys/TourneysDataContainer.h"
#include "sdk/tourneys/TourneysRequests.h"
#include "sdk/tourneys/TourneysSettings.h"

namespace ZandorraSDK {

class GameSegmentationService;
class INtpTimer;
struct Segment;

inline GameResult Refused(TourneysError error)
{
    return {.Refusal = int32_t(error)};
}

// Knows all tourneys, those that the player has joined, and what can be claimed there. `TourneysService`
// derives from it, and brings it up to date.
class TourneysDataService {
public:
    const List<TourneysItem>& GetTourneys() const { return _data.Tourneys; }
    const TourneysItem* FindTourney(const String& tourneyId) const { return _data.FindTourney(tourneyId); }
    const TourneysInfo* FindInfo(const String& tourneyId) const // of one that the player has joined
    {
        return FindEntry(_data.Infos, tourneyId);
    }
    // How far the player and the clan are with entering it.
    const TourneysUserInfo* FindUserInfo(const String& tourneyId) const
    {
        return FindEntry(_data.UserInfos, tourneyId);
    }
    const TourneysClanInfo* FindClanInfo(const String& tourneyId) const
    {
        return FindEntry(_data.ClanInfos, tourneyId);
    }
    const TourneysRewardState* FindRewardState(const String& tourneyId) const
    {
        return FindEntry(_data.RewardStates, tourneyId);
    }
    std::optional<TourneysTerms> GetTerms(const TourneysItem& tourney) const; // none without settings
    const TourneysModuleSettings& Settings() const { return _terms; }

    TourneyState GetState(const TourneysItem& tourney) const { return tourney.StateAt(Now()); }
    TimeSpan GetTimeLeft(const TourneysItem& tourney) const; // until the next state

    // The tourney of a series in which this player may take part. `segments` becomes those that he had to
    // belong to, if filters have decided.
    const TourneysItem* GetTargetTourney(const String& rootKey, TourneyState state,
        TourneyType type = TourneyType::Ladder, TourneyOpponentType opponents = TourneyOpponentType::PVP,
        std::vector<Segment>* segments = nullptr) const;
    // Empty: the player belongs to none.
    String GetTargetSegmentKey(const TourneysItem& tourney, std::vector<Segment>* segments = nullptr) const;
    bool CanJoin(const TourneysItem& tourney) const;

    // The league that is so many above the present one.
    std::optional<TourneysLeague> FindLeague(const TourneysItem& tourney, int32_t offset = 0) const;

    // The steps that are reached and not paid yet, by their places in the settings.
    List<int32_t> GetDueCheckPoints(const TourneysItem& tourney) const;

    // Whether the prize for a place can be claimed, or why not.
    TourneysRewardStatus CanTakePositionReward(const String& tourneyId, int64_t place) const;
    // Whether the player, or the clan, has the points without which nothing is paid.
    TourneysRewardStatus CanTakeMinPointsThreshold(const String& tourneyId) const;

    // For games that let players enter before it begins. Ours doesn't.
    bool CanPrejoin(const TourneysItem& tourney) const;

protected:
    template <class T> using Answer = GameAnswer<T, TourneysError>;

    explicit TourneysDataService(Injectable* owner) : _segmentation(owner), _clock(owner) {}

    int64_t Now() const; // in Unix milliseconds

    // How each step stands, as far as that can be said without asking the service for a clan's members.
    Answer<TourneysCheckpointsResult> ListCheckPoints(const String& tourneyId) const;

    // Whether one can take part. Grids are listed, and that is all.
    static bool IsPlayed(const TourneysItem& tourney)
    {
        return tourney.Type == TourneyType::Ladder || tourney.Type == TourneyType::League;
    }

    TourneysModuleSettings _terms;
    TourneysDataContainer _data;

private:
    int64_t GetPoints(const TourneysItem& tourney, const TourneysTerms& terms) const;
    bool IsThresholdReached(const TourneysItem& tourney, const TourneysTerms& terms) const;

    Inject<GameSegmentationService> _segmentation;
    Inject<INtpTimer> _clock;
};

}
