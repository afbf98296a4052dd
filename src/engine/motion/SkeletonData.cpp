/*
 * Reads a description whose lines end with semicolons and answers questions about it. Lines for a
 * bone, slot or skin become parts, and the rest go to the clips. An asset is made from the last
 * piece of its path, which picks its description.
 */
#include "engine/motion/SkeletonData.h"

#include "base/Text.h"
#include "engine/assets/StandIns.h"

namespace Engine {

SkeletonData::SkeletonData(std::string name, std::string_view text) : name(std::move(name))
{
    for (const std::string& line : Split(text, ";")) {
        auto words = Split(Trim(line), " ");
        // Several spaces in a row leave empty words, which would shift the name and the numbers.
        std::erase(words, "");
        bool isPart = words.size() > 1 && (words[0] == "bone" || words[0] == "slot" || words[0] == "skin");
        if (!isPart) {
            clips.Add(line);
            continue;
        }
        Part part{words[0], words[1], {0, 0}};
        // A number that is missing or unreadable stays 0, so "slot reward" alone has alpha 0,
        // while a slot that isn't listed has 1.
        for (size_t i = 2; i < words.size() && i < 4; ++i)
            part.numbers[i - 2] = ParseNumber<float>(words[i]).value_or(0);
        _parts.push_back(std::move(part));
    }
}

const SkeletonData::Part* SkeletonData::Find(std::string_view kind, std::string_view name) const
{
    // The last line counts, as in all descriptions.
    auto part = std::find_if(_parts.rbegin(), _parts.rend(),
        [&](const Part& part) { return part.kind == kind && part.name == name; });
    return part == _parts.rend() ? nullptr : &*part;
}

std::optional<Vec2> SkeletonData::FindBone(std::string_view bone) const
{
    const Part* part = Find("bone", bone);
    return part ? std::optional(part->numbers) : std::nullopt;
}

float SkeletonData::SlotAlpha(std::string_view slot) const
{
    const Part* part = Find("slot", slot);
    return part ? part->numbers.x : 1;
}

bool SkeletonData::HasSkin(std::string_view skin) const
{
    return Find("skin", skin);
}

template <> std::unique_ptr<SkeletonData> MakeAsset(const std::string& path)
{
    // Without a slash, rfind gives npos, which becomes 0 when 1 is added, so the whole path is the
    // name.
    std::string name = path.substr(path.rfind('/') + 1);
    return std::make_unique<SkeletonData>(name, StandIns::Get().SkeletonOf(name));
}

}
