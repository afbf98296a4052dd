#pragma once

#include "framework/Manager.h"
#include "game/ITutorials.h"
#include "game/lobby/GameBubbleNotificationManager.h"
#include "server/IFeatures.h"
#include "ui/core/UILinkKey.h"
#include "ui/windows/WindowData.h"

namespace Engine {
class Build;
}

namespace Game {

// A button below the board.
struct LobbyMenuButton {
    int32_t Place = 0; // the lowest is the leftmost
    std::string Picture;
    std::string Caption;
    std::string Click; // its name in analytics
    WindowId Window{}; // none leads to the city
    BubbleNotificationType News{};
    FeatureType Feature = FeatureType::None;     // the button is pale until the player may use it
    TutorialType After = TutorialType::Main;     // a new player can use the button after this tutorial
    UILinkKey Link{};                            // lets tutorials find it
    void (*BuildMore)(Engine::Build&) = nullptr; // adds something to its template
};

// An entry of the `MenuPopup`.
struct LobbyMenuEntry {
    int32_t Place = 0; // the lowest is the first
    std::string Picture;
    std::string Caption;
    WindowId Window{};
    FeatureType Feature = FeatureType::None;
    std::optional<BubbleNotificationType> News = {};
    bool CountsNews = false; // the badge shows how many there are
};

// What the player reaches from the lobby at any time. It begins with what every game has. A feature adds its
// own when it is installed:
//
//     game.Get<LobbyMenus>()->Add(
//         LobbyMenuEntry{40, "icon_calendar", "MENU_CALENDAR", CalendarWindowData::Id()});
class LobbyMenus : public Manager {
public:
    LobbyMenus();

    void Add(LobbyMenuButton button);
    void Add(LobbyMenuEntry entry);

    const std::vector<LobbyMenuButton>& Buttons() const { return _buttons; }
    const std::vector<LobbyMenuEntry>& Entries() const { return _entries; }

private:
    std::vector<LobbyMenuButton> _buttons;
    std::vector<LobbyMenuEntry> _entries;
};

}
