#pragma once

#include "base/Ref.h"

namespace Engine {

// Where the sounds of one kind go.
class MixerGroup : public Tracked {
public:
    explicit MixerGroup(std::string name) : _name(std::move(name)) {}
    const std::string& Name() const { return _name; }

private:
    std::string _name;
};

// The groups by name, and the snapshot that was last wished for. Sounds are mixed the same under all
// snapshots.
class Mixer : public Tracked {
public:
    explicit Mixer(const std::vector<std::string>& groups);

    Ref<MixerGroup> FindGroup(std::string_view name) const;

    void ChangeSnapshot(std::string name, float seconds);
    const std::string& Snapshot() const { return _snapshot; }
    float TransitionTime() const { return _transitionTime; }

private:
    std::vector<std::unique_ptr<MixerGroup>> _groups;
    std::string _snapshot;
    float _transitionTime = 0;
};

}
