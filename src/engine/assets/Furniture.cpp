#include "engine/assets/Furniture.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Placement.h"
#include "engine/assets/StandIns.h"
#include "engine/assets/Theme.h"
#include "engine/motion/Animator.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/motion/Skeleton.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Mask.h"
#include "engine/ui/PageScroll.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/WorldText.h"

namespace Engine {

using namespace Placement;

// A part of the widget itself. It is put into the widget's field by hand, not by its name.
template <class T> static Ref<T> AddInner(const Component& widget, const char* name, const Place& place)
{
    Ref<SceneObject> part = SceneObject::Create(name, widget.Object());
    place.ApplyTo(*part->Add<LayoutRect>());
    return part->GetOrAdd<T>();
}

static Ref<Image> AddPlate(const Component& widget, const Color& color)
{
    Ref<Image> plate = widget.Object()->GetOrAdd<Image>();
    plate->SetColor(color);
    plate->SetCorners(Theme::corner);
    return plate;
}

static Ref<Text> AddCaption(const Component& widget, const Place& place, std::string_view words)
{
    Ref<Text> caption = AddInner<Text>(widget, "caption", place);
    caption->receivesTouches = false;
    caption->EditFormat() = {.isFitted = true,
        .minSize = 12,
        .maxSize = Theme::textSize,
        .wraps = false,
        .alignment = {0.5f, 0.5f}};
    caption->SetText(words);
    return caption;
}

static Vec2 FurnishButton(Button& button)
{
    Ref<Image> plate = AddPlate(button, Theme::orange);
    plate->SetRaised(true);
    button.targetGraphic = plate;
    AddCaption(button, Stretch(20, 8, 20, 14), button.Object()->Name())->EditFormat().font = &Font::Title();
    return {360, 100};
}

static Vec2 FurnishToggle(Toggle& toggle)
{
    toggle.targetGraphic = AddPlate(toggle, Theme::slate);
    toggle.mark = AddInner<Image>(toggle, "mark", Stretch(16, 16, 16, 16));
    return {80, 80};
}

static Vec2 FurnishSlider(Slider& slider)
{
    slider.targetGraphic = AddPlate(slider, Theme::slate);
    Ref<Image> fill = AddInner<Image>(slider, "fill", Fill());
    fill->SetColor(Theme::gold);
    fill->SetCorners(Theme::corner);
    fill->receivesTouches = false;
    slider.fill = RectOf(*fill);
    return {400, 40};
}

static Vec2 FurnishScrollbar(Scrollbar& bar)
{
    bar.targetGraphic = AddPlate(bar, Theme::slate);
    Ref<Image> handle = AddInner<Image>(bar, "handle", Fill());
    handle->SetCorners(Theme::corner);
    bar.handle = RectOf(*handle);
    bar.SetDirection(SliderDirection::BottomToTop);
    return {24, 400};
}

static Vec2 FurnishInput(InputField& input)
{
    input.targetGraphic = AddPlate(input, Theme::slate);
    input.label = AddCaption(input, Stretch(20, 10, 20, 10), "");
    input.placeholder = AddCaption(input, Stretch(20, 10, 20, 10), input.Object()->Name());
    input.placeholder->SetAlpha(0.5f);
    return {500, 80};
}

// The content grows with what is in it, from the edge at which it begins.
static void FurnishList(ScrollView& scroll, Axis axis)
{
    scroll.Object()->GetOrAdd<Mask>();
    if (!scroll.Object()->Get<Graphic>())
        scroll.Object()->Add<Graphic>(); // so that it can be dragged between its parts

    bool isColumn = axis == Axis::Y;
    scroll.vertical = isColumn;
    scroll.horizontal = !isColumn;
    Place place{.anchorMin = {0, isColumn},
        .anchorMax = {isColumn, 1},
        .pivot = {isColumn ? 0.5f : 0, isColumn ? 1 : 0.5f}};
    scroll.content = AddInner<LayoutRect>(scroll, "content", place.Sized(0, 0));

    Ref<SceneObject> content = scroll.content->Object();
    Ref<LineGroup> line = isColumn ? Ref<LineGroup>(content->Add<Column>()) : content->Add<Row>();
    line->SetSpacing(Theme::gap);
    line->SetChildAlignment(isColumn ? Alignment::UpperCenter : Alignment::MiddleLeft);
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
    dropdown.targetGraphic = AddPlate(dropdown, Theme::slate);
    dropdown.caption = AddCaption(dropdown, Stretch(20, 10, 20, 10), "");

    Place below{.anchorMin = {0, 0}, .anchorMax = {1, 0}, .pivot = {0.5f, 1}};
    dropdown.list = AddInner<ScrollView>(dropdown, "list", below.Sized(0, 400));
    AddPlate(*dropdown.list, Theme::navy);
    FurnishList(*dropdown.list, Axis::Y);

    dropdown.row = AddInner<Button>(*dropdown.list->content, "row", Size(360, 80));
    FurnishButton(*dropdown.row);
    dropdown.row->Object()->Sleep();
    return {400, 80};
}

static Vec2 FurnishText(Text& text)
{
    text.EditFormat().alignment = {0.5f, 0.5f};
    text.SetFontSize(Theme::textSize);
    text.receivesTouches = false;
    return {600, 60};
}

static Vec2 FurnishWorldText(WorldText& text)
{
    text.EditFormat().alignment = {0.5f, 0.5f};
    text.SetFontSize(0.5f);
    return {4, 1};
}

static Vec2 FurnishImage(Image& image)
{
    image.SetSprite(Assets::Load<Sprite>(image.Object()->Name()));
    return {100, 100};
}

static Vec2 FurnishSkeleton(Skeleton&)
{
    return {300, 300};
}

static Vec2 FurnishGraphic(Graphic&)
{
    return {100, 100};
}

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
        Try<Button, FurnishButton>,
        Try<Toggle, FurnishToggle>,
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
        Try<Graphic, FurnishGraphic>,
    };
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
        return part == &view ? templateName : fmt::format("{}.{}", templateName, part->Name());
    };
    auto fill = [&](auto& player) {
        if (player->clips.All().empty())
            player->clips = ClipSet(StandIns::Get().ClipsOf(nameOf(*player)));
    };
    std::ranges::for_each(view.FindAllBelow<Animator>(), fill);
    std::ranges::for_each(view.FindAllBelow<ClipPlayer>(), fill);
    for (const Ref<Skeleton>& skeleton : view.FindAllBelow<Skeleton>()) {
        if (!skeleton->Data())
            skeleton->SetData(Assets::Load<SkeletonData>(nameOf(*skeleton)));
    }
}

}
