/*
 * Lays out text, steps the driver and checks what came of it: the corners of glyphs on a curve, or
 * the links that taps report. Each new text needs steps before it is looked at or tapped, since
 * both work on what was laid out.
 */
#include "engine/platform/App.h"
#include "engine/ui/UiTest.h"
#include "ui/widgets/SkewText.h"
#include "ui/widgets/UIOpenHyperlink.h"

using namespace Game;

class TextWidgetsTest : public UiTest {};

TEST_F(TextWidgetsTest, LettersStandOnAnArc)
{
    struct Shown : SkewText {
        using SkewText::ShownGlyphs;
    };
    auto text = Add<Shown>("text", {0, 0}, {400, 100});
    text->SetText("HIIIH");
    driver.Steps();
    const std::vector<Glyph>& letters = text->ShownGlyphs();
    ASSERT_EQ(letters.size(), 5);
    // The sum is twice the mean height of the letter's foot, so a difference of 5 means 2.5.
    auto footOf = [&](int letter) { return letters[letter].corners[0].y + letters[letter].corners[3].y; };
    EXPECT_GT(footOf(2), footOf(0) + 5);
    EXPECT_NEAR(footOf(0), footOf(4), 1);
    EXPECT_GT(letters[0].corners[3].y, letters[0].corners[0].y); // it leans outwards
    EXPECT_LT(letters[4].corners[3].y, letters[4].corners[0].y);

    text->vertexCurve = Curve({{.value = 0}, {.time = 1, .value = 1, .inTangent = 1}});
    // letters refers to the widget's own list, so footOf() sees the new text after the steps. Both
    // texts have five letters, and the same indexes serve.
    text->SetText("HHHHH");
    driver.Steps();
    EXPECT_GT(footOf(4), footOf(2) + 20);
}

TEST_F(TextWidgetsTest, LinksLeadToTheWebOrIntoTheGame)
{
    auto text = Add<Text>("text", {0, 0}, {400, 40});
    auto links = text->Object()->Add<UIOpenHyperlink>();
    std::vector<std::string> opened;
    links->onHyperlinkOpen.Add(canvas, [&](const std::string& link) { opened.push_back(link); });
    links->onLocalLinkOpen.Add(canvas, [&](const std::string& link) { opened.push_back("local " + link); });
    for (const char* link : {"https://example.com/terms", "#shop"}) {
        text->SetText(fmt::format("<link={}>MMMMMMMMMMMMMMMM</link>", link));
        driver.Steps();
        driver.Tap(ScreenPointOf(*text));
    }
    EXPECT_EQ(opened, (std::vector<std::string>{"https://example.com/terms", "local #shop"}));
}
