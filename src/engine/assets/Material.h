#pragma once

#include "base/Color.h"
#include "base/Ref.h"
#include "base/Vector.h"

#include <variant>

namespace Engine {

class Texture;

// How something is painted, as values by name. Things that share one change together. Most values are only
// kept; what is drawn heeds these:
//
//     _Dissolve         0 to 1: gone
//     _DissolveAmount   0 to 1: there
//     _TintColor        multiplied with the colour
class Material : public Tracked {
public:
    explicit Material(std::string name = {}) : name(std::move(name)) {}

    std::string name;

    bool Has(std::string_view value) const { return Find(value); }

    // A value of this kind, or 0, white or none where there is none.
    float GetFloat(std::string_view value) const { return Get<float>(value); }
    Color GetColor(std::string_view value) const { return Get<Color>(value); }
    Ref<const Texture> GetTexture(std::string_view value) const { return Get<Ref<const Texture>>(value); }

    void SetFloat(std::string_view value, float number) { Set(value, number); }
    void SetColor(std::string_view value, const Color& color) { Set(value, color); }
    void SetTexture(std::string_view value, const Ref<const Texture>& texture) { Set(value, texture); }

    // Multiplied with the colours of what is painted.
    Color Tint() const;

    // Makes the holder's material one that nobody else changes, and answers it.
    static Material& Own(std::shared_ptr<Material>& holder);

private:
    using Value = std::variant<float, Color, Ref<const Texture>>;

    const Value* Find(std::string_view name) const;
    void Set(std::string_view name, Value value);
    template <class T> T Get(std::string_view name) const
    {
        const Value* value = Find(name);
        const T* typed = value ? std::get_if<T>(value) : nullptr;
        return typed ? *typed : T();
    }

    std::vector<std::pair<std::string, Value>> _values;
};

}
