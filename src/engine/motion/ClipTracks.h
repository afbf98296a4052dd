#pragma once

#include "base/Event.h"
#include "base/Task.h"
#include "engine/motion/Clip.h"
#include "engine/motion/MotionLoop.h"

#include <map>

namespace Engine {

class SceneObject;

// One playing of a clip. It lives until something else plays on its track.
class ClipEntry final : public Tracked {
public:
    ClipEntry(std::shared_ptr<const Clip> clip, bool isLooping, float delay);
    ~ClipEntry() override;

    const std::string& Name() const { return _clip->name; }
    float Length() const { return _clip->length; }
    float Time() const { return static_cast<float>(_time); } // in the clip
    bool IsPlaying() const { return !_isOver && (_isLooping || !_isComplete); }

    // 0 pauses, -1 runs backwards from the end.
    float timeScale = 1;

    Event<> START;
    Event<> COMPLETE; // once, at the end of the first pass; never when something else took its place before
    Event<> END;      // it has left its track
    Event<const std::string&> EVENT;

    // Waits until it is complete, or answers false because it never will be.
    Task<bool> Completed();

private:
    friend class ClipTracks;

    void Start();
    void ToStart();             // of a pass
    bool Move(double& seconds); // to the end of the pass at most; answers whether it got there
    void Complete();
    void End();
    void TellWaiters();
    double SecondsUntil(const ClipEntry& next) const;

    std::shared_ptr<const Clip> _clip;
    std::optional<Completion<bool>> _completion; // once somebody waits
    int64_t _frame;                              // in which it was set; it moves from the next one on
    double _time = 0;
    double _age = 0; // over all passes
    float _delay;    // since the start of the one before; 0: since its end
    size_t _nextEvent = 0;
    bool _isLooping;
    bool _isStarted = false;
    bool _isComplete = false;
    bool _isOver = false;
};

// What clip players and skeletons have in common: tracks on which clips play one after the other.
// Time that is left over at the end of one counts for the next. Their events also call the functions of that
// name which components of the same object expose.
class ClipTracks : public MotionPlayer {
public:
    // An event of any clip on any track.
    Event<ClipEntry&, const std::string&> EVENT;

    // The last one stays when it is complete.
    Ref<ClipEntry> Current(int32_t track = 0) const;
    void ClearTracks();

protected:
    ClipTracks() = default;
    ClipTracks(const ClipTracks& other) : MotionPlayer(other) {} // a copy plays nothing yet

    Ref<ClipEntry> Set(int32_t track, std::shared_ptr<const Clip> clip, bool isLooping);
    Ref<ClipEntry> Queue(int32_t track, std::shared_ptr<const Clip> clip, bool isLooping, float delay = 0);

    // The frame's step leaves alone what was set in this very frame.
    void PlayTracks(SceneObject& object, float seconds);
    void Advance(SceneObject& object, double seconds);

private:
    using Entry = std::shared_ptr<ClipEntry>;
    using Track = std::vector<Entry>; // the current one and those that wait

    static void Replace(Track& track, Track entries);
    void Advance(SceneObject& object, Track& track, double seconds);
    void Move(SceneObject& object, ClipEntry& entry, double seconds);
    void RaisePassed(SceneObject& object, ClipEntry& entry);
    static void Pose(SceneObject& object, const ClipEntry& entry);

    std::map<int32_t, Track> _tracks;
};

}
