/*
 * Registers fields with their owner and looks services up again when a field has no living one.
 */
#include "framework/context/Inject.h"

#include "framework/context/Injector.h"

namespace ZandorraSDK {

MissingService::MissingService(const TypeId& service, const std::type_info& owner)
    : std::runtime_error(
          fmt::format("{} has no {}: it was never installed or is gone", TypeName(owner), service.name))
{}

// While the owner is being constructed, typeid gives the class whose fields are being built, not
// the most derived one.
InjectedField::InjectedField(Injectable* owner, const TypeId& type) : _type(type), _owner(typeid(*owner))
{
    owner->_fields.Add(this);
}

void* InjectedField::FindService() const
{
    return _injector && _injector->Fill(*this) ? _service : nullptr;
}

}
