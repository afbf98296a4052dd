/*
 * Checks that a player's states and preferences survive a restart, a change of player and a disk
 * that can't be written. Small keepers hold the dice and the chest; a throw changes both and hands
 * them to the storage, which a worker writes while the frames run. Start builds a new game over
 * the same folder, where Restore reads the files and Begin hands each keeper its state. Tests
 * damage or remove files in between and compare the amounts.
 */
#include "engine/Runtime.h"
#include "engine/platform/Files.h"
#include "engine/platform/TemporaryRoot.h"
#include "framework/GameContext.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "sdk/shop/SampleShop.h"
#include "sdk/start/KitExtension.h"
#include "server/RpcManager.h"
#include "server/states/StateKeeper.h"
#include "shared/board/CommunityChestState.h"
#include "shared/board/DicesState.h"

#include <gmock/gmock.h>

using namespace Game;

namespace {

// Holds a state openly, so that tests can read it. Changes have to go through Change, as writing
// to the field alone would store nothing.
template <IsRecord State, StateFile file> struct Keeper : StateKeeper<State, file> {
    const State* GetState() const override { return &state; }
    void OnBegin(State newest) override { state = newest; }
    void Change(const std::function<void(State&)>& change)
    {
        change(state);
        // Needs "this", since the base depends on the template's parameters and its members aren't
        // found otherwise.
        this->Store();
    }

    State state;
};
using Dices = Keeper<Board::DicesState, StateFile::Dices>;
using Chest = Keeper<Board::CommunityChestState, StateFile::CommunityChest>;

// A player without services, who comes back to the same device.
struct StorageTest : testing::Test {
    StorageTest() { Start(); }

    void Start()
    {
        // The old game ends before the new one reads the same files.
        game.reset();
        game = std::make_unique<GameContext>();
        game->Install<KitExtension>();
        game->Install<RpcManager>();
        game->Install(std::make_shared<DevicePrefsFile>(Files::PersistentPath()));
        game->Install(std::make_shared<PlayerPrefsFile>(Files::PersistentPath()));
        game->Install<GameStorageManager>();
        game->Install<Dices>();
        game->Install<Chest>();
        game->Initialize();
        // The keepers have to be installed by now, and Begin has to follow, as it gives them what
        // was read.
        game->Get<GameStorageManager>()->Restore();
        game->Get<GameStorageManager>()->Begin();
    }

    // Changes the player within a running game. The keepers still hold the state of the one
    // before, until Restore and Begin bring that of the new one.
    void Enter(int64_t userId)
    {
        auto& storage = *game->Get<GameStorageManager>();
        storage.TakePlayer(userId);
        storage.Restore();
        storage.Begin();
    }

    // Lets a worker write the states to the disk.
    void Write()
    {
        runtime.Step();
        runtime.Step();
    }

    // A throw that costs a die and brings something into the van.
    void Throw()
    {
        // Both changes fall between the same two frames, so they have to be found together later,
        // or not at all.
        game->Get<Dices>()->Change([](Board::DicesState& state) { --state.Amount; });
        game->Get<Chest>()->Change([](Board::CommunityChestState& state) { ++state.DebitCount; });
    }

    int64_t Amount() { return game->Get<Dices>()->state.Amount; }
    int32_t Debits() { return game->Get<Chest>()->state.DebitCount; }

    TemporaryRoot root;
    Runtime runtime{{.manual = true, .root = root.path}};
    std::unique_ptr<GameContext> game;
    std::string folder = Files::PersistentPath() + "/game/";
};

}

TEST_F(StorageTest, APlayerGoesOnFromWhereHeLeft)
{
    EXPECT_EQ(Amount(), 50);
    Throw();
    Write();
    EXPECT_THAT(Files::Read(folder + "dices-state.data"), testing::StartsWith("{\n  \"Amount\": 49"));
    Throw();
    Start(); // starts before the last throw is written
    // 50 less two throws: the second one counts, although no frame has run since.
    EXPECT_EQ(Amount(), 48);
    EXPECT_EQ(Debits(), 2);

    game->Get<GameStorageManager>()->DeleteAllStates();
    Start();
    EXPECT_EQ(Amount(), 50);
}

TEST_F(StorageTest, EachPlayerOfTheDeviceFindsHisOwnThings)
{
    auto enter = [this](int64_t userId) {
        Enter(userId);
        return fmt::format("{} dice, token {}, language {}", Amount(),
            game->Get<PlayerPrefsFile>()->Get("token", 0), game->Get<DevicePrefsFile>()->Get("language", 0));
    };
    enter(7);
    Throw();
    game->Get<PlayerPrefsFile>()->SetAsync("token", 1);
    game->Get<DevicePrefsFile>()->SetAsync("language", 2);
    Write();
    // A new player starts with full dice and no token, while the language belongs to the device
    // and stays.
    EXPECT_EQ(enter(8), "50 dice, token 0, language 2");
    game->Get<PlayerPrefsFile>()->SetAsync("token", 3);
    Write();
    Start();
    EXPECT_EQ(enter(7), "49 dice, token 1, language 2");
    EXPECT_EQ(enter(8), "50 dice, token 3, language 2");
    enter(7); // later tests begin where the last player was
}

TEST_F(StorageTest, WhoseFilesLieInTheMainFolderIsFoundOutAgain)
{
    constexpr int64_t offline = 0, ada = 7, bob = 8;
    struct Case {
        const char* name;
        std::vector<int64_t> before; // who has played, the first one in the main folder
        bool hasOlderVersion;        // that version had only the main folder
        std::vector<int64_t> after;
    };
    const Case cases[] = {{"first online after an older version", {offline}, true, {ada, offline}},
        {"one player", {ada}, false, {ada}}, {"offline only", {offline}, false, {ada, offline}},
        {"the second player first", {ada, bob}, false, {bob, ada}},
        {"offline as the second", {ada, offline}, false, {offline, ada}},
        {"the first one of three", {ada, offline, bob}, false, {ada, bob, offline}}};
    for (const auto& [name, before, hasOlderVersion, after] : cases) {
        std::map<int64_t, int64_t> amounts;
        for (int64_t player : before) {
            Start();
            Enter(player);
            // Throws once more for each player before him: the first ends with 49 dice, the second
            // with 48, the third with 47. A mixed-up folder thus shows in the amount.
            for (size_t i = 0; i <= amounts.size(); ++i)
                Throw();
            amounts[player] = Amount();
            if (player == offline)
                game->Get<KitFiles>()->Write({.name = "zandorra/sample-logics.data"}, SampleShopData());
            Write();
        }
        game.reset();
        std::string note = Files::PersistentPath() + "/prefs_first_player.bytes";
        // Notes whose files lie in the main folder. It has to exist here, or the damage below
        // would test nothing.
        ASSERT_TRUE(Files::Exists(note));
        if (hasOlderVersion)
            Files::Delete(note);
        else
            Files::Write(note, std::string(2, '\0')); // what a sudden end may leave
        for (int64_t player : after) {
            Start();
            Enter(player);
            // A player who hasn't played before has to find 50, not the dice of whoever owns the
            // main folder.
            EXPECT_EQ(Amount(), amounts.contains(player) ? amounts[player] : 50) << name << ", " << player;
        }
        Enter(before[0]); // later starts begin where the last player was
        game.reset();
        // The next case needs a device on which nobody has played.
        Files::DeleteFolder(Files::PersistentPath());
    }
    Start();
}

TEST_F(StorageTest, WhatChangesTogetherIsFoundTogetherWhereverTheWritingStopped)
{
    Write();
    std::string place = folder + "dices-state.data";
    Files::Delete(place);
    // A folder with something in it takes the place of the file, so the dice can't be written
    // while the chest can.
    Files::CreateFolder(place + "/in the way");
    Throw();
    Write();
    EXPECT_THAT(Files::Read(folder + "community-chest-state.data"), testing::HasSubstr("\"DebitCount\": 1"));

    game.reset();
    Files::DeleteFolder(place);
    Start();
    // No dice file is left, so the 49 can only come from what was set aside before the writing
    // stopped.
    EXPECT_EQ(Amount(), 49);
    EXPECT_EQ(Debits(), 1);
    EXPECT_FALSE(Files::Exists(Files::PersistentPath() + "/unfinished.data"));
}

TEST_F(StorageTest, AFullDiskDoesntStopAThrow)
{
    Write();
    Files::DeleteFolder(folder);
    // A file in place of the folder keeps any state from being written there.
    Files::Write(Files::PersistentPath() + "/game", "in the way");
    Throw();
    Write();
    // The storage still answers with the newest state, although no file can hold it.
    EXPECT_EQ(game->Get<GameStorageManager>()->Read<Board::DicesState>(StateFile::Dices)->Amount, 49);
}
