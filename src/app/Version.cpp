/*
 * Builds the app's version text and splits such texts into numbers.
 */
#include "app/Version.h"

#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "engine/platform/App.h"

namespace Game {

std::string GetVersion()
{
    Ref<TextAsset> build = Assets::Load<TextAsset>("build.number");
    // A missing or unreadable build number leaves the plain version.
    auto number = build ? ParseNumber<int32_t>(Trim(build->text)) : std::nullopt;
    return number ? fmt::format("{}.{}", App::Build().version, *number) : App::Build().version;
}

std::optional<std::vector<int32_t>> ReadVersion(std::string_view text)
{
    std::vector<int32_t> parts;
    for (const std::string& part : Split(text, ".")) {
        auto number = ParseNumber<int32_t>(part);
        if (!number || *number < 0)
            return {};
        parts.push_back(*number);
    }
    // Two to four parts pass: "1.2.3" gives {1, 2, 3}, while "7" and "1.-2" give nothing.
    if (parts.size() < 2 || parts.size() > 4)
        return {};
    return parts;
}

}
