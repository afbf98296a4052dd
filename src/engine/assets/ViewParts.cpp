#include "engine/assets/ViewParts.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Furniture.h"
#include "engine/assets/Placement.h"
#include "engine/assets/Sprite.h"
#include "engine/platform/SoundClip.h"
#include "engine/ui/LayoutRect.h"

namespace Engine {

static constexpr size_t deepestPart = 6;
static constexpr float widestLine = 1000;
static constexpr float gap = 10;

// "stars2" and "stars_2" belong to the list "stars".
static bool IsMeant(const Field& field, std::string_view name)
{
    if (field.Name() == name)
        return true;
    size_t end = name.find_last_not_of("0123456789");
    name = name.substr(0, end + 1);
    return field.IsList() && (field.Name() == name || fmt::format("{}_", field.Name()) == name);
}

std::vector<Field*> ViewParts::FieldsFor(const SceneObject& parent, std::string_view name)
{
    std::vector<Field*> found;
    for (const SceneObject* object = &parent; object; object = object->Parent().Get()) {
        for (Component* component : object->Components()) {
            for (Field& field : component->Fields()) {
                if (IsMeant(field, name))
                    found.push_back(&field);
            }
        }
    }
    return found;
}

void ViewParts::Bind(std::span<const Ref<SceneObject>> parts)
{
    for (const Ref<SceneObject>& part : parts) {
        if (!part->Parent())
            continue;
        auto fields = FieldsFor(*part->Parent(), part->Name());
        auto nearest = std::ranges::find_if(fields, [&](Field* field) { return field->Accepts(*part); });
        if (nearest != fields.end())
            (*nearest)->FillFrom(*part);
    }
}

namespace {

class PartMaker {
public:
    explicit PartMaker(std::string_view templateName) : _templateName(templateName) {}

    void Complete(SceneObject& object)
    {
        std::vector<SceneObject*> written(object.Children().begin(), object.Children().end());
        Column column = MakeFor(object);
        column.ScaleInto(object);
        for (SceneObject* child : written)
            Complete(*child);
    }

    std::vector<std::string> made;

private:
    // What was made for one object: line below line, from its upper edge.
    struct Column {
        std::vector<Ref<LayoutRect>> parts;
        Vec2 size{};
        float lineWidth = 0, lineHeight = 0;

        void EndLine()
        {
            size.y += lineHeight > 0 ? lineHeight + gap : 0;
            lineWidth = lineHeight = 0;
        }

        void Add(const Ref<LayoutRect>& part)
        {
            Vec2 room = part->Size();
            if (lineWidth + room.x > widestLine)
                EndLine();
            part->SetAnchoredPosition({lineWidth + room.x / 2, -size.y - room.y / 2});
            lineWidth += room.x + gap;
            lineHeight = std::max(lineHeight, room.y);
            size.x = std::max(size.x, lineWidth);
            parts.push_back(part);
        }

        void ScaleInto(SceneObject& object)
        {
            if (parts.empty())
                return;
            if (!object.Parent() && !object.Get<LayoutRect>())
                Placement::Fill().ApplyTo(*object.Add<LayoutRect>()); // a view is flat when its parts are
            Vec2 room = object.GetTransform()->GetRect().Size();
            float scale = std::min({1.f, room.x / size.x, room.y / size.y});
            for (const Ref<LayoutRect>& part : parts) {
                Vec2 fromMiddle = part->AnchoredPosition() + Vec2(-size.x, size.y) / 2.f;
                part->SetAnchoredPosition(fromMiddle * scale);
                part->SetLocalScale(Vec3(scale));
            }
        }
    };

    Column MakeFor(SceneObject& object)
    {
        Column column;
        std::vector<Component*> components(object.Components().begin(), object.Components().end());
        for (Component* component : components) {
            _owners.push_back(&typeid(*component));
            for (Field& field : component->Fields()) {
                if (field.Rule() == FieldRule::Optional || FillWithAssets(field))
                    continue;
                for (int missing = field.MissingCount(); missing > 0 && CanMake(field); --missing) {
                    if (auto rect = Make(object, field)->Get<LayoutRect>())
                        column.Add(rect);
                }
                column.EndLine();
            }
            _owners.pop_back();
        }
        return column;
    }

    bool FillWithAssets(Field& field)
    {
        static const std::pair<const std::type_info&, Ref<Tracked> (*)(const std::string&)> kinds[]{
            {typeid(Sprite),
                [](const std::string& name) -> Ref<Tracked> { return Assets::Load<Sprite>(name); }},
            {typeid(SoundClip),
                [](const std::string& name) -> Ref<Tracked> { return Assets::Load<SoundClip>(name); }},
        };
        for (const auto& [type, load] : kinds) {
            if (field.Type() != type)
                continue;
            for (int missing = field.MissingCount(); missing > 0; --missing) {
                if (Ref<Tracked> asset = load(NameFor(field)))
                    field.Fill(*asset);
            }
            return true;
        }
        return false;
    }

    bool CanMake(const Field& field) const
    {
        if (field.Type() == typeid(SceneObject))
            return true;
        auto isSame = [&](const std::type_info* owner) { return *owner == field.Type(); };
        return field.Class() && _owners.size() <= deepestPart && std::ranges::none_of(_owners, isSame);
    }

    Ref<SceneObject> Make(SceneObject& object, Field& field)
    {
        auto part = SceneObject::Create(std::string(field.Name()), &object);
        if (object.Get<LayoutRect>())
            part->GetOrAdd<LayoutRect>();
        if (!field.Accepts(*part))
            part->Add(*field.Class());
        if (field.Rule() == FieldRule::Template)
            part->Sleep();
        field.FillFrom(*part);
        made.push_back(part->Name());

        Vec2 size = Furnish(*part, NameFor(field));
        Column column = MakeFor(*part);
        if (auto rect = part->Get<LayoutRect>()) {
            rect->SetSizeDelta({std::max(size.x, column.size.x), std::max(size.y, column.size.y)});
            column.ScaleInto(*part);
        }
        return part;
    }

    std::string NameFor(const Field& field) const
    {
        return fmt::format("{}.{}", _templateName, field.Name());
    }

    std::string _templateName;
    std::vector<const std::type_info*> _owners; // whose fields are being filled, the outermost first
};

}

std::vector<std::string> ViewParts::MakeMissing(SceneObject& view, std::string_view templateName)
{
    PartMaker maker(templateName);
    maker.Complete(view);
    return std::move(maker.made);
}

}
