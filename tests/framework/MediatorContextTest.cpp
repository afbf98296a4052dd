/*
 * Checks the life of a mediator in MediatorContext: it is made on the first Get, handed to its
 * provider, and destroyed when it is unmapped. Mediator and providers append to calls, so one
 * string shows the order of these steps.
 */
#include "framework/context/MediatorContext.h"

#include "framework/GameContext.h"

using namespace ZandorraSDK;

namespace {

std::string calls;

struct ShopMediator : Tracked {
    ShopMediator() { calls += "made "; }
    ~ShopMediator() override { calls += "gone "; }
};

// Its view has nothing to show.
struct ShyProvider : IMediatorProvider {
    // typeid on the reference gives the real type, ShopMediator, so the mediator is unmapped while
    // the Get that made it is still running.
    void Provide(Tracked& mediator) override { mediators->Unmap(typeid(mediator)); }
    void UnProvide() override {}

    Inject<MediatorContext> mediators{this};
};

struct Provider : IMediatorProvider {
    explicit Provider(std::string name) : name(std::move(name)) {}
    void Provide(Tracked& mediator) override
    {
        EXPECT_NE(dynamic_cast<ShopMediator*>(&mediator), nullptr);
        // The injected context must already be there when Provide is called.
        EXPECT_TRUE(context);
        calls += "+" + name + " ";
    }
    void UnProvide() override { calls += "-" + name + " "; }

    std::string name;
    Inject<IContext> context{this};
};

}

TEST(MediatorContext, GivesEachMediatorItsViewOnce)
{
    MVCContext context;
    context.Initialize();
    auto& mediators = *context.Get<MediatorContext>();
    EXPECT_EQ(mediators.Get<ShopMediator>(), nullptr);

    calls.clear();
    mediators.Map<ShopMediator>(std::make_shared<Provider>("a"));
    EXPECT_EQ(calls, "");
    ShopMediator* mediator = mediators.Get<ShopMediator>();
    EXPECT_EQ(mediators.Get<ShopMediator>(), mediator);
    // A new provider replaces the old one without remaking the mediator: "a" lets go of it before
    // "b" receives it, and the pointer stays the same.
    mediators.Target(typeid(ShopMediator), std::make_shared<Provider>("b"));
    EXPECT_EQ(mediators.Get<ShopMediator>(), mediator);
    mediators.Unmap(typeid(ShopMediator));
    EXPECT_EQ(calls, "made +a -a +b -b gone ");
}

TEST(MediatorContext, AnswersNoneWhenTheMediatorGoesAtOnce)
{
    MVCContext context;
    context.Initialize();
    auto& mediators = *context.Get<MediatorContext>();
    mediators.Map<ShopMediator>(std::make_shared<ShyProvider>());
    // Provide has already unmapped the mediator, so Get must answer null rather than a pointer to
    // a destroyed object.
    EXPECT_EQ(mediators.Get<ShopMediator>(), nullptr);
}
