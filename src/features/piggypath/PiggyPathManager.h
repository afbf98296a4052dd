#pragma once

#include "framework/Manager.h"
#include "game/shop/IPassWords.h"
#include "sdk/shop/logics/BattlePass.h"

namespace ZandorraSDK {
class BattlePassService;
class INtpTimer;
class PlayerPrefsFile;
}

namespace Game {

class OfferButtons;
class OfferFamilies;

// Knows the player's paths, which it lets begin, and puts their buttons beside the board.
class PiggyPathManager : public Manager, public IPassWords {
public:
    using KnownAs = Interfaces<IPassWords>;

    // The paths for a place of the game, and the one with the key. One that is over stays until the player
    // has taken all prizes.
    std::vector<BattlePassInfo> GetPasses(std::string_view placement, const String& key = {}) const;

protected:
    void Initialize() override;

private:
    PassWords WordsForBoughtPass() const override
    {
        return {"PIGGY_PATH_UNLOCKED", "PIGGY_PATH_UNLOCKED_TEXT", "piggy_path_pig"};
    }

    Inject<BattlePassService> _passes{this};
    Inject<INtpTimer> _clock{this};
    Inject<OfferButtons> _buttons{this};
    Inject<OfferFamilies> _families{this};
    Inject<PlayerPrefsFile> _prefs{this};
};

}
