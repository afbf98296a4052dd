#pragma once

#include "framework/context/Construct.h"

#include <unordered_map>

namespace ZandorraSDK {

// How the objects of a class are made, and what they look like as the type that they serve as.
struct ServiceClass {
    const TypeId& type;
    std::shared_ptr<Tracked> (*make)(Injector& injector);
    void* (*view)(Tracked* object);
};

template <class Implementation, class Api>
inline const ServiceClass classOf{
    .type = typeId<Implementation>,
    .make = [](Injector& injector) -> std::shared_ptr<Tracked> {
        return Construct<Implementation>(injector);
    },
    .view = [](Tracked* object) -> void* { return static_cast<Api*>(static_cast<Implementation*>(object)); },
};

// An object, given or made when it is first asked for, as one of the types that it serves as.
class Service {
public:
    template <class Api, std::derived_from<Api> Implementation>
    static Service Of(std::shared_ptr<Implementation> object)
    {
        Api* view = object.get();
        return Service(std::move(object), view);
    }

    Service(std::shared_ptr<Tracked> object, void* view);
    explicit Service(const ServiceClass& toMake, bool isShared = true) : _class(&toMake), _isShared(isShared)
    {}

    const std::shared_ptr<Tracked>& Object() const { return _object; }

private:
    friend class Injector;

    const ServiceClass* _class = nullptr;
    std::shared_ptr<Tracked> _object;
    void* _view = nullptr;
    Life _life;
    bool _isShared = true;
    bool _isBeingMade = false;
};

template <class Api> class Mapping;

// Knows which object serves as which type, fills injected fields and constructs classes with them. What it
// does not know itself it asks its parent for.
//
//     injector.Map<ITimer>().ToSingleton<TimerManager>();
//     injector.Inject(*mediator);
class Injector : public Tracked {
public:
    using Services = std::unordered_map<const TypeId*, std::shared_ptr<Service>>;

    explicit Injector(Ref<Injector> parent = nullptr) : _parent(parent) {}

    // Takes the place of what the type was mapped to.
    template <class Api> Mapping<Api> Map() { return Mapping<Api>(*this); }
    void Map(const TypeId& api, Service service);
    void Unmap(const TypeId& api) { _services.erase(&api); }

    // None where nobody maps the type, when the object is gone, or when every field has its own.
    template <class Api> Api* Get() { return static_cast<Api*>(Get(typeId<Api>)); }
    void* Get(const TypeId& api);
    void* Get(const TypeId& api, Parts& parts); // `parts` keeps an object that is made for this user alone
    const Service* Find(const TypeId& api);

    // A field whose type nobody maps is filled as soon as somebody does.
    void Inject(Injectable& target);
    void InjectAny(Tracked& target); // which may have no such fields

    // A new object, constructed and with its fields filled, for the caller to keep.
    template <class T> std::shared_ptr<T> Create()
    {
        return std::static_pointer_cast<T>(Create(classOf<T, T>));
    }
    std::shared_ptr<Tracked> Create(const ServiceClass& toMake);

    // Forgets all mappings. The objects live as long as the answer is kept.
    [[nodiscard]] Services Clear() { return std::exchange(_services, {}); }

private:
    friend class InjectedField;

    void Make(const TypeId& api, std::shared_ptr<Service> service);
    void MakeObject(Service& service);
    bool Fill(const InjectedField& field); // false: nobody maps its type

    Ref<Injector> _parent;
    Services _services;
};

template <class Api> class Mapping {
public:
    explicit Mapping(Injector& injector) : _injector(injector) {}

    // If the class is mapped here itself, it is the same object.
    template <std::derived_from<Api> Implementation = Api> void ToSingleton()
    {
        _injector.Map(typeId<Api>, Service(classOf<Implementation, Api>));
    }

    // Every injected field gets an object of its own, which lives as long as the field.
    template <std::derived_from<Api> Implementation = Api> void ToFactory()
    {
        _injector.Map(typeId<Api>, Service(classOf<Implementation, Api>, false));
    }

    template <std::derived_from<Api> Implementation> void ToValue(std::shared_ptr<Implementation> object)
    {
        _injector.Map(typeId<Api>, Service::Of<Api>(std::move(object)));
    }

    // Somebody else keeps the object.
    template <std::derived_from<Api> Implementation> void ToValue(Implementation& object)
    {
        ToValue(std::shared_ptr<Implementation>(std::shared_ptr<void>(), &object));
    }

private:
    Injector& _injector;
};

}
