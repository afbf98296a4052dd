#pragma once

#include "base/Event.h"
#include "framework/Manager.h"
#include "game/board/GameStateManager.h"
#include "game/lobby/HudColumn.h"

namespace ZandorraSDK {
class ActionBase;
class ActionManager;
class TourneysService;
}

namespace Game {

class HudItemsManager;
class WindowsQueueManager;

// Keeps the points that the player has earned until the board has time to show them: after a throw, or while
// it waits for the next one. A new player hasn't seen any race yet: then they wait for its button, too.
class TourneyPointsProcessor : public Manager {
public:
    // Lets all waiting points fly, or returns the running flight, which takes them along.
    std::shared_ptr<ActionBase> Show();

    struct Points {
        String TourneyId;
        int64_t Amount = 0;
    };
    Event<const Points&> SHOWN; // the points have landed on the tourney's button

    std::optional<Points> Take(); // the next points to fly
    void Land();
    bool HasTimeForPrize() const; // false while the player is busy with something else
    void Drop(const String& tourneyId) { _waiting.erase(tourneyId); }

    bool IsFlying(const String& tourneyId) const { return _flying.TourneyId == tourneyId; }
    bool IsExpecting(const String& tourneyId) const
    {
        return IsFlying(tourneyId) || _waiting.contains(tourneyId);
    }

    // The points fly to this button. None while the tourney has no button.
    void SetButton(const String& tourneyId, const Ref<HudItemView>& button) { _buttons[tourneyId] = button; }
    Ref<HudItemView> FindButton(const String& tourneyId) const { return _buttons.Get(tourneyId); }

protected:
    void Initialize() override;

private:
    void OnInterlude(InterludeMoment moment, InterludeActions& actions);
    Routine ShowAtRest();
    bool MayShow(const String& tourneyId) const;
    bool HasPoints() const;
    bool HasDueStep() const;

    std::map<String, int64_t> _waiting; // by tourney
    Points _flying;
    Map<String, Ref<HudItemView>> _buttons;
    std::shared_ptr<ActionBase> _flight;
    std::weak_ptr<ActionBase> _pause; // lets the board wait for the end of the flight

    Inject<ActionManager> _actions{this};
    Inject<GameStateManager> _states{this};
    Inject<HudItemsManager> _hudItems{this};
    Inject<TourneysService> _tourneys{this};
    Inject<WindowsQueueManager> _queue{this};
};

}
