/*
 * Keeps each player's states in files and writes the changed ones together at the end of a frame.
 * A state has to pass through `Setup` before it is stored, since the write looks it up by its
 * file. `Store` only notes the file, and the first note after a write starts the routine that
 * writes them all. Changing the player writes at once, while the folder is still the former one's.
 */
#include "server/states/GameStorageManager.h"

#include "base/Console.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "engine/platform/Files.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "sdk/shop/IapService.h"
#include "server/RpcManager.h"

namespace Game {

// In the order of `StateFile`, whose values are the indices. The names are part of the file names,
// so a changed one no longer finds the progress saved before.
constexpr auto names = std::to_array<std::string_view>({"player", "inventory", "profile", "boosters",
    "free-throws", "checkpoints", "game", "city", "community-chest", "dices", "cards", "missions", "calendar",
    "chest", "tutorial", "owed", "thimbles", "gifts", "challenges", "purchases", "replay"});

const KitFile& GameStorageManager::KitFileOf(StateFile file)
{
    static const auto files = [] {
        std::vector<KitFile> files;
        for (std::string_view name : names)
            files.push_back({.name = fmt::format("game/{}-state.data", name),
                .layout = JsonLayout::Indented,
                .isPlayers = true});
        return files;
    }();
    return files.at(size_t(file));
}

std::string_view GameStorageManager::FirstState(StateFile file) const
{
    if (_rpc->Settings.Online)
        return "null";
    auto text = Assets::Load<TextAsset>(fmt::format("game/{}-state", names.at(size_t(file))));
    return text ? std::string_view(text->text) : "null";
}

void GameStorageManager::Setup(Tracked& object)
{
    if (auto* state = dynamic_cast<IStoredState*>(&object))
        _states[state->File()] = state;
}

static std::string FolderOf(int64_t userId)
{
    return fmt::format("players/{}", userId);
}

// Each player has a folder, but for the first one on this device: his files stay where they lay before there
// could be others.
void GameStorageManager::TakePlayer(int64_t userId)
{
    WriteChanges(); // they are the former one's
    std::string folder = IsFirstPlayer(userId) ? "" : FolderOf(userId);
    _files->SetPlayerFolder(folder);
    _prefs->ChangeSubPath(folder);
}

bool GameStorageManager::IsFirstPlayer(int64_t userId)
{
    constexpr std::string_view key = "first_player";
    if (auto known = _device->Get<std::optional<int64_t>>(key))
        return *known == userId;

    // Nobody has played yet, or only with an earlier version, or the note is damaged.
    auto hasFolder = [](int64_t id) {
        return Files::FolderExists(fmt::format("{}/{}", Files::PersistentPath(), FolderOf(id)));
    };
    if (hasFolder(userId))
        return false;
    // Whoever plays without services has his progress only here, so it goes to nobody else.
    constexpr int64_t offline = 0;
    // With no note and no folders, a device with the sample shop gives the first place to player
    // 0, so player 42 gets `players/42`. Without that shop player 42 is the first himself.
    int64_t first = !hasFolder(offline) && _shop->HasSampleShop() ? offline : userId;
    _device->SetAsync(key, first);
    return first == userId;
}

void GameStorageManager::Restore()
{
    for (const auto& [file, state] : _states)
        state->Restore();
}

void GameStorageManager::Begin()
{
    for (const auto& [file, state] : _states) {
        try {
            state->Begin();
        } catch (...) {
            Console::CaughtException(fmt::format("the state {}", NameOf(file)));
        }
    }
}

void GameStorageManager::Store(const IStoredState& changed)
{
    // Has to be asked before the insertion, or the set would never be empty and no write would
    // start.
    if (_changed.empty())
        Start(WriteAfterFrame());
    _changed.insert(changed.File());
}

Routine GameStorageManager::WriteAfterFrame()
{
    co_await EndOfFrame();
    WriteChanges();
    if (!co_await _files->WriteOut())
        NO_ROOM.Invoke();
}

void GameStorageManager::WriteChanges()
{
    std::vector<std::pair<const KitFile*, std::function<std::string()>>> texts;
    // The set is emptied before the first state is asked, so a change reported meanwhile starts a
    // write of its own.
    for (StateFile file : std::exchange(_changed, {}))
        texts.emplace_back(&KitFileOf(file), _states[file]->Text());
    if (!texts.empty())
        _files->WriteTogether(texts);
}

void GameStorageManager::DeleteAllStates()
{
    // Else a write still waiting for the end of the frame would bring files back.
    _changed.clear();
    for (StateFile file : EnumValues<StateFile>())
        _files->Delete(KitFileOf(file));
}

}
