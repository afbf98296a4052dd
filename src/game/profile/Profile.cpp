/*
 * Installs the managers and windows for the player's name, picture and token, and registers skins
 * as a kind of reward that finds its own name.
 */
#include "game/profile/Profile.h"

#include "app/settings/LocalizationManager.h"
#include "base/Find.h"
#include "game/profile/ChangeAvatarPopup.h"
#include "game/profile/FacebookManager.h"
#include "game/profile/GameSkinsManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/profile/SkinCollectionWindow.h"
#include "game/profile/SkinPopups.h"
#include "game/rewards/RewardKind.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

// Empty for one that this version doesn't know.
static std::string NameOfSkin(IContext& game, const Item& item)
{
    std::span skins = GameSkinsManager::Skins();
    // The key of a skin item is compared with the template name in the table, which also holds the
    // text key of the name to show.
    const TokenSkin* skin = FindBy(skins, &TokenSkin::view, item.As<SkinItemTemplate>()->SkinKey);
    return skin ? game.Get<LocalizationManager>()->Get(skin->name) : "";
}

void InstallProfile(IContext& game)
{
    game.Install<FacebookManager>();
    game.Install<PlayerInfoManager>();
    game.Install<GameSkinsManager>();
    for (auto add : {AddProfilePopups, AddSkinCollectionWindow, AddSkinPopups})
        add(*game.Get<ModuleManager>());
    // A reward of this type gets its words from NameOfSkin, since they depend on the item.
    RewardKind::Add({.Type = ItemType::Skin, .Name = "REWARD_SKIN", .OwnWords = NameOfSkin});
}

}
