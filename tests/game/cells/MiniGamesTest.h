/*
 * Gives tests of single mini-games a running game with the managers and views that SetUp installs.
 * Play then opens a window and hands back its answer as a task, so a test can press buttons first
 * and look at the task later.
 */
#pragma once

#include "app/settings/LocalizationManager.h"
#include "engine/assets/Views.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "game/board/MultiplierItem.h"
#include "game/settings/RateUsManager.h"
#include "ui/UITest.h"
#include "ui/widgets/SpriteManager.h"

namespace Game {

// The games of the cells, without the board that leads to them.
class MiniGamesTest : public UITest {
protected:
    void SetUp() override
    {
        UITest::SetUp();
        game->Install<RateUsManager>();
        game->Install<SpriteManager>();
        AddMultiplierItem(Views::Get());
        Get<LocalizationManager>().Begin(SystemLanguage::English);
    }

    // The modules are added before Ask, which needs a window for this type of data. The 30 steps
    // let it open; the task may still be running on return.
    template <class Data> Task<Data> Play(Data data, void (*add)(ModuleManager&))
    {
        add(Get<ModuleManager>());
        auto game = Get<WindowsManager>().Ask(std::move(data));
        player.Steps(30);
        return game;
    }
};

}
