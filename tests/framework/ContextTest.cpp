#include "framework/context/Context.h"

#include "base/TypeName.h"
#include "framework/Manager.h"

using namespace ZandorraSDK;

namespace {

std::string calls;

struct IShop {
    virtual ~IShop() = default;
    virtual int Price() = 0;
};

class Wallet;

class Shop : public Manager, public IShop {
public:
    int Price() override { return 5; }
    Inject<Wallet> _wallet{this};

protected:
    void Initialize() override
    {
        Manager::Initialize();
        calls += "shop ";
    }
    void Dispose() override { calls += "~shop "; }
};

class Purse : public Manager {
public:
    Inject<IShop> _shop{this};
};

class Wallet : public Purse {
public:
    Inject<Shop> _ownShop{this};
    Inject<IContext> _context{this};

protected:
    void Initialize() override
    {
        Manager::Initialize();
        calls += fmt::format("wallet{} ", _shop->Price());
    }
    void Dispose() override
    {
        calls += "~wallet ";
        EXPECT_EQ(_shop->Price(), 5);
        EXPECT_EQ(_context->Get<IShop>(), nullptr);
    }
};

class Prices : public Tracked, public IConfigurable {
public:
    void Config(IContext&) override { calls += "prices "; }
};

struct Inner : IExtension {
    void Extend(IContext& context) override { context.Install<Shop>(); }
};

struct Outer : IExtension {
    void Extend(IContext& context) override
    {
        context.Install<Inner>();
        context.Install<Wallet>();
        context.Install<IShop, Shop>("shop");
        context.Install<Prices>();
    }
};

}

TEST(Context, StartsInOrderOfInstallingAndEndsInReverse)
{
    calls.clear();
    Context context;
    context.Install<Outer>();
    EXPECT_EQ(context.Get<IShop>(), nullptr);

    context.Initialize();
    EXPECT_EQ(calls, "prices wallet5 shop ");
    EXPECT_EQ(context.Get<IShop>(), context.Get<Shop>());
    EXPECT_EQ(context.GetLink<Shop>("shop"), context.Get<Shop>());
    EXPECT_EQ(context.Get<Shop>()->_wallet.Get(), context.Get<Wallet>());

    calls.clear();
    context.Dispose();
    EXPECT_EQ(calls, "~shop ~wallet ");
}
