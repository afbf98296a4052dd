/*
 * Checks that a scene component can be a service of a context and have its fields filled, that its
 * clone is filled too, and that both links end in time.
 */
#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"
#include "framework/Manager.h"
#include "framework/context/Context.h"

using namespace ZandorraSDK;

namespace {

class Bell : public Manager {};

class BellView : public Component, public Injectable {
public:
    Inject<Bell> _bell{this};
};

}

TEST(ComponentInjection, ServesUntilItsObjectIsDestroyed)
{
    Runtime runtime({.manual = true});
    Context context;
    context.Install<Bell>();
    context.Initialize();

    Ref<BellView> component = SceneObject::Create("bell")->Add<BellView>();
    context.Install(component);
    auto* view = context.Get<BellView>();
    ASSERT_EQ(view, component.Get());
    EXPECT_EQ(view->_bell.Get(), context.Get<Bell>());

    auto copy = Clone(view->Object())->Get<BellView>();
    EXPECT_EQ(copy->_bell.Get(), context.Get<Bell>());

    Destroy(view->Object());
    // Destroy takes effect with the next step, after which the context no longer offers the
    // component.
    runtime.Step();
    EXPECT_EQ(context.Get<BellView>(), nullptr);
    context.Dispose();
    EXPECT_FALSE(copy->_bell);
}
