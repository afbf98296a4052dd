/*
 * Finds values by walking a list of names, and derives from them the tint for painting.
 */
#include "engine/assets/Material.h"

#include "base/Numbers.h"
#include "engine/assets/Texture.h"

namespace Engine {

const Material::Value* Material::Find(std::string_view name) const
{
    auto found = std::ranges::find(_values, name, [](const auto& entry) { return entry.first; });
    return found == _values.end() ? nullptr : &found->second;
}

void Material::Set(std::string_view name, Value value)
{
    if (const Value* old = Find(name))
        const_cast<Value&>(*old) = std::move(value);
    else
        _values.emplace_back(name, std::move(value));
}

Color Material::Tint() const
{
    Color tint = GetColor("_TintColor");
    tint.a *= 1 - Clamp01(GetFloat("_Dissolve"));
    // Asked first, because a missing value reads as 0 and would hide everything.
    if (Has("_DissolveAmount"))
        tint.a *= Clamp01(GetFloat("_DissolveAmount"));
    return tint;
}

Material& Material::Own(std::shared_ptr<Material>& holder)
{
    // A use count above 1 means that others share it; the holder then gets a copy.
    if (!holder)
        holder = std::make_shared<Material>();
    else if (holder.use_count() > 1)
        holder = std::make_shared<Material>(*holder);
    return *holder;
}

}
