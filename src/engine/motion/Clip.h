#pragma once

#include "base/Namespaces.h"

#include <limits>

namespace Engine {

class SceneObject;

struct ClipEvent {
    static constexpr float atEnd = std::numeric_limits<float>::infinity();

    std::string name;
    float time = atEnd; // in seconds; an event that would come after the clip's end comes with it
};

// A motion: how long it takes and what it tells the game on its way.
struct Clip {
    std::string name;
    float length = 0.3f;
    bool isLooping = false;
    std::vector<ClipEvent> events; // by time

    // Moves the object for real. Without it only time passes.
    std::function<void(SceneObject& object, float seconds)> pose;
};

// The clips of one thing, written down in a line:
//
//     "appearance 0.6 start_reward@0.3 shown; idle 2 loop"
//
// First the name, then in any order the length, `loop`, and events with their time, or without one for the
// end. When a name comes again, its events are added to the earlier ones and a new length counts.
class ClipSet {
public:
    ClipSet() = default;
    explicit ClipSet(std::string_view text);

    // Reads one of the parts between semicolons.
    void Add(std::string_view line);
    void Set(Clip clip); // in place of the one of that name

    const std::vector<std::shared_ptr<const Clip>>& All() const { return _clips; }
    std::shared_ptr<const Clip> Find(std::string_view name) const;
    // A clip that is not listed takes a moment too, and tells nothing.
    std::shared_ptr<const Clip> FindOrMake(std::string_view name) const;

private:
    std::vector<std::shared_ptr<const Clip>> _clips;
};

}
