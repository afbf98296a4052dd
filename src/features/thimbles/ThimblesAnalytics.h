#pragma once

#include "framework/Manager.h"

namespace Game {

class BackOffice;
class GameThimblesManager;
struct GameThimblesPlayInfo;

// Reports each cup, and the floors that were reached.
class ThimblesAnalytics : public Manager {
protected:
    void Initialize() override;

private:
    void OnCupLifted(const GameThimblesPlayInfo& play);

    Inject<BackOffice> _backOffice{this};
    Inject<GameThimblesManager> _thimbles{this};
};

}
