/*
 * Registers each view field with its owning component, under its name without one leading
 * underscore.
 */
#include "engine/scene/Fields.h"

namespace Engine {

ViewField::ViewField(Component* owner, const char* name, FieldRule rule) : _name(name), _rule(rule)
{
    if (*_name == '_')
        ++_name;
    owner->_fields.Add(this);
}

}
