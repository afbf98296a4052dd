/*
 * Gives bare interface parts a default look, the inner parts they need and a size. Furnish tries a
 * table of kinds in order, and the first that matches adds plates, captions and handles and stores
 * them in the widget's fields. Letters take their colour from the plate behind them, which is
 * sought among the parents, so a part has to hang in its place before it is furnished, and a plate
 * has to come before its captions. FurnishMotions works apart from this and gives animations their
 * data by name.
 */
#include "engine/assets/Furniture.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Placement.h"
#include "engine/assets/StandIns.h"
#include "engine/assets/Theme.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Skeleton.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/Glow.h"
#include "engine/ui/Image.h"
#include "engine/ui/Indicators.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PageScroll.h"
#include "engine/ui/Rays.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/WorldText.h"

namespace Engine {

using namespace Placement;

// A part of the widget itself. It is put into the widget's field by hand, not by its name.
template <class T> static Ref<T> AddInner(const Component& widget, const char* name, const Place& place)
{
    Ref<SceneObject> part = SceneObject::Create(name, widget.Object());
    // Placed before the component comes, and GetOrAdd because T may be LayoutRect itself, which
    // the part has by now.
    place.ApplyTo(*part->Add<LayoutRect>());
    return part->GetOrAdd<T>();
}

static Ref<Image> AddPlate(const Component& widget, const Plate& plate)
{
    Ref<Image> image = widget.Object()->GetOrAdd<Image>();
    image->SetPlate(plate);
    return image;
}

// --- Letters

// A part that grows with its content has no height yet.
static bool Covers(const LayoutRect& plate, const LayoutRect& part)
{
    // Only the middle of the part counts, in the plate's own coordinates, so a part that sticks
    // out at the sides still lies on it.
    Vec3 middle = plate.ToLocal(part.ToWorld({part.GetRect().Center(), 0}));
    return plate.Height() <= 0 || plate.GetRect().Contains(middle);
}

static bool LiesOnPaper(const Component& part)
{
    // The search starts at the parent, so a part's own plate doesn't count. The nearest plate that
    // fits decides.
    for (auto object = part.Object()->Parent(); object; object = object->Parent()) {
        Ref<Image> plate = object->Get<Image>();
        // Passed over are parents without an image, pictures, whose colour doesn't tell how bright
        // they look, plates that are less than half opaque, and those that lie elsewhere.
        if (!plate || plate->GetSprite() || plate->Alpha() < 0.5f || !Covers(*RectOf(*plate), *RectOf(part)))
            continue;
        Color color = plate->GetColor();
        // Brightness, with green counting most. A colour of 0.9, 0.8, 0.6 gives 0.27 + 0.48 + 0.06
        // = 0.81 and is paper; 1, 0.6, 0.1 gives 0.67 and isn't.
        return dot(Vec3(color.r, color.g, color.b), Vec3(0.3f, 0.6f, 0.1f)) > 0.7f;
    }
    return false;
}

static void SetLetters(Text& text, const TextFormat& format, const Color& onPaper)
{
    text.EditFormat() = format;
    text.receivesTouches = false;
    bool isOnPaper = LiesOnPaper(text);
    text.SetColor(isOnPaper ? onPaper : Colors::white);
    // White letters get a shadow to stand out: 6.25 at size 100, and no less than 2 for small
    // ones.
    text.SetShadow(isOnPaper ? 0 : std::max(2.f, format.size / 16));
}

void FurnishCaption(Text& text, float size)
{
    // A caption stays on one line and shrinks to fit its place, from the given size down to 12.
    SetLetters(text,
        {.font = &Font::Title(),
            .size = size,
            .isFitted = true,
            .minSize = 12,
            .maxSize = size,
            .wraps = false,
            .alignment = {0.5f, 0.5f}},
        Theme::ink);
}

void FurnishSentence(Text& text, float size)
{
    SetLetters(text, {.size = size, .alignment = {0.5f, 0.5f}}, Theme::softInk);
}

static Ref<Text> AddCaption(const Component& widget, const Place& place, std::string_view words, float size)
{
    // The caption is put below its widget first, since FurnishCaption looks at the parents to
    // choose its colour.
    Ref<Text> caption = AddInner<Text>(widget, "caption", place);
    FurnishCaption(*caption, size);
    caption->SetText(words);
    return caption;
}

// --- Widgets

static Vec2 FurnishButton(Button& button)
{
    const Plate& plate = Theme::goButton;
    button.targetGraphic = AddPlate(button, plate);
    // Leaves out the plate's lower edge, so that the caption below it is centred on the face of
    // the button and not on the whole plate.
    button.keyTop = AddInner<LayoutRect>(button, "keyTop", Stretch(0, 0, 0, plate.edge));
    AddCaption(*button.keyTop, Stretch(24, 8, 24, 8), button.Object()->Name(), Theme::buttonSize);
    return {350, 130};
}

static Vec2 FurnishToggle(Toggle& toggle)
{
    toggle.targetGraphic = AddPlate(toggle, Theme::well);
    Ref<Image> mark = AddInner<Image>(toggle, "mark", Stretch(12, 12, 12, 12));
    // The mark is inset by 12 on each side, so its corners are 12 smaller and run parallel to
    // those of the well.
    mark->SetPlate({.color = Theme::leaf, .corners = Theme::well.corners - 12});
    toggle.mark = mark;
    return {84, 84};
}

static Ref<Image> AddFill(const Component& widget)
{
    Ref<Image> fill = AddInner<Image>(widget, "fill", Fill());
    Color light = Mix(Theme::amber, Colors::white, 0.35f);
    fill->SetPlate({.color = Theme::amber, .top = light, .corners = Theme::well.corners});
    // Touches are left to the widget's own plate.
    fill->receivesTouches = false;
    return fill;
}

static Vec2 FurnishSlider(Slider& slider)
{
    slider.targetGraphic = AddPlate(slider, Theme::well);
    // The slider takes the rect of its fill, while a progress bar takes the image itself and fills
    // it horizontally.
    slider.fill = RectOf(*AddFill(slider));
    return {400, 44};
}

static Vec2 FurnishProgressBar(ProgressBar& bar)
{
    AddPlate(bar, LiesOnPaper(bar) ? Theme::well : Theme::glass);
    bar.fill = AddFill(bar);
    bar.fill->SetFill(FillMethod::Horizontal);
    bar.number = AddCaption(bar, Stretch(16, 2, 16, 2), "", Theme::smallSize);
    // Overrides what AddCaption chose from the plate, because the number also lies over the amber
    // fill.
    bar.number->SetColor(Theme::ink);
    bar.number->SetShadow(0);
    return {420, 44};
}

static Vec2 FurnishBadge(Badge& badge)
{
    AddPlate(badge, Theme::badge);
    badge.number = AddCaption(badge, Stretch(6, 4, 6, 4), "1", Theme::smallSize);
    return {52, 52};
}

static Vec2 FurnishCounter(Counter& counter)
{
    AddPlate(counter, Theme::pill);
    counter.number = AddCaption(counter, Stretch(20, 8, 20, 8), "0", Theme::counterSize);
    return {270, 84};
}

static Vec2 FurnishScrollbar(Scrollbar& bar)
{
    bar.targetGraphic = AddPlate(bar, Theme::well);
    Ref<Image> handle = AddInner<Image>(bar, "handle", Fill());
    handle->SetPlate({.color = Theme::grey, .corners = Theme::well.corners});
    bar.handle = RectOf(*handle);
    // Matches the upright shape returned below, 24 wide and 400 high.
    bar.SetDirection(SliderDirection::BottomToTop);
    return {24, 400};
}

static void AddEntryPlate(Widget& widget)
{
    // The plate is white, with a brightness of 1, so captions added after it come out in ink.
    Ref<Image> plate = AddPlate(widget, {.color = Colors::white, .corners = Theme::row.corners});
    plate->SetBorder(4, Theme::sand);
    widget.targetGraphic = plate;
}

static Vec2 FurnishInput(InputField& input)
{
    AddEntryPlate(input);
    input.label = AddCaption(input, Stretch(24, 10, 24, 10), "", Theme::counterSize);
    // Lies exactly where the label does and shows the object's name at half strength.
    input.placeholder =
        AddCaption(input, Stretch(24, 10, 24, 10), input.Object()->Name(), Theme::counterSize);
    input.placeholder->SetAlpha(0.5f);
    return {500, 110};
}

// The content grows with what is in it, from the edge at which it begins.
static void FurnishList(ScrollView& scroll, Axis axis)
{
    // Cuts off what reaches beyond the view, since the content may be longer than it.
    scroll.Object()->GetOrAdd<Mask>();
    if (!scroll.Object()->Get<Graphic>())
        scroll.Object()->Add<Graphic>(); // so that it can be dragged between its parts

    bool isColumn = axis == Axis::Y;
    scroll.vertical = isColumn;
    scroll.horizontal = !isColumn;
    // The flag serves as 0 or 1. A column gets anchors from (0, 1) to (1, 1) and the pivot (0.5,
    // 1): it hangs from the top edge over the full width. A row gets (0, 0) to (0, 1) and (0,
    // 0.5): it starts at the left edge over the full height.
    Place place{.anchorMin = {0, isColumn},
        .anchorMax = {isColumn, 1},
        .pivot = {isColumn ? 0.5f : 0, isColumn ? 1 : 0.5f}};
    scroll.content = AddInner<LayoutRect>(scroll, "content", place.Sized(0, 0));

    Ref<SceneObject> content = scroll.content->Object();
    // Both branches need one type, so the column is turned into a reference to LineGroup and the
    // row follows.
    Ref<LineGroup> line = isColumn ? Ref<LineGroup>(content->Add<Column>()) : content->Add<Row>();
    line->SetSpacing(Theme::gap);
    line->SetChildAlignment(isColumn ? Alignment::UpperCenter : Alignment::MiddleLeft);
    // Fitted along the scrolling axis alone; across it the anchors set the size.
    content->Add<SizeFitter>()->SetFit(axis, SizeFitter::Fit::Preferred);
}

static Vec2 FurnishScroll(ScrollView& scroll)
{
    FurnishList(scroll, Axis::Y);
    return {700, 700};
}

static Vec2 FurnishPages(PageScroll& pages)
{
    FurnishList(pages, Axis::X);
    return {700, 700};
}

static Vec2 FurnishDropdown(Dropdown& dropdown)
{
    AddEntryPlate(dropdown);
    dropdown.caption = AddCaption(dropdown, Stretch(24, 10, 24, 10), "", Theme::counterSize);

    // The anchors lie on the lower edge and the pivot at the top, so the list opens downwards, as
    // wide as the dropdown and 400 high.
    Place below{.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 1}};
    dropdown.list = AddInner<ScrollView>(dropdown, "list", below.Sized(0, 400));
    // Comes before FurnishList, which then finds a graphic and adds none.
    AddPlate(*dropdown.list, Theme::card);
    FurnishList(*dropdown.list, Axis::Y);

    // Its size is given here, so the one that FurnishButton returns is dropped. It is put to sleep
    // only when it is complete.
    dropdown.row = AddInner<Button>(*dropdown.list->content, "row", Size(360, 110));
    FurnishButton(*dropdown.row);
    dropdown.row->Object()->Sleep();
    return {400, 110};
}

static Vec2 FurnishText(Text& text)
{
    FurnishSentence(text, Theme::textSize);
    return {740, 60};
}

static Vec2 FurnishWorldText(WorldText& text)
{
    text.EditFormat().alignment = {0.5f, 0.5f};
    text.SetFontSize(0.5f);
    return {4, 1};
}

static Vec2 FurnishImage(Image& image)
{
    // The object's name says which sprite to load, so renaming the object changes its picture.
    image.SetSprite(Assets::Load<Sprite>(image.Object()->Name()));
    return {100, 100};
}

template <class T> static Vec2 FurnishLight(T& light)
{
    // Counts as light unless a bright plate lies behind it.
    light.isLight = !LiesOnPaper(light);
    light.receivesTouches = false;
    return {300, 300};
}

static Vec2 FurnishSkeleton(Skeleton&)
{
    return {300, 300};
}

static Vec2 FurnishGraphic(Graphic&)
{
    return {100, 100};
}

// Gives the functions for all kinds one signature, so that they fit into one table. The size is
// written only if the part has the component.
template <class T, Vec2 (*furnish)(T&)> static bool Try(SceneObject& part, Vec2& size)
{
    Ref<T> component = part.Get<T>();
    if (component)
        size = furnish(*component);
    return bool(component);
}

Vec2 Furnish(SceneObject& part)
{
    // The first that fits counts: a button has an image too.
    static constexpr bool (*kinds[])(SceneObject&, Vec2&){
        // Special kinds have to stand before general ones: PageScroll before ScrollView, which it
        // also is, and Graphic at the end, or they would get the plainer treatment.
        Try<Button, FurnishButton>,
        Try<Toggle, FurnishToggle>,
        Try<ProgressBar, FurnishProgressBar>,
        Try<Badge, FurnishBadge>,
        Try<Counter, FurnishCounter>,
        Try<Scrollbar, FurnishScrollbar>,
        Try<Slider, FurnishSlider>,
        Try<InputField, FurnishInput>,
        Try<Dropdown, FurnishDropdown>,
        Try<PageScroll, FurnishPages>,
        Try<ScrollView, FurnishScroll>,
        Try<Text, FurnishText>,
        Try<WorldText, FurnishWorldText>,
        Try<Image, FurnishImage>,
        Try<Skeleton, FurnishSkeleton>,
        Try<Glow, FurnishLight<Glow>>,
        Try<Rays, FurnishLight<Rays>>,
        Try<Graphic, FurnishGraphic>,
    };
    // Stays zero for a part that fits no kind.
    Vec2 size{};
    for (auto furnishAs : kinds) {
        if (furnishAs(part, size))
            break;
    }
    return size;
}

void FurnishMotions(SceneObject& view, const std::string& templateName)
{
    auto nameOf = [&](const Component& component) {
        Ref<SceneObject> part = component.Object();
        // The view itself goes by the template's name and a part below it by both: "chest" in
        // "Shop" is "Shop.chest".
        return part == &view ? templateName : fmt::format("{}.{}", templateName, part->Name());
    };
    for (const Ref<ClipPlayer>& player : view.FindAllBelow<ClipPlayer>()) {
        // Players that have clips, like skeletons that have data, keep them, so a second call
        // changes nothing for those.
        if (player->clips.All().empty())
            player->clips = ClipSet(StandIns::Get().ClipsOf(nameOf(*player)));
    }
    for (const Ref<Skeleton>& skeleton : view.FindAllBelow<Skeleton>()) {
        if (!skeleton->Data())
            skeleton->SetData(Assets::Load<SkeletonData>(nameOf(*skeleton)));
    }
}

}
