#pragma once

#include "base/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/context/Inject.h"
#include "game/rewards/RewardCells.h"
#include "shared/profile/Thimbles.h"

namespace Engine {
class Build;
class Views;
struct Place;
}

namespace Game {

class GameItemsManager;
class IAudioManager;

// The animal that serves the lift.
class PorterView : public Component {
public:
    SLOT(LayoutRect, body);
    SLOT(LayoutRect, head);
    SLOTS(LayoutRect, arms, 2);

    Routine Wave();
    void Ask(); // invites the player to choose a cup
    void Cheer();
    void Shrug();
    void Rest();

private:
    // The angles are in degrees. Arms at 0 point upwards.
    void Pose(float armAngle, float headAngle, float seconds);
};

// A cup, and what lies under it.
class CupItemView : public Component {
public:
    SLOT(Button, button);
    SLOT(LayoutRect, cup);
    SLOT(Image, star);
    SLOT(Text, multiplier); // in place of the star
    SLOT(CanvasGroup, prize);
    SLOT(LayoutRect, points);
    SLOT(Text, amount);
    SLOT(BareRewardCellsView, rewards);

    void SetPrize(int32_t points, const Rewards& rewards);
    void SetMultiplier(int32_t count);
    Tween Raise(bool isUp);
};

// A lift with three cups in it. It goes from floor to floor.
class ThimblesLiftView : public Component, public Injectable {
public:
    SLOT(LayoutRect, cabin);
    SLOT(PorterView, porter);
    SLOTS(CupItemView, cups, 3);
    SLOTS(LayoutRect, doors, 2);
    SLOT(Image, sign); // on the doors, while it moves
    SLOT(Text, floor);
    SLOT(Rays, light);

    Task<> Arrive();
    Task<> OpenDoors();
    Task<> CloseDoors();
    Task<> Ride(int32_t from, int32_t to); // with closed doors

    Task<> ShowPrizes(std::vector<Profile::ThimbleReward> rewards);
    Task<> CoverPrizes();
    Task<> Whirl();
    Task<> Lift(CupItemView& cup, bool isEmpty, Profile::ThimbleEventRewardType prize);
    void PutBack();

    void Hush(); // ends all sounds that would go on
    void OnDisable() override { Hush(); }

private:
    Task<> Swap(int32_t a, int32_t b, float seconds);
    Task<> SlideDoors(float x);
    void Play(const char* sound) const;

    Inject<GameItemsManager> _items{this};
    Inject<IAudioManager> _audio{this};
};

void AddThimblesLift(Views& views);

// The porter with the cups, for popups.
void BuildPorterStage(Build& b, const Place& place);

}
