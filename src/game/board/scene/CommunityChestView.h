#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/WorldText.h"

namespace Game {

// The van in the middle of the board, with the money that it carries.
class CommunityChestView : public Component {
public:
    SLOT(SceneObject, van);
    SLOTS(SceneObject, money, 4); // at its windows, then on its roof
    SLOT(SceneObject, signs);     // the parent of `content` and `openSign`
    SLOT(Transform, content);
    SLOT(WorldText, moneyText);
    SLOT(SceneObject, openSign);

    Ref<Camera> eye; // for which the signs keep clear of the screen's edges and their buttons

    void SetContentEnabled(bool isEnabled, bool animated);
    void SetMoneyText(int64_t money, bool animated); // animated: counts from the number that it shows
    void SetMoneyObjectsEnabled(int32_t count);

    void OnLateUpdate() override;

private:
    int64_t _money = 0;
};

}
