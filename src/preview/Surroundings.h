#pragma once

namespace Engine {
class Build;
}

namespace Preview {

// The island on which the board lies, with its town, its road, and the sea around.
void BuildSurroundings(Engine::Build& b);

}
