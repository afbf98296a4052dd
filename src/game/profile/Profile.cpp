#include "game/profile/Profile.h"

#include "game/profile/ChangeAvatarPopup.h"
#include "game/profile/FacebookManager.h"
#include "game/profile/GameSkinsManager.h"
#include "game/profile/PlayerInfoManager.h"
#include "game/profile/SkinCollectionWindow.h"
#include "game/profile/SkinPopups.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallProfile(IContext& game)
{
    game.Install<FacebookManager>();
    game.Install<PlayerInfoManager>();
    game.Install<GameSkinsManager>();
    for (auto add : {AddProfilePopups, AddSkinCollectionWindow, AddSkinPopups})
        add(*game.Get<ModuleManager>());
}

}
