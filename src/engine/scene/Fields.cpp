#include "engine/scene/Fields.h"

namespace Engine {

Field::Field(Component* owner, const char* name, FieldRule rule) : _name(name), _rule(rule)
{
    if (*_name == '_')
        ++_name;

    char* start = reinterpret_cast<char*>(owner);
    auto place = static_cast<int32_t>(reinterpret_cast<char*>(this) - start);
    if (owner->_lastField)
        reinterpret_cast<Field*>(start + owner->_lastField)->_next = place;
    else
        owner->_firstField = place;
    owner->_lastField = place;
}

}
