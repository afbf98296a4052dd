/*
 * Groups that reckon their own size from their children's and then place these in rows, columns or
 * grids. Measure collects the children and stores what Reckon returns; ApplyLayout later reads the
 * size that the group really got and places each child through SetChild. The list of children is
 * made with X and used again for Y, so the axes must come in that order. Enabled groups are listed
 * in LayoutLoop, which has them look for changes among their children before each layout pass.
 */
#include "engine/ui/LayoutGroup.h"

#include "base/Numbers.h"
#include "engine/scene/Property.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LayoutLoop.h"

namespace Engine {

void LayoutGroup::OnEnable()
{
    LayoutLoop::Get().groups.push_back(this);
    MarkChanged();
}
void LayoutGroup::OnDisable()
{
    // Marks directly instead of through MarkChanged, whose check could stop it while the group is
    // being disabled.
    std::erase(LayoutLoop::Get().groups, this);
    MarkForRebuild(RectOf(*this));
}

void LayoutGroup::MarkChanged()
{
    if (IsActiveAndEnabled())
        MarkForRebuild(RectOf(*this));
}

// Looks whether the children are the same, because nobody tells when one comes, goes or changes its place.
void LayoutGroup::NoticeChildren()
{
    // Multiplying before each id is added makes the order count: the same two children swapped
    // give another number. Starting from 1 makes even an empty group differ from the initial 0, so
    // the first look marks it. Overflow simply wraps around, as the arithmetic is unsigned.
    uint64_t seen = 1;
    for (const SceneObject* child : Object()->Children()) {
        if (child->IsActiveInScene() && !child->IsDestroyed())
            seen = seen * 1099511628211u + child->InstanceId();
    }
    if (std::exchange(_childrenSeen, seen) != seen)
        MarkChanged();
}

static bool IsIgnored(const SceneObject& object)
{
    // One enabled source that says so is enough, whatever its priority.
    for (Component* component : object.Components()) {
        auto* source = dynamic_cast<LayoutSource*>(component);
        if (source && component->IsEnabled() && source->IgnoresLayout())
            return true;
    }
    return false;
}

void LayoutGroup::Measure(Axis axis)
{
    if (axis == Axis::X) {
        _children.clear();
        for (SceneObject* child : Object()->Children()) {
            Ref<LayoutRect> rect = RectOf(*child);
            if (rect && child->IsActiveInScene() && !child->IsDestroyed() && !IsIgnored(*child))
                _children.push_back(rect);
        }
    }
    _wishes[static_cast<int>(axis)] = Reckon(axis);
}

void LayoutGroup::SetChild(
    LayoutRect& child, Axis axis, float position, std::optional<float> size, float scale)
{
    // Both anchors lie in the parent's upper left corner, so the size delta is the whole size. It
    // has to be set before it is read below.
    child.SetAnchors({0, 1}, {0, 1});
    if (size)
        child.SetSizeDelta(axis, *size);
    int i = static_cast<int>(axis);
    float room = child.SizeDelta()[i] * scale;
    // Turns the place of the child's near edge into that of its pivot, and Y points up. With a
    // size of 40, a scale of 1 and a pivot of 0.5, position 10 becomes 30 along X and -30 along Y.
    child.SetAnchoredPosition(axis,
        axis == Axis::X ? position + room * child.Pivot()[i] : -position - room * (1 - child.Pivot()[i]));
}

float LayoutGroup::PaddingAlong(Axis axis) const
{
    return axis == Axis::X ? _padding.left + _padding.right : _padding.top + _padding.bottom;
}
float LayoutGroup::AlignmentAlong(Axis axis) const
{
    // The enumerators go row by row, three to a row. MiddleRight is 5, so X gets 5 % 3 / 2 = 1 and
    // Y gets 5 / 3 / 2 = 0.5.
    int32_t place = static_cast<int32_t>(_alignment);
    return static_cast<float>(axis == Axis::X ? place % 3 : place / 3) / 2;
}
float LayoutGroup::StartOffset(Axis axis, float size) const
{
    // In a width of 300 with 10 of padding on each side, a centered content of 100 leaves 180 and
    // begins at 10 + 90 = 100. If the content is too large the surplus is negative, and a centered
    // one sticks out equally on both sides.
    float surplus = SizeAlong(axis) - PaddingAlong(axis) - size;
    return (axis == Axis::X ? _padding.left : _padding.top) + surplus * AlignmentAlong(axis);
}
float LayoutGroup::SizeAlong(Axis axis) const
{
    return RectOf(*this)->Size()[static_cast<int>(axis)];
}

const std::vector<Property>& LayoutGroup::Properties() const
{
    static const auto properties = JoinProperties(Component::Properties(),
        {{"childAlignment", &LayoutGroup::ChildAlignment, &LayoutGroup::SetChildAlignment}});
    return properties;
}

// --- Rows and columns

LineGroup::ChildSize LineGroup::SizeOf(const LayoutRect& child, Axis axis) const
{
    int i = static_cast<int>(axis);
    const AxisOptions& options = _axes[i];
    ChildSize size;
    if (options.controlsSize)
        static_cast<LayoutSize&>(size) = WishedSizeOf(*child.Object(), axis);
    else
        size.minimum = size.preferred = child.SizeDelta()[i];
    if (options.usesScale)
        size.scale = child.LocalScale()[i];
    return size;
}

LayoutSize LineGroup::Reckon(Axis axis) const
{
    LayoutSize total;
    for (const Ref<LayoutRect>& child : Children()) {
        ChildSize size = SizeOf(*child, axis);
        for (float LayoutSize::* part :
            {&LayoutSize::minimum, &LayoutSize::preferred, &LayoutSize::flexible}) {
            // Along the line the wishes add up; across it the largest one counts. Padding and
            // spacing come on top afterwards, and not for the flexible part, which is a share and
            // no length.
            float wish = size.*part * size.scale;
            total.*part = axis == _axis ? total.*part + wish : std::max(total.*part, wish);
        }
    }
    float rest = PaddingAlong(axis);
    if (axis == _axis && !Children().empty())
        rest += _spacing * (Children().size() - 1);
    return {total.minimum + rest, std::max(total.minimum, total.preferred) + rest, total.flexible};
}

void LineGroup::ApplyLayout(Axis axis)
{
    if (axis == _axis)
        PlaceAlong();
    else
        PlaceAcross(axis);
}

void LineGroup::PlaceAlong()
{
    // This wish already contains padding and spacing, so it is compared with the whole size of the
    // group.
    LayoutSize wish = WishedSize(_axis);
    float room = SizeAlong(_axis);
    float surplus = std::max(room - wish.preferred, 0.f);
    // With 300 of room, 200 preferred and flexible shares of 1 and 3, the surplus of 100 gives 25
    // per unit, so the children get 25 and 75 more.
    float share = wish.flexible > 0 ? surplus / wish.flexible : 0;
    // A surplus that nobody takes is left to the alignment. Otherwise the content counts as
    // filling the room, so children that don't fit start at the padding and run over the far end.
    float taken = surplus > 0 && share == 0 ? wish.preferred : room;
    float place = StartOffset(_axis, taken - PaddingAlong(_axis));
    // If there isn't enough room, each part gives up some of the difference between its preferred and its
    // minimum size.
    float part =
        wish.preferred > wish.minimum ? Clamp01((room - wish.minimum) / (wish.preferred - wish.minimum)) : 0;

    int32_t count = static_cast<int32_t>(Children().size());
    bool controls = _axes[static_cast<int>(_axis)].controlsSize;
    for (int32_t i = 0; i < count; ++i) {
        LayoutRect& child = *Children()[_isReversed ? count - 1 - i : i];
        ChildSize wished = SizeOf(child, _axis);
        float size = Mix(wished.minimum, wished.preferred, part) + wished.flexible * share;
        if (controls) {
            SetChild(child, _axis, place, size, wished.scale);
        } else {
            float own = child.SizeDelta()[static_cast<int>(_axis)];
            SetChild(child, _axis, place + (size - own) * AlignmentAlong(_axis), {}, wished.scale);
        }
        place += size * wished.scale + _spacing;
    }
}

void LineGroup::PlaceAcross(Axis axis)
{
    float room = SizeAlong(axis) - PaddingAlong(axis);
    bool controls = _axes[static_cast<int>(axis)].controlsSize;
    for (const Ref<LayoutRect>& child : Children()) {
        ChildSize wished = SizeOf(*child, axis);
        float size = wished.preferred;
        if (controls)
            size =
                std::clamp(room, wished.minimum, wished.flexible > 0 ? std::max(room, wished.minimum) : size);
        float place = StartOffset(axis, size * wished.scale);
        SetChild(*child, axis, place, controls ? std::optional(size) : std::nullopt, wished.scale);
    }
}

const std::vector<Property>& LineGroup::Properties() const
{
    static const auto properties =
        JoinProperties(LayoutGroup::Properties(), {{"spacing", &LineGroup::Spacing, &LineGroup::SetSpacing}});
    return properties;
}

// --- Grids

void Grid::SetConstraint(Constraint constraint, int32_t count)
{
    Set(_constraint, constraint);
    // At least 1, because the count is used as a divisor.
    Set(_constraintCount, std::max(count, 1));
}

static int32_t DivideUp(int32_t count, int32_t divisor)
{
    // Rounds up, so 7 children in lines of 3 need (7 + 2) / 3 = 3 lines.
    return (count + divisor - 1) / divisor;
}

int32_t Grid::CountThatFits(Axis axis) const
{
    int i = static_cast<int>(axis);
    float step = _cellSize[i] + _spacing[i];
    constexpr int32_t many = 1 << 20;
    // Cells that take no room would fit without end. The bound also keeps the conversion to an
    // integer below within its range.
    if (!(step > 0))
        return many;
    // The last cell needs no spacing behind it, so one is added to the room: 320 holds three cells
    // of 100 with 10 between them, as 330 / 110 = 3. The small extra keeps a rounding error from
    // costing a cell.
    float count = (SizeAlong(axis) - PaddingAlong(axis) + _spacing[i] + 0.001f) / step;
    return count > 1 ? static_cast<int32_t>(std::min(count, float(many))) : 1;
}

LayoutSize Grid::Reckon(Axis axis) const
{
    int32_t count = static_cast<int32_t>(Children().size());
    int32_t fewest, wished;
    if (_constraint != Constraint::Flexible) {
        // True for the axis whose count is given. The other count follows from the number of
        // children.
        bool isFixed = (_constraint == Constraint::FixedColumnCount) == (axis == Axis::X);
        fewest = wished = isFixed ? _constraintCount : DivideUp(count, _constraintCount);
    } else if (axis == Axis::X) {
        fewest = 1;
        wished = static_cast<int32_t>(std::ceil(std::sqrt(count))); // about a square
    } else {
        // The width is already set when Y is measured, so the number of columns is the one that
        // really fits.
        fewest = wished = DivideUp(count, CountThatFits(Axis::X));
    }
    int i = static_cast<int>(axis);
    auto sizeOf = [&](int32_t cells) {
        return PaddingAlong(axis) + (_cellSize[i] + _spacing[i]) * cells - _spacing[i];
    };
    // A flexible size of -1 means that the grid has no say in it, and other sources on the object
    // may decide.
    return {sizeOf(fewest), sizeOf(wished), -1};
}

// With X only the sizes are set, because the number of columns may depend on the height.
void Grid::ApplyLayout(Axis axis)
{
    if (axis == Axis::X) {
        for (const Ref<LayoutRect>& child : Children()) {
            child->SetAnchors({0, 1}, {0, 1});
            child->SetSizeDelta(_cellSize);
        }
        return;
    }

    int32_t count = static_cast<int32_t>(Children().size());
    // Without children a fixed row count would give 0 columns, and the division by perLine would
    // fail.
    if (count == 0)
        return;
    int32_t columns = CountThatFits(Axis::X), rows = CountThatFits(Axis::Y);
    if (_constraint == Constraint::FixedColumnCount) {
        columns = _constraintCount;
        rows = DivideUp(count, columns);
    } else if (_constraint == Constraint::FixedRowCount) {
        rows = _constraintCount;
        columns = DivideUp(count, rows);
    }

    bool inRows = _startAxis == Axis::X;
    int32_t perLine = inRows ? columns : rows, lines = DivideUp(count, perLine);
    // Keeps only the columns and rows in use, so that the alignment moves the filled block and not
    // empty cells. Two children where five columns fit count as two columns.
    columns = inRows ? std::min(columns, count) : std::min(columns, lines);
    rows = inRows ? std::min(rows, lines) : std::min(rows, count);

    Vec2 step = _cellSize + _spacing;
    Vec2 start(StartOffset(Axis::X, step.x * columns - _spacing.x),
        StartOffset(Axis::Y, step.y * rows - _spacing.y));
    for (int32_t i = 0; i < count; ++i) {
        int32_t column = inRows ? i % perLine : i / perLine, row = inRows ? i / perLine : i % perLine;
        // Other corners mirror the index within the block: with three columns, the first child
        // from the right lands in column 2.
        if (_startCorner == Corner::UpperRight || _startCorner == Corner::LowerRight)
            column = columns - 1 - column;
        if (_startCorner == Corner::LowerLeft || _startCorner == Corner::LowerRight)
            row = rows - 1 - row;
        SetChild(*Children()[i], Axis::X, start.x + step.x * column, _cellSize.x);
        SetChild(*Children()[i], Axis::Y, start.y + step.y * row, _cellSize.y);
    }
}

const std::vector<Property>& Grid::Properties() const
{
    static const auto properties = JoinProperties(LayoutGroup::Properties(),
        {{"cellSize", &Grid::CellSize, &Grid::SetCellSize}, {"spacing", &Grid::Spacing, &Grid::SetSpacing}});
    return properties;
}

}
