#pragma once

#include "base/Color.h"
#include "engine/scene/Transform.h"
#include "framework/actions/ActionBase.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class BoardView;
class GamePlayManager;

// Lets a few words rise from something on the board or in the HUD. Nobody waits for them.
class ShowRisingTextAction : public ActionBase {
public:
    ShowRisingTextAction(std::string text, const Color& color, const Ref<Transform>& from)
        : _text(std::move(text)),
          _color(color),
          _from(from)
    {}

private:
    bool Do() override;

    std::string _text;
    Color _color; // around the letters
    Ref<Transform> _from;

    Inject<UILayers> _layers{this};
};
void AddRisingText(Views& views);

// Lets the money that a cell has paid or taken rise above it.
class ShowCellMoneyAction : public ActionBase {
public:
    ShowCellMoneyAction(int32_t cell, int64_t amount) : _cell(cell), _amount(amount) {}

private:
    bool Do() override;

    int32_t _cell;
    int64_t _amount;

    Inject<BoardView> _boardView{this};
    Inject<GamePlayManager> _play{this};
};

}
