/*
 * Registers view templates by name, loads them through Assets, instantiates them on the canvas and
 * checks that the components' fields found or were given their parts. A template may have a
 * builder that lays out parts, or none, in which case parts are made from the fields alone. The
 * driver then presses and taps like a player, and CheckViews is run over the registered templates
 * to see what it reports. Views::Get() is one shared registry, so a template has to be added
 * before it is loaded, and the name Cell means something else from test to test.
 */
#include "engine/assets/Views.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Build.h"
#include "engine/assets/StandIns.h"
#include "engine/motion/ClipPlayer.h"
#include "engine/platform/Screen.h"
#include "engine/platform/TemporaryRoot.h"
#include "engine/testing/ViewCheck.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/UiTest.h"

#include <gmock/gmock.h>

using namespace Engine;
using namespace Engine::Placement;

namespace {

// The field names matter: a part called icon or amount is what fills the slot of that name.
class RewardCell : public Component {
public:
    SLOT(Image, icon);
    SLOT(Text, amount);
};

// Has the same field names as RewardCell on purpose, so that both on one object compete for the
// same parts.
class OtherCell : public Component {
public:
    SLOT(Image, icon);
    SLOT(Text, amount);

    void Hide() { Object()->SetActive(false); }
};

// Mixes the kinds of fields: single parts, a list of fixed length, a list of open length, a
// pattern to clone and a part that may be absent. The builders in the tests leave some of them out
// to see which get filled anyway.
class RewardPopupView : public Component {
public:
    SLOT(Text, title);
    // Filled by the part called collect; the leading underscore is not part of the name that is
    // looked for.
    SLOT(Button, _collect);
    SLOTS(Image, stars, 3);
    // Without a number the list takes as many parts as the template holds, which may be none.
    SLOTS(RewardCell, cells);
    TEMPLATE(RewardCell, row);
    OPTIONAL(Text, hint);
    float showDelay = 0;
    int collected = 0;
    bool wasComplete = false;

    // Records whether the parts were there when OnCreate ran, so filling the fields has to come
    // first. The cells and the hint are left out because both may rightly be empty.
    void OnCreate() override { wasComplete = title && _collect && stars.Count() == 3 && row; }
    void Collect() { ++collected; }
};

// One field for each of many kinds of part. It is registered without a builder, so each kind has
// to be made from its type alone, and CheckViews must then find nothing to report about it.
class Showcase : public Component {
public:
    SLOT(Text, title);
    SLOT(Button, collect);
    SLOT(Toggle, sound);
    SLOT(Slider, volume);
    SLOT(Scrollbar, bar);
    SLOT(InputField, name);
    SLOT(Dropdown, language);
    SLOT(ScrollView, friends);
    SLOT(PageScroll, pages);
    SLOT(Skeleton, wheel);
    SLOT(RawImage, photo);
    SLOTS(Image, stars, 12);
    SLOTS(RewardCell, cells, 5);
};

// Fields that can't simply be made as a child: one of its own type, which would never end, and one
// for an interface. The sprite and the plain object beside them can be made.
class Matryoshka : public Component {
public:
    SLOT(Matryoshka, inner);
    SLOT(ClickHandler, anInterface);
    SLOT(Sprite, picture);
    SLOT(SceneObject, box);
};

class ViewsTest : public UiTest {
protected:
    // Works only for a component T that the template puts on its object; the view becomes a child
    // of the canvas, where the driver can reach it.
    template <class T> Ref<T> Open(const std::string& name)
    {
        return Assets::Load<ViewTemplate>(name)->Instantiate<T>(canvas->Object());
    }
};

}

TEST_F(ViewsTest, PartsFindTheirFieldsByName)
{
    Views::Get().Add<RewardPopupView>("RewardPopup", [](Build& b, RewardPopupView& view) {
        b.Panel("body", Size(900, 1200), Theme::card, [&] {
            b.Text("title", Top(60), 64, "Reward");
            // Two stars share one name inside the row and the third stands outside it as stars3;
            // all three must land in the one list, the numbered one last.
            b.Row("starRow", Centre(0, 80), [&] { b.Repeat(2, [&] { b.Image("stars", Size(90, 90)); }); });
            b.Image("stars3", Size(90, 90));
            // The boxes name no component and hold no icon. The type of the list has to supply the
            // RewardCell, and the cell its missing icon.
            b.Repeat(2, [&] { b.Box("cells", Size(200, 100), [&] { b.Text("amount", Fill()); }); });
            b.Sleeping<RewardCell>("row");
            b.Button("collect", Bottom(70), "COLLECT").Click(view, &RewardPopupView::Collect);
            b.Image("hidden", Centre()).Hidden();
        });
        // A plain value set by the builder has to arrive in the instance that is opened later.
        view.showDelay = 0.5f;
    });

    auto view = Open<RewardPopupView>("windows/RewardPopup");
    EXPECT_TRUE(view->wasComplete);
    EXPECT_EQ(view->showDelay, 0.5f);
    EXPECT_EQ(view->title->GetText(), "Reward");
    EXPECT_EQ(view->stars[2]->Object()->Name(), "stars3");
    EXPECT_EQ(view->cells.Count(), 2);
    // Both cells contain an amount, so the search must stay inside each cell; otherwise the second
    // could get the first one's text.
    EXPECT_EQ(view->cells[1]->amount->Object()->Parent(), view->cells[1]->Object());
    EXPECT_TRUE(view->cells[1]->icon);
    EXPECT_FALSE(view->hint);
    EXPECT_FALSE(FindByName("hidden"));

    driver.Steps(2);
    EXPECT_TRUE(driver.Press("COLLECT"));
    EXPECT_EQ(view->collected, 1);

    // The copy is made after one press and so starts with collected at 1. Its button must call the
    // copy and not the original: the copy goes to 2 while the original stays at 1. The original is
    // switched off first so that COLLECT can only mean the copy's button.
    auto copy = Clone(view, canvas->Object());
    SetActive(view, false);
    driver.Steps(2);
    EXPECT_TRUE(driver.Press("COLLECT"));
    EXPECT_EQ(copy->collected, 2);
    EXPECT_EQ(view->collected, 1);
    EXPECT_EQ(Clone(copy->row, copy->Object())->amount->GetText(), "");
}

TEST_F(ViewsTest, OneLineOpensAWindow)
{
    Views::Get().Add<RewardPopupView>("Reward");
    auto view = Open<RewardPopupView>("Reward");
    EXPECT_TRUE(view->wasComplete);
    // Parts made without a builder follow the order of the list among their siblings.
    EXPECT_LT(view->stars[0]->Object()->SiblingIndex(), view->stars[1]->Object()->SiblingIndex());
    EXPECT_EQ(view->cells.Count(), 0);

    int clicks = 0;
    view->Object()->FindBelow<Button>()->CLICKED.Add(view.Get(), [&] { ++clicks; });
    driver.Steps(2);
    EXPECT_TRUE(driver.Press("collect"));
    EXPECT_EQ(clicks, 1);
    // Parts that were placed without a builder must still have their positions on the 720 by 1280
    // screen.
    for (const auto& graphic : view->Object()->FindAllBelow<Graphic>(true)) {
        Vec2 place = UiToScreen(graphic->GetTransform()->Position());
        EXPECT_TRUE(Rect(0, 0, 720, 1280).Contains(place)) << graphic->ToString();
    }
}

TEST_F(ViewsTest, AViewMadeAloneFillsTheCanvasThatItIsPutOn)
{
    Views::Get().Add<RewardPopupView>("Made");
    Views::Get().Add<RewardPopupView>(
        "Built", [](Build& b, RewardPopupView&) { b.Button("collect", Top(), "collect"); });
    for (const char* name : {"Made", "Built"}) {
        // Without a parent the view must already have the size of the canvas, and joining the
        // canvas afterwards must not change it.
        auto view = Assets::Load<ViewTemplate>(name)->Instantiate<RewardPopupView>();
        EXPECT_EQ(RectOf(*view)->Size(), RectOf(*canvas)->Size()) << name;
        view->Object()->SetParent(canvas->Object());
        EXPECT_EQ(RectOf(*view)->Size(), RectOf(*canvas)->Size()) << name;
        driver.Steps(2);
        EXPECT_TRUE(driver.Press("collect")) << name;
        // Removed at once, so that the next round's collect button is the only one to press.
        DestroyNow(view->Object());
    }
}

TEST_F(ViewsTest, LettersSuitWhatTheyLieOn)
{
    Views::Get().Add("Letters", [](Build& b) {
        b.Panel("card", Size(800, 800), Theme::card, [&] {
            b.Caption("left", Left(20));
            b.Button("button", Size(400, 200), Theme::yesButton, [&] { b.Caption("inner", Right(20)); });
            // A child of the card that is placed below its edge, so its colour must not be chosen
            // as if it lay on the card.
            b.Caption("below", Bottom(-100));
        });
    });
    Assets::Load<ViewTemplate>("Letters")->Instantiate(canvas->Object());
    auto text = [](const char* name) { return FindByName(name)->Get<Text>(); };
    // Alignment follows the side a caption is placed on: 0 for left, 1 for right.
    EXPECT_EQ(text("left")->Format().alignment.x, 0);
    EXPECT_EQ(text("left")->GetColor(), Theme::ink);
    EXPECT_EQ(text("inner")->Format().alignment.x, 1);
    EXPECT_EQ(text("inner")->GetColor(), Colors::white);
    EXPECT_EQ(text("below")->GetColor(), Colors::white);
    EXPECT_EQ(FindByName("button")->FindAllBelow<Text>().size(), 1) << "only what was put on it";
}

TEST_F(ViewsTest, PagesReachBehindNotchesAndTheirPartsDoNot)
{
    // Of 1280 units in height, 60 are lost at the bottom and 100 at the top, which leaves 60 to
    // 1180.
    Rect safe(0, 60, 720, 1120);
    Screen::InjectSafeArea(safe);
    Views::Get().Add("SignIn", [](Build& b) {
        b.Page(Theme::cream, [&] {
            b.Header("Sign in");
            b.CloseButton();
            b.Input("code", Top(300), "Code");
            b.Button("go", Top(500), "CONTINUE", Theme::yesButton);
        });
    });
    Views::Get().Add("Loading",
        [](Build& b) { b.Page(Theme::sea, [&] { b.Progress("done", Bottom())->ShowPart(0.7f, "70 %"); }); });
    TemporaryRoot root;
    EXPECT_THAT(CheckViews(runtime, root.path + "/views.png"), testing::IsEmpty());

    Assets::Load<ViewTemplate>("SignIn")->Instantiate(canvas->Object());
    Assets::Load<ViewTemplate>("Loading")->Instantiate(canvas->Object());
    driver.Steps();
    // Of the four corners, index 0 is used for the lower edge and index 1 for the upper one.
    auto corners = [](const char* name) { return RectOf(*FindByName(name))->WorldCorners(); };
    // The header's background runs on past the top of the screen at 1280, while the close button
    // stays below 1180.
    EXPECT_GT(UiToScreen(corners("header")[1]).y, 1280);
    EXPECT_LT(UiToScreen(corners("close")[1]).y, safe.Max().y);
    EXPECT_GE(UiToScreen(corners("done")[0]).y, safe.Min().y);

    auto outer = SceneObject::Create("outer", canvas->Object())->Add<SafeArea>();
    RectOf(*outer)->SetSizeDelta({0, 0});
    // With the top exempt, only the lower edge moves in: the area spans 60 to 1280.
    outer->conformTop = false;
    driver.Steps();
    EXPECT_NEAR(UiToScreen(corners("outer")[1]).y, 1280, 0.1f);
    EXPECT_NEAR(UiToScreen(corners("outer")[0]).y, safe.Min().y, 0.1f);
}

TEST_F(ViewsTest, TemplatesSpeakThePlayersLanguage)
{
    // BUY is translated to itself, which stands for a missing text; the button then shows its key.
    std::map<std::string_view, std::string> texts{{"SHOP_TITLE", "Laden"}, {"BUY", "BUY"}};
    Views::Get().translate = [&](std::string_view key) { return texts[key]; };
    Views::Get().Add("Shop", [](Build& b) {
        b.Title("SHOP_TITLE");
        b.Button("buy", Centre(), "BUY");
        b.Caption("amount", Bottom());
    });
    Assets::Load<ViewTemplate>("Shop")->Instantiate(canvas->Object());
    driver.Steps();
    EXPECT_THAT(driver.VisibleTexts(), testing::ElementsAre("Laden", "BUY"));

    // The button has to remember its key, because the new text is asked for by key when the
    // language changes, without building the view again.
    texts["BUY"] = "Kaufen"; // was missing
    Views::Get().LANGUAGE_CHANGED.Invoke();
    EXPECT_THAT(driver.VisibleTexts(), testing::ElementsAre("Laden", "Kaufen"));
}

TEST_F(ViewsTest, ComponentsOfOneObjectShareTheirParts)
{
    // The builder makes only the icon. The missing amount must be made once for both components,
    // hence two children and not four.
    Views::Get().Add<RewardCell, OtherCell>("Cell",
        [](Build& b, OtherCell& cell) { b.Image("icon", Centre(0, 300)).Click(cell, &OtherCell::Hide); });
    auto view = Open<OtherCell>("Cell");
    auto first = view->Object()->Get<RewardCell>();
    EXPECT_EQ(first->icon, view->icon);
    EXPECT_EQ(first->amount, view->amount);
    EXPECT_EQ(view->Object()->ChildCount(), 2);

    driver.Steps(2);
    driver.Tap(ScreenPointOf(*view->icon));
    EXPECT_FALSE(view->Object()->IsActive()) << "anything can be clicked";
}

TEST_F(ViewsTest, WhatHasALabelCanBeMovedByHand)
{
    // The label is placed relative to its spot: (1, 2, 3) plus (0, 1, 0) gives (1, 3, 3). The turn
    // by 90 leaves the upward offset as it is.
    Views::Get().Add("Cell", [](Build& b) {
        b.Spot("sign", {1, 2, 3}, 90, [&] { b.Label("words", {0, 1, 0}, 0.2f, "GO"); }).Hidden();
    });
    auto cell = Assets::Load<ViewTemplate>("Cell")->Instantiate();
    auto sign = cell->Children()[0]->GetTransform();
    EXPECT_EQ(sign->GetRect().Size(), Vec2(0, 0));
    auto words = sign->Object()->Children()[0]->Get<WorldText>();
    EXPECT_EQ(words->GetTransform()->Position(), Vec3(1, 3, 3));
    EXPECT_EQ(words->Format().alignment, Vec2(0.5f)) << "its middle is there";
}

TEST_F(ViewsTest, ATemplateThatIsToldAgainTakesNoMoreRoom)
{
    // Adding a name again has to refill the template that exists; a second one beside it would
    // pile up with each call.
    auto tell = [] {
        Views::Get().Add("Cell", [](Build&) {});
        return Assets::Load<ViewTemplate>("Cell");
    };
    auto first = tell();
    EXPECT_EQ(tell(), first);
}

TEST_F(ViewsTest, MakesNothingInsideItself)
{
    Views::Get().Add<Matryoshka>("Doll");
    auto view = Open<Matryoshka>("Doll");
    // Making inner would need another Doll with an inner of its own, so the field stays empty.
    EXPECT_FALSE(view->inner);
    EXPECT_FALSE(view->anInterface);
    EXPECT_TRUE(view->box);
    // A sprite that stands in is named after the template and the field.
    EXPECT_EQ(view->picture->name, "Doll.picture");
}

TEST_F(ViewsTest, APanelStandsInForAnUnknownTemplate)
{
    auto view = Open<RewardCell>("Unknown");
    EXPECT_TRUE(view->icon);
    driver.Steps();
    EXPECT_THAT(driver.VisibleTexts(), testing::Contains("Unknown"));
}

TEST_F(ViewsTest, TemplatesNestAndSurviveTheirErrors)
{
    // Both messages are announced before the templates that cause them are opened.
    ExpectError("view template Popup: logged");
    ExpectError("view template Snake: it is a part of itself");
    Views::Get().Add<RewardCell>("Cell", [](Build& b, RewardCell&) {
        b.Lie(Size(200, 100));
        b.Text("amount", Fill(), 40, "5");
    });
    Views::Get().Add<RewardPopupView>("Popup", [](Build& b, RewardPopupView&) {
        b.Use("Cell", "cells", Top(10).Sized(200, 100));
        b.Use("Cell", "cells");
        // Thrown after two cells are placed: they must stay, and the title, button, stars and row
        // that were not reached are still supplied, so wasComplete holds.
        throw std::runtime_error("logged");
    });
    auto view = Open<RewardPopupView>("Popup");
    EXPECT_TRUE(view->wasComplete);
    ASSERT_EQ(view->cells.Count(), 2);
    EXPECT_EQ(view->cells[1]->amount->GetText(), "5");

    // Snake names Tail before Tail is registered, so the circle can only show once both are known.
    // It is cut and reported, and the view opens with its own icon.
    Views::Get().Add<RewardCell>("Snake", [](Build& b, RewardCell&) { b.Use("Tail", "tail"); });
    Views::Get().Add<RewardCell>("Tail", [](Build& b, RewardCell&) { b.Use("Snake", "snake"); });
    EXPECT_TRUE(Open<RewardCell>("Snake")->icon);
}

TEST_F(ViewsTest, MotionsComeFromTheirLines)
{
    auto& standIns = StandIns::Get();
    // The star applies to all templates. Chest has its own line too, and the two must add up: its
    // player knows both open and appearance.
    standIns.Clips("*", "appearance 0.3 shown");
    standIns.Clips("Chest", "open 0.6");
    // The address is template, then part: the skeleton called lid inside Chest.
    standIns.Skeleton("Chest.lid", "lift 2");
    Views::Get().Add<ClipPlayer, RewardCell>(
        "Chest", [](Build& b, RewardCell&) { b.Skeleton("lid", Centre()); });

    auto view = Open<ClipPlayer>("Chest");
    EXPECT_TRUE(view->Has("open") && view->Has("appearance"));
    EXPECT_EQ(view->Object()->FindBelow<Skeleton>()->Duration("lift"), 2);
}

TEST_F(ViewsTest, CheckTellsWhatLooksWrong)
{
    Views::Get().Add<Showcase>("Showcase");
    Views::Get().Add<RewardCell>("Slip", [](Build& b, RewardCell&) {
        b.Image("icon", Centre());
        b.Text("amonut", Centre());
        b.Image("flat", Size(100, 0));
        b.Image("far", Centre(5000, 0));
        // The button and the lamp share one place, and the lamp comes later and so lies on top,
        // where it takes the finger's press.
        b.Button("sound", Centre(0, 300));
        b.Image("lamp", Centre(0, 300));
    });
    Views::Get().Add<Matryoshka>("Doll");
    // Destroys itself while it is being created; the check has to go on without it and says
    // nothing about it.
    struct Shy : Component {
        void OnCreate() override { DestroyNow(Object()); }
    };
    Views::Get().Add<Shy>("Gone at once");

    TemporaryRoot root;
    std::string file = root.path + "/views.png";
    // ElementsAre also fixes the order: Doll comes before Slip although it was registered after
    // it. Showcase and the vanishing view must not appear at all.
    EXPECT_THAT(CheckViews(runtime, file),
        testing::ElementsAre("Doll: inner of Doll (Matryoshka) is empty",
            "Doll: anInterface of Doll (Matryoshka) is empty",
            "Slip: no field asks for amonut; perhaps amount is meant",
            "Slip: sound can't be pressed: a finger meets lamp", "Slip: flat (Image) has no size",
            "Slip: far (Image) lies beyond the screen"));
    EXPECT_TRUE(Texture::Decode(Files::Read(file)));
}
