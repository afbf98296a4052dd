/*
 * Puts the lobby together from the templates of the strip and the play button, and sets it on the
 * HUD layer. AddLobby() must come before ShowLobby(), which loads the template by its registered
 * name.
 */
#include "game/board/hud/LobbyView.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/ui/SafeArea.h"
#include "framework/views/UILayers.h"

namespace Game {

static void BuildLobby(Build& b)
{
    b.Use("GameHud", "gameHud");
    b.Use("PlayButton", "playButton");
}

void AddLobby(ModuleManager& modules)
{
    AddGameHud(modules);
    AddPlayButton(modules);
    Views::Get().Add<SafeArea, LobbyView>("LobbyView", BuildLobby);
}

Ref<LobbyView> ShowLobby(UILayers& layers)
{
    Ref<SceneObject> layer = layers.GetLayer(UILayer::HUD).GetCanvas()->Object();
    return Assets::Load<ViewTemplate>("LobbyView")->Instantiate<LobbyView>(layer);
}

}
