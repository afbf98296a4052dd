/*
 * Covers the life of services in a Context, from installing through filling of fields, configuring
 * and starting to disposal, and the Injector beneath it that constructs them. Installing only
 * notes a service until Initialize runs; afterwards it takes effect at once. The services write to
 * the shared string calls, which a test empties before the part it compares. Fields may refer to
 * each other in circles, since they are filled after construction, while constructor parameters
 * may not.
 */
#include "framework/context/Context.h"

#include "base/MainLoop.h"
#include "base/Waits.h"
#include "framework/Manager.h"

#include <gmock/gmock.h>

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
        // Uses the shop before the shop has started: fields are filled in all services before the
        // first of them is initialised.
        calls += fmt::format("wallet{} ", _shop->Price());
    }
    void Dispose() override
    {
        calls += "~wallet ";
        // The shop has been disposed by now, and the context no longer hands it out, but the field
        // must still work. Services may therefore be destroyed only after all of them have been
        // disposed.
        EXPECT_EQ(_shop->Price(), 5);
        EXPECT_EQ(_context->Get<IShop>(), nullptr);
    }
};

// Its Config runs before any service starts, although it is installed last.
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
        // The shop is installed by Inner as well. It remains one object, started once, whether it
        // is asked for by class, by interface or by name.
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

TEST(Context, ShowsProcessorsWhatIsInstalled)
{
    // Setup sees an object before anything is configured or started, and Process sees it after its
    // start. Guide is installed after the shop and is still shown it.
    struct Guide : Tracked, IProcessor {
        void Setup(Tracked& object) override { calls += dynamic_cast<Shop*>(&object) ? "(shop " : ""; }
        void Process(Tracked& object) override { calls += dynamic_cast<Shop*>(&object) ? "shop) " : ""; }
    };
    Context context;
    context.Install(std::make_unique<Outer>());
    context.Install<Guide>();
    // An empty pointer is passed over: the log has only the wallet that Outer installs.
    context.Install(std::shared_ptr<Wallet>());
    calls.clear();
    context.Initialize();
    context.Install(std::make_shared<Shop>());
    EXPECT_EQ(calls, "(shop prices wallet5 shop shop) (shop shop shop) ");
}

TEST(Context, ServicesMayKnowEachOtherByTheirInterfaces)
{
    struct IClock {};
    struct IBell {};
    struct Clock : Tracked, Injectable, IClock {
        Inject<IBell> bell{this};
    };
    struct Bell : Tracked, Injectable, IBell {
        Inject<IClock> clock{this};
    };
    Context context;
    context.Install<IClock, Clock>();
    // Installed under both names, Clock is still one object, which the last check relies on. The
    // two services need each other, so neither could be complete if fields were filled during
    // construction.
    context.Install<Clock>();
    context.Install<IBell, Bell>();
    context.Initialize();
    EXPECT_EQ(context.Get<Clock>()->bell.Get(), context.Get<IBell>());
    EXPECT_EQ(static_cast<Bell*>(context.Get<IBell>())->clock.Get(), context.Get<Clock>());
}

TEST(Context, LaterInstallsTakeEffectAtOnce)
{
    Context parent;
    parent.Install<Shop>();
    parent.Initialize();
    Context context(&parent);
    context.Initialize();

    calls.clear();
    auto purse = std::make_shared<Purse>();
    context.Install(purse);
    // A manager starts even if one of its fields found no service.
    EXPECT_TRUE(purse->Initialized());
    EXPECT_FALSE(purse->_shop); // the parent offers the shop as `Shop`, not as `IShop`
    EXPECT_EQ(context.Get<Shop>(), parent.Get<Shop>());

    context.Install<IShop, Shop>(); // a shop of its own beside the parent's
    context.Install<Wallet>();
    context.Dispose();
    // Disposing of the child ends only what it installed itself, in reverse order; the shop of the
    // parent is left alone.
    EXPECT_EQ(calls, "shop wallet5 ~wallet ~shop ");
}

TEST(Context, RoutinesEndWithTheirManager)
{
    struct Clock : Manager {
        void Initialize() override
        {
            Manager::Initialize();
            Start(Tick());
        }
        void Dispose() override { calls += "disposed "; }
        Routine Tick()
        {
            // Lives in the frame of the routine, so its destructor tells when that frame is
            // destroyed. This has to come before Dispose, and the second step must not tick.
            struct Last {
                ~Last() { calls += "ended "; }
            } last;
            for (;;) {
                co_await NextFrame();
                calls += "tick ";
            }
        }
    };
    MainLoop loop({.manual = true});
    Context context;
    context.Install<Clock>();
    context.Initialize();
    calls.clear();
    loop.Step();
    context.Dispose();
    loop.Step();
    EXPECT_EQ(calls, "tick ended disposed ");
}

TEST(Context, AnObjectMayEndTheContextThatWakesItUp)
{
    struct Restarter : Manager {
        void Initialize() override
        {
            Manager::Initialize();
            _context->Dispose();
        }
        Inject<IContext> _context{this};
    };
    Context context;
    context.Install<Restarter>();
    context.Install<Shop>();
    calls.clear();
    context.Initialize();
    // The shop was never started, yet it is disposed. A Dispose must not rely on Initialize having
    // run.
    EXPECT_EQ(calls, "~shop ");
}

TEST(Context, OneThatFailedIsTriedAgainWithThoseAfterIt)
{
    static int failures;
    struct Moody : Manager {
        void Initialize() override
        {
            Manager::Initialize();
            if (failures-- > 0)
                throw std::runtime_error("no luck");
        }
    };
    failures = 2;
    calls.clear();
    Context context;
    context.Install<Moody>();
    context.Install<Shop>();
    context.Install<Prices>();
    EXPECT_THROW(context.Initialize(), std::runtime_error);
    EXPECT_THROW(context.Initialize(), std::runtime_error);
    // Installing anything tries the waiting services again. The counter went from 2 to 0 in the
    // two failed calls, so Moody starts now and the shop after it; Prices has been configured just
    // once.
    context.Install(std::make_shared<Purse>());
    EXPECT_EQ(calls, "prices shop ");

    failures = 1;
    auto late = std::make_shared<Moody>();
    EXPECT_THROW(context.Install(late), std::runtime_error);
    // The service that threw when it was installed is still in the context, and the next install
    // starts it.
    context.Install<Purse>();
    EXPECT_TRUE(late->Initialized() && context.Get<Purse>()->Initialized());
}

TEST(Context, TellsOfAConstructorThatTakesItsOwnPlaceAway)
{
    struct Restarter : Tracked {
        explicit Restarter(IContext& context) { context.Dispose(); }
    };
    struct Hermit : Tracked {
        explicit Hermit(Injector& injector) { injector.Unmap(typeId<Hermit>); }
    };
    // A lambda cannot be given a type by name in a plain call, so type_identity carries it as an
    // argument.
    auto start = []<class T>(std::type_identity<T>) {
        Context context;
        context.Install<Shop>();
        context.Install<T>();
        context.Install<Purse>();
        context.Initialize();
    };
    // While a constructor runs, its service has no object yet to be kept. Taking the mapping or
    // the whole context away at that moment is reported instead of leaving a half-known object.
    EXPECT_THROW(start(std::type_identity<Restarter>()), std::logic_error);
    EXPECT_THROW(start(std::type_identity<Hermit>()), std::logic_error);
}

TEST(Context, AFieldWithoutServiceSaysWhatIsMissing)
{
    Purse purse;
    try {
        purse._shop->Price();
        FAIL();
    } catch (const MissingService& error) {
        EXPECT_STREQ(error.what(), "Purse has no IShop: it was never installed or is gone");
    }

    auto context = std::make_unique<Context>();
    context->Install<IShop, Shop>();
    context->Initialize();
    // Fills an object the context does not own. Its field is emptied with the context, so later
    // use throws instead of following a dangling pointer.
    context->GetInjector().Inject(purse);
    EXPECT_EQ(purse._shop->Price(), 5);
    context.reset();
    EXPECT_THROW(purse._shop->Price(), MissingService);
}

TEST(Context, TellsAnObjectOfTheEndOfItsStart)
{
    struct Booth : Shop {
        void Initialize() override
        {
            // Added before the start, this is called after "shop " has been logged, and
            // Initialized is still false at that moment. The second Initialize does not repeat it.
            INITIALIZE.Add(this, [this] { calls += Initialized() ? "late " : "ready "; });
            Shop::Initialize();
        }
    };
    Context context;
    context.Install<Booth>();
    calls.clear();
    context.Initialize();
    context.Initialize();
    EXPECT_EQ(calls, "shop ready ");
}

TEST(Context, FillsCopiesThatBeginWithoutServices)
{
    struct Stall : Wallet {
        Stall() = default;
        // Copies only the base. The field _last is built anew with its own owner, and Inject must
        // find both it and the fields of the base in the copy.
        Stall(const Stall& other) : Wallet(other) {}
        Inject<IShop> _last{this};
    };
    Context context;
    context.Install<IShop, Shop>();
    context.Initialize();
    Stall stall, copy(stall);
    context.GetInjector().Inject(copy);
    EXPECT_EQ(copy._shop.Get(), context.Get<IShop>());
    EXPECT_EQ(copy._last.Get(), context.Get<IShop>());
    EXPECT_FALSE(copy._ownShop);
}

TEST(Context, ConstructsWithTheMostDependencies)
{
    struct Till : Tracked {
        Till() = default;
        explicit Till(IShop& shop) : shop(&shop) {}
        Till(IShop& shop, const Wallet* wallet) : shop(&shop), wallet(wallet) {}
        IShop* shop = nullptr;
        const Wallet* wallet = nullptr;
    };
    Injector injector;
    injector.Map<Till>().ToSingleton();
    injector.Map<IShop>().ToSingleton<Shop>();
    try {
        // The constructor with two parameters is chosen although Wallet is unknown; there is no
        // retreat to a shorter one. The message counts parameters from 1.
        injector.Get<Till>();
        FAIL();
    } catch (const std::logic_error& error) {
        EXPECT_THAT(
            error.what(), testing::EndsWith("Target dependency: Wallet, method: .ctor, parameter: 2"));
    }

    Wallet wallet;
    injector.Map<Wallet>().ToValue(wallet);
    // The failed attempt leaves nothing behind: once the wallet is mapped, the same singleton can
    // be made.
    EXPECT_EQ(injector.Get<Till>()->wallet, &wallet);
    EXPECT_EQ(injector.Get<Till>()->shop, injector.Get<IShop>());
}

TEST(Context, TellsWhoNeedsItselfToBeConstructed)
{
    struct Egg;
    struct Hen : Tracked {
        explicit Hen(Egg&) {}
    };
    struct Egg : Tracked {
        explicit Egg(Hen&) {}
    };
    Injector injector;
    injector.Map<Hen>().ToSingleton();
    injector.Map<Egg>().ToSingleton();
    // Each needs the other as a finished object, so the circle has to be noticed; otherwise
    // construction would never end.
    EXPECT_THROW(injector.Get<Egg>(), std::logic_error);
}

TEST(Context, AFactoryMakesAnObjectForEachField)
{
    struct Street : Tracked, Injectable {
        Inject<IShop> _left{this};
        Inject<IShop> _right{this};
    };
    Injector injector;
    injector.Map<IShop>().ToFactory<Shop>();
    // The child has no mapping for IShop and takes the factory from its parent.
    Injector child(&injector);
    Wallet wallet;
    child.Map<Wallet>().ToValue(wallet);

    auto street = child.Create<Street>();
    EXPECT_NE(street->_left.Get(), street->_right.Get());
    // A Ref becomes empty when its object is destroyed, which shows below that the shop lasts just
    // as long as the street it was made for.
    Ref<Shop> shop = dynamic_cast<Shop*>(street->_left.Get());
    EXPECT_EQ(shop->_wallet.Get(), &wallet); // found in the child, where the street was created
    street.reset();
    EXPECT_FALSE(shop);

    injector.Map<Shop>().ToFactory();
    injector.Map<IShop>().ToSingleton<Shop>(); // now both fields get the same object
    EXPECT_EQ(injector.Create<Street>()->_left.Get(), injector.Get<IShop>());
}

TEST(Context, AConstructorTooGetsAnObjectOfItsOwnFromAFactory)
{
    struct Street : Tracked {
        explicit Street(IShop& shop) : shop(&shop) {}
        // Only a bare pointer, so the street cannot destroy the shop itself. The injector has to
        // tie the shop to the object whose constructor received it.
        IShop* shop;
    };
    Injector injector;
    injector.Map<IShop>().ToFactory<Shop>();
    auto street = injector.Create<Street>(), other = injector.Create<Street>();
    EXPECT_NE(street->shop, other->shop);
    Ref<Shop> shop = dynamic_cast<Shop*>(street->shop);
    EXPECT_EQ(shop->Price(), 5);
    street.reset();
    EXPECT_FALSE(shop);
}
