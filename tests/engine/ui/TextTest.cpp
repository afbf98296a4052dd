/*
 * Drives Text and InputField through whole frames with injected touches, keys, typed text and
 * wheel turns. Most tests act, let the driver step and then read the label, the selection or the
 * rect. InputFieldTest builds a field with label and placeholder and collects its events in one
 * string, which Type hands over and empties. Places to touch come from the cursors of the label's
 * layout, converted to screen points, so they match the text shown at that moment.
 */
#include "engine/platform/App.h"
#include "engine/platform/Input.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Mask.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/WorldText.h"

#include "base/Text.h"
#include "base/Utf8.h"

using namespace Engine;

namespace {

class TextTest : public UiTest {
protected:
    Ref<Text> text = Add<Text>("text", {0, 0}, {400, 100});
};

// Lifts the first glyph far out of the text's area after the layout, so a moved corner can't be
// mistaken for a laid out one. It needs a text with at least one glyph.
class CurvedText : public Text {
    void OnLaidOut(std::span<Glyph> glyphs) override
    {
        for (Vec2& corner : glyphs[0].corners)
            corner.y += 1000;
    }
};

}

TEST_F(TextTest, IsLaidOutOnceForEachChange)
{
    int laidOut = 0;
    // The event is shared by all texts, so the comparison adds 1 for the text under test and 0 for
    // others.
    TextContent::TEXT_CHANGED.Add(
        text.Get(), [&](TextContent& changed) { laidOut += &changed == text.Get(); });
    driver.Steps(3);
    EXPECT_EQ(std::exchange(laidOut, 0), 1);
    // Two new texts, a repeated one and a colour before the next step still make a single layout.
    text->SetText("a");
    text->SetText("b");
    text->SetText("b");
    text->SetColor(Colors::red);
    driver.Steps(3);
    EXPECT_EQ(std::exchange(laidOut, 0), 1);

    // While it can't be seen, it waits.
    SetActive(text, false);
    text->SetText("c");
    driver.Steps();
    EXPECT_EQ(laidOut, 0);
    SetActive(text, true);
    driver.Steps();
    EXPECT_EQ(laidOut, 1);
}

TEST_F(TextTest, KeepsItsFittedSize)
{
    text->EditFormat() = {.isFitted = true, .minSize = 10, .maxSize = 200, .wraps = false};
    text->SetText("some words");
    driver.Steps();
    float fitted = text->FontSize();
    // The box of 400x100 sets the limit here, well below the maxSize of 200.
    EXPECT_GT(fitted, 50);
    EXPECT_LT(fitted, 100);

    // Without fitting, the last fitted size becomes the fixed one, even for a longer text that it
    // does not suit.
    text->SetFitted(false);
    text->SetText("more and longer words");
    driver.Steps();
    EXPECT_EQ(text->FontSize(), fitted);
    text->SetFitted(true);
    RectOf(*text)->SetSize(Axis::X, 100);
    driver.Steps();
    EXPECT_LT(text->FontSize(), 20);
}

TEST_F(TextTest, TellsLayoutsHowLargeItWantsToBe)
{
    text->Object()->Add<SizeFitter>()->SetFit(Axis::X, SizeFitter::Fit::Preferred);
    text->SetText("AA");
    driver.Steps();
    float width = RectOf(*text)->Width();
    text->SetText("AAAA");
    driver.Steps();
    // The font size is unchanged, so four equal letters need twice the width of two. The single
    // line below shows that the preferred width, once applied, is really enough and does not make
    // the text wrap.
    EXPECT_FLOAT_EQ(RectOf(*text)->Width(), width * 2);
    EXPECT_EQ(text->Layout().Lines().size(), 1u);

    // Allows letters that are higher than the text's own area.
    text->EditFormat() = {.isFitted = true, .maxSize = 200};
    // A size has to be fitted in a frame before SetFitted(false) can keep it. The fitter must then
    // make the rect as wide as the text is at that size.
    driver.Steps();
    text->SetFitted(false);
    driver.Steps();
    EXPECT_FLOAT_EQ(RectOf(*text)->Width(), text->PreferredSize("AAAA").x);
}

TEST_F(TextTest, LettersMayBeMoved)
{
    auto curved = Add<CurvedText>("curved", {0, 0}, {400, 100});
    curved->SetText("ab");
    driver.Steps();
    // No step follows: the shown mesh has to take the new colour right away and keep the corners
    // that OnLaidOut moved.
    curved->SetColor(Colors::red);
    const auto& glyphs = curved->ShownMesh().glyphs;
    EXPECT_GT(glyphs[0].corners[0].y, 900);
    EXPECT_LT(glyphs[1].corners[0].y, 100);
    EXPECT_EQ(glyphs[1].color, (Color32{255, 0, 0, 255}));
}

TEST_F(TextTest, MayLoseItsTags)
{
    // Set before SetText, which takes the known tags out of the stored string itself. "< 7" and
    // "<x" are no tags and stay.
    text->removeTags = true;
    text->SetText("<b>5</b> < 7\n<x");
    EXPECT_EQ(text->GetText(), "5 < 7\n<x");
}

TEST_F(TextTest, EachIconHasItsOwnPicture)
{
    Texture red(8, 8, {255, 0, 0, 255}), blue(8, 8, {0, 0, 255, 255});
    Sprite first("first", &red), second("second", &blue), plain("plain");
    // Has no texture, so it is drawn in its tile colour.
    plain.tileColor = Colors::green;
    IconTable table;
    // The number in a sprite tag is the index in this list.
    table.icons = {&first, &second, &plain};
    text->SetIcons(&table);
    text->SetText("<sprite=0><sprite=1><sprite=2>");

    Texture picture = runtime.TakePicture();
    auto seen = [&](int32_t icon) {
        const auto& corners = text->Layout().Glyphs()[icon].corners;
        // Corners 0 and 2 lie opposite each other, so their mean is the middle of the icon.
        Vec2 place = UiToScreen(RectOf(*text)->ToWorld({(corners[0] + corners[2]) / 2.f, 0}));
        // Screen y grows upwards while the rows of the picture run down from the top, in a picture
        // 720 wide and 1280 high. The row is cut to a whole number before it is multiplied, as a
        // fraction of a row would shift the column.
        return picture.Pixels()[size_t(1280 - place.y) * 720 + size_t(place.x)];
    };
    EXPECT_EQ(seen(0), Color32(255, 0, 0, 255));
    EXPECT_EQ(seen(1), Color32(0, 0, 255, 255));
    EXPECT_EQ(seen(2), Color32(0, 255, 0, 255));
}

namespace {

class InputFieldTest : public UiTest {
protected:
    void SetUp() override
    {
        input->label = Add<Text>("label", {0, 0}, {600, 100}, input->Object());
        input->placeholder = Add<Text>("placeholder", {0, 0}, {600, 100}, input->Object());
        // All events go into one string, so their order is checked along with their content.
        input->CHANGED.Add(input.Get(), [&](const std::string& text) { told += text + ";"; });
        input->SUBMITTED.Add(
            input.Get(), [&](const std::string& text) { told += "submitted " + text + ";"; });
        input->EDIT_ENDED.Add(input.Get(), [&](const std::string& text) { told += "ended;"; });
    }

    void TearDown() override { input->EndEditing(); } // while `told` is still there

    // Returns the events since the last call, including those caused by taps or setters before the
    // typing.
    std::string Type(std::string_view keys)
    {
        Input::InjectText(keys);
        driver.Steps();
        return std::exchange(told, {});
    }

    Ref<InputField> input = AddGraphic("input", {0, 0}, {600, 100})->Object()->Add<InputField>();
    Vec2 middle = ScreenPointOf(*input);
    // As the last member it is destroyed first, before the field and the runtime.
    std::string told;
};

}

TEST_F(InputFieldTest, GetsWhatIsTypedWhileItIsEdited)
{
    EXPECT_EQ(Type("x"), "");
    driver.Tap(middle);
    // Each character is told by itself, and \b takes away the emoji as a whole.
    EXPECT_EQ(Type("a😀\bé"), "a;a😀;a;aé;");
    EXPECT_FALSE(input->placeholder->IsEnabled());
    EXPECT_EQ(Type("\n"), "submitted aé;ended;");
    EXPECT_EQ(Type("x"), "");

    driver.Tap(middle);
    driver.Tap({10, 10});
    // "ended;" comes from the tap beside the field; the x then reaches nobody.
    EXPECT_EQ(Type("x"), "ended;");

    driver.Tap(middle);
    input->SetInteractable(false); // while a server looks at the text
    EXPECT_EQ(Type("x"), "ended;");
}

TEST_F(InputFieldTest, AHandlerMayEmptyTheFieldBeforeItUsesTheText)
{
    std::string sent;
    input->SUBMITTED.Add(input.Get(), [&](const std::string& text) {
        // The text arrives by reference, so emptying the field must not change what the handler
        // reads on the next line.
        input->SetText("");
        sent = text;
    });
    input->Activate();
    Type("hello\n");
    EXPECT_EQ(sent, "hello");
}

TEST_F(InputFieldTest, TakesOnlyWhatIsAllowed)
{
    input->characterLimit = 3;
    input->isAllowed = [](char32_t character) { return KindOf(character) == CharacterKind::Digit; };
    input->Activate();
    // Refused letters use up no room: 1, 2 and 3 fill the limit, and the 4 comes too late.
    Type("1a2b34");
    EXPECT_EQ(input->GetText(), "123");
    // Selects "23", which the 9 replaces; the caret ends up behind it.
    input->SetSelection(1, 3);
    Type("9");
    EXPECT_EQ(input->GetText(), "19");
    EXPECT_EQ(input->Caret(), 2);
}

TEST_F(InputFieldTest, CopiesAndPastes)
{
    auto press = [&](Key key) {
        Input::InjectKey(key, true);
        Input::InjectKey(key, false);
        driver.Steps(2);
        return input->GetText();
    };
    input->characterLimit = 6;
    input->Activate();
    Type("ab é");
    press(Key::SelectAll);
    EXPECT_EQ(press(Key::Cut), "");
    EXPECT_EQ(App::Clipboard(), "ab é");
    Type("1");
    press(Key::Copy);
    EXPECT_EQ(press(Key::Paste), "1ab é") << "nothing was selected, so nothing was copied";
    // A paste is told once as a whole. The events of the cut were already taken by Type.
    EXPECT_EQ(std::exchange(told, {}), "1ab é;");
    App::SetClipboard("2\n3");
    EXPECT_EQ(press(Key::Paste), "1ab é2") << "as much as there is room for";
    EXPECT_TRUE(input->IsEditing()) << "only the player's own Enter ends a line";
    press(Key::SelectAll);
    // In a field of one line a pasted tab becomes a space.
    App::SetClipboard("a\tb");
    EXPECT_EQ(press(Key::Paste), "a b");
}

TEST_F(InputFieldTest, TakesAnEmojiOfSeveralPartsAsOneCharacter)
{
    input->characterLimit = 10;
    input->Activate();
    // Counted in UTF-16 units, a, the family of three emojis with two joiners, and b make 1 + 8 +
    // 1 = 10 and fill the limit. The thumb with its skin tone would need 4 more, and no part of it
    // may get in alone.
    Type("a👨‍👩‍👧b👍🏽");
    EXPECT_EQ(input->GetText(), "a👨‍👩‍👧b") << "what is too long is left out as a whole";

    auto press = [&](Key key) {
        Input::InjectKey(key, true);
        driver.Steps();
        Input::InjectKey(key, false);
        driver.Steps();
    };
    // The first press passes b, the second the whole family, which leaves the caret right behind
    // a.
    press(Key::Left);
    press(Key::Left);
    EXPECT_EQ(input->Caret(), 1);
    press(Key::Right);
    // Backspace removes the family with its joiners at once, not just the last emoji in it.
    Type("\b");
    EXPECT_EQ(input->GetText(), "ab");
}

TEST_F(InputFieldTest, KeysActAsInOtherPrograms)
{
    auto hold = [&](Key key, int32_t frames) {
        for (int32_t i = 0; i < frames; ++i) {
            // The key is injected again for each frame and acts each time, so three frames take
            // the caret from 13 to 10.
            Input::InjectKey(key, true);
            driver.Steps();
        }
        Input::InjectKey(key, false);
        driver.Steps();
    };
    auto selection = [&] { return std::pair(input->SelectionAnchor(), input->Caret()); };
    input->Activate();
    Type("one two three");
    hold(Key::Left, 3);
    EXPECT_EQ(selection(), std::pair(10, 10));

    Input::InjectKey(Key::Control, true);
    // With Control the caret goes by words: from 10 within "three" to its start at 8, then to the
    // start of "two" at 4.
    hold(Key::Left, 2);
    EXPECT_EQ(selection(), std::pair(4, 4));
    Input::InjectKey(Key::Shift, true);
    // Shift leaves the anchor at 4 while the caret goes to the end of the word, at 7.
    hold(Key::Right, 1);
    EXPECT_EQ(selection(), std::pair(4, 7));
    Input::InjectKey(Key::Shift, false);
    Input::InjectKey(Key::Control, false);
    driver.Steps();
    // Without Shift, Left drops the selection and goes to its beginning instead of moving one
    // character from 7 to 6.
    hold(Key::Left, 1);
    EXPECT_EQ(selection(), std::pair(4, 4)) << "where the selection began";

    // Removes the four characters of "two " behind the caret.
    hold(Key::Delete, 4);
    EXPECT_EQ(input->GetText(), "one three");
    Input::InjectKey(Key::Control, true);
    // With Control held, backspace takes the word before the caret together with its space.
    Type("\b");
    EXPECT_EQ(input->GetText(), "three");
    Input::InjectKey(Key::Control, false);
}

TEST_F(InputFieldTest, TabGoesToTheNextThatCanBeTouched)
{
    // Fields 0 to 3 stand from top to bottom, and the window added below covers field 2.
    std::vector<Ref<InputField>> fields{input};
    for (float y : {-200.f, -400.f, -600.f})
        fields.push_back(AddGraphic("more", {0, y}, {600, 100})->Object()->Add<InputField>());
    AddGraphic("window", {0, -400}, {600, 100}); // above the third
    driver.Tap(middle);
    driver.Steps();
    auto press = [&](Key key) {
        Input::InjectKey(key, true);
        Input::InjectKey(key, false);
        driver.Steps(4);
        // If no field is being edited, the result is 4, which matches none of the expected values.
        auto edited = std::ranges::find_if(fields, &InputField::IsEditing, &Ref<InputField>::operator*);
        return edited - fields.begin();
    };
    // Goes from 0 to 1, skips the covered 2 on the way to 3 and comes round to 0. With Shift it
    // goes the other way round, from 0 to 3.
    for (int32_t next : {1, 3, 0})
        EXPECT_EQ(press(Key::Tab), next);
    Input::InjectKey(Key::Shift, true);
    EXPECT_EQ(press(Key::Tab), 3);
}

TEST_F(InputFieldTest, TabScrollsToTheNext)
{
    auto list = AddGraphic("list", {0, -400}, {600, 300})->Object()->Add<ScrollView>();
    list->Object()->Add<Mask>();
    list->content = Add<LayoutRect>("content", {0, 0}, {600, 900}, list->Object());
    // The field takes up the lowest part of the content, from -450 to -350. The list shows 300 of
    // 900 units and starts at the top, position 1, so the field is out of sight until the list has
    // scrolled all the way to 0.
    auto hidden =
        AddGraphic("hidden", {0, -400}, {600, 100}, list->content->Object())->Object()->Add<InputField>();
    list->SetPosition({0, 1});
    input->Activate();
    Input::InjectKey(Key::Tab, true);
    Input::InjectKey(Key::Tab, false);
    driver.Steps(4);
    EXPECT_TRUE(hidden->IsEditing());
    EXPECT_EQ(list->Position().y, 0);
}

TEST_F(InputFieldTest, ALongLineMovesWithTheCaret)
{
    input->Activate();
    Type("the first words, then many more of them, and the last");
    // The label holds just the part of the text that fits, here the end, where the caret is.
    std::string shown = input->label->GetText();
    EXPECT_TRUE(shown.size() > 20 && shown.ends_with("and the last")) << shown;
    EXPECT_LE(input->label->PreferredSize(shown).x, 600);

    Rect cursor = input->label->Layout().CursorAt(5);
    driver.Tap(UiToScreen(RectOf(*input->label)->ToWorld({cursor.Center(), 0})));
    // Character 5 of the label comes after the hidden beginning, so the length of that part is
    // added. The sizes are in bytes, which equal characters in this plain ASCII text.
    EXPECT_EQ(input->Caret(), input->GetText().size() - shown.size() + 5);
    // This caret lies before the shown part, so the text moves back until it begins at character
    // 4, with "first".
    input->SetCaret(4);
    EXPECT_TRUE(input->label->GetText().starts_with("first"));
    input->SetCaret(40);
    // After editing, the label returns to the beginning wherever the caret was. The tap has to
    // find the character that is seen there, and editing again must not shift the text.
    input->EndEditing();
    shown = input->label->GetText();
    EXPECT_TRUE(shown.starts_with("the first"));
    cursor = input->label->Layout().CursorAt(5);
    driver.Tap(UiToScreen(RectOf(*input->label)->ToWorld({cursor.Center(), 0})));
    EXPECT_EQ(input->Caret(), 5);
    EXPECT_EQ(input->label->GetText(), shown);
}

TEST_F(InputFieldTest, GrowsWithItsLinesAndThenShowsThoseAtTheCaret)
{
    input->hasLines = true;
    input->label->EditFormat().size = 40;
    auto fitter = input->Object()->Add<SizeFitter>();
    fitter->SetFit(Axis::Y, SizeFitter::Fit::Preferred);
    fitter->SetMaximum(Axis::Y, 170); // three lines
    // Stretches the label over the field, so it grows along with it.
    RectOf(*input->label)->SetAnchors({0, 0}, {1, 1});
    RectOf(*input->label)->SetSizeDelta({0, 0});
    driver.Tap(middle);
    Type("one");
    float height = RectOf(*input)->Height();
    Type("\ntwo");
    EXPECT_EQ(told, "");
    EXPECT_NEAR(RectOf(*input)->Height(), 2 * height, 1);
    // Four lines would be higher than the maximum, so the height stops at 170 and the label drops
    // the first line, which is farthest from the caret.
    Type("\nthree\nfour");
    driver.Steps(2);
    EXPECT_EQ(RectOf(*input)->Height(), 170);
    EXPECT_EQ(input->label->GetText(), "two\nthree\nfour");

    // From the end of "four" three presses lead up to the first line, to the end of "one", which
    // is why the "!" lands there.
    for (int i = 0; i < 3; ++i) {
        Input::InjectKey(Key::Up, true);
        Input::InjectKey(Key::Up, false);
        driver.Steps(2);
    }
    EXPECT_EQ(input->label->GetText(), "one\ntwo\nthree\n");
    Type("!");
    EXPECT_EQ(input->GetText(), "one!\ntwo\nthree\nfour");

    auto turn = [&](float wheel) {
        Input::InjectWheel(wheel);
        driver.Steps(2);
        return input->label->GetText();
    };
    // With four lines and room for three there is one line to scroll. The second turn down finds
    // the end already reached, and one turn up shows the beginning again.
    EXPECT_EQ(turn(-1), "two\nthree\nfour");
    EXPECT_EQ(turn(-1), "two\nthree\nfour");
    EXPECT_EQ(turn(1), "one!\ntwo\nthree\n");
}

TEST_F(InputFieldTest, SeveralClicksSelectMore)
{
    input->Activate();
    Type("one two three");
    // Computed once for all clicks, as this short text fits and does not move under them.
    Rect cursor = input->label->Layout().CursorAt(5);
    Vec2 two = UiToScreen(RectOf(*input->label)->ToWorld({cursor.Center(), 0}));
    auto click = [&] {
        driver.Tap(two);
        return std::pair(input->SelectionAnchor(), input->Caret());
    };
    // The first click places the caret, the second selects the word from 4 to 7, the third all 13
    // characters.
    EXPECT_EQ(click(), std::pair(5, 5));
    EXPECT_EQ(click(), std::pair(4, 7));
    EXPECT_EQ(click(), std::pair(0, 13));
}

TEST_F(InputFieldTest, TheMouseSelectsWhatItIsDraggedOver)
{
    input->SetSilently("the first words, then many more of them, and the last");
    auto mouse = [&](TouchPhase phase, Vec2 place) {
        Input::InjectTouch(Touch::mouse, phase, place);
        driver.Steps();
        return std::pair(input->SelectionAnchor(), input->Caret());
    };
    auto placeOf = [&](int32_t character) {
        Rect cursor = input->label->Layout().CursorAt(character);
        return UiToScreen(RectOf(*input->label)->ToWorld({cursor.Center(), 0}));
    };
    // The press fixes the anchor at 4. Later moves shift just the caret, even to a place before
    // the anchor.
    mouse(TouchPhase::Began, placeOf(4));
    EXPECT_EQ(mouse(TouchPhase::Moved, placeOf(9)), std::pair(4, 9));
    EXPECT_EQ(mouse(TouchPhase::Moved, placeOf(0)), std::pair(4, 0));
    mouse(TouchPhase::Moved, middle + Vec2(300, 0)); // beyond the edge the text moves on
    // The mouse rests, yet the caret goes on from frame to frame until it reaches the end of the
    // text at 53.
    driver.Steps(60);
    EXPECT_EQ(mouse(TouchPhase::Ended, middle + Vec2(300, 0)), std::pair(4, 53));
    // The drag has ended, so a pointer that merely moves over the field must leave the selection
    // alone.
    Input::InjectPointer(middle);
    driver.Steps();
    EXPECT_EQ(input->Caret(), 53);
    // Replaces the selection from 4 to 53. SetSilently told nothing, so this is the one event in
    // the string.
    EXPECT_EQ(Type("!"), "the !;");
}

TEST_F(InputFieldTest, AHandlerMayRewriteTheText)
{
    // SetSilently raises no CHANGED, so the handler does not call itself again.
    input->CHANGED.Add(input.Get(), [&](const std::string& text) { input->SetSilently(ToUpper(text)); });
    input->Activate();
    Type("<b>ab");
    EXPECT_EQ(input->GetText(), "<B>AB");
    EXPECT_EQ(input->label->Layout().Characters().size(), 5u) << "what players write has no markup";

    // The caret goes where the finger was.
    Rect cursor = input->label->Layout().CursorAt(3);
    driver.Tap(UiToScreen(RectOf(*input->label)->ToWorld({cursor.Center(), 0})));
    EXPECT_EQ(input->Caret(), 3);
    // The caret stood at 3 and has to come back into the shorter text.
    input->SetSilently("");
    EXPECT_EQ(input->Caret(), 0);
}
