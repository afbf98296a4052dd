#pragma once

#include "framework/actions/Flow.h"
#include "server/Opponents.h"

namespace ZandorraSDK {
class IPrefabManager;
}

namespace Game {

class BaseCellView;
class BoardAdditionalView;
class BoardView;
class GameBoardManager;
class GameStateManager;
class GameTooltipsManager;
class IAudioManager;
class IOpponents;
class LocalizationManager;

inline constexpr const char* shieldObject = "BoardShield_00";
inline constexpr const char* spyObject = "BoardSpyHunt";

// Puts a thing of this kind on each of the cells.
class SpawnObjectsAction : public ActionBase {
public:
    SpawnObjectsAction(List<int32_t> cells, std::string templateName)
        : _cells(std::move(cells)),
          _template(std::move(templateName))
    {}

private:
    bool Do() override;

    List<int32_t> _cells;
    std::string _template;

    Inject<GameBoardManager> _board{this};
};

// The token jumps, and the spy flies off its cell.
class KickOutSpyAction : public Flow {
public:
    explicit KickOutSpyAction(const Ref<BoardAdditionalView>& spy) : _spy(spy) {}

private:
    Routine Run() override;

    Ref<BoardAdditionalView> _spy;

    Inject<BoardView> _view{this};
    Inject<GameBoardManager> _board{this};
    Inject<IAudioManager> _audio{this};
};

// What lies on the board looks alive as long as the lobby does: spies have the faces of other players, and a
// tap explains what a thing is for.
class LobbyBoardObjectsAction : public ActionBase {
    bool Do() override;
    void ShowFaces();
    Routine ShowFace(int32_t cell, GameOpponentData opponent);
    void Explain(BaseCellView& cell);

    Inject<BoardView> _view{this};
    Inject<GameBoardManager> _board{this};
    Inject<GameStateManager> _states{this};
    Inject<GameTooltipsManager> _tooltips{this};
    Inject<IOpponents> _opponents{this};
    Inject<IPrefabManager> _prefabs{this};
    Inject<LocalizationManager> _texts{this};
};

}
