#pragma once

#include "framework/context/Injector.h"

namespace ZandorraSDK {

class IContext;

// Installs things that belong together.
class IExtension {
public:
    virtual ~IExtension() = default;
    virtual void Extend(IContext& context) = 0;
};

// An installed object and what it is known as.
struct Link {
    std::string Name;
    const TypeId* Api;
    Service Instance;
};

// Where the services of the game are put together:
//
//     context.Install<CityManager>();                       // constructed by the context
//     context.Install<IWindowsManager, WindowsManager>();   // known as the first
//     context.Install(std::make_shared<PlayerPrefsFile>(folder));
//     context.Install<ShopExtension>();                     // all that it installs
//
// Whatever is installed before the context starts can refer to each other, in any order. Later installs take
// effect at once, and are seen by those before them.
class IContext : public Tracked {
public:
    virtual Injector& GetInjector() = 0;

    // Disposes every object once, the last one first, then frees them all. Nothing can be looked up any more.
    // An object that calls it is gone when it returns.
    virtual void Dispose() = 0;

    template <class Api> Api* Get() { return GetInjector().Get<Api>(); }

    template <class Api, std::derived_from<Api> Implementation = Api> void Install(std::string name = {})
    {
        if constexpr (std::derived_from<Implementation, IExtension>)
            return Add(std::make_unique<Implementation>());
        else
            Add(Link{std::move(name), &typeId<Api>, Service(classOf<Implementation, Api>)});
        if constexpr (requires { typename Api::KnownAs; })
            InstallAs<Implementation>(typename Api::KnownAs());
    }

    // Installs an object, known as its own class unless another type is given. A null pointer changes
    // nothing.
    template <class Api = void, class Implementation>
    void Install(std::shared_ptr<Implementation> object, std::string name = {})
    {
        using Known = std::conditional_t<std::is_void_v<Api>, Implementation, Api>;
        if (!object)
            return;
        Add(Link{std::move(name), &typeId<Known>, Service::Of<Known>(object)});
        if constexpr (requires { typename Known::KnownAs; })
            InstallAs(object, typename Known::KnownAs());
    }

    void Install(std::unique_ptr<IExtension> extension) { Add(std::move(extension)); }

    // The same for what belongs to somebody else, such as a component to its scene.
    template <class Api = void, class Implementation>
    void Install(const Ref<Implementation>& object, std::string name = {})
    {
        Install<Api>(std::shared_ptr<Implementation>(std::shared_ptr<void>(), &*object), std::move(name));
    }

protected:
    virtual void Add(std::unique_ptr<IExtension> extension) = 0;
    virtual void Add(Link link) = 0;

private:
    template <class Implementation, class... Apis> void InstallAs(Interfaces<Apis...>)
    {
        (Install<Apis, Implementation>(), ...);
    }
    template <class Implementation, class... Apis>
    void InstallAs(const std::shared_ptr<Implementation>& object, Interfaces<Apis...>)
    {
        (Install<Apis>(object), ...);
    }
};

}
