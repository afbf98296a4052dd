#pragma once

#include "game/lobby/HudItems.h"

namespace Game {

class GameDiceProgressManager;
class GameMultiplierManager;
class GameOpponentsManager;
class GamePlayManager;
class GameTooltipsManager;
class LocalizationManager;
class SpriteManager;
class UILinkStorageManager;

// A button that tells whose safe the player will open in the next bank heist, and how much this bet can
// bring.
class BankHeistHudItem : public HudItem {
public:
    BankHeistHudItem() : HudItem({.Picture = "icon_heist", .After = TutorialType::Main}) {}

private:
    void Bind() override;
    void Show();
    int64_t GetLargestPrize() const;
    void OnClick() override;

    Inject<GameDiceProgressManager> _dices{this};
    Inject<GameMultiplierManager> _multiplier{this};
    Inject<GameOpponentsManager> _opponents{this};
    Inject<GamePlayManager> _play{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<LocalizationManager> _texts{this};
    Inject<SpriteManager> _sprites{this};
    Inject<UILinkStorageManager> _links{this};
};

}
