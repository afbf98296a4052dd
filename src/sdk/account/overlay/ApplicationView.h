#pragma once

#include "base/Enum.h"
#include "engine/ui/Button.h"
#include "sdk/account/overlay/ApplicationIconView.h"
#include "sdk/overlay/TruncatedText.h"

namespace Engine {
class Build;
}

namespace ZandorraSDK {

ENUM(ApplicationType, (Current), (Installed), (NotInstalled));

// One of the maker's games, with what the player can do about it.
class ApplicationView : public Component {
public:
    SLOT(ApplicationIconView, icon);
    SLOT(TruncatedText, title);
    SLOT(Graphic, registered); // the mark of those that know the account

    SLOT(Button, settings); // of the current game
    SLOT(Button, signOut);
    SLOT(Button, open);
    SLOT(Button, install);

    void Show(ApplicationType type, std::string_view name, std::string iconUrl, bool isRegistered);
};

void BuildApplicationView(Build& b);

// A game that belongs to the account.
class ConnectedAccountView : public Component {
public:
    SLOT(ApplicationIconView, icon);
    SLOT(TruncatedText, title);

    void Show(std::string_view name, std::string iconUrl);
};

void BuildConnectedAccountView(Build& b);

}
