#pragma once

namespace Engine::Assets {

// The next load of what is made from this file of the content makes it anew. Whoever holds the old one keeps
// it. Only the downloads need this, and nearly everybody includes Assets.h.
void Renew(const std::string& file);

}
