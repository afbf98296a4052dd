#include "framework/context/Injector.h"

#include "base/TypeName.h"

namespace ZandorraSDK {

void* GetDependency(
    Injector& injector, const std::type_info& target, const std::type_info& dependency, int position)
{
    if (void* service = injector.Get(dependency))
        return service;
    throw std::logic_error(
        fmt::format("Injector is missing a mapping to handle constructor injection into "
                    "target type '{}'. \nTarget dependency: {}, method: .ctor, parameter: {}",
            TypeName(target), TypeName(dependency), position));
}

Service::Service(std::shared_ptr<Tracked> object, void* view)
    : _object(std::move(object)),
      _view(view),
      _life(_object->GetLife())
{}

void* Service::Get(Injector& injector)
{
    if (_object)
        return _life.IsOver() ? nullptr : _view;

    Service* original = injector.Find(_class->type);
    if (original == this)
        original = nullptr;
    if (original && !original->Get(injector))
        return nullptr;

    _object = original ? original->_object : _class->make(injector);
    _view = _class->view(_object.get());
    _life = _object->GetLife();

    // Only now, so that objects may refer to each other.
    if (!original)
        injector.InjectAny(*_object);
    return _view;
}

void Injector::Map(const std::type_info& api, Service service)
{
    _services.insert_or_assign(api, std::move(service));
}

Service* Injector::Find(const std::type_info& api)
{
    auto found = _services.find(api);
    if (found != _services.end())
        return &found->second;
    return _parent ? _parent->Find(api) : nullptr;
}

void* Injector::Get(const std::type_info& api)
{
    Service* service = Find(api);
    return service ? service->Get(*this) : nullptr;
}

void Injector::Inject(Injectable& target)
{
    char* start = reinterpret_cast<char*>(&target);
    for (int32_t place = target._firstField; place;) {
        auto& field = *reinterpret_cast<InjectedField*>(start + place);
        if (Service* service = Find(*field._type)) {
            field._service = service->Get(*this);
            field._life = service->_life;
        }
        place = field._next;
    }
}

void Injector::InjectAny(Tracked& target)
{
    if (auto* injectable = dynamic_cast<Injectable*>(&target))
        Inject(*injectable);
}

}
