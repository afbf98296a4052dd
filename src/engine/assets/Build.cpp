/*
 * Builds the object tree of a view, part by part, from nested calls whose lambdas list the
 * children of the part being made. The shared state is the current parent: opening a part hangs it
 * below that parent, and closing it makes the part itself the parent while its children's lambda
 * runs. Opening also looks for a field of the parent that bears the part's name, and adds the
 * component that field wants. The parts are remembered until Finish, which comes last, binds them
 * to their fields, has the missing ones made and reports the names that were not bound. Words
 * given as keys are translated at once and followed by a component that renews them when the
 * language changes.
 */
#include "engine/assets/Build.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Furniture.h"
#include "engine/assets/ViewParts.h"
#include "engine/assets/Views.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/SafeArea.h"

namespace Engine {

void ClickWire::OnCreate()
{
    // A wire without a target adds nothing. The lambda holds its own copies of both pointers, so a
    // later change to the wire's fields does not reach a click that was already added.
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
        // The first flat part directly below a root without a LayoutRect makes the root fill its
        // parent. If Lie was called before, the rectangle exists and its place is kept. If Lie is
        // called later, it is applied over this one.
        if (_parent == _root && !_root->Get<LayoutRect>())
            Lie(Placement::Fill());
        _parent->GetOrAdd<LayoutRect>(); // flat things hang on flat ones
        place->ApplyTo(*part->GetOrAdd<LayoutRect>());
    }

    // This comes before the callers' GetOrAdd, so that they find the component the field asked for
    // instead of adding a second one. PutImage depends on it: the Widget it looks for can only
    // have come from here.
    ViewField* field = ViewParts::FindRoom(*_parent, part->Name());
    if (field && !field->Accepts(*part))
        part->Add(*field->Class());
    return part;
}

// Runs the children with this part as the current parent. It may be called more than once for the
// same part, as Counter does for its icon and then for the caller's children.
void Build::Close(const Ref<SceneObject>& part, const Children& children)
{
    if (!children)
        return;
    // The former parent is kept in a local variable, so nested calls unwind like a stack and the
    // next sibling lands beside this part, not inside it.
    Ref<SceneObject> parent = std::exchange(_parent, part);
    children();
    _parent = parent;
}

// A size in the place wins over what Furnish returns, and a returned size of zero leaves the
// rectangle as it is. Put calls this before the children run, so they can count on what Furnish
// has added.
void Build::FurnishPart(SceneObject& part, const Place& place, bool isLayout)
{
    Vec2 size = Furnish(part);
    if (!place.hasSize && size != Vec2(0))
        part.Get<LayoutRect>()->SetSizeDelta(size);
    if (!place.hasSize && isLayout) { // as large as what is in it
        // GetOrAdd returns the same fitter on the second round, so one component serves both axes.
        for (Axis axis : {Axis::X, Axis::Y})
            part.GetOrAdd<SizeFitter>()->SetFit(axis, SizeFitter::Fit::Preferred);
    }
}

// If a field asks for a button, the image becomes the picture of that button.
Part<Image> Build::PutImage(std::string name, const Place& place)
{
    // This does not go through Put, so an image gets neither furnishing nor a size of its own.
    // Panel closes the part itself once the plate is on.
    Ref<SceneObject> part = Open(std::move(name), &place);
    Ref<Engine::Image> image = part->GetOrAdd<Engine::Image>();
    if (Ref<Widget> widget = part->Get<Widget>())
        widget->targetGraphic = image;
    return Part<Engine::Image>(image);
}

template <class T> Part<T> Build::PutInSpace(std::string name, const Vec3& position)
{
    // Without a place, Open adds no LayoutRect to the part or its parent, so things in space stay
    // off the flat layout.
    Ref<SceneObject> part = Open(std::move(name), nullptr);
    Ref<T> component = part->GetOrAdd<T>();
    part->GetTransform()->SetLocalPosition(position);
    return Part<T>(component);
}

// Speaks to the root and not to the current parent, so it has the same effect from within any
// children's lambda.
void Build::Lie(const Place& place)
{
    place.ApplyTo(*_root->GetOrAdd<LayoutRect>());
}

// --- Containers

Part<LayoutRect> Build::Box(std::string name, const Place& place, const Children& children)
{
    return Put<LayoutRect>(std::move(name), place, children);
}

Part<Image> Build::Panel(std::string name, const Place& place, const Plate& plate, const Children& children)
{
    auto panel = PutImage(std::move(name), place);
    panel->SetPlate(plate);
    Close(panel.Object(), children);
    return panel;
}

Part<Row> Build::Row(std::string name, const Place& place, const Children& children)
{
    // Inside this class the name Row means the method, hence Engine::Row for the type; the same
    // holds for the other types that share a name with a method. The spacing is set after the
    // children have run, so a different one must be set on the returned part.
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

// A count of zero or less makes nothing. The lambda gets no index, so parts made in different
// rounds bear the same names unless it counts for itself.
void Build::Repeat(int count, const Children& children)
{
    for (int i = 0; i < count; ++i)
        children();
}

// --- Motions and sounds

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

// --- Windows

void Build::PutCard(const Place& place, const Plate& plate, const Children& children)
{
    // The veil is a sibling of the safe box and not within it, so what SafeArea does to its own
    // object leaves the veil covering everything.
    Panel("veil", Placement::Fill(), Theme::veil);
    Box("safe", Placement::Fill(), [&] { Panel("card", place, plate, children); }).With<SafeArea>();
}

void Build::PutGrowingCard(const Plate& plate, float top, float gap, const Children& children)
{
    // The height of 0 is just a start, since the fitter below sets it from the contents. The width
    // stays 860, of which the paddings of 60 on either side leave 740 for the children.
    PutCard(Placement::Size(860, 0), plate, [&] {
        // Here the current parent is the card. The column must be there before the children run,
        // because Title looks for it to decide whether to leave room below the ribbon.
        Engine::Column& column = *_parent->Add<Engine::Column>();
        column.SetPadding({.left = 60, .right = 60, .top = top, .bottom = 60});
        column.SetSpacing(gap);
        column.SetChildAlignment(Alignment::UpperCenter);
        _parent->Add<SizeFitter>()->SetFit(Axis::Y, SizeFitter::Fit::Preferred);
        children();
    });
}

void Build::Window(const Place& place, const Children& children)
{
    PutCard(place, Theme::card, children);
}

void Build::Popup(const Children& children)
{
    PutGrowingCard(Theme::card, 50, Theme::gap, children);
}

void Build::Celebration(const Children& children)
{
    PutGrowingCard(Theme::clear, 100, 60, children);
}

void Build::Answers(const Children& children)
{
    // The empty place has no size, so the row becomes as large as its buttons. The padding sets
    // the answers one gap further from what stands above them.
    Row("answers", {}, children)->SetPadding({.top = Theme::gap});
}

void Build::Page(const Color& color, const Color& top, const Children& children)
{
    Panel("page", Placement::Fill(), {.color = color, .top = top}, [&] {
        Box("safe", Placement::Fill(), [&] {
            Box("card", Placement::Stretch(50, 90, 50, 0), children); // its title lies as a window's does
        }).With<SafeArea>();
    });
}

// For parts that hang on the edge of a card. In a card with a column they would otherwise be lined
// up with the other children and lose the place they were given.
static void KeepPlace(LayoutElement& element)
{
    element.SetIgnoresLayout(true);
}

Part<Text> Build::Title(std::string_view words, const Color& color)
{
    // Part has no default constructor, so an optional holds the text until the lambda has made it.
    // Panel runs the lambda before it returns, so the value is there at the end. Callers get the
    // text, not the ribbon.
    std::optional<Part<Engine::Text>> title;
    Plate ribbon = Theme::ribbon;
    ribbon.color = color;
    Panel("ribbon", Placement::Top(-60).Sized(650, 130), ribbon, [&] {
        title = Caption("title", Placement::Stretch(40, 10, 40, 20), Theme::titleSize, words);
    }).With<LayoutElement>(KeepPlace);
    // The ribbon takes no room in a column, so an empty box of height 20 does it instead. In a
    // popup that calls Title first, the box follows the top padding of 50, and the next part comes
    // one gap after it. Other cards need no such box.
    if (_parent->Get<Engine::Column>())
        Box("below the ribbon", Placement::Size(1, 20));
    return *title;
}

Part<Text> Build::Header(std::string_view words)
{
    // The pivot lies on the band's lower edge, which sits 110 below the top of the parent. With
    // its height of 1000 the band therefore rises 890 above that top.
    Place band{.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {0.5f, 0}, .position = {0, -110}};
    std::optional<Part<Engine::Text>> title;
    Panel("header", band.Sized(4000, 1000), Theme::header, [&] { // reaches beyond the screen, behind notches
        title = Caption("title", Placement::Bottom(40).Sized(660, 110), Theme::titleSize, words);
    });
    return *title;
}

Part<Button> Build::PutCornerButton(
    std::string name, Edge side, const Plate& plate, std::string_view sign, const Color& ink)
{
    auto place = Placement::Corner(side, Edge::Top, -20, -40).Sized(110, 110);
    return Button(std::move(name), place, plate, [&] {
        // The sign is written with SetText and not passed as words, because words would be taken
        // for a key and translated. Caption without words adds no follower, so a change of
        // language leaves the sign alone.
        auto letter = Caption("sign", Placement::Centre(0, 10).Sized(110, 150), 110);
        letter->SetText(sign);
        letter->SetColor(ink);
    }).With<LayoutElement>(KeepPlace);
}

Part<Button> Build::CloseButton()
{
    return PutCornerButton("close", Edge::Right, Theme::closeButton, "×", Colors::white);
}

Part<Button> Build::InfoButton()
{
    auto info = PutCornerButton("info", Edge::Left, Theme::pictureButton, "?", Theme::ink);
    // This finds the sign because the button's own caption was destroyed when the button was made
    // with children.
    Ref<Engine::Text> sign = info.Object()->FindBelow<Engine::Text>();
    sign->EditFormat().maxSize = 74; // higher than the other signs, and in the middle of its line
    RectOf(*sign)->SetAnchoredPosition({});
    return info;
}

// --- Letters

namespace {

// Gives back the key itself when no translator is set or the key is empty.
std::string Translated(const std::string& key)
{
    const auto& translate = Views::Get().translate;
    return translate && !key.empty() ? translate(key) : key;
}

// Follows the player's language until somebody writes other words.
class TranslatedText : public Component {
public:
    // The words are the last translation, by which Translate recognises a text that nobody else
    // has changed.
    std::string key, words;

    void OnCreate() override
    {
        Views::Get().LANGUAGE_CHANGED.Add(this, &TranslatedText::Translate);
        Translate(); // a row's template may be older than the language
    }

private:
    void Translate()
    {
        Ref<TextContent> text = Object()->Get<TextContent>();
        // The exchange stores the new translation and yields the old one for the comparison. If
        // both text and words are "Play" and the key now gives "Spielen", the text becomes
        // "Spielen". If somebody wrote "3 left", that stays, though words still moves on to
        // "Spielen".
        if (text->GetText() == std::exchange(words, Translated(key)))
            text->SetText(words);
    }
};

void SetWords(const Ref<SceneObject>& part, std::string_view words)
{
    std::string key(words), translated = Translated(key);
    part->Get<TextContent>()->SetText(translated);
    // Without a key there is nothing to follow, and the code that fills in the text later has it
    // to itself.
    if (key.empty())
        return;
    Ref<TranslatedText> follower = part->Add<TranslatedText>(); // also of a key that has no text yet
    follower->key = std::move(key);
    follower->words = std::move(translated);
}

}

Part<Text> Build::Caption(std::string name, const Place& place, float size, std::string_view words)
{
    auto text = Put<Engine::Text>(std::move(name), place);
    FurnishCaption(*text, size);
    // The letters lean towards the side the place hangs on: a pivot of 0 puts them left, 0.5 in
    // the middle and 1 right.
    text->EditFormat().alignment = {place.pivot.x, 0.5f};
    SetWords(text.Object(), words);
    return text;
}

Part<Text> Build::Text(std::string name, const Place& place, float size, std::string_view words)
{
    auto text = Put<Engine::Text>(std::move(name), place);
    text->SetFontSize(size);
    text->EditFormat().alignment = {place.pivot.x, 0.5f};
    SetWords(text.Object(), words);
    // Just the height follows the words. The width must stay fixed, since it decides where the
    // lines break.
    if (!place.hasSize) {
        text.With<SizeFitter>([](SizeFitter& fitter) { fitter.SetFit(Axis::Y, SizeFitter::Fit::Preferred); });
    }
    return text;
}

// --- Widgets

Part<Button> Build::Button(std::string name, const Place& place, std::string_view caption, const Plate& plate)
{
    auto button = Put<Engine::Button>(std::move(name), place);
    button.Object()->Get<Engine::Image>()->SetPlate(plate);
    Ref<Engine::Text> words = button.Object()->FindBelow<Engine::Text>();
    // This has to come after SetPlate, because the colour of the letters depends on the plate. The
    // image and the text below it were put there by the furnishing in Put.
    FurnishCaption(*words, Theme::buttonSize); // in a colour that can be read on this plate
    if (!caption.empty())
        SetWords(words->Object(), caption);
    return button;
}

Part<Button> Build::Button(std::string name, const Place& place, const Plate& plate, const Children& children)
{
    auto button = Button(std::move(name), place, {}, plate);
    // The caption must be gone at once and not at some later moment, so that a search for a text
    // below the button finds one of the children instead.
    DestroyNow(button.Object()->FindBelow<Engine::Text>()->Object());
    // The children hang on the key top and not on the button itself, so that is where their names
    // look for fields.
    Close(button->keyTop->Object(), children);
    return button;
}

Part<Counter> Build::Counter(
    std::string name, const Place& place, const std::string& sprite, const Children& children)
{
    auto counter = Put<Engine::Counter>(std::move(name), place);
    // The measures are meant for a height of 84 and grow with it. A counter 126 high has a scale
    // of 1.5: the icon is 96 wide and begins at 24, and the number begins at 138. The margins of 8
    // above and below stay as they are.
    float scale = RectOf(*counter)->Height() / 84;
    Close(counter.Object(),
        [&] { Image("icon", Placement::Left(16 * scale).Sized(64 * scale, 64 * scale), sprite); });
    Placement::Stretch(92 * scale, 8, 24 * scale, 8).ApplyTo(*RectOf(*counter->number));
    counter->number->EditFormat().maxSize *= scale;
    Close(counter.Object(), children);
    return counter;
}

Part<Button> Build::PlusButton(std::string name)
{
    // Must be called among the children of a Counter, whose number it moves. Counter places the
    // number before it runs them, so this place wins. The 84 on the right is the button's margin
    // of 12, its width of 60 and another 12 between it and the number.
    Placement::Stretch(92, 8, 84, 8).ApplyTo(*RectOf(*_parent->Get<Engine::Counter>()->number));
    float width = RectOf(*_parent)->Width();
    return Button(std::move(name), Placement::Right(12).Sized(60, 60), Theme::plusButton, [&] {
        // A graphic without a picture, as wide as the counter, which lets a touch anywhere on it
        // count for the button. The -12 takes back the button's own margin, so both end at the
        // same right edge.
        Box("reach", Placement::Right(-12).Sized(width, 110)).With<Graphic>();
        Caption("sign", Placement::Centre(0, 3).Sized(60, 80), 60)->SetText("+");
    });
}

Part<ProgressBar> Build::Progress(std::string name, const Place& place)
{
    return Put<ProgressBar>(std::move(name), place);
}

Part<ProgressBar> Build::Steps(std::string name, const Place& place, const Children& children)
{
    auto bar = Progress(std::move(name), place);
    // Switched off and not destroyed, so the bar's reference to its number stays good.
    bar->number->Object()->SetActive(false);
    Close(bar.Object(), [&] { Put<StepRow>("its steps", Placement::Fill(), children); });
    return bar;
}

Part<Badge> Build::Badge(std::string name)
{
    // Both anchors lie in the upper right corner, and the position draws the badge 12 inwards on
    // both axes. The place names no size, so the one from Furnish is used.
    Place corner{.anchorMin = {1, 1}, .anchorMax = {1, 1}, .position = {-12, -12}};
    return Put<Engine::Badge>(std::move(name), corner);
}

Part<Tabs> Build::Tabs(const std::string& name, const Place& place, const std::vector<std::string>& captions)
{
    auto tabs = Panel(name, place, Theme::well).With<Engine::Tabs>();
    Close(tabs.Object(), [&] {
        // A float, so that the divisions below are not whole-number ones. With four captions the
        // second tab spans 0.25 to 0.5 of the width, less 16 for the space between tabs. An empty
        // list makes no tabs and divides nothing.
        auto count = static_cast<float>(captions.size());
        for (size_t i = 0; i < captions.size(); ++i) {
            Place part{.anchorMin = {i / count, 0}, .anchorMax = {(i + 1) / count, 1}};
            auto toggle = Toggle("toggles", part.Sized(-16, -16));
            // The toggle's own graphic becomes invisible but remains in place, so that the plate
            // shows just on the mark, which is stretched over the whole tab.
            toggle->targetGraphic->SetAlpha(0);
            toggle->mark->Object()->Get<Engine::Image>()->SetPlate(Theme::tab);
            Placement::Fill().ApplyTo(*RectOf(*toggle->mark));
            Close(toggle.Object(), [&] {
                Caption("caption", Placement::Fill(), Theme::counterSize, captions[i]);
                Badge("badges").Hidden();
            });
        }
    });
    // With returns the part it was called on, here the image, so the Tabs component has to be
    // fetched for the result.
    return Part<Engine::Tabs>(tabs.Object()->Get<Engine::Tabs>());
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
    // Without a placeholder the field keeps the words it was furnished with.
    if (!placeholder.empty())
        SetWords(input->placeholder->Object(), placeholder);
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

Part<Transform> Build::Spot(std::string name, const Vec3& position, float degrees, const Children& children)
{
    auto spot = PutInSpace<Transform>(std::move(name), position);
    spot->SetLocalEulerAngles({0, degrees, 0});
    Close(spot.Object(), children);
    return spot;
}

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
    auto label = PutInSpace<WorldText>(std::move(name), position);
    // PutInSpace does not furnish, so it is done here. The size it returns is ignored, because the
    // rectangle follows the size of the letters: at size 0.5 it is 4 wide and 1 high.
    Furnish(*label.Object());
    RectOf(*label)->SetSizeDelta({8 * size, 2 * size});
    label->SetFontSize(size);
    SetWords(label.Object(), words);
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

// All the places bear the same name and are made in the order of the list.
void Build::Points(const std::string& name, const std::vector<Vec3>& positions)
{
    for (const Vec3& position : positions)
        PutInSpace<Transform>(name, position);
}

// --- Templates

Ref<SceneObject> Build::Use(const std::string& templateName, std::string name, std::optional<Place> place)
{
    // The instance does not pass through Open, so no field's class is added to it; its components
    // come from its template. It is still remembered under its new name for Finish, but the parts
    // inside it are not.
    Ref<SceneObject> part = Assets::Load<ViewTemplate>(templateName)->Instantiate(_parent);
    part->SetName(std::move(name));
    if (place)
        place->ApplyTo(*part->GetOrAdd<LayoutRect>());
    _parts.push_back(part);
    return part;
}

// To be called once, after the last part. Empty references are passed over without a report, and a
// part for which Bind returns false is listed by name.
ViewReport Build::Finish()
{
    ViewReport report{.templateName = _templateName};
    for (const Ref<SceneObject>& part : _parts) {
        if (part && !ViewParts::Bind(*part))
            report.unwanted.push_back(part->Name());
    }
    // Must follow the binding, or fields whose parts are already there would count as missing. The
    // motions come last, when the tree is complete.
    report.made = ViewParts::MakeMissing(*_root, _templateName);
    FurnishMotions(*_root, _templateName);
    return report;
}

}
