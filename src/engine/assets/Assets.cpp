#include "engine/assets/Assets.h"

#include "base/Console.h"
#include "base/Text.h"
#include "base/Waits.h"
#include "engine/assets/ContentFolder.h"
#include "engine/assets/IconTable.h"
#include "engine/assets/Material.h"
#include "engine/assets/Renewal.h"
#include "engine/assets/Sprite.h"
#include "engine/assets/StandIns.h"
#include "engine/platform/Files.h"
#include "engine/platform/SoundClip.h"
#include "engine/render/Emoji.h"

#include <filesystem>
#include <map>
#include <set>

namespace Engine {

namespace {

struct Registered {
    Assets::Maker make; // none once it was called
    std::unique_ptr<Tracked> asset;
};

// Capitals make no difference.
struct NameOrder {
    bool operator()(std::string_view a, std::string_view b) const
    {
        auto lower = [](char letter) { return std::tolower(uint8_t(letter)); };
        return std::ranges::lexicographical_compare(a, b, {}, lower, lower);
    }
};

struct State {
    std::map<std::string, Registered, NameOrder> registered;
    std::map<std::string, std::vector<std::unique_ptr<Tracked>>, NameOrder>
        standIns; // one of each kind for a name
    std::vector<std::unique_ptr<Tracked>> kept;
    std::set<std::string, NameOrder> refused;
    bool isStrict = false;
};

State& GetState()
{
    // Never destroyed, so it can still be used while other static objects go down at the program's
    // end.
    static auto& state = *new State;
    return state;
}

std::string LastPart(std::string_view path)
{
    // Without a slash `rfind` answers npos, and adding 1 wraps it to 0, so the whole name is
    // taken. A path that ends in a slash gives an empty name.
    return std::string(path.substr(path.rfind('/') + 1));
}

std::string WithoutExtension(const std::string& file)
{
    return std::filesystem::path(file).replace_extension().string();
}

// Where an artist's picture lies, once there is one.
std::string PictureFile(const std::string& name)
{
    return ChooseContentFile(fmt::format("pictures/{}.png", name));
}

bool IsRefused(const std::string& name)
{
    const auto& state = GetState();
    return state.refused.contains(name) || (state.isStrict && !Assets::Knows(name));
}

// Makes it when it is first asked for. None when it isn't registered, or could not be made.
Tracked* FindRegistered(const std::string& name)
{
    auto found = GetState().registered.find(name);
    if (found == GetState().registered.end())
        return nullptr;
    Registered& registered = found->second;
    // The maker is taken out before it runs. So a maker that asks for its own name gets none
    // instead of calling itself forever, and one that failed isn't tried again.
    if (auto make = std::exchange(registered.make, nullptr)) {
        try {
            registered.asset = make();
        } catch (...) {
            Console::CaughtException(fmt::format("asset {}", name));
        }
    }
    return registered.asset.get();
}

}

void Assets::Add(const std::string& name, Maker make)
{
    Registered& registered = GetState().registered[LastPart(name)];
    if (registered.asset)
        Keep(std::move(registered.asset)); // others may hold what this one replaces
    registered.make = std::move(make);
}

Ref<Tracked> Assets::Load(const std::string& path)
{
    std::string name = LastPart(path);
    // A path or name that may not be loaded isn't looked up here but goes on to the other Load,
    // which refuses it and warns where needed.
    Tracked* registered = Files::StaysInFolder(path) && !IsRefused(name) ? FindRegistered(name) : nullptr;
    return registered ? Ref(registered) : Load(path, assetKind<SpriteHolder>);
}

Ref<Tracked> Assets::Load(const std::string& path, const AssetKind& kind)
{
    if (!Files::StaysInFolder(path)) {
        Console::Warn("an asset's name leads out of the content and was refused");
        return nullptr;
    }
    // So "shop/coin" and "coin" share one sprite, while the texts "a/names" and "b/names" are two.
    std::string name = kind.isFile ? path : LastPart(path);
    if (name.empty() || IsRefused(name))
        return nullptr;

    Tracked* registered = FindRegistered(LastPart(path));
    if (registered && kind.includes(*registered))
        return registered;
    // This reference is held while `make` runs, which may add to the same list: the sprite "coin"
    // loads the texture "coin". That works because a map doesn't move its entries when it grows,
    // and the loop over the list has ended by then.
    auto& standIns = GetState().standIns[name];
    for (const auto& standIn : standIns) {
        if (kind.includes(*standIn))
            return standIn.get();
    }
    // A failure isn't remembered, so a text that is missing now is looked for again next time.
    std::unique_ptr<Tracked> made = kind.make(path);
    return made ? standIns.emplace_back(std::move(made)).get() : nullptr;
}

bool Assets::Knows(std::string_view path)
{
    std::string name = LastPart(path);
    if (name.empty() || !Files::StaysInFolder(path))
        return false;
    return GetState().registered.contains(name) || StandIns::Get().Knows(name) ||
           Files::Exists(PictureFile(name));
}

AssetLoad Assets::LoadAsync(const std::string& path)
{
    return {path, [path] { return Load(path); }};
}

AssetLoad Assets::LoadAsync(const std::string& path, const AssetKind& kind)
{
    // The path is copied, but the kind is only referred to until the load runs in a later frame.
    // It must live that long, as the constants of `assetKind` do.
    return {path, [path, &kind] { return Load(path, kind); }};
}

Ref<Tracked> Assets::Keep(std::unique_ptr<Tracked> asset)
{
    return GetState().kept.emplace_back(std::move(asset)).get();
}

void Assets::Unload(const Ref<Tracked>& asset)
{
    // An asset that isn't among the kept ones matches nothing, and nothing happens.
    std::erase_if(GetState().kept, [&](const auto& kept) { return kept.get() == asset.Get(); });
}

void Assets::Renew(const std::string& file)
{
    std::string path = WithoutExtension(file);
    // Texts are stored under their path and all else under the last part. For "pictures/coin.png"
    // both "pictures/coin" and "coin" are taken out, and the next load makes them anew.
    for (const std::string& name : {path, LastPart(path)}) {
        if (auto found = GetState().standIns.extract(name)) {
            for (auto& asset : found.mapped()) {
                if (auto* picture = dynamic_cast<Texture*>(asset.get()))
                    picture->EditPixels(); // its file may be deleted now, so it can't be read again
                Keep(std::move(asset));
            }
        }
    }
}

std::vector<std::string> Assets::Names(const std::string& folder)
{
    if (!Files::StaysInFolder(folder))
        return {};
    std::vector<std::string> names;
    for (const std::string& file : ContentNames(folder + "/"))
        names.push_back(WithoutExtension(file));
    // "a-b.txt" comes before "a.txt", because a dash is less than a dot, but "a" comes before
    // "a-b".
    std::ranges::sort(names); // files are sorted with their extensions
    return names;
}

void Assets::Refuse(std::string name)
{
    GetState().refused.insert(std::move(name));
}

void Assets::SetStrict(bool isStrict)
{
    GetState().isStrict = isStrict;
}

void Assets::Reset()
{
    // This also lifts all refusals and strictness. Loads that still run are dropped below without
    // being completed.
    GetState() = {};
    StandIns::Reset();
    AssetLoad::Reset();
}

// --- What is made from a name alone

template <> std::unique_ptr<Sprite> MakeAsset(const std::string& path)
{
    // An artist's picture comes first, then the emoji if the tile is bare, and a coloured tile
    // with a caption when neither is found.
    std::string name = LastPart(path);
    auto tile = StandIns::Get().TileOf(name);
    Ref<Texture> picture;
    if (Files::Exists(PictureFile(name)))
        picture = Assets::Load<Texture>(name);
    else if (tile.isBare)
        picture = Emoji::Find(tile.symbol);
    if (picture) {
        auto sprite = std::make_unique<Sprite>(name, picture);
        sprite->keepsShape = tile.isBare;
        return sprite;
    }
    auto sprite = std::make_unique<Sprite>(name);
    sprite->tileColor = tile.color;
    sprite->caption = tile.symbol;
    return sprite;
}

template <> std::unique_ptr<SpriteHolder> MakeAsset(const std::string& path)
{
    // The holder refers to the same sprite that a load by type gives, so both show one object.
    Ref<Sprite> sprite = Assets::Load<Sprite>(path);
    return sprite ? std::make_unique<SpriteHolder>(sprite) : nullptr;
}

template <> std::unique_ptr<IconTable> MakeAsset(const std::string& path)
{
    // Without a text the table is empty, not missing. Blank lines are skipped, but a refused name
    // leaves an empty entry, so the icons after it keep their places.
    auto table = std::make_unique<IconTable>();
    if (Ref<TextAsset> names = Assets::Load<TextAsset>(path)) {
        for (const std::string& name : Split(names->text, "\n")) {
            if (!Trim(name).empty())
                table->icons.push_back(Assets::Load<Sprite>(std::string(Trim(name))));
        }
    }
    return table;
}

template <> std::unique_ptr<SoundClip> MakeAsset(const std::string& path)
{
    std::string name = LastPart(path);
    return std::make_unique<SoundClip>(name, StandIns::Get().TuneOf(name).Seconds());
}

template <> std::unique_ptr<Texture> MakeAsset(const std::string& path)
{
    std::string name = LastPart(path), file = PictureFile(name);
    if (Files::Exists(file)) {
        // Holds its own copy of the file name, because the texture keeps this function as its
        // source beyond this call.
        auto read = [file] { return Texture::Decode(Files::Read(file)); };
        if (auto picture = read()) {
            auto texture = std::make_unique<Texture>(std::move(*picture));
            texture->SetSource(read);
            return texture;
        }
        Console::Warn(fmt::format("{} is no picture", file));
    }
    // Also reached when the file exists but can't be decoded, so a broken picture shows as a plain
    // square.
    return std::make_unique<Texture>(100, 100, StandIns::Get().TileOf(name).color.ToBytes());
}

template <> std::unique_ptr<Material> MakeAsset(const std::string& path)
{
    return std::make_unique<Material>(LastPart(path));
}

template <> std::unique_ptr<TextAsset> MakeAsset(const std::string& path)
{
    for (const std::string& file : ContentNames(path + ".")) {
        // Only the last extension is cut off: "menu.en.json" becomes "menu.en", which isn't the
        // text "menu".
        if (WithoutExtension(file) != path)
            continue;
        if (std::string chosen = ChooseContentFile(file); Files::Exists(chosen))
            return std::make_unique<TextAsset>(Files::Read(chosen));
    }
    return nullptr;
}

}
