#pragma once

#include "engine/assets/IconTable.h"
#include "engine/assets/Sprite.h"
#include "engine/motion/Particles.h"
#include "engine/scene/Fields.h"
#include "engine/ui/WorldText.h"

namespace Game {

// What can lie on a cell beside its own things: a shield, a checkpoint, a booster's object.
class BoardAdditionalView : public Component {
public:
    SLOT(Transform, model);
    SLOT(Particles, vfx);
    std::string hint; // what a tap on it tells; a key of the text table

    void AnimateSpawn();
    virtual void AnimateContact(); // shows that the token goes over it
    void AnimateCollect();         // shows that the player gets it, and removes it
};

// A golden die.
class BoardBoosterEventView : public BoardAdditionalView {
public:
    void OnUpdate() override; // it turns
};

// An opponent's face on a sign that turns.
class BoardSpyHuntView : public BoardAdditionalView {
public:
    SLOTS(WorldText, faces, 2); // one for each side

    void SetAvatar(std::shared_ptr<Sprite> avatar);

    void OnUpdate() override;
    void AnimateContact() override {}

private:
    std::shared_ptr<Sprite> _avatar;
    IconTable _icons;
};

}
