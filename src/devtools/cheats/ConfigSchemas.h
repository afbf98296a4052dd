#pragma once

namespace Game {

// Describes to whoever writes the remote configurations what they may say, in a file for each.
void WriteConfigSchemas();

}
