#pragma once

#include "base/Namespaces.h"

#include <mutex>

namespace Base {

// A value that is built when it is first wanted. Callable from any thread: the first caller builds, others
// wait. A build that fails is not tried again and fails for all.
template <class T> class Lazy {
public:
    explicit Lazy(std::function<T()> build) : _build(std::move(build)) {}

    T& Get()
    {
        std::call_once(_once, [this] { Build(); });
        if (_error)
            std::rethrow_exception(_error);
        return *_value;
    }

    T& operator*() { return Get(); }
    T* operator->() { return &Get(); }

private:
    void Build()
    {
        try {
            _value.emplace(std::exchange(_build, nullptr)());
        } catch (...) {
            _error = std::current_exception();
        }
    }

    std::once_flag _once;
    std::function<T()> _build;
    std::optional<T> _value;
    std::exception_ptr _error;
};

}
