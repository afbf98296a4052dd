/*
 * Looks up what serves as a type, makes it on first demand and puts it into fields and constructor
 * parameters. Both Get overloads and Fill go through Find, which has shared objects made by Make
 * and leaves unshared ones to its caller. Making runs constructors that can call back in here, so
 * the order of steps in Make matters.
 */
#include "framework/context/Injector.h"

namespace ZandorraSDK {

void* GetDependency(
    Injector& injector, const std::type_info& target, const TypeId& dependency, int position, Parts& parts)
{
    if (void* service = injector.Get(dependency, parts))
        return service;
    throw std::logic_error(
        fmt::format("Injector is missing a mapping to handle constructor injection into "
                    "target type '{}'. \nTarget dependency: {}, method: .ctor, parameter: {}",
            TypeName(target), dependency.name, position));
}

// The object must not be null. `_life` reads the member, as the parameter is already moved from,
// so `_object` has to stay declared before `_life`.
Service::Service(std::shared_ptr<Tracked> object, void* view)
    : _object(std::move(object)),
      _view(view),
      _life(_object->GetLife())
{}

void Injector::Map(const TypeId& api, Service service)
{
    _services.insert_or_assign(&api, std::make_shared<Service>(std::move(service)));
}

const Service* Injector::Find(const TypeId& api)
{
    auto found = _services.find(&api);
    if (found == _services.end())
        return _parent ? _parent->Find(api) : nullptr;

    const Service& service = *found->second;
    if (!service._isShared)
        return &service;
    if (!service._object)
        Make(api, found->second);
    // An object that is over gives none; the parent isn't asked, because the type is mapped here.
    return service._object && !service._life.IsOver() ? &service : nullptr;
}

// The constructors that this calls may change the mappings, or end the whole context.
void Injector::Make(const TypeId& api, std::shared_ptr<Service> service)
{
    const ServiceClass& toMake = *service->_class;
    auto original = _services.find(&toMake.type);
    // With ITimer and TimerManager both mapped to a TimerManager singleton, asking for ITimer
    // finds the other mapping and shares its object.
    bool isNew = original == _services.end() || original->second == service || !original->second->_isShared;
    if (isNew)
        MakeObject(*service);
    else if (const Service* made = Find(toMake.type))
        service->_object = made->_object;
    else
        return;
    // View and life must be set before the fields are filled: Fill hands both to an object that
    // refers back to this one.
    service->_view = toMake.view(service->_object.get());
    service->_life = service->_object->GetLife();

    // The fields are filled only now, so that objects may refer to each other.
    if (isNew)
        InjectAny(*service->_object);

    // Looked up anew, since the injection may have changed the map. Find goes on using the service
    // after this returns, when only the map keeps it.
    auto mapped = _services.find(&api);
    if (mapped == _services.end() || mapped->second != service)
        throw std::logic_error(
            fmt::format("{} lost its place in the context while it was made", toMake.type.name));
}

void Injector::MakeObject(Service& service)
{
    const ServiceClass& toMake = *service._class;
    // If A's constructor needs B and B's needs A, the second request for A still finds no object
    // and ends here.
    if (std::exchange(service._isBeingMade, true))
        throw std::logic_error(
            fmt::format("{} needs itself to be constructed; inject a field instead", toMake.type.name));
    // Lowers the flag even when the constructor throws, so that the next request can try again.
    struct Making {
        ~Making() { service._isBeingMade = false; }
        Service& service;
    } making{service};
    service._object = toMake.make(*this);
}

void* Injector::Get(const TypeId& api)
{
    // An unshared service has no view, so the answer for it is null.
    const Service* service = Find(api);
    return service ? service->_view : nullptr;
}

void* Injector::Get(const TypeId& api, Parts& parts)
{
    const Service* service = Find(api);
    if (!service || service->_isShared)
        return service ? service->_view : nullptr;
    const ServiceClass& toMake = *service->_class; // outlives the service
    return toMake.view(parts.emplace_back(Create(toMake)).get());
}

void Injector::Inject(Injectable& target)
{
    for (InjectedField& field : target._fields) {
        field._injector = this;
        Fill(field);
    }
}

bool Injector::Fill(const InjectedField& field)
{
    const Service* service = Find(field._type);
    if (!service)
        return false;
    if (service->_isShared) {
        field._service = service->_view;
        field._life = service->_life;
        field._own.reset();
    } else {
        const ServiceClass& toMake = *service->_class; // outlives the service
        field._own = Create(toMake);
        field._service = toMake.view(field._own.get());
        field._life = field._own->GetLife();
    }
    return true;
}

std::shared_ptr<Tracked> Injector::Create(const ServiceClass& toMake)
{
    // The constructor runs before the fields are filled and can't use them.
    auto object = toMake.make(*this);
    InjectAny(*object);
    return object;
}

void Injector::InjectAny(Tracked& target)
{
    if (auto* injectable = dynamic_cast<Injectable*>(&target))
        Inject(*injectable);
}

}
