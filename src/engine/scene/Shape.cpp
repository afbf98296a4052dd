#include "engine/scene/Shape.h"

#include "engine/scene/Property.h"

namespace Engine {

const std::vector<Property>& Shape::Properties() const
{
    static const auto properties = JoinProperties(Component::Properties(), {
                                                                               {"size", &Shape::size},
                                                                               {"color", &Shape::color},
                                                                           });
    return properties;
}

}
