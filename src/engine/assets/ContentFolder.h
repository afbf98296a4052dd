#pragma once

namespace Engine {

// Where the program's own fonts, texts and settings lie; without a slash at its end.
const std::string& ContentFolder();
void SetContentFolder(std::string folder); // before anything is loaded

}
