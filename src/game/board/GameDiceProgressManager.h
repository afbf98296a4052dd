#pragma once

#include "game/items/ItemPlaces.h"
#include "game/items/OwedItems.h"
#include "server/states/StateKeeper.h"
#include "shared/board/Dices.h"

namespace ZandorraSDK {
class INtpTimer;
class ITimer;
}

namespace Game {

class FeatureManager;
class ILevelRules;
class GameBoosterManager;
class GameMultiplierManager;
class GameSegmentsManager;
class LocalizationManager;
class PushNotificationsManager;
class ZandorraSegmentationManager;

// The player's dice. Throws spend them, time brings them back, and for a while they may be free.
class GameDiceProgressManager : public StateKeeper<Board::DicesState, StateFile::Dices>, public IDicePool {
public:
    using KnownAs = Interfaces<IStateKeeper<State>, IDicePool>;

    Event<> CHANGE_PROGRESS; // also every second while dice are on their way
    Event<int64_t> DICE_REFILL;
    Event<int64_t> DICE_ADDED; // the amount, which is below 0 for the price of a throw
    // The player has tapped the bet: (before, after), which are equal if there is no other one.
    Event<int32_t, int32_t> MULTIPLIER_CHANGED;

    const State* GetState() const override { return &_dices.GetState(); }
    bool IsSettled() const override { return _owed->IsSettled(); }

    Board::DicesManager& Dices() { return _dices; }
    const Board::DicesManager& Dices() const { return _dices; }
    int64_t Amount() const { return _dices.GetState().Amount; }
    void AddDices(int64_t delta) override;
    std::optional<int64_t> SecondsToRefill() const; // none if the dice are all there

    // Tells the player why a throw is impossible: no dice are left, for which the caller has a text's key, or
    // there are too few for the bet.
    std::string DescribeShortage(std::string_view noneLeft) const;

    void UpdateRules(); // call it when the player's level has changed

    bool IsUnlimitDice() const;
    std::optional<DateTime> UnlimitExpiresAt() const { return _dices.GetState().UnlimitExpiresAt; }
    void SetUnlimitExpiresAt(DateTime time);

    // Only GameMultiplierManager calls these two, and tells the board about the new bet.
    void SetNextMultiplier();
    bool SetSessionMultiplier(); // the bet with which the player begins; false if that changes nothing

protected:
    void Initialize() override;

private:
    void OnBegin(State newest) override;
    Board::DicesConfig GetConfig() const;
    void OnOneSecondTick();
    void OnBoostersChanged();
    void ScheduleReminder(); // a notification for the moment when all dice are there again
    Board::DicesManager::Refill RefillDices();
    int64_t Now() const;

    Board::DicesManager _dices;

    Inject<INtpTimer> _clock{this};
    Inject<ITimer> _timer{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameSegmentsManager> _segments{this};
    Inject<LocalizationManager> _texts{this};
    Inject<ILevelRules> _levels{this};
    Inject<PushNotificationsManager> _push{this};
    Inject<ZandorraSegmentationManager> _segmentation{this};
    Inject<GameBoosterManager> _boosters{this};
    Inject<OwedItems> _owed{this};
    Inject<FeatureManager> _features{this};
};

}
