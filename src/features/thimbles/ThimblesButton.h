/*
 * A HUD button for one thimbles event. The event's key is kept as the item's Key, and the balance,
 * the countdown and the window to open are all looked up with it, so each event needs a button of
 * its own.
 */
#pragma once

#include "game/lobby/HudItems.h"

namespace Game {

class GameThimblesManager;
class InventoryManager;
class UILinkStorageManager;

// A button that leads to an event. Its badge counts the tokens.
class ThimblesButton : public HudItem {
public:
    static constexpr TutorialType after = TutorialType::Wheel;

    ThimblesButton(const String& eventKey, const String& icon)
        : HudItem({.Picture = icon,
              .Priority = 2,
              .Feature = FeatureType::Thimbles,
              .After = after,
              .Key = eventKey})
    {}

private:
    void Bind() override;
    void ShowBalance();
    void OnClick() override;

    Inject<GameThimblesManager> _thimbles{this};
    Inject<InventoryManager> _inventory{this};
    Inject<UILinkStorageManager> _links{this};
};

}
