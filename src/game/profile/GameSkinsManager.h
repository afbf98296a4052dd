#pragma once

#include "base/Event.h"
#include "engine/scene/Transform.h"
#include "framework/Manager.h"

namespace ZandorraSDK {
class PlayerPrefsFile;
}

namespace Game {

class BoardView;
class GameBoardManager;
class UILinkStorageManager;

struct TokenSkin {
    const char* view; // its template
    const char* name; // a key
};

// Which token stands on the board for the player.
class GameSkinsManager : public Manager {
public:
    Event<> CHANGED;

    static std::span<const TokenSkin> Skins();
    int32_t Chosen() const { return _chosen; }
    void Choose(int32_t skin);

    // For a window, which says where and how large.
    static void Show(int32_t skin, const Ref<Transform>& place);

protected:
    void Initialize() override;

private:
    void PutOnBoard();

    int32_t _chosen = 0;
    int32_t _onBoard = 0;

    Inject<BoardView> _boardView{this};
    Inject<GameBoardManager> _board{this};
    Inject<PlayerPrefsFile> _prefs{this};
    Inject<UILinkStorageManager> _links{this};
};

}
