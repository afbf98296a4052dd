#pragma once

#include <map>

namespace Engine {

// Where the program's own fonts, texts and settings lie; without a slash at its end.
const std::string& ContentFolder();
void SetContentFolder(std::string folder); // call it before anything is loaded

// Where a picture, sound or text is read from, by its name in the content folder: "pictures/icon_dice.png". A
// downloaded one takes the place of the program's own. If the disk has damaged it, it is deleted, so that it
// will be downloaded again.
std::string ChooseContentFile(const std::string& name);

// The names that begin so, downloaded or not, in byte order: "texts/" for all in a folder, but none below it.
std::vector<std::string> ContentNames(const std::string& start);

// What was downloaded, by name, with the path where it lies: there each file is named by its checksum.
using DownloadedContent = std::map<std::string, std::string, std::less<>>;
const DownloadedContent& GetDownloadedContent();
void SetDownloadedContent(DownloadedContent files);

}
