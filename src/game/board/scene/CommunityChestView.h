#pragma once

#include "engine/scene/Fields.h"
#include "engine/ui/WorldText.h"

namespace Game {

// The van in the middle of the board, with the money that it carries.
class CommunityChestView : public Component {
public:
    SLOT(SceneObject, van);
    SLOTS(SceneObject, money, 4); // heaps of notes, first at the windows, then on the roof
    SLOT(SceneObject, signs);     // the parent of `content` and `openSign`
    SLOT(Transform, content);
    SLOT(WorldText, moneyText);
    SLOT(SceneObject, openSign);

    Ref<Camera> eye; // the signs keep clear of the edges of its picture, and of the buttons there

    void SetContentEnabled(bool isEnabled, bool animated);
    void SetMoneyText(int64_t money, bool animated); // animated: counts from the number that it shows
    void SetMoneyObjectsEnabled(int32_t count);

    void OnLateUpdate() override;

private:
    int64_t _money = 0;
};

}
