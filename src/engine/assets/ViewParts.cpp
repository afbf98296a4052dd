/*
 * Matches the parts of a view with component fields by name, and makes the parts that are lacking.
 * Binding walks up from a part to the nearest object with a field that accepts it. Making goes the
 * other way: it walks down the tree, loads assets for fields of asset types and creates child
 * objects for the others, which are bound, furnished and then completed in the same manner. What
 * was made for an object is laid out as a column in its rectangle.
 */
#include "engine/assets/ViewParts.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Furniture.h"
#include "engine/assets/Material.h"
#include "engine/assets/PartColumn.h"
#include "engine/assets/Placement.h"
#include "engine/assets/Sprite.h"
#include "engine/motion/SkeletonData.h"
#include "engine/platform/SoundClip.h"
#include "engine/ui/PointerEvent.h"

#include <glm/common.hpp>

namespace Engine {

// Counts the components whose fields are being filled, one inside the other. With six of them open
// a part with a component can still be made; inside that part, the seventh, no further one is.
static constexpr size_t deepestPart = 6;

// "stars2" and "stars_2" belong to the list "stars".
static bool IsMeant(const ViewField& field, std::string_view name)
{
    // The whole name goes first, so a single field may itself end in a digit. Only lists also take
    // numbered names.
    if (field.Name() == name)
        return true;
    size_t end = name.find_last_not_of("0123456789");
    name = name.substr(0, end + 1);
    return field.IsList() && (field.Name() == name || fmt::format("{}_", field.Name()) == name);
}

static std::vector<ViewField*> FieldsOn(const SceneObject& object, std::string_view name)
{
    std::vector<ViewField*> found;
    for (Component* component : object.Components()) {
        for (ViewField& field : component->Fields()) {
            if (IsMeant(field, name))
                found.push_back(&field);
        }
    }
    return found;
}

ViewField* ViewParts::FindRoom(const SceneObject& parent, std::string_view name)
{
    // Unlike Bind, this passes by a single field that is already filled and goes on to objects
    // farther up.
    for (const SceneObject* object = &parent; object; object = object->Parent().Get()) {
        for (ViewField* field : FieldsOn(*object, name)) {
            if (field->Class() && (field->IsList() || field->MissingCount() > 0))
                return field;
        }
    }
    return nullptr;
}

bool ViewParts::Bind(SceneObject& part)
{
    bool isWanted = false, isTaken = false;
    for (Ref<SceneObject> object = part.Parent(); object && !isWanted; object = object->Parent()) {
        // All fields of one object are asked, without stopping at the first that takes the part.
        // The walk ends at the first object where a field accepts it, even if FillFrom then took
        // nothing, so a part never slips on to a farther owner.
        for (ViewField* field : FieldsOn(*object, part.Name())) {
            isWanted |= field->Accepts(part);
            isTaken |= field->FillFrom(part);
        }
    }
    return isTaken;
}

namespace {

// Complete visits the objects that were already written. MakeFor and Make call each other for the
// new ones, so a made part is finished, with all below it, before its owner goes on.
class PartMaker {
public:
    explicit PartMaker(std::string_view templateName) : _templateName(templateName) {}

    void Complete(SceneObject& object)
    {
        // Noted before anything is made: new parts become children too, but Make has already
        // completed them, and they must not be gone through twice.
        std::vector<SceneObject*> written(object.Children().begin(), object.Children().end());
        PartColumn column = MakeFor(object);
        if (!column.IsEmpty()) {
            if (!object.Parent() && !object.Get<LayoutRect>())
                Placement::Fill().ApplyTo(*object.Add<LayoutRect>()); // a view is flat when its parts are
            column.FitInto(object.GetTransform()->GetRect());
        }
        for (SceneObject* child : written)
            Complete(*child);
    }

    std::vector<std::string> made;

private:
    PartColumn MakeFor(SceneObject& object)
    {
        PartColumn column;
        int32_t decorations = 0;
        std::vector<Component*> components(object.Components().begin(), object.Components().end());
        for (Component* component : components) {
            _owners.push_back(&typeid(*component));
            for (ViewField& field : component->Fields()) {
                // An asset field is done here even when nothing was loaded, so no object is ever
                // made for it.
                if (field.Rule() == FieldRule::Optional || FillWithAssets(field))
                    continue;
                // The count is taken once, so the loop ends even if a made part doesn't find its
                // way into the field.
                for (int missing = field.MissingCount(); missing > 0 && CanMake(field); --missing) {
                    Ref<SceneObject> part = Make(object, field);
                    // Parts that can't be pressed go to places 0, 1, 2 and so on, in the order
                    // they are made, ahead of the written children.
                    if (!part->FindBelow<PressHandler>())
                        part->SetSiblingIndex(decorations++); // must not cover what was placed with care
                    if (auto rect = part->Get<LayoutRect>())
                        column.Add(rect);
                }
                // One line for each field, so the parts of a list stand together.
                column.EndLine();
            }
            _owners.pop_back();
        }
        return column;
    }

    // The answer tells whether the field is of an asset type, not whether an asset was found.
    bool FillWithAssets(ViewField& field)
    {
        static const std::pair<const std::type_info&, const AssetKind&> kinds[]{
            {typeid(Sprite), assetKind<Sprite>},
            {typeid(Texture), assetKind<Texture>},
            {typeid(Material), assetKind<Material>},
            {typeid(SkeletonData), assetKind<SkeletonData>},
            {typeid(SoundClip), assetKind<SoundClip>},
        };
        auto kind =
            std::ranges::find_if(kinds, [&](const auto& entry) { return entry.first == field.Type(); });
        if (kind == std::end(kinds))
            return false;
        for (int missing = field.MissingCount(); missing > 0; --missing) {
            if (Ref<Tracked> asset = Assets::Load(NameFor(field), kind->second))
                field.Fill(*asset);
        }
        return true;
    }

    // A plain object needs no component and can't lead to a circle. For others, a type that is
    // already among the owners is refused: if A has a field of B and B one of A, the B inside A is
    // made, but no second A inside it.
    bool CanMake(const ViewField& field) const
    {
        if (field.Type() == typeid(SceneObject))
            return true;
        auto isSame = [&](const std::type_info* owner) { return *owner == field.Type(); };
        return field.Class() && _owners.size() <= deepestPart && std::ranges::none_of(_owners, isSame);
    }

    Ref<SceneObject> Make(SceneObject& object, ViewField& field)
    {
        auto part = SceneObject::Create(std::string(field.Name()), &object);
        if (object.Get<LayoutRect>())
            part->GetOrAdd<LayoutRect>();
        // A component is added only if the bare object, perhaps with its LayoutRect, doesn't
        // satisfy the field yet.
        if (!field.Accepts(*part))
            part->Add(*field.Class());
        if (field.Rule() == FieldRule::Template)
            part->Sleep();
        // Goes by name instead of filling the given field directly, so that other components of
        // the object with such a field share the part and don't get one of their own.
        ViewParts::Bind(*part);
        made.push_back(part->Name());

        Vec2 size = Furnish(*part);
        PartColumn column = MakeFor(*part);
        if (auto rect = part->Get<LayoutRect>()) {
            // The larger of each direction: furniture of 200 x 50 and a column of 120 x 300 give
            // 200 x 300. The size must be set before the column is fitted into it.
            rect->SetSizeDelta(glm::max(size, column.Size()));
            column.FitInto(rect->GetRect());
        }
        return part;
    }

    std::string NameFor(const ViewField& field) const
    {
        // The field "icon" in the template "RewardPopup" asks for "RewardPopup.icon". Parts
        // further down use the same template name, so equal field names share an asset.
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
