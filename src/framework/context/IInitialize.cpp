#include "framework/context/IInitialize.h"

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
    Initialize();
    _isInitializing = false;
    _isInitialized = true;
}

void IInitialize::DisposeObject()
{
    StopAll();
    Dispose();
}

}
