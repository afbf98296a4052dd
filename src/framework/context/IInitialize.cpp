/*
 * Guards Initialize: the base version throws unless InitializeObject is running it, and errors
 * come out with the class name added.
 */
#include "framework/context/IInitialize.h"

#include "base/Console.h"
#include "base/TypeName.h"

namespace ZandorraSDK {

void IInitialize::Initialize()
{
    if (!_isInitializing)
        throw std::logic_error("can't invoke method directly");
}

void IInitialize::InitializeObject()
{
    if (_isInitialized)
        return;
    _isInitializing = true;
    try {
        Initialize();
        // Listeners hear this while Initialized() is still false, because the flag is set after
        // the try block.
        INITIALIZE.Invoke();
    } catch (...) {
        throw std::runtime_error(fmt::format(
            "{} can't be initialised: {}", TypeNameOf(*this), DescribeError(std::current_exception())));
    }
    _isInitializing = false;
    _isInitialized = true;
}

void IInitialize::DisposeObject()
{
    StopAll();
    Dispose();
}

}
