/*
 * A mixer makes its groups once and searches them in the given order, so the first of two equal
 * names wins and an unknown name gives null.
 */
#include "engine/platform/Mixer.h"

namespace Engine {

Mixer::Mixer(const std::vector<std::string>& groups)
{
    for (const std::string& name : groups)
        _groups.push_back(std::make_unique<MixerGroup>(name));
}

Ref<MixerGroup> Mixer::FindGroup(std::string_view name) const
{
    for (const auto& group : _groups) {
        if (group->Name() == name)
            return group.get();
    }
    return nullptr;
}

void Mixer::ChangeSnapshot(std::string name, float seconds)
{
    _snapshot = std::move(name);
    _transitionTime = seconds;
}

}
