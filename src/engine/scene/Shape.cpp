/*
 * Hands a body to the painter as a kind, a world matrix and a tinted colour, and lists its size
 * and colour after the properties of Component.
 */
#include "engine/scene/Shape.h"

#include "engine/assets/Material.h"
#include "engine/render/SolidPainter.h"
#include "engine/scene/Property.h"
#include "engine/scene/Transform.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

void Shape::AddTo(SolidPainter& painter) const
{
    Color shown = material ? color * material->Tint() : color;
    // The size is applied first, along the body's own axes: 2 under a world scale of 3 draws 6
    // wide.
    painter.Add(kind, glm::scale(GetTransform()->ToWorldMatrix(), size), shown);
}

const std::vector<Property>& Shape::Properties() const
{
    static const auto properties = JoinProperties(Component::Properties(), {
                                                                               {"size", &Shape::size},
                                                                               {"color", &Shape::color},
                                                                           });
    return properties;
}

}
