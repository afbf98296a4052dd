/*
 * Offers a gift letter with made-up contents as an offline window, and registers GiftRemoteConfig
 * under its key.
 */
#include "devtools/cheats/Cheats.h"
#include "features/gifts/GameGiftManager.h"
#include "features/gifts/GiftLetterWindow.h"

namespace Game {

namespace {

class GiftsCheats : public Cheats {
    void Initialize() override
    {
        Cheats::Initialize();
        // After(hour) is worked out when this lambda runs, not when Initialize makes it.
        auto letter = [this] {
            return GiftLetterWindowData{
                .Gift = {.FinishAt = After(hour), .Items = {{DiceItem(), 100}, {MoneyItem(), 100'000}}}};
        };
        AddWindow(letter, CheatPlace::Offline); // a service wouldn't pay it
        AddConfig<GiftRemoteConfig>("reward_params");
    }
};

}

void InstallGiftsCheats(IContext& game)
{
    game.Install<GiftsCheats>();
}

}
