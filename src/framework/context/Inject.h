#pragma once

#include "base/FieldList.h"
#include "base/Ref.h"
#include "base/TypeName.h"

// Fields that the injector fills by their type:
//
//     class CityManager : public Manager {
//         ...
//         Inject<ITimer> _timer{this};
//         Inject<StorageManager> _storage{this};
//     };
//
// Those of base classes come first, then in order of declaration. The types need only be declared where the
// fields are.
namespace ZandorraSDK {

// Stands for a type, also where that is only declared: each has one of these, told by its address.
struct TypeId {
    std::string_view name;

    consteval explicit TypeId(std::string_view name) : name(name) {}
    TypeId(const TypeId&) = delete;
};
template <class T> inline constexpr TypeId typeId{ShortName<T>()};
template <class T> inline constexpr const TypeId& typeId<const T> = typeId<T>;

// Lists the interfaces by which a class is known besides its own name, wherever it is installed:
//
//     class FeatureManager : public Manager, public IFeatures {
//     public:
//         using KnownAs = Interfaces<IFeatures>;
template <class... Apis> struct Interfaces {};

class InjectedField;
class Injector;

// Base of whatever has such fields. A component takes it as a second one.
class Injectable {
public:
    virtual ~Injectable() = default;

protected:
    Injectable() = default;
    Injectable(const Injectable&) = default;
    Injectable& operator=(const Injectable&) { return *this; }

private:
    friend class InjectedField;
    friend class Injector;

    FieldList<InjectedField> _fields;
};

// Thrown by access through a field whose service was never installed or is gone.
class MissingService : public std::runtime_error {
public:
    MissingService(const TypeId& service, const std::type_info& owner);
};

class InjectedField {
protected:
    InjectedField(Injectable* owner, const TypeId& type);
    InjectedField(const InjectedField&) = default;
    InjectedField& operator=(const InjectedField&) = delete;

    void* Service() const
    {
        if (_service && !_life.IsOver()) [[likely]]
            return _service;
        return FindService();
    }
    void* NeededService() const
    {
        if (void* service = Service()) [[likely]]
            return service;
        throw MissingService(_type, _owner);
    }

private:
    friend class Injector;

    void* FindService() const; // looks again, because it may have been installed since

    mutable void* _service = nullptr;
    mutable Life _life;
    mutable std::shared_ptr<Tracked> _own; // the service, if it was made for this field alone
    Ref<Injector> _injector;
    const TypeId& _type;
    const std::type_info& _owner; // the class that declares it
};

// Looks at a service, which the context keeps. One that is installed later is seen from then on.
template <class T> class Inject : private InjectedField {
public:
    explicit Inject(Injectable* owner) : InjectedField(owner, typeId<T>) {}

    T* operator->() const { return static_cast<T*>(NeededService()); }
    T& operator*() const { return *static_cast<T*>(NeededService()); }

    // None when it is missing.
    T* Get() const { return static_cast<T*>(Service()); }
    explicit operator bool() const { return Service() != nullptr; }
};

}
