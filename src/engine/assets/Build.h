#pragma once

#include "engine/assets/Placement.h"
#include "engine/assets/Theme.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Skeleton.h"
#include "engine/platform/SoundSource.h"
#include "engine/scene/Collider.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Shape.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Glow.h"
#include "engine/ui/Image.h"
#include "engine/ui/Indicators.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PageScroll.h"
#include "engine/ui/Rays.h"
#include "engine/ui/Steps.h"
#include "engine/ui/Tabs.h"
#include "engine/ui/WorldText.h"

namespace Engine {

struct ViewReport;

// Ties a click to a method of the view.
class ClickWire : public Component {
public:
    using Needs = Button;

    OPTIONAL(Component, target);
    void (Component::*method)() = nullptr;

    void OnCreate() override;
};

// A part that was just built, for whatever else there is to say about it.
template <class T> class Part {
public:
    explicit Part(Ref<T> component) : _component(component) {}

    T* operator->() const { return _component.operator->(); }
    T& operator*() const { return *_component; }
    operator Ref<T>() const { return _component; }
    Ref<SceneObject> Object() const { return _component->Object(); }

    // Copies of a hidden part are hidden too.
    Part& Hidden()
    {
        Object()->SetActive(false);
        return *this;
    }

    template <class Extra, class Fill> Part& With(Fill fill)
    {
        fill(*Object()->template GetOrAdd<Extra>());
        return *this;
    }
    template <class Extra> Part& With()
    {
        return With<Extra>([](Extra&) {});
    }

    // What a click does. It survives copying.
    template <class Target> Part& Click(Target& target, void (Target::*method)())
    {
        Object()->template GetOrAdd<Graphic>()->receivesTouches = true;
        Ref<ClickWire> wire = Object()->template Add<ClickWire>();
        wire->target = &target;
        wire->method = static_cast<void (Component::*)()>(method);
        return *this;
    }

    // Draws it and all below it in a place of its own within the canvas's layer.
    Part& Order(int32_t order)
    {
        return With<Canvas>([=](Canvas& canvas) {
            canvas.order = order;
            canvas.overridesOrder = true;
        });
    }

private:
    Ref<T> _component;
};

// The words in which view templates are written. Each makes a part below the one whose children are being
// listed. A part that is named like a field gets the component that the field wants. Words that a player
// reads are keys of the text table.
class Build {
public:
    using Children = std::function<void()>;

    Build(const Ref<SceneObject>& root, std::string templateName);

    const Ref<SceneObject>& Root() const { return _root; }

    // Places the view itself in its parent, which it fills otherwise.
    void Lie(const Place& place);

    // --- Containers

    Part<LayoutRect> Box(std::string name, const Place& place, const Children& children = {});
    // A plate from Theme.h, such as a card, a row or a well, or one of any shape that Plate.h offers.
    Part<Engine::Image> Panel(
        std::string name, const Place& place, const Plate& plate, const Children& children = {});
    Part<Engine::Row> Row(std::string name, const Place& place, const Children& children = {});
    Part<Engine::Column> Column(std::string name, const Place& place, const Children& children = {});
    Part<Engine::Grid> Grid(
        std::string name, const Place& place, Vec2 cellSize, const Children& children = {});
    // Shows only what lies within. A panel `With<Mask>()` does so too, with its own corners.
    Part<Engine::Mask> Mask(std::string name, const Place& place, const Children& children = {});
    Part<CanvasGroup> Group(std::string name, const Place& place, const Children& children = {});
    Part<Engine::Canvas> Canvas(std::string name, int32_t order, const Children& children = {});
    void Repeat(int count, const Children& children);

    // --- Pictures

    // Without a sprite's name it shows a tile with its own.
    Part<Engine::Image> Image(std::string name, const Place& place, const std::string& sprite = {});
    Part<RawImage> Raw(std::string name, const Place& place);
    Part<Engine::Image> Ring(std::string name, const Place& place, float width, const Color& color);
    Part<Engine::Image> Triangle(std::string name, const Place& place, const Color& color); // points up
    // A disc for a picture, with a tip that touches the place.
    Part<Engine::Image> Pin(std::string name, const Place& place, const Children& children = {});
    // Golden, for the picture of something earned.
    Part<Engine::Image> Medal(std::string name, const Place& place, const Children& children = {});
    // Words on a banner with two ends.
    Part<Engine::Text> Ribbon(
        std::string name, const Place& place, std::string_view words, const Color& color = Theme::azure);

    // Light only brightens what is behind it. On paper, where nobody would see that, it is paint.
    Part<Engine::Glow> Glow(std::string name, const Place& place, const Color& color = Theme::light);
    Part<Engine::Rays> Rays(std::string name, const Place& place, const Color& color = Theme::light);
    // Falls along both sides, so that what is to be read stays free.
    Part<Engine::Confetti> Confetti(std::string name, const Place& place = Placement::Fill());
    // A large picture of something that was won, before rays of light.
    Part<Engine::Image> Hero(std::string name, const Place& place, const std::string& sprite = {});

    // --- Motions and sounds; what they do is described in StandIns

    Part<Engine::Skeleton> Skeleton(std::string name, const Place& place);
    Part<Engine::Particles> Particles(std::string name, const Place& place);
    Part<ClipPlayer> Clips(std::string name, const Place& place, const Children& children = {});
    Part<SoundSource> Sound(std::string name, const std::string& clip);

    // --- Windows

    // A card over the darkened screen.
    void Window(const Place& place, const Children& children);
    // A card whose parts lie one below the other, and which is as high as they need.
    void Popup(const Children& children);
    // The same without paper, for what was won.
    void Celebration(const Children& children);
    // The buttons of a popup, the wanted one last and green.
    void Answers(const Children& children);
    // A window that covers the whole screen. Its colour may pass into another one above.
    void Page(const Color& color, const Children& children) { Page(color, color, children); }
    void Page(const Color& color, const Color& top, const Children& children);
    // The title on a ribbon over the upper edge, or on a band across a page.
    Part<Engine::Text> Title(std::string_view words = {}, const Color& color = Theme::azure);
    Part<Engine::Text> Header(std::string_view words = {});
    Part<Engine::Button> CloseButton();
    Part<Engine::Button> InfoButton(); // explains the window

    // --- Letters lie to the left when they are placed there

    // Titles, numbers and names, in one line.
    Part<Engine::Text> Caption(
        std::string name, const Place& place, float size = Theme::counterSize, std::string_view words = {});
    // Sentences, as high as they need when they get no size.
    Part<Engine::Text> Text(
        std::string name, const Place& place, float size = Theme::textSize, std::string_view words = {});

    // --- Widgets

    Part<Engine::Button> Button(std::string name, const Place& place, std::string_view caption = {},
        const Plate& plate = Theme::goButton);
    // A button with more on it than a caption.
    Part<Engine::Button> Button(
        std::string name, const Place& place, const Plate& plate, const Children& children);
    // A picture and a number that counts up.
    Part<Engine::Counter> Counter(
        std::string name, const Place& place, const std::string& sprite, const Children& children = {});
    // The button on a counter that leads to more of what it counts. All of the counter can be pressed for it.
    Part<Engine::Button> PlusButton(std::string name);
    Part<Engine::ProgressBar> Progress(std::string name, const Place& place);
    // The children stand at the ends of equally wide steps. `PartOfSteps` tells how full it is.
    Part<Engine::ProgressBar> Steps(std::string name, const Place& place, const Children& children);
    // Lies at the upper right corner of its parent.
    Part<Engine::Badge> Badge(std::string name);
    Part<Engine::Tabs> Tabs(
        const std::string& name, const Place& place, const std::vector<std::string>& captions);
    Part<Engine::Toggle> Toggle(std::string name, const Place& place);
    Part<Engine::Slider> Slider(std::string name, const Place& place);
    Part<InputField> Input(std::string name, const Place& place, std::string_view placeholder = {});
    Part<Engine::Dropdown> Dropdown(std::string name, const Place& place);
    // The children lie in its content, one below the other.
    Part<ScrollView> Scroll(std::string name, const Place& place, const Children& children = {});
    // The children are its pages.
    Part<PageScroll> Pages(std::string name, const Place& place, const Children& children = {});

    // --- Things in space

    // A place with what stands there, turned about the upright axis.
    Part<Transform> Spot(
        std::string name, const Vec3& position, float degrees, const Children& children = {});
    Part<Engine::Shape> Shape(
        std::string name, SolidKind kind, const Vec3& position, const Vec3& size, const Color& color);
    Part<WorldText> Label(std::string name, const Vec3& position, float size, std::string_view words = {});
    Part<BoxCollider> Collider(std::string name, const Vec3& position, const Vec3& size);
    Part<Engine::Camera> Camera(std::string name, const Vec3& position, const Vec3& eulerAngles);
    // A row of named places, such as the corners of a path.
    void Points(const std::string& name, const std::vector<Vec3>& positions);

    // --- Templates

    // A row that sleeps until it is copied. Without children it is made from its fields.
    template <class T>
    Part<T> Sleeping(std::string name, const Place& place = {}, const Children& children = {})
    {
        Ref<SceneObject> part = Open(std::move(name), &place);
        part->Sleep();
        Ref<T> component = part->GetOrAdd<T>();
        Close(part, children);
        return Part<T>(component);
    }

    // The same on a plate, as lists have it.
    template <class T>
    Part<T> Sleeping(std::string name, const Place& place, const Plate& plate, const Children& children)
    {
        return Sleeping<T>(std::move(name), place, [&] {
            _parent->GetOrAdd<Engine::Image>()->SetPlate(plate);
            children();
        });
    }

    // Another template as a part of this one. Without a place it lies where it says itself.
    Ref<SceneObject> Use(const std::string& templateName, std::string name, std::optional<Place> place = {});
    template <class View> Ref<View> Use(std::string name, std::optional<Place> place = {})
    {
        return Use(std::string(ShortTypeName<View>()), std::move(name), place)->template Get<View>();
    }

    // Binds all parts to their fields and makes what is missing.
    ViewReport Finish();

private:
    void PutCard(const Place& place, const Plate& plate, const Children& children);
    void PutGrowingCard(const Plate& plate, float top, float gap, const Children& children);
    Part<Engine::Button> PutCornerButton(
        std::string name, Edge side, const Plate& plate, std::string_view sign, const Color& ink);
    Ref<SceneObject> Open(std::string name, const Place* place);
    void Close(const Ref<SceneObject>& part, const Children& children);
    template <class T> Part<T> Put(std::string name, const Place& place, const Children& children = {})
    {
        Ref<SceneObject> part = Open(std::move(name), &place);
        Ref<T> component = part->GetOrAdd<T>();
        FurnishPart(*part, place, std::derived_from<T, LayoutGroup>);
        Close(part, children);
        return Part<T>(component);
    }
    void FurnishPart(SceneObject& part, const Place& place, bool isLayout);
    Part<Engine::Image> PutImage(std::string name, const Place& place);
    template <class T> Part<T> PutInSpace(std::string name, const Vec3& position);

    Ref<SceneObject> _root;
    Ref<SceneObject> _parent;
    std::string _templateName;
    std::vector<Ref<SceneObject>> _parts;
};

}
