#pragma once

#include "engine/scene/Camera.h"
#include "engine/scene/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "framework/actions/Flow.h"

namespace Engine {
class Views;
}

namespace ZandorraSDK {
class UILayers;
}

namespace Game {

class BoardView;

// What a cell has paid or taken. It rises from there and fades, and stays over the cell while the eye moves.
class BoardCellMoneyRewardEffectView : public Component {
public:
    using Needs = CanvasGroup;

    SLOT(Text, money);

    void Show(int64_t amount, const Ref<Transform>& cell, const Ref<Camera>& eye);
    void OnLateUpdate() override;

private:
    Ref<Transform> _cell;
    Ref<Camera> _eye;
};
void AddCellMoneyEffect(Views& views);

// Nobody waits for it.
class ShowCellMoneyAction : public ActionBase {
public:
    ShowCellMoneyAction(int32_t cell, int64_t amount) : _cell(cell), _amount(amount) {}

private:
    bool Do() override;

    int32_t _cell;
    int64_t _amount;

    Inject<BoardView> _board{this};
    Inject<UILayers> _layers{this};
};

}
