#include "framework/context/Inject.h"

#include "base/TypeName.h"

namespace ZandorraSDK {

MissingService::MissingService(const std::type_info& service, const std::type_info& owner)
    : std::runtime_error(
          fmt::format("{} has no {}: it was never installed or is gone", TypeName(owner), TypeName(service)))
{}

InjectedField::InjectedField(Injectable* owner, const std::type_info& type) : _type(&type)
{
    char* start = reinterpret_cast<char*>(owner);
    _place = static_cast<int32_t>(reinterpret_cast<char*>(this) - start);
    if (owner->_lastField)
        reinterpret_cast<InjectedField*>(start + owner->_lastField)->_next = _place;
    else
        owner->_firstField = _place;
    owner->_lastField = _place;
}

void InjectedField::ThrowMissing() const
{
    auto* owner = reinterpret_cast<const Injectable*>(reinterpret_cast<const char*>(this) - _place);
    throw MissingService(*_type, typeid(*owner));
}

}
