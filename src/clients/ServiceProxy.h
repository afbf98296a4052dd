#pragma once

#include "clients/ServiceClient.h"

namespace Shared {

// Base of what holds all clients of a service.
class ServiceProxy {
public:
    explicit ServiceProxy(ServiceAccess access) : _access(std::move(access)) {}

protected:
    ServiceAccess _access;
};

}
