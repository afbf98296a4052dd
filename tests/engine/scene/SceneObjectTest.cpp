/*
 * The hooks of a component append the object's name and the hook to one shared string, and the
 * tests compare that string with the order they expect. The fixture empties the string before each
 * test and clears the scene loop afterwards, so that no object reaches the next test. A frame is
 * played by hand as updates, late updates and then the removal of destroyed objects. Other tests
 * fill the slots of a view, clone it and check where the links of the copy point, and the last one
 * follows positions through a parent and child.
 */
#include "engine/scene/Fields.h"
#include "engine/scene/Property.h"
#include "engine/scene/SceneLoop.h"
#include "engine/scene/Transform.h"

using namespace Engine;

namespace {

// Take empties this, so an expectation covers just the hooks that ran since the previous Take.
std::string calls;

class Recorder : public Component {
public:
    void OnCreate() override { Record("create"); }
    void OnEnable() override { Record("enable"); }
    void OnStart() override { Record("start"); }
    void OnUpdate() override { Record("update"); }
    void OnLateUpdate() override { Record("late"); }
    void OnDisable() override { Record("disable"); }
    void OnReleaseResources() override { Record("release"); }
    void OnDestroy() override { Record("destroy"); }

private:
    // Each entry ends in a space, which is why the expected strings do too.
    void Record(std::string_view hook) { calls += fmt::format("{}.{} ", Object()->Name(), hook); }
};

class Cell : public Component {};

class View : public Component {
public:
    using Needs = Cell;
    // Fields reports this one as "body", without the underscore.
    SLOT(SceneObject, _body);
    // The number is how many entries are wanted: with one of two filled, MissingCount gives 1.
    SLOTS(Recorder, stars, 2);
    // An empty one still counts as missing in Fields.
    OPTIONAL(Transform, elsewhere);
    int32_t count = 0;
};

class BiggerView : public View {
public:
    TEMPLATE(Recorder, row);
};

class SceneObjectTest : public testing::Test {
protected:
    // Clearing the scene after the previous test may run hooks that write here once more, so the
    // string is emptied at the start and not at the end.
    SceneObjectTest() { calls.clear(); }
    ~SceneObjectTest() override { SceneLoop::Get().Clear(); }

    static std::string Take() { return std::exchange(calls, {}); }
    // The order matters: an object marked by Destroy still gets its updates in the same frame,
    // because removal comes last.
    static void RunFrame()
    {
        SceneLoop::Get().RunUpdates();
        SceneLoop::Get().RunLateUpdates();
        SceneLoop::Get().RemoveDestroyed();
    }
};

// Rotations leave rounding errors, so exact equality would fail. As a predicate of two arguments
// it lets EXPECT_PRED2 print both vectors.
bool IsNear(const Vec3& a, const Vec3& b)
{
    return glm::distance(a, b) < 1e-4f;
}

}

TEST_F(SceneObjectTest, RunsHooksInOrder)
{
    auto parent = SceneObject::Create("a");
    parent->Add<Recorder>();
    EXPECT_EQ(Take(), "a.create a.enable ");

    auto child = SceneObject::Create("b", parent);
    child->SetActive(false);
    // An inactive object is created all the same; only enable and start wait until it is active.
    child->Add<Recorder>();
    EXPECT_EQ(Take(), "b.create ");
    RunFrame();
    EXPECT_EQ(Take(), "a.start a.update a.late ");

    child->SetActive(true);
    RunFrame();
    // All pending starts run before the first update, so b starts ahead of a's update although a
    // comes first in the tree.
    EXPECT_EQ(Take(), "b.enable b.start a.update b.update a.late b.late ");

    // The child keeps its own active flag but counts as inactive through its parent, so its
    // component is disabled as well.
    parent->SetActive(false);
    EXPECT_FALSE(child->IsActiveInScene());
    RunFrame();
    EXPECT_EQ(Take(), "a.disable b.disable ");

    parent->SetActive(true);
    Destroy(parent);
    // Destroy only marks the object. References to it stay valid until the removal at the end of
    // the frame.
    EXPECT_TRUE(parent);
    Take();
    RunFrame();
    // No start appears, since each component has had its own already. On removal the whole tree is
    // disabled first; then each object is released and destroyed, the parent before the child.
    EXPECT_EQ(Take(), "a.update b.update a.late b.late "
                      "a.disable b.disable a.release a.destroy b.release b.destroy ");
    EXPECT_FALSE(parent);
    EXPECT_FALSE(child);
}

TEST_F(SceneObjectTest, WakesATemplateParentsFirstAndAllAtOnce)
{
    auto window = SceneObject::Create("window");
    // Unlike an inactive object, a sleeping one holds back even OnCreate, for itself and for what
    // lies below it.
    window->Sleep();
    auto row = SceneObject::Create("row", window);
    row->Add<Recorder>();
    // The row sleeps on its own account too, so waking the window leaves it alone and it can serve
    // as a template.
    row->Sleep();
    SceneObject::Create("body", window)->Add<Recorder>();
    window->Add<Recorder>();
    RunFrame();
    EXPECT_EQ(Take(), "");

    window->WakeUp();
    // The window got its recorder last and still comes first: the order follows the tree, not the
    // order of adding. Every create runs before the first enable, so OnEnable may rely on the
    // others having been created.
    EXPECT_EQ(Take(), "window.create body.create window.enable body.enable ");

    // The copy is awake although its original sleeps, and it runs its hooks within the call.
    auto copy = Clone(row->Get<Recorder>(), window);
    EXPECT_EQ(Take(), "row.create row.enable ");
    EXPECT_TRUE(copy->IsActiveAndEnabled());
    EXPECT_FALSE(row->IsActiveInScene());
}

TEST_F(SceneObjectTest, HooksMayChangeTheTree)
{
    // The first error is the exception from OnEnable, logged with the object and component it came
    // from. The second comes from creating a child on an object that is being destroyed.
    ExpectError("a (Troublemaker): logged");
    ExpectError("a is being destroyed");
    struct Troublemaker : Component {
        void OnEnable() override
        {
            // This switches b off before its turn to be enabled, so b gets neither enable nor,
            // later, disable.
            Object()->ChildAt(0)->SetActive(false);
            throw std::runtime_error("logged");
        }
        void OnUpdate() override
        {
            // The local reference shows that DestroyNow takes effect at once: it is empty on the
            // next line, still within the object's own update.
            Ref<SceneObject> object = Object();
            DestroyNow(object);
            EXPECT_FALSE(object);
            updates++; // the memory outlives the call
        }
        // Destroying disables first, so c can leave here before the children are destroyed. It
        // becomes a root and lives on.
        void OnDisable() override { Object()->ChildAt(1)->SetParent(nullptr); }
        void OnDestroy() override { SceneObject::Create("too late", Object()); }
        int updates = 0;
    };
    auto object = SceneObject::Create("a");
    object->SetActive(false);
    object->Add<Troublemaker>();
    SceneObject::Create("b", object)->Add<Recorder>();
    auto rescued = SceneObject::Create("c", object);
    rescued->Add<Recorder>();
    // Drops the create entries of b and c, which ran although their parent is inactive.
    Take();

    object->SetActive(true);
    // The exception thrown by the parent's hook doesn't keep c from being enabled.
    EXPECT_EQ(Take(), "c.enable ");
    RunFrame();
    // The parent goes in the middle of the updates and takes b along, yet c still gets its update
    // in this very frame.
    EXPECT_EQ(Take(), "c.start b.release b.destroy c.update c.late ");
    EXPECT_FALSE(object);
    EXPECT_TRUE(rescued->IsActiveInScene());
}

TEST_F(SceneObjectTest, WhatLeavesASleepingOrDyingParentLives)
{
    struct Shell : Component {
        // The clone is given no parent, so it becomes a root and outlives the shell whose
        // destruction makes it.
        void OnDestroy() override { Clone(Object()->ChildAt(0)); }
    };
    struct Blinker : Component {
        void OnCreate() override
        {
            // Switching off and on in the middle of waking must neither enable the leaf before it
            // is created nor enable it twice.
            Object()->SetActive(false);
            Object()->SetActive(true);
        }
    };
    auto shell = SceneObject::Create("shell");
    shell->Sleep();
    auto kernel = SceneObject::Create("kernel", shell);
    auto leaf = SceneObject::Create("leaf", kernel);
    kernel->Add<Blinker>();
    leaf->Add<Recorder>();
    // Leaving the sleeping shell wakes the kernel and all below it.
    kernel->SetParent(nullptr);
    EXPECT_EQ(Take(), "leaf.create leaf.enable ");

    shell->WakeUp();
    shell->Add<Shell>();
    kernel->SetParent(shell);
    DestroyNow(shell);
    // The first disable belongs to the original leaf, the create and enable to its copy, and the
    // release and destroy to the original again. The copy is made between these steps and gets no
    // disable.
    EXPECT_EQ(Take(), "leaf.disable leaf.create leaf.enable leaf.release leaf.destroy ");
}

TEST_F(SceneObjectTest, AViewMayMovePartsAwayWhileItWakes)
{
    struct Window : Component {
        // The child leaves the tree while that tree is being woken; it must still get its create
        // and enable, once each.
        void OnCreate() override { Object()->ChildAt(0)->SetParent(nullptr); }
        void OnDisable() override
        {
            Object()->Sleep();
            DestroyNow(Object()); // it is being destroyed already
        }
    };
    auto window = SceneObject::Create("window");
    window->Sleep();
    SceneObject::Create("hint", window)->Add<Recorder>();
    window->Add<Window>();
    window->WakeUp();
    EXPECT_EQ(Take(), "hint.create hint.enable ");

    DestroyNow(window);
    EXPECT_FALSE(window);
}

TEST_F(SceneObjectTest, NothingIsCreatedOnADyingObject)
{
    struct Waker : Component {
        void OnDestroy() override
        {
            // The new recorder would wait for the sleeping window, and waking the window would
            // then create it. As its object is dying, none of its hooks may run.
            Object()->Add<Recorder>();
            Object()->Parent()->WakeUp();
        }
    };
    auto window = SceneObject::Create("window");
    auto part = SceneObject::Create("part", window);
    part->Add<Waker>();
    window->Sleep();
    DestroyNow(part);
    EXPECT_EQ(Take(), "");
}

TEST_F(SceneObjectTest, EachMayStillLookAtTheOthersWhenItIsDestroyed)
{
    struct Member : Component {
        SLOT(Cell, group);
        void OnDestroy() override
        {
            // The parent is destroyed before its child, so the cell has had its turn already. The
            // link to it must hold until all OnDestroy hooks are through.
            calls += group ? "there " : "missing ";
            // This adds a root while the scene is being cleared, and Clear has to remove that one
            // as well.
            SceneObject::Create("left over");
        }
        struct Holder {
            Ref<SceneObject> held;
            // Runs when the memory of the member is freed, which is later than its OnDestroy.
            ~Holder() { DestroyNow(held); }
        } holder;
    };
    auto parent = SceneObject::Create("a");
    auto cell = parent->Add<Cell>();
    auto member = SceneObject::Create("b", parent)->Add<Member>();
    member->group = cell;
    member->holder.held = SceneObject::Create("held");
    member->holder.held->Add<Recorder>();
    // A transform can't be destroyed on its own, apart from its object.
    EXPECT_THROW(Destroy(member->GetTransform()), std::logic_error);
    Take();

    SceneLoop::Get().Clear();
    // Nothing may be recorded after "there ", so the holder's DestroyNow must not run hooks of the
    // held object at that point.
    EXPECT_TRUE(Take().ends_with("there "));
    EXPECT_FALSE(cell);
    EXPECT_TRUE(SceneRoots().empty());
}

TEST_F(SceneObjectTest, CopiesPointIntoTheCopy)
{
    auto elsewhere = SceneObject::Create("elsewhere");
    auto object = SceneObject::Create("view");
    // The turn is here to be lost: a clone placed at a given position starts without rotation, as
    // the identity quaternion below shows.
    object->GetTransform()->SetLocalEulerAngles({0, 90, 0});
    auto view = object->Add<BiggerView>();
    EXPECT_TRUE(object->Get<Cell>());

    view->_body = SceneObject::Create("body", object);
    view->stars.Add(view->_body->Add<Recorder>());
    view->elsewhere = elsewhere->GetTransform();
    view->count = 7;

    std::string names;
    for (ViewField& field : view->Fields())
        names += fmt::format("{} {}, ", field.Name(), field.MissingCount());
    // Fields of the base class come before those of the derived one. Of the two stars one is
    // filled, which leaves 1.
    EXPECT_EQ(names, "body 0, stars 1, elsewhere 0, row 1, ");

    auto copy = Clone(view, elsewhere, {1, 2, 3}, false);
    EXPECT_EQ(copy->Object()->Parent(), elsewhere);
    EXPECT_FALSE(copy->Object()->IsActive());
    EXPECT_EQ(copy->GetTransform()->LocalPosition(), Vec3(1, 2, 3));
    EXPECT_EQ(copy->GetTransform()->LocalRotation(), Quat(1, 0, 0, 0));
    // Links to something within the cloned tree are moved to its counterpart in the copy, whether
    // object or component. The link to elsewhere leads out of the tree and stays as it is.
    EXPECT_EQ(copy->_body, copy->Object()->ChildAt(0));
    EXPECT_EQ(copy->stars[0]->Object(), copy->_body);
    EXPECT_EQ(copy->elsewhere, elsewhere->GetTransform());
    EXPECT_EQ(copy->count, 7);
    // Using an empty field throws instead of reaching through null, and so does cloning an empty
    // reference.
    EXPECT_THROW(copy->row->OnStart(), MissingObject);
    EXPECT_THROW(Clone(Ref<View>()), MissingObject);
}

TEST_F(SceneObjectTest, ACopyConstructorMayLeaveFieldsOut)
{
    struct Row : View {
        Row() = default;
        // Leaves out first and last, so these are empty in the copy although last was filled in
        // the original. As kept lies between them, this also checks that links are matched to the
        // right field when neighbours are missing.
        Row(const Row& other) : View(other), kept(other.kept) {}
        SLOT(Transform, first);
        SLOT(Transform, kept);
        SLOT(Transform, last);
    };
    auto object = SceneObject::Create("row");
    auto row = object->Add<Row>();
    row->_body = object;
    row->kept = row->last = object->GetTransform();

    auto copy = Clone(row);
    std::string names;
    for (ViewField& field : copy->Fields())
        names += fmt::format("{} {}, ", field.Name(), field.MissingCount());
    EXPECT_EQ(names, "body 0, stars 2, elsewhere 1, first 1, kept 0, last 1, ");
    // The object itself counts as part of the cloned tree, so a link to it becomes a link to the
    // copy.
    EXPECT_EQ(copy->_body, copy->Object());
    EXPECT_EQ(copy->kept, copy->GetTransform());
}

TEST_F(SceneObjectTest, TransformsFollowTheirParents)
{
    auto parent = SceneObject::Create("parent");
    auto child = SceneObject::Create("child", parent);
    parent->GetTransform()->SetPosition({10, 0, 0});
    parent->GetTransform()->SetEulerAngles(Axis::Y, 90);
    parent->GetTransform()->SetLocalScale({2, 2, 2});
    child->GetTransform()->SetLocalPosition({1, 0, 0});

    // The local (1, 0, 0) is scaled to (2, 0, 0), turned by 90 degrees about Y to (0, 0, -2) and
    // then moved by (10, 0, 0).
    EXPECT_PRED2(IsNear, child->GetTransform()->Position(), Vec3(10, 0, -2));
    // Translate moves along the object's own axes: after the turn its Z points along the X of the
    // world, so the parent goes from 10 to 11 there.
    parent->GetTransform()->Translate({0, 0, 1});
    EXPECT_PRED2(IsNear, child->GetTransform()->Position(), Vec3(11, 0, -2));
    EXPECT_PRED2(IsNear, parent->GetTransform()->ToLocal({11, 0, -2}), Vec3(1, 0, 0));

    // With true the child keeps its place in the world, so what it had from its parent goes into
    // its own local values.
    child->SetParent(nullptr, true);
    EXPECT_PRED2(IsNear, child->GetTransform()->LocalPosition(), Vec3(11, 0, -2));
    EXPECT_PRED2(IsNear, child->GetTransform()->LocalScale(), Vec3(2, 2, 2));
    EXPECT_PRED2(IsNear, child->GetTransform()->LocalEulerAngles(), Vec3(0, 90, 0));

    // This relies on the position being second in the list. The child has no parent any more, so
    // local and world position are the same.
    const Property& position = child->GetTransform()->Properties()[1];
    position.set(*child->GetTransform(), Vec3(4, 5, 6));
    EXPECT_EQ(std::get<Vec3>(position.get(*child->GetTransform())), Vec3(4, 5, 6));
}
