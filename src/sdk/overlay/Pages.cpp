/*
 * Puts together the pages and buttons from which overlay windows are built. AskPage gives one
 * object both a Column and a Row, and PageHalves enables just one of them whenever the size
 * changes. ListPage puts its title and children into a scroll view, which PageTop sets back on
 * enabling. The button helpers differ in size and plate, and return the button so that the caller
 * can go on with it.
 */
#include "sdk/overlay/Pages.h"

#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "sdk/overlay/ButtonView.h"

namespace ZandorraSDK {

using namespace Placement;

namespace {

class PageHalves : public Component {
public:
    // The keyboard on the screen makes the page shorter, but it mustn't push anything off its upper edge.
    void OnSizeChanged() override
    {
        bool isWide = Screen::IsWide();
        Ref<Row> row = Object()->Get<Row>();
        // Both layouts would place the same two halves, so one goes off as the other goes on.
        row->SetEnabled(isWide);
        row->SetChildAlignment(
            Input::Keyboard().isVisible ? Alignment::UpperCenter : Alignment::MiddleCenter);
        Object()->Get<Column>()->SetEnabled(!isWide);
    }
};

// Each time the page opens, it shows its beginning.
class PageTop : public Component {
public:
    // In y, 1 is the top.
    void OnEnable() override { Object()->Get<ScrollView>()->SetPosition({0, 1}); }
};

}

void AskPage(Build& b, const std::string& picture, std::string_view title, const Build::Children& words,
    const Build::Children& controls)
{
    auto addHalf = [&](std::string name, float spacing, const Build::Children& children) {
        auto half = b.Column(std::move(name), {}, children);
        half->SetSpacing(spacing);
        half->SetChildAlignment(Alignment::UpperCenter);
    };
    auto halves = b.Column("page", Fill(), [&] {
        addHalf("words", Theme::gap, [&] {
            b.Image("picture", Size(190, 190), picture);
            b.Caption("title", Size(760, 80), Theme::buttonSize, title);
            words();
        });
        addHalf("controls", 44, controls);
    });
    // This padding and the spacing of 50 hold for the Column alone. The Row gets its own spacing
    // of 100 and no padding here.
    halves->SetPadding({.top = 90});
    halves->SetSpacing(50);
    halves->SetChildAlignment(Alignment::UpperCenter);
    halves.With<Row>([](Row& row) { row.SetSpacing(100); });
    halves.With<PageHalves>();
}

void ListPage(Build& b, std::string_view title, const Build::Children& children)
{
    auto page = b.Scroll("page", Fill(), [&] {
        // The title is part of the content and scrolls away with it.
        b.Caption("title", Size(940, 80), Theme::buttonSize, title);
        children();
    });
    // The padding goes on the content's Column and not on the page, so the 50 above the title
    // scrolls along.
    Ref<Column> column = page->content->Object()->Get<Column>();
    column->SetPadding({.top = 50, .bottom = 60});
    column->SetSpacing(40);
    page.With<PageTop>();
}

Part<Button> CloseButton(Build& b, std::string name)
{
    Place corner = Corner(Edge::Right, Edge::Top, Theme::margin, 32).Sized(110, 110);
    return b.Button(std::move(name), corner, Theme::closeButton,
        [&] { b.Caption("sign", Centre(0, 10).Sized(110, 150), 110, "×")->SetColor(Colors::white); });
}

Part<Button> MainButton(Build& b, std::string name, std::string_view caption)
{
    return b.Button(
        std::move(name), Size(700, 140), Theme::yesButton, [&] { BuildLoadingCaption(b, caption); });
}

Part<Button> QuietButton(Build& b, std::string name, std::string_view caption)
{
    return b.Button(std::move(name), Size(700, 130), Theme::ButtonOf(Colors::white),
        [&] { BuildLoadingCaption(b, caption); });
}

Part<Button> TextButton(Build& b, std::string name, std::string_view caption, const Color& color)
{
    // Alpha 0 hides the plate, so just the caption in its colour is seen.
    return b.Button(std::move(name), Size(700, 110), Plate{.color = Colors::white.WithAlpha(0)},
        [&] { b.Caption("caption", Fill(), Theme::textSize, caption)->SetColor(color); });
}

}
