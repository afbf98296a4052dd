#pragma once

#include "engine/scene/Fields.h"

namespace Engine {

// How the parts of a view find the fields that are meant for them, and where parts come from that nobody
// wrote.
namespace ViewParts {

// The nearest field of this name, seen from a part below `parent`, that still has room and can be made.
ViewField* FindRoom(const SceneObject& parent, std::string_view name);

// Puts the part into the field of its name and type on the nearest object that has one; several components
// there share it. False when no field took it.
bool Bind(SceneObject& part);

// Makes from their types what the fields of an object, and of all below it, still lack, and places it in a
// column. What can't be made, or would hold itself again, stays empty. Answers the names of what it made.
std::vector<std::string> MakeMissing(SceneObject& view, std::string_view templateName);

}

}
