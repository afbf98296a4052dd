#pragma once

#include "framework/Manager.h"
#include "sdk/shop/logics/BattlePass.h"

namespace ZandorraSDK {
class BattlePassService;
class INtpTimer;
class PlayerPrefsFile;
}

namespace Game {

class OfferButtons;

// Knows the player's paths, and puts their buttons beside the board.
class PiggyPathManager : public Manager {
public:
    // The paths for a place of the game, and the one with the key. One that is over stays until the player
    // has taken all prizes.
    std::vector<BattlePassInfo> GetPasses(std::string_view placement, const String& key = {}) const;

protected:
    void Initialize() override;

private:
    Inject<BattlePassService> _passes{this};
    Inject<INtpTimer> _clock{this};
    Inject<OfferButtons> _buttons{this};
    Inject<PlayerPrefsFile> _prefs{this};
};

}
