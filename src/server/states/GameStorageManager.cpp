#include "server/states/GameStorageManager.h"

#include "engine/assets/Assets.h"
#include "server/RpcManager.h"

namespace Game {

constexpr std::string_view names[] = {"game", "city", "player", "profile", "dices", "community-chest",
    "inventory", "cards", "tutorial", "missions", "calendar", "checkpoints", "chest"};

const KitFile& GameStorageManager::KitFileOf(StateFile file)
{
    static const auto files = [] {
        std::vector<KitFile> files;
        for (std::string_view name : names)
            files.push_back(
                {.name = fmt::format("game/{}-state.data", name), .layout = JsonLayout::Indented});
        return files;
    }();
    return files[static_cast<size_t>(file)];
}

std::string_view GameStorageManager::FirstState(StateFile file) const
{
    if (_rpc->Settings.Online)
        return "null";
    auto text = Assets::Load<TextAsset>(fmt::format("game/{}-state", names[static_cast<size_t>(file)]));
    return text ? std::string_view(text->text) : "null";
}

void GameStorageManager::DeleteAllStates()
{
    for (StateFile file : EnumValues<StateFile>())
        _files->Delete(KitFileOf(file));
}

}
