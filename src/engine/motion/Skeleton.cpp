/*
 * Plays clips on tracks and shows their state as the opacity of a tile with a symbol. PlayFrame
 * moves the tracks on, Apply turns the current clip of track 0 into _shown, and BuildMesh draws
 * with that value. Clips on other tracks run and raise their events but don't change the look.
 * BoneFollower uses the same data to place another object.
 */
#include "engine/motion/Skeleton.h"

#include "base/Numbers.h"
#include "base/Text.h"
#include "engine/assets/StandIns.h"
#include "engine/render/Font.h"

namespace Engine {

void Skeleton::SetData(const Ref<const SkeletonData>& data)
{
    // Rebuild clears the tracks, so clips have to be set after the data, not before.
    _data = data;
    Rebuild();
}

void Skeleton::SetSkin(const std::string& skin)
{
    // Without data any name is taken, and it isn't checked again when data arrive. An unknown skin
    // leaves the former one in place.
    if (!_data || _data->HasSkin(skin))
        _skin = skin;
    else
        MotionLoop::Get().WarnOnce(fmt::format("the skeleton {} has no skin {}", _data->name, skin));
}

std::shared_ptr<const Clip> Skeleton::FindClip(std::string_view name) const
{
    // Without data a clip of length 0 is made under the wanted name, so the tracks get a clip and
    // not null.
    return _data ? _data->clips.FindOrMake(name)
                 : std::make_shared<const Clip>(Clip{.name = std::string(name), .length = 0});
}

Ref<ClipEntry> Skeleton::Set(int32_t track, std::string_view clip, bool isLooping)
{
    return ClipTracks::Set(track, FindClip(clip), isLooping);
}

Ref<ClipEntry> Skeleton::Queue(int32_t track, std::string_view clip, bool isLooping, float delay)
{
    return ClipTracks::Queue(track, FindClip(clip), isLooping, delay);
}

float Skeleton::Duration(std::string_view clip) const
{
    auto found = _data ? _data->clips.Find(clip) : nullptr;
    return found ? found->length : 0;
}

std::optional<Vec2> Skeleton::FindBone(std::string_view bone) const
{
    auto place = _data ? _data->FindBone(bone) : std::nullopt;
    if (_data && !place)
        MotionLoop::Get().WarnOnce(fmt::format("the skeleton {} has no bone {}", _data->name, bone));
    return place;
}

float Skeleton::SlotAlpha(std::string_view slot) const
{
    return _data ? _data->SlotAlpha(slot) : 1;
}

// --- How it looks

void Skeleton::PlayFrame(float seconds)
{
    // While it is inactive its tracks don't move with the frame, so a clip that is waited for
    // stays incomplete.
    if (!IsActiveAndEnabled())
        return;
    PlayTracks(*Object(), seconds * timeScale);
    Apply();
}

void Skeleton::SetupPose()
{
    _shown = 1;
    MarkDirty();
}

void Skeleton::Rebuild()
{
    ClearTracks();
    SetupPose();
}

void Skeleton::Apply()
{
    Ref<ClipEntry> entry = Current();
    if (!entry)
        return;
    std::string name = ToLower(entry->Name());
    auto isAbout = [&](auto... words) { return ((name.find(words) != std::string::npos) || ...); };
    // A clip without length counts as being at its end, so "open" shows the tile at once and
    // "close" hides it.
    float part = entry->Length() > 0 ? entry->Time() / entry->Length() : 1;
    float shown = 1;
    // This must be asked first, because "disappear" contains "appear". An "open" of 0.6 seconds
    // gives 0.5 after 0.3 seconds, and a name with none of these words gives 1.
    if (isAbout("disappear", "close", "hide"))
        shown = 1 - part;
    else if (isAbout("appear", "open"))
        shown = part;
    if (shown != _shown)
        MarkDirty();
    _shown = shown;
}

void Skeleton::BuildMesh(Mesh& mesh)
{
    if (!_data || _shown <= 0)
        return;
    auto tile = StandIns::Get().TileOf(_data->name);
    Rect rect = RectOf(*this)->GetRect();
    float side = std::min(rect.width, rect.height);
    mesh.areas.push_back(
        {{.rect = rect, .radius = side * 0.2f}, (tile.color * GetColor()).WithAlpha(0.2f * _shown)});

    const Font& font = Font::Title();
    float width = font.Width(tile.symbol);
    // The symbol takes at most 80% of the width: in 100 by 200, a width of 8 allows 10 rather than
    // 15. A symbol without width gets size 0 instead of a division by 0.
    float size = std::min(side * 0.15f, width > 0 ? rect.width * 0.8f / width : 0);
    mesh.glyphs = font.Line(tile.symbol, size, rect.Center() - Vec2(width, font.Ascent()) * size / 2.f,
        GetColor().WithAlpha(0.4f * _shown).ToBytes());
}

// --- Bones

void BoneFollower::OnLateUpdate()
{
    auto place = skeleton ? skeleton->FindBone(bone) : std::nullopt;
    if (!place)
        return;

    // The bone's place is in the skeleton's own units, so it goes through the world into the units
    // of this object's parent. Without a parent the world position is the local one.
    Vec3 target = skeleton->GetTransform()->ToWorld(Vec3(*place, 0));
    Ref<SceneObject> parent = Object()->Parent();
    if (parent)
        target = parent->GetTransform()->ToLocal(target);
    Vec3 position = GetTransform()->LocalPosition();
    GetTransform()->SetLocalPosition(
        {followsX ? target.x : position.x, followsY ? target.y : position.y, position.z});
}

}
