#pragma once

#include "framework/context/IContext.h"

namespace ZandorraSDK {

// Gives a mediator the view that it works for, and takes it away again.
class IMediatorProvider : public Tracked, public Injectable {
public:
    virtual void Provide(Tracked& mediator) = 0;
    virtual void UnProvide() = 0;
};

// Mediators, each made and given its view when it is first asked for:
//
//     mediators.Map<ShopMediator>(std::make_shared<WindowPrefabProvider<ShopView>>("shop"));
//     mediators.Get<ShopMediator>()->Show();
class MediatorContext : public Tracked {
public:
    explicit MediatorContext(IContext& context) : _context(&context) {}

    // Ends what the mediator was mapped to before.
    template <class Mediator> void Map(std::shared_ptr<IMediatorProvider> provider)
    {
        Map(classOf<Mediator, Mediator>, std::move(provider));
    }

    // Takes the view away. The mediator stays and gets the new provider's view when it is asked for again.
    void Target(const std::type_info& mediator, std::shared_ptr<IMediatorProvider> provider);

    // Takes the view away and lets the mediator go. One that calls it for itself is gone when it returns.
    void Unmap(const std::type_info& mediator);

    // None for a class that is not mapped, or no longer because the mediator ended itself at once.
    template <class Mediator> Mediator* Get() { return static_cast<Mediator*>(Get(typeid(Mediator))); }
    Tracked* Get(const std::type_info& mediator);

private:
    struct Binding {
        const ServiceClass* toMake;
        std::shared_ptr<IMediatorProvider> provider;
        std::shared_ptr<Tracked> mediator;
        bool isProvided = false;
    };

    using Bindings = std::unordered_map<std::type_index, Binding>;

    void Map(const ServiceClass& mediator, std::shared_ptr<IMediatorProvider> provider);
    static void End(Bindings::node_type binding);

    Ref<IContext> _context;
    Bindings _bindings;
};

}
