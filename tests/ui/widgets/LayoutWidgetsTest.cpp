/*
 * Checks grid, scale and mirror widgets against places worked out by hand. The grid tests build a
 * group of children, change one setting after another on it and compare all places as one string.
 * Settings stay from check to check, so an expected string also depends on the calls above it.
 */
#include "engine/ui/Image.h"
#include "engine/ui/UiTest.h"
#include "ui/widgets/AspectScale.h"
#include "ui/widgets/CustomGridLayoutGroup.h"
#include "ui/widgets/FlexibleGridLayoutGroup.h"
#include "ui/widgets/MirrorImage.h"

using namespace Game;

namespace {

class LayoutWidgetsTest : public UiTest {
protected:
    template <class T> Ref<T> AddGroup(Vec2 size, std::initializer_list<Vec2> children)
    {
        auto group = Add<T>("group", {0, 0}, size);
        for (Vec2 child : children)
            Add<LayoutRect>("child", {0, 0}, child, group->Object());
        return group;
    }

    // Left and upper edge, width and height of each child, from the upper left corner of the group.
    std::string Places(const LayoutGroup& group)
    {
        // The layout gets its turn before any place is read.
        driver.Steps();
        std::string places;
        for (const Ref<LayoutRect>& child : group.Children()) {
            Rect rect = child->GetRect();
            Vec2 corner = child->AnchoredPosition() + Vec2(rect.x, rect.Max().y);
            // 0 - y turns the upward axis into a distance from the top. A plain minus would print
            // -0 at the upper edge.
            places += fmt::format("{:g},{:g} {:g}x{:g}; ", corner.x, 0 - corner.y, rect.width, rect.height);
        }
        return places;
    }
};

}

TEST_F(LayoutWidgetsTest, TheLastLineOfAGridIsAlignedByItself)
{
    auto grid = AddGroup<CustomGridLayoutGroup>({100, 100}, {{}, {}, {}, {}});
    grid->SetCellSize({30, 10});
    grid->SetConstraint(Grid::Constraint::FixedColumnCount, 3);
    grid->SetChildAlignment(Alignment::UpperCenter);
    // Three columns take 90 of 100, so the full line starts at 5. The lone cell below has 70 to
    // spare and starts at 35.
    EXPECT_EQ(Places(*grid), "5,0 30x10; 35,0 30x10; 65,0 30x10; 35,10 30x10; ");
    grid->SetStartCorner(Grid::Corner::UpperRight);
    EXPECT_EQ(Places(*grid), "65,0 30x10; 35,0 30x10; 5,0 30x10; 35,10 30x10; ");

    grid->SetStartAxis(Axis::Y);
    grid->SetStartCorner(Grid::Corner::UpperLeft);
    grid->SetConstraint(Grid::Constraint::FixedRowCount, 3);
    grid->SetChildAlignment(Alignment::LowerLeft);
    EXPECT_EQ(Places(*grid), "0,70 30x10; 0,80 30x10; 0,90 30x10; 30,90 30x10; ");
}

TEST_F(LayoutWidgetsTest, AFlexibleGridSetsEachLineByItself)
{
    auto grid = AddGroup<FlexibleGridLayoutGroup>({200, 100}, {{30, 10}, {50, 20}, {40, 30}});
    for (Axis axis : {Axis::X, Axis::Y})
        grid->SetOptions(axis, {.expands = false, .controlsSize = false});
    grid->SetSpacing({5, 7});
    EXPECT_EQ(Places(*grid), "0,0 30x10; 35,0 50x20; 90,0 40x30; ");

    grid->SetConstraintCount(2);
    grid->SetChildAlignment(Alignment::MiddleCenter);
    // The first line is 30 + 5 + 50 = 85 wide and starts at (200 - 85) / 2 = 57.5. Both lines with
    // their gap are 57 high and start at 21.5. The child of height 10 is centred in its line of
    // 20, hence 26.5.
    EXPECT_EQ(Places(*grid), "57.5,26.5 30x10; 92.5,21.5 50x20; 80,48.5 40x30; ");

    grid->SetStartAxis(Axis::Y);
    grid->SetChildAlignment(Alignment::UpperLeft);
    EXPECT_EQ(Places(*grid), "0,0 30x10; 0,17 50x20; 55,0 40x30; ");

    grid->SetStartAxis(Axis::X);
    grid->SetOptions(Axis::X, {}); // shares the width
    // Two children get (200 - 5) / 2 = 97.5 each, a lone one all 200. Heights stay, since only the
    // X options changed.
    EXPECT_EQ(Places(*grid), "0,0 97.5x10; 102.5,0 97.5x20; 0,27 200x30; ");
}

TEST_F(LayoutWidgetsTest, ContentShrinksWithTheScreenButCoversTheSamePlace)
{
    auto content = Add<AspectScaleByChangeHeight>("content", {0, 0}, {1000, 1600});
    // 960 comes twice because a repeated call must not enlarge the content again: scale 0.5 gives
    // 2000x3200 both times. 3000 is capped at scale 1.
    for (float height : {960, 960, 3000}) {
        content->CalculateContentScale(height);
        float scale = std::min(height / 1920, 1.f);
        EXPECT_EQ(content->GetTransform()->LocalScale(), Vec3(scale));
        EXPECT_EQ(RectOf(*content)->Size() * scale, Vec2(1000, 1600));
    }
}

TEST_F(LayoutWidgetsTest, AMirrorShowsAllOfAQuarter)
{
    auto image = Add<Image>("picture", {0, 0}, {100, 40});
    auto mirror = image->Object()->Add<MirrorImage>();
    RectOf(*image)->SetPivot({0, 0});
    mirror->SetType(MirrorType::ALL);
    const std::vector<Vertex>& corners = image->ShownMesh().triangles;
    // Four quarters of two triangles each have 24 corners.
    ASSERT_EQ(corners.size(), 24);
    EXPECT_EQ(corners[0].uv, corners[6].uv);
    // The quarters meet at (50, 20).
    for (Vec2 place : {Vec2(0, 0), Vec2(100, 0), Vec2(0, 40), Vec2(100, 40), Vec2(50, 20)}) {
        auto isThere = [&](const Vertex& corner) { return distance(corner.position, place) < 0.1f; };
        EXPECT_TRUE(std::ranges::any_of(corners, isThere)) << place.x << ", " << place.y;
    }
}
