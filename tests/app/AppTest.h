/*
 * Sets up a game with its kit, server and app extensions on a temporary root, with services of the
 * test's own for accounts, configs and shop. The runtime is manual, so `SetConfig` and `Finish`
 * step it themselves until what they wait for is done. `Restart` replaces the game alone; root,
 * runtime and services stay as they are.
 */
#pragma once

#include "app/AppExtension.h"
#include "app/kit/ZandorraManager.h"
#include "engine/Runtime.h"
#include "engine/platform/App.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/GameContext.h"
#include "sdk/settings/ZandorraSettings.h"
#include "sdk/start/KitExtension.h"
#include "server/ServerExtension.h"
#include "services/AccountService.h"
#include "services/ConfigsService.h"
#include "services/ShopService.h"

#include <gmock/gmock.h>

namespace Game {

// All that features stand on, without a scene. It starts as often as a test likes, on the same device.
class AppTest : public testing::Test {
protected:
    AppTest()
    {
        App::Build().stage = ReleaseStage::Develop;
        Restart();
    }

    void Restart()
    {
        // The old game must be gone before the new one is built; the assignment alone would build
        // first.
        game.reset();
        game = std::make_unique<GameContext>();
        game->Install<KitExtension>();
        game->Install<ServerExtension>();
        game->Install<AppExtension>();
        game->Initialize();
    }

    template <class T> T& Get() { return *game->Get<T>(); }

    // Starts the kit with this remote configuration. Can be called once for each game.
    void SetConfig(const char* key, const std::string& value)
    {
        // Addresses and answer are in place before `InitCore` starts the kit.
        KitHosts& hosts = Get<ZandorraSettings>().Test;
        hosts.Account = accounts.Url();
        hosts.Configs = configs.Url();
        hosts.Shop = shop.Url();
        Get<ZandorraSettings>().TimeServers = {};
        configs.AnswerWith("config", key, value);
        auto& kit = Get<ZandorraManager>();
        kit.InitCore();
        while (!kit.IsInited())
            runtime.Step();
    }

    template <class T> T Finish(Task<T> task)
    {
        while (!task.IsDone())
            runtime.Step();
        return task.Result();
    }

    // Destroyed from the bottom up: the game goes first, while the runtime and the services still
    // exist.
    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path}};
    AccountService accounts;
    ConfigsService configs;
    ShopService shop{[this](const std::string& token) { return accounts.PlayerOf(token); }};
    std::unique_ptr<GameContext> game;
};

}
