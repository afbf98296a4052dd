#pragma once

#include "engine/scene/Fields.h"

namespace Engine {

// How the parts of a view find the fields that are meant for them, and where parts come from that nobody
// wrote.
namespace ViewParts {

// The fields that a part of this name and place is meant for, the nearest component's first.
std::vector<Field*> FieldsFor(const SceneObject& parent, std::string_view name);

// Puts each part into the nearest field of its name and type that has room. Answers the names for which there
// is none.
std::vector<std::string> Bind(std::span<const Ref<SceneObject>> parts);

// Makes from their types what the fields of an object, and of all below it, still lack, and places it in a
// column. What can't be made, or would hold itself again, stays empty. Answers the names of what it made.
std::vector<std::string> MakeMissing(SceneObject& view, std::string_view templateName);

}

}
