#include "server/states/GameStorageManager.h"

#include "base/Console.h"
#include "base/Waits.h"
#include "engine/assets/Assets.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "server/RpcManager.h"

namespace Game {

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

// Each player has a folder, but for the first one on this device: his files stay where they lay before there
// could be others.
void GameStorageManager::TakePlayer(int64_t userId)
{
    WriteChanges(); // they are the former one's
    constexpr std::string_view key = "first_player";
    if (!_device->Has(key))
        _device->SetAsync(key, userId);
    bool isFirst = _device->Get<int64_t>(key) == userId;
    std::string folder = isFirst ? "" : fmt::format("players/{}", userId);
    _files->SetPlayerFolder(folder);
    _prefs->ChangeSubPath(folder);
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
    for (StateFile file : std::exchange(_changed, {}))
        texts.emplace_back(&KitFileOf(file), _states[file]->Text());
    if (!texts.empty())
        _files->WriteTogether(texts);
}

void GameStorageManager::DeleteAllStates()
{
    _changed.clear();
    for (StateFile file : EnumValues<StateFile>())
        _files->Delete(KitFileOf(file));
}

}
