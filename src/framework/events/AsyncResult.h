#pragma once

#include "framework/events/OneListener.h"

namespace ZandorraSDK {

// Something that ends with a result. No feature uses it; await a `Task`.
template <class T> class IAsyncResult : public Tracked {
public:
    OneListener<IAsyncResult&> COMPLETE;

    virtual const T& Result() const = 0;
    virtual bool IsCompleted() const = 0;
    virtual bool IsError() const = 0;
};

class IRunnable {
public:
    virtual ~IRunnable() = default;
    virtual void Run() = 0;
};

template <class T> class IAsyncRunnable : public IAsyncResult<T>, public IRunnable {};

// For who has the result already. Since it is complete from the start, COMPLETE is never raised.
template <class T> class AsyncResult final : public IAsyncResult<T> {
public:
    explicit AsyncResult(T result, bool isError = false) : _result(std::move(result)), _isError(isError) {}

    const T& Result() const override { return _result; }
    bool IsCompleted() const override { return true; }
    bool IsError() const override { return _isError; }

private:
    T _result;
    bool _isError;
};

}
