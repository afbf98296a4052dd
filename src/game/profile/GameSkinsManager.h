#pragma once

#include "base/Event.h"
#include "engine/scene/Transform.h"
#include "framework/Manager.h"
#include "server/states/IStateKeeper.h"
#include "shared/profile/Skins.h"

namespace ZandorraSDK {
class PlayerPrefsFile;
}

namespace Game {

class BoardView;
class GameBoardManager;
class ProfileServer;
class UILinkStorageManager;

struct TokenSkin {
    const char* view; // its template
    const char* name; // a key
};

// Knows which token the player has chosen. The profile service tells it to the player's other devices.
class GameSkinsManager : public Manager, public IStateKeeper<Profile::SkinsState> {
public:
    using KnownAs = Interfaces<IStateKeeper<Profile::SkinsState>>;

    Event<> CHANGED;

    static std::span<const TokenSkin> Skins();
    int32_t Chosen() const { return _chosen; }
    void Choose(int32_t skin);
    void SetState(Fetched state) override;

    // Puts a token into a window. The place says where, and how large.
    static void Show(int32_t skin, const Ref<Transform>& place);

protected:
    void Initialize() override;

private:
    void Read();
    void Keep(int32_t skin);
    void PutOnBoard();

    List<Profile::SkinGroupItem> _known; // the player's tokens, as far as the service knows them
    int32_t _chosen = 0;
    int32_t _onBoard = 0;

    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<ProfileServer> _profileServer{this};
    Inject<UILinkStorageManager> _links{this};
};

}
