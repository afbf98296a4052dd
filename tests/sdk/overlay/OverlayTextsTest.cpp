/*
 * Checks two text elements of the overlay: one that cuts its text with an ellipsis to fit its box,
 * and one that turns bracketed words into buttons.
 */
#include "engine/ui/UiTest.h"
#include "sdk/overlay/ActionText.h"
#include "sdk/overlay/TruncatedText.h"

using namespace ZandorraSDK;

namespace {

class OverlayTextsTest : public UiTest {};

}

TEST_F(OverlayTextsTest, ShortensWhatDoesNotFit)
{
    auto text = Add<TruncatedText>("address", {}, {300, 60});
    // Markup in a text set this way stays as it is written and is not taken for a tag.
    text->SetText("<b>@b.de");
    EXPECT_EQ(text->GetText(), "<b>@b.de");

    text->SetText("a.very.long.address.indeed@example.com");
    EXPECT_TRUE(text->GetText().starts_with("a.very.lo")) << text->GetText();
    EXPECT_TRUE(text->GetText().ends_with("…"));
    EXPECT_LE(text->PreferredSize(text->GetText()).x, 300);

    text->maxLines = 2;
    RectOf(*text)->SetSizeDelta({200, 120});
    runtime.Step();
    EXPECT_EQ(text->Layout().Lines().size(), 2);
    EXPECT_TRUE(text->GetText().ends_with("…"));

    // With checkHeight the height limits the lines too: 50 units leave room for one, although
    // maxLines is still 2.
    text->checkHeight = true;
    RectOf(*text)->SetSizeDelta({200, 50});
    runtime.Step();
    EXPECT_EQ(text->Layout().Lines().size(), 1);
    EXPECT_TRUE(text->GetText().ends_with("…"));

    RectOf(*text)->SetSizeDelta({2000, 60});
    runtime.Step();
    // The full text is kept beside the shortened one, so it returns once there is room.
    EXPECT_EQ(text->GetText(), "a.very.long.address.indeed@example.com");
}

TEST_F(OverlayTextsTest, CallsWhatStandsInBrackets)
{
    std::string called;
    auto text = Add<ActionText>("text", {}, {600, 60});
    // Actions go with the brackets by position, the first pair calling the first action.
    text->actions = {[&] { called += "first "; }, [&] { called += "second "; }};
    text->SetText("[One] or [two] or [");
    runtime.Step();

    // Finds the character's corner in the layout and turns it into screen pixels; the small offset
    // moves the tap inside the glyph.
    auto tap = [&](int32_t character) {
        Rect cursor = text->Layout().CursorAt(character);
        Vec2 corner = UiToScreen(text->GetTransform()->ToWorld({cursor.Min(), 0}));
        driver.Tap(corner + Vec2(3, 5));
    };
    tap(0);
    tap(4); // between them
    tap(7);
    EXPECT_EQ(called, "first second ");
    // The brackets are not shown, not even the last one, which is never closed.
    EXPECT_EQ(text->Layout().Characters().size(), std::string_view("One or two or ").size());

    text->SetMarkedText("<link=abc>our page</link>");
    runtime.Step();
    tap(0); // leads nowhere
    EXPECT_EQ(called, "first second ");
}
