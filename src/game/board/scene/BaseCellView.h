#pragma once

#include "engine/motion/Particles.h"
#include "engine/scene/Fields.h"
#include "engine/ui/WorldText.h"
#include "shared/board/CellDto.h"

namespace Game {

class BoardAdditionalView;

// A cell of the board. One more thing can lie on it, such as a shield.
class BaseCellView : public Component {
public:
    Board::CellType type{};
    int32_t id = 0;

    SLOT(Transform, tokenPlace);
    SLOT(WorldText, textName);
    OPTIONAL(WorldText, textPrice); // or another number that the cell shows
    OPTIONAL(Particles, vfx);       // bursts out when the cell pays
    SLOT(SceneObject, glow);        // a light on the plate, mostly hidden
    SLOTS(Transform, signs);        // these face the camera, on whatever side of the board they are

    void OnStart() override;

    // The plate gives way under the token. If the token goes on, what lies there reacts.
    Routine AnimateContact(bool isLastCell);
    void Shine();                    // for a moment, while the plate jumps
    void AnimateReactPlayerAppear(); // the token falls from the sky

    bool CanAddAdditionalView() const { return !_additionalView; }
    void AddAdditionalView(const Ref<BoardAdditionalView>& view);
    // Both return none, with a warning in the log, if nothing lies there.
    Ref<BoardAdditionalView> GetAdditionalView() const;
    Ref<BoardAdditionalView> TakeAdditionalView(); // the cell is free then, and the caller destroys the view

private:
    // Whatever lies on the plate moves with it.
    Ref<Transform> Plate() const { return Object()->Parent()->GetTransform(); }

    Ref<BoardAdditionalView> _additionalView;
};

// Shows up to four stars, or in their place a large one.
class BusinessCellView : public BaseCellView {
public:
    static constexpr int32_t megaLevel = 5;
    int32_t fullLevel = megaLevel; // at which the small stars become the large one

    SLOTS(SceneObject, buildings); // one of them is this shop's own
    SLOTS(Transform, stars, megaLevel);
    SLOTS(Particles, starVfx, megaLevel);

    void SetStarLevel(int32_t level);
    // Where the small star of this level stands, or the large one.
    const Ref<Transform>& GetStarContainer(int32_t level) const { return stars[size_t(level - 1)]; }

    // The small stars become the large one.
    void PlayStarsVfx() { _merging = Start(MergeStars()); }
    bool IsMerging() const { return _merging.IsRunning(); }
    void PlayMegaStarsCollectVfx() { starVfx[megaLevel - 1]->Restart(); }
    // The caller lets the copy fly away and destroys it.
    Ref<SceneObject> CloneMegaStar();

private:
    Routine MergeStars();

    RoutineHandle _merging;
};

}
