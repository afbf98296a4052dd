#pragma once

#include "engine/motion/ClipTracks.h"
#include "engine/motion/SkeletonData.h"
#include "engine/scene/Fields.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// An animated figure on a canvas. As long as no artist has made one, a faint tile stands in for it, which
// fades in with clips that are called open or appear, and out with close, hide or disappear.
//
//     _skeleton->Set(0, "open")->COMPLETE.Add(this, &ChestView::OnOpened);
//     _skeleton->Queue(0, "idle", true);
class Skeleton : public Graphic, public ClipTracks {
public:
    float timeScale = 1; // 0 freezes

    // None before an artist has made any. Clips still complete then, in the next frame.
    Ref<const SkeletonData> Data() const { return _data; }
    void SetData(const Ref<const SkeletonData>& data);

    const std::string& Skin() const { return _skin; }
    void SetSkin(const std::string& skin);

    // Plays the clip in place of whatever plays on the track.
    Ref<ClipEntry> Set(int32_t track, std::string_view clip, bool isLooping = false);
    // Plays the clip once the one before has ended, or so many seconds after its start. On an idle track it
    // begins at once.
    Ref<ClipEntry> Queue(int32_t track, std::string_view clip, bool isLooping = false, float delay = 0);
    float Duration(std::string_view clip) const; // 0 when it isn't listed

    void SetupPose(); // as it looks without any clip
    void Apply();     // shows at once what the tracks say
    void Rebuild();   // from its data

    // The bone's place. Missing when the data don't know it.
    std::optional<Vec2> FindBone(std::string_view bone) const;
    float SlotAlpha(std::string_view slot) const;

    void OnDestroy() override { ClearTracks(); }

protected:
    void BuildMesh(Mesh& mesh) override;

private:
    void PlayFrame(float seconds) override;
    std::shared_ptr<const Clip> FindClip(std::string_view name) const;

    Ref<const SkeletonData> _data;
    std::string _skin;
    float _shown = 1; // how far it is faded in
};

// Keeps its object on a bone of a skeleton. No feature uses it; put the object below the part with which it
// moves.
class BoneFollower : public Component {
public:
    OPTIONAL(Skeleton, skeleton);
    std::string bone;
    bool followsX = true, followsY = true;

    void OnLateUpdate() override;
};

}
