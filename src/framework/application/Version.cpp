/*
 * Joins the platform's version and the number read from an asset; without the asset, or if its
 * text doesn't parse, the version stands alone.
 */
#include "framework/application/Version.h"

#include "base/Text.h"
#include "engine/assets/Assets.h"
#include "engine/platform/App.h"

namespace ZandorraSDK {

std::string GetVersion()
{
    Ref<TextAsset> build = Assets::Load<TextAsset>("build.number");
    auto number = build ? ParseNumber<int32_t>(Trim(build->text)) : std::nullopt;
    return number ? fmt::format("{}.{}", App::Build().version, *number) : App::Build().version;
}

}
