/*
 * Reads clips from text and keeps them by name, in the order they first came. A stored clip is
 * never changed: a new version takes its place, and whoever still plays the old one keeps it.
 */
#include "engine/motion/Clip.h"

#include "base/Text.h"

namespace Engine {

ClipSet::ClipSet(std::string_view text)
{
    for (const std::string& line : Split(text, ";"))
        Add(line);
}

void ClipSet::Add(std::string_view line)
{
    Clip clip;
    for (const std::string& word : Split(Trim(line), " ")) {
        if (word.empty())
            continue;
        size_t at = word.find('@');
        if (clip.name.empty()) {
            clip.name = word;
            if (auto known = Find(word))
                clip = *known;
        } else if (auto length = ParseNumber<float>(word)) {
            clip.length = *length;
        } else if (word == "loop") {
            clip.isLooping = true;
        } else if (at == std::string::npos) {
            clip.events.push_back({word});
        } else {
            // A time that can't be read counts as the end.
            auto time = ParseNumber<float>(std::string_view(word).substr(at + 1));
            clip.events.push_back({word.substr(0, at), time.value_or(ClipEvent::atEnd)});
        }
    }
    if (!clip.name.empty())
        Set(std::move(clip));
}

void ClipSet::Set(Clip clip)
{
    // Playback goes through the events by index and needs them in order of time. Events of equal
    // time keep the order they were written in.
    std::ranges::stable_sort(clip.events, {}, &ClipEvent::time);
    auto known = std::ranges::find(_clips, clip.name, [](const auto& other) { return other->name; });
    if (known == _clips.end())
        known = _clips.emplace(known);
    *known = std::make_shared<const Clip>(std::move(clip));
}

std::shared_ptr<const Clip> ClipSet::Find(std::string_view name) const
{
    for (const auto& clip : _clips) {
        if (clip->name == name)
            return clip;
    }
    return nullptr;
}

std::shared_ptr<const Clip> ClipSet::FindOrMake(std::string_view name) const
{
    auto clip = Find(name);
    return clip ? clip : std::make_shared<const Clip>(Clip{.name = std::string(name)});
}

}
