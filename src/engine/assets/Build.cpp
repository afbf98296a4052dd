#include "engine/assets/Build.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Furniture.h"
#include "engine/assets/ViewParts.h"
#include "engine/assets/Views.h"
#include "engine/ui/Fitters.h"

namespace Engine {

void ClickWire::OnCreate()
{
    if (target)
        Object()->Get<Button>()->CLICKED.Add(
            target.Get(), [target = target.Get(), method = method] { (target->*method)(); });
}

Build::Build(const Ref<SceneObject>& root, std::string templateName)
    : _root(root),
      _parent(root),
      _templateName(std::move(templateName))
{}

// --- How a part comes into being

Ref<SceneObject> Build::Open(std::string name, const Place* place)
{
    Ref<SceneObject> part = SceneObject::Create(std::move(name), _parent);
    _parts.push_back(part);
    if (place) {
        if (_parent == _root && !_root->Get<LayoutRect>())
            Lie(Placement::Fill());
        _parent->GetOrAdd<LayoutRect>(); // flat things hang on flat ones
        place->ApplyTo(*part->GetOrAdd<LayoutRect>());
    }

    Field* field = ViewParts::FindRoom(*_parent, part->Name());
    if (field && !field->Accepts(*part))
        part->Add(*field->Class());
    return part;
}

void Build::Close(const Ref<SceneObject>& part, const Children& children)
{
    if (!children)
        return;
    Ref<SceneObject> parent = std::exchange(_parent, part);
    children();
    _parent = parent;
}

template <class T> Part<T> Build::Put(std::string name, const Place& place, const Children& children)
{
    Ref<SceneObject> part = Open(std::move(name), &place);
    Ref<T> component = part->GetOrAdd<T>();
    Vec2 size = Furnish(*part);
    if (!place.hasSize && size != Vec2(0))
        part->Get<LayoutRect>()->SetSizeDelta(size);
    if (!place.hasSize && std::derived_from<T, LayoutGroup>) { // as large as what is in it
        for (Axis axis : {Axis::X, Axis::Y})
            part->GetOrAdd<SizeFitter>()->SetFit(axis, SizeFitter::Fit::Preferred);
    }
    Close(part, children);
    return Part<T>(component);
}

template <class T> Part<T> Build::PutInSpace(std::string name, const Vec3& position)
{
    Ref<SceneObject> part = Open(std::move(name), nullptr);
    part->GetTransform()->SetLocalPosition(position);
    return Part<T>(part->GetOrAdd<T>());
}

void Build::Lie(const Place& place)
{
    place.ApplyTo(*_root->GetOrAdd<LayoutRect>());
}

// --- Containers

Part<LayoutRect> Build::Box(std::string name, const Place& place, const Children& children)
{
    return Put<LayoutRect>(std::move(name), place, children);
}

Part<Image> Build::Panel(std::string name, const Place& place, const Color& color, const Children& children)
{
    auto panel = Put<Engine::Image>(std::move(name), place, children);
    panel->SetSprite(nullptr);
    panel->SetColor(color);
    panel->SetCorners(Theme::corner);
    return panel;
}

Part<Row> Build::Row(std::string name, const Place& place, const Children& children)
{
    auto row = Put<Engine::Row>(std::move(name), place, children);
    row->SetSpacing(Theme::gap);
    return row;
}

Part<Column> Build::Column(std::string name, const Place& place, const Children& children)
{
    auto column = Put<Engine::Column>(std::move(name), place, children);
    column->SetSpacing(Theme::gap);
    return column;
}

Part<Grid> Build::Grid(std::string name, const Place& place, Vec2 cellSize, const Children& children)
{
    auto grid = Put<Engine::Grid>(std::move(name), place, children);
    grid->SetCellSize(cellSize);
    grid->SetSpacing(Vec2(Theme::gap));
    return grid;
}

Part<Mask> Build::Mask(std::string name, const Place& place, const Children& children)
{
    return Put<Engine::Mask>(std::move(name), place, children);
}

Part<CanvasGroup> Build::Group(std::string name, const Place& place, const Children& children)
{
    return Put<CanvasGroup>(std::move(name), place, children);
}

Part<Canvas> Build::Canvas(std::string name, int32_t order, const Children& children)
{
    auto canvas = Put<Engine::Canvas>(std::move(name), Placement::Fill(), children);
    canvas->order = order;
    return canvas;
}

void Build::Repeat(int count, const Children& children)
{
    for (int i = 0; i < count; ++i)
        children();
}

// --- Pictures

Part<Image> Build::Image(std::string name, const Place& place, const std::string& sprite)
{
    auto image = Put<Engine::Image>(std::move(name), place);
    if (!sprite.empty())
        image->SetSprite(Assets::Load<Sprite>(sprite));
    return image;
}

Part<RawImage> Build::Raw(std::string name, const Place& place)
{
    return Put<RawImage>(std::move(name), place);
}

Part<Skeleton> Build::Skeleton(std::string name, const Place& place)
{
    return Put<Engine::Skeleton>(std::move(name), place);
}

Part<Particles> Build::Particles(std::string name, const Place& place)
{
    return Put<Engine::Particles>(std::move(name), place);
}

Part<ClipPlayer> Build::Clips(std::string name, const Place& place, const Children& children)
{
    return Put<ClipPlayer>(std::move(name), place, children);
}

Part<SoundSource> Build::Sound(std::string name, const std::string& clip)
{
    auto source = PutInSpace<SoundSource>(std::move(name), {});
    source->SetClip(Assets::Load<SoundClip>(clip));
    return source;
}

// --- Widgets

Part<Text> Build::Text(std::string name, const Place& place, float size, std::string_view words)
{
    auto text = Put<Engine::Text>(std::move(name), place);
    text->SetFontSize(size);
    text->SetText(words);
    return text;
}

Part<Button> Build::Button(std::string name, const Place& place, std::string_view caption)
{
    auto button = Put<Engine::Button>(std::move(name), place);
    if (!caption.empty())
        button.Object()->FindBelow<Engine::Text>()->SetText(caption);
    return button;
}

Part<Toggle> Build::Toggle(std::string name, const Place& place)
{
    return Put<Engine::Toggle>(std::move(name), place);
}

Part<Slider> Build::Slider(std::string name, const Place& place)
{
    return Put<Engine::Slider>(std::move(name), place);
}

Part<InputField> Build::Input(std::string name, const Place& place, std::string_view placeholder)
{
    auto input = Put<InputField>(std::move(name), place);
    if (!placeholder.empty())
        input->placeholder->Object()->Get<Engine::Text>()->SetText(placeholder);
    return input;
}

Part<Dropdown> Build::Dropdown(std::string name, const Place& place)
{
    return Put<Engine::Dropdown>(std::move(name), place);
}

Part<ScrollView> Build::Scroll(std::string name, const Place& place, const Children& children)
{
    auto scroll = Put<ScrollView>(std::move(name), place);
    Close(scroll->content->Object(), children);
    return scroll;
}

Part<PageScroll> Build::Pages(std::string name, const Place& place, const Children& children)
{
    auto pages = Put<PageScroll>(std::move(name), place);
    Close(pages->content->Object(), children);
    return pages;
}

// --- Things in space

Part<Shape> Build::Shape(
    std::string name, SolidKind kind, const Vec3& position, const Vec3& size, const Color& color)
{
    auto shape = PutInSpace<Engine::Shape>(std::move(name), position);
    shape->kind = kind;
    shape->size = size;
    shape->color = color;
    return shape;
}

Part<WorldText> Build::Label(std::string name, const Vec3& position, float size, std::string_view words)
{
    auto label = Put<WorldText>(std::move(name), Placement::Size(8 * size, 2 * size));
    label->GetTransform()->SetLocalPosition(position);
    label->SetFontSize(size);
    label->SetText(words);
    return label;
}

Part<BoxCollider> Build::Collider(std::string name, const Vec3& position, const Vec3& size)
{
    auto collider = PutInSpace<BoxCollider>(std::move(name), position);
    collider->size = size;
    return collider;
}

Part<Camera> Build::Camera(std::string name, const Vec3& position, const Vec3& eulerAngles)
{
    auto camera = PutInSpace<Engine::Camera>(std::move(name), position);
    camera->GetTransform()->SetLocalEulerAngles(eulerAngles);
    return camera;
}

void Build::Points(const std::string& name, const std::vector<Vec3>& positions)
{
    for (const Vec3& position : positions)
        PutInSpace<Transform>(name, position);
}

// --- Templates

Ref<SceneObject> Build::Use(const std::string& templateName, std::string name, std::optional<Place> place)
{
    Ref<SceneObject> part = Assets::Load<ViewTemplate>(templateName)->Instantiate(_parent);
    part->SetName(std::move(name));
    if (place)
        place->ApplyTo(*part->GetOrAdd<LayoutRect>());
    _parts.push_back(part);
    return part;
}

void Build::Finish()
{
    ViewReport report{.templateName = _templateName};
    for (const Ref<SceneObject>& part : _parts) {
        if (part && !ViewParts::Bind(*part))
            report.unwanted.push_back(part->Name());
    }
    report.made = ViewParts::MakeMissing(*_root, _templateName);
    FurnishMotions(*_root, _templateName);
    Views::Get().BUILT.Invoke(report);
}

}
