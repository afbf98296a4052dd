#pragma once

#include "engine/assets/AssetLoad.h"

namespace Engine {

class IconTable;
class Material;
class SoundClip;
class Sprite;
class SpriteHolder;
class Texture;
class ViewTemplate;

class TextAsset : public Tracked {
public:
    explicit TextAsset(std::string text) : text(std::move(text)) {}
    std::string text;
};

// How an asset comes into being when nothing but its name is known. Whatever can be seen or heard gets a
// stand-in; texts are read from the content folder; data assets exist only when they were registered.
template <class T> std::unique_ptr<T> MakeAsset(const std::string& path)
{
    return nullptr;
}
template <> std::unique_ptr<Sprite> MakeAsset(const std::string& path);
template <> std::unique_ptr<SpriteHolder> MakeAsset(const std::string& path);
template <> std::unique_ptr<IconTable> MakeAsset(const std::string& path); // of the text with their names
template <> std::unique_ptr<Texture> MakeAsset(const std::string& path);
template <> std::unique_ptr<Material> MakeAsset(const std::string& path);
template <> std::unique_ptr<SoundClip> MakeAsset(const std::string& path);
template <> std::unique_ptr<TextAsset> MakeAsset(const std::string& path);
template <> std::unique_ptr<ViewTemplate> MakeAsset(const std::string& path);

struct AssetKind {
    std::unique_ptr<Tracked> (*make)(const std::string& path);
    bool (*includes)(const Tracked& asset);
    bool isFile; // found by its whole path, not by name
};
template <class T>
inline constexpr AssetKind assetKind{
    [](const std::string& path) -> std::unique_ptr<Tracked> { return MakeAsset<T>(path); },
    [](const Tracked& asset) { return dynamic_cast<const T*>(&asset) != nullptr; },
    std::same_as<T, TextAsset>};

// Pictures, motions, sounds, templates, texts and data by name. There is one object for each name and kind,
// and it stays until the engine stops. Of a path only the last part counts, but for texts, which are found by
// their path in the content folder, without extension.
namespace Assets {

// Registers an asset that is made when it is first asked for.
using Maker = std::function<std::unique_ptr<Tracked>()>;
void Add(const std::string& name, Maker make);
// The same for settings that code fills in:
//
//     Assets::AddData<ShopSettings>("ShopSettings", [](ShopSettings& settings) { settings.limit = 3; });
template <class T> void AddData(const std::string& name, std::function<void(T& data)> fill)
{
    Add(name, [fill = std::move(fill)] {
        auto data = std::make_unique<T>();
        fill(*data);
        return data;
    });
}

// Loads it at once, or answers none. Without a type it is whatever was registered under this name, else a
// sprite holder.
Ref<Tracked> Load(const std::string& path);
Ref<Tracked> Load(const std::string& path, const AssetKind& kind);
template <class T> Ref<T> Load(const std::string& path)
{
    return dynamic_cast<T*>(Load(path, assetKind<T>).Get());
}

// Whether anybody has made or described a picture, a motion or a sound of this name.
bool Knows(std::string_view name);

AssetLoad LoadAsync(const std::string& path);
AssetLoad LoadAsync(const std::string& path, const AssetKind& kind);
template <class T> AssetLoad LoadAsync(const std::string& path)
{
    return LoadAsync(path, assetKind<T>);
}

// Keeps what is made at run time, such as a downloaded picture, until it is unloaded.
Ref<Tracked> Keep(std::unique_ptr<Tracked> asset);
template <class T> Ref<T> Keep(std::unique_ptr<T> asset)
{
    return static_cast<T*>(Keep(std::unique_ptr<Tracked>(std::move(asset))).Get());
}
// Frees what was kept. Named assets stay: they weigh little, and others may show them.
void Unload(const Ref<Tracked>& asset);

// The paths of the texts in a folder of the content, in byte order.
std::vector<std::string> Names(const std::string& folder);

// For tests: makes the loads of one name fail, or of all names that nobody knows.
void Refuse(std::string name);
void SetStrict(bool isStrict);

void Reset();

}

}
