/*
 * Builds small trees of groups, fitters and children on a canvas, runs the layout and compares
 * where the children ended up. Results are read after Step or RebuildNow, which bring the layout
 * up to date. Places turns a group into one string, so a single comparison covers order, position
 * and size. Two columns defined here strain the pass itself: one adds objects while it is laid
 * out, the other skips its base class's OnDisable.
 */
#include "engine/ui/Canvas.h"
#include "engine/ui/Fitters.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"

#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"

using namespace Engine;

namespace {

class LayoutTest : public testing::Test {
protected:
    template <class Group> Ref<Group> Make(Vec2 size)
    {
        // No rect is added here: RectOf finds the one that came with the component.
        auto group = SceneObject::Create("group", canvas->Object())->Add<Group>();
        RectOf(*group)->SetSizeDelta(size);
        return group;
    }
    static Ref<LayoutRect> AddChild(const Component& group, Vec2 size)
    {
        auto child = SceneObject::Create("child", group.Object())->Add<LayoutRect>();
        child->SetSizeDelta(size);
        return child;
    }

    // Left and upper edge, width and height of each child, as seen from the upper left corner of the group.
    static std::string Places(const LayoutGroup& group)
    {
        std::string places;
        Rect area = RectOf(group)->GetRect();
        // Children() holds those that take part in the layout, so a destroyed or ignored child
        // leaves no entry in the string.
        for (const Ref<LayoutRect>& child : group.Children()) {
            // A child's rect is relative to its own pivot and its local position to the group's,
            // so the sum is a corner in the same space as `area`. Y grows upwards there, hence the
            // subtraction from area.Max().y for a distance from the top.
            Vec2 upperLeft =
                Vec2(child->LocalPosition()) + Vec2(child->GetRect().x, child->GetRect().Max().y);
            places += fmt::format("{:g},{:g} {:g}x{:g}; ", upperLeft.x - area.x, area.Max().y - upperLeft.y,
                child->Width(), child->Height());
        }
        return places;
    }

    Runtime runtime{{.manual = true}};
    Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
};

}

TEST_F(LayoutTest, RowPlacesSharesAndSqueezes)
{
    auto row = Make<Row>({200, 100});
    row->SetPadding({.left = 10, .top = 20});
    row->SetSpacing(5);
    auto first = AddChild(*row, {30, 40}), second = AddChild(*row, {50, 60});
    runtime.Step();
    EXPECT_EQ(Places(*row), "10,20 30x40; 45,20 50x60; ");

    // Both children and the gap are 30 + 5 + 50 = 85 wide, so they start at 200 - 85 = 115. Each
    // stands on the lower edge by its own height: 100 - 40 and 100 - 60.
    row->SetChildAlignment(Alignment::LowerRight);
    runtime.Step();
    EXPECT_EQ(Places(*row), "115,60 30x40; 150,40 50x60; ");

    row->SetControlsSize(Axis::X, true);
    row->SetControlsSize(Axis::Y, true);
    // Once the row controls sizes, the 30x40 and 50x60 from above no longer count. Of 200 - 10 - 5
    // = 185 the first gets its preferred 60 and the flexible second the other 125. In height the
    // first wishes for nothing and gets 0, while the second fills 100 - 20 = 80.
    auto wish = first->Object()->Add<LayoutElement>();
    wish->SetMinimum(Axis::X, 20);
    wish->SetPreferred(Axis::X, 60);
    second->Object()->Add<LayoutElement>()->SetFlexible(Axis::X, 1);
    second->Object()->Get<LayoutElement>()->SetFlexible(Axis::Y, 1);
    runtime.Step();
    EXPECT_EQ(Places(*row), "10,100 60x0; 75,20 125x80; ");

    RectOf(*row)->SetSizeDelta(Axis::X, 55); // 20 less than wished
    // 55 - 10 - 5 = 40 remain for a wish of 60. The first shrinks towards its minimum of 20, and
    // the second has no preferred width and gets 0.
    runtime.Step();
    EXPECT_EQ(Places(*row), "10,100 40x0; 55,20 0x80; ");
}

TEST_F(LayoutTest, FollowsChildrenThatComeGoAndStepAside)
{
    auto column = Make<Column>({100, 100});
    auto fitter = column->Object()->Add<SizeFitter>();
    fitter->SetFit(Axis::Y, SizeFitter::Fit::Preferred);
    auto first = AddChild(*column, {10, 10}), second = AddChild(*column, {20, 20}),
         third = AddChild(*column, {30, 30});
    runtime.Step();
    EXPECT_EQ(Places(*column), "0,0 10x10; 0,10 20x20; 0,30 30x30; ");
    EXPECT_EQ(RectOf(*column)->Height(), 60);

    // All these changes fall into one frame. Only the new child and the second still count, so the
    // height becomes 1 + 5 = 6.
    Destroy(first->Object());
    second->SetSizeDelta({5, 5});
    third->Object()->Add<LayoutElement>()->SetIgnoresLayout(true);
    AddChild(*column, {1, 1})->Object()->SetSiblingIndex(0);
    runtime.Step();
    EXPECT_EQ(Places(*column), "0,0 1x1; 0,1 5x5; ");
    EXPECT_EQ(RectOf(*column)->Height(), 6);

    SetActive(second, false);
    // No step here: RebuildNow has to deliver the new height at once.
    RebuildNow(RectOf(*column));
    EXPECT_EQ(RectOf(*column)->Height(), 1);
    fitter->SetMaximum(Axis::Y, 0.5f);
    runtime.Step();
    EXPECT_EQ(RectOf(*column)->Height(), 0.5f);
}

// The inner column is measured before the outer one and placed after it.
TEST_F(LayoutTest, NestsGroups)
{
    auto outer = Make<Column>({100, 100});
    outer->SetControlsSize(Axis::Y, true);
    auto inner = SceneObject::Create("inner", outer->Object())->Add<Column>();
    // The outer column controls heights, so the child's own height of 10 would not count without
    // this wish.
    AddChild(*outer, {10, 10})->Object()->Add<LayoutElement>()->SetPreferred(Axis::Y, 10);
    auto leaf = AddChild(*inner, {10, 30});
    runtime.Step();
    EXPECT_EQ(Places(*outer), "0,0 100x30; 0,30 10x10; ");

    // The change is two levels below the outer column, whose second child still has to move from
    // 30 to 50 within one step.
    leaf->SetSizeDelta(Axis::Y, 50);
    runtime.Step();
    EXPECT_EQ(Places(*outer), "0,0 100x50; 0,50 10x10; ");
}

TEST_F(LayoutTest, FitsManyGroupsInEachOtherWithinAFrame)
{
    Ref<SceneObject> inner = canvas->Object();
    // Every fitter depends on the height of the group inside it, so the leaf's 70 has to climb
    // through eight levels in a single step.
    for (int i = 0; i < 8; ++i) {
        inner = SceneObject::Create("group", inner);
        inner->Add<Column>();
        inner->Add<SizeFitter>()->SetFit(Axis::Y, SizeFitter::Fit::Preferred);
    }
    SceneObject::Create("leaf", inner)->Add<LayoutRect>()->SetSizeDelta({50, 70});
    runtime.Step();
    EXPECT_EQ(RectOf(*canvas->Object()->Children()[0])->Height(), 70);
}

TEST_F(LayoutTest, MakesRoomForThePictureThatIsShown)
{
    auto row = Make<Row>({500, 100});
    row->SetControlsSize(Axis::X, true);
    // `narrow` keeps the width that a new sprite has, 100. The row has 500 units of room, so
    // nothing is squeezed and the width shown is the one the picture asks for.
    Sprite narrow("narrow"), wide("wide");
    wide.rect.width = 300;
    auto image = SceneObject::Create("image", row->Object())->Add<Image>();
    image->SetSprite(&narrow);
    runtime.Step();
    EXPECT_EQ(RectOf(*image)->Width(), 100);
    image->SetSprite(&wide);
    runtime.Step();
    EXPECT_EQ(RectOf(*image)->Width(), 300);
}

// Creates new objects in the middle of the layout.
class GrowingColumn : public Column {
public:
    void ApplyLayout(Axis axis) override
    {
        Column::ApplyLayout(axis);
        for (int i = 0; i < 20; ++i)
            SceneObject::Create("new", Object()->Parent())->Add<LayoutRect>();
    }
};

TEST_F(LayoutTest, ALayoutMayAddToTheTree)
{
    auto outer = Make<Column>({100, 100});
    SceneObject::Create("growing", outer->Object())->Add<GrowingColumn>();
    RebuildNow(RectOf(*outer));
    // ApplyLayout ran once for each axis: 2 * 20 new objects and the growing column itself make
    // 41. They join the outer column while it is being laid out, so its list of children can grow
    // during the pass.
    EXPECT_EQ(outer->Object()->ChildCount(), 41);
}

// Keeps Column::OnDisable from running, so whatever the base class does there on leaving is left
// out.
class ForgetfulColumn : public Column {
public:
    void OnDisable() override {}
};

TEST_F(LayoutTest, ALayoutMayForgetToLeave)
{
    auto outer = Make<ForgetfulColumn>({100, 100});
    DestroyNow(outer->Object());
    runtime.Step(); // frees it
    runtime.Step();

    // Also in the middle of a layout.
    Ref<SceneObject> leaving = Make<ForgetfulColumn>({100, 100})->Object();
    // Destroys the column from within a size callback, so it can vanish while the step is still at
    // work.
    struct Ender : Component {
        void OnSizeChanged() override { DestroyNow(leaving); }
        Ref<SceneObject> leaving;
    };
    SceneObject::Create("ender", canvas->Object())->Add<LayoutRect>()->Object()->Add<Ender>()->leaving =
        leaving;
    EXPECT_NO_THROW(runtime.Step());
}

TEST_F(LayoutTest, GridFillsLinesFromItsCorner)
{
    auto grid = Make<Grid>({100, 100});
    // Three cells and two gaps are 3 * 30 + 2 * 5 = 100 wide and fill a line exactly; the fourth
    // starts the next line at 10 + 5. The cell size replaces the children's own 1x1.
    grid->SetCellSize({30, 10});
    grid->SetSpacing({5, 5});
    for (int i = 0; i < 4; ++i)
        AddChild(*grid, {1, 1});
    runtime.Step();
    EXPECT_EQ(Places(*grid), "0,0 30x10; 35,0 30x10; 70,0 30x10; 0,15 30x10; ");

    grid->SetStartAxis(Axis::Y);
    grid->SetStartCorner(Grid::Corner::LowerRight);
    // Four cells in three rows need two columns, a block of 65x40 that is centred at (17.5, 30).
    // Filling starts in its lower right cell at (52.5, 60), goes up by 15 at a time and then on to
    // the column on the left.
    grid->SetConstraint(Grid::Constraint::FixedRowCount, 3);
    grid->SetChildAlignment(Alignment::MiddleCenter);
    runtime.Step();
    EXPECT_EQ(Places(*grid), "52.5,60 30x10; 52.5,45 30x10; 52.5,30 30x10; 17.5,60 30x10; ");

    RectOf(*grid)->SetSizeDelta({NAN, 100}); // a share of an empty parent has no valid size
    runtime.Step();
}

TEST_F(LayoutTest, AspectFitterFitsAndEnvelops)
{
    auto parent = Make<LayoutElement>({200, 100});
    auto fitter = SceneObject::Create("picture", parent->Object())->Add<AspectFitter>();
    // The ratio is width over height. Fitting takes the full height and 100 * 0.5 = 50, as the
    // full width would need a height of 400. Enveloping takes just that 200x400, as 50x100 would
    // leave the sides uncovered.
    fitter->SetRatio(0.5f);
    fitter->SetMode(AspectFitter::Mode::FitInParent);
    runtime.Step();
    EXPECT_EQ(RectOf(*fitter)->Size(), Vec2(50, 100));
    fitter->SetMode(AspectFitter::Mode::EnvelopeParent);
    runtime.Step();
    EXPECT_EQ(RectOf(*fitter)->Size(), Vec2(200, 400));
}
