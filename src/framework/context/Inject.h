#pragma once

#include "base/Ref.h"

#include <cxxabi.h>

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

    // Where the chain of fields begins and ends, in bytes from here: right for every copy as it stands.
    int32_t _firstField = 0;
    int32_t _lastField = 0;
};

// Thrown by access through a field whose service was never installed or is gone.
class MissingService : public std::runtime_error {
public:
    MissingService(const std::type_info& service, const std::type_info& owner);
};

class InjectedField {
protected:
    InjectedField(Injectable* owner, const std::type_info& type);
    InjectedField(const InjectedField&) = default;
    InjectedField& operator=(const InjectedField&) = delete;

    void* Service() const { return _life.IsOver() ? nullptr : _service; }
    void* NeededService() const
    {
        if (void* service = Service()) [[likely]]
            return service;
        ThrowMissing();
    }

private:
    friend class Injector;

    [[noreturn]] void ThrowMissing() const;

    void* _service = nullptr;
    Life _life;
    std::shared_ptr<Tracked> _own; // the service, if it was made for this field alone
    const std::type_info* _type;
    int32_t _place; // in bytes from the owner
    int32_t _next = 0;
};

// The same as typeid(T), but also where T is only declared.
template <class T> const std::type_info& DeclaredType()
{
    return *static_cast<const abi::__pbase_type_info&>(typeid(T*)).__pointee;
}

// Looks at a service, which the context keeps.
template <class T> class Inject : private InjectedField {
public:
    explicit Inject(Injectable* owner) : InjectedField(owner, DeclaredType<T>()) {}

    T* operator->() const { return static_cast<T*>(NeededService()); }
    T& operator*() const { return *static_cast<T*>(NeededService()); }

    // None when it is missing.
    T* Get() const { return static_cast<T*>(Service()); }
    explicit operator bool() const { return Service() != nullptr; }
};

}
