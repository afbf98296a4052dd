#pragma once

#include "base/Task.h"
#include "engine/ui/Image.h"

namespace Engine {
class Build;
struct Place;
}

namespace ZandorraSDK {

// The icon of one of the maker's games, from the web. It appears when it has arrived.
class ApplicationIconView : public Image {
public:
    void SetIconUrl(std::string url);
    void ShowThisGame(); // the icon comes with the game

private:
    Task<> Load(std::string url);

    std::string _url;
};

// Builds an icon, with what stands there until the picture has come.
void BuildIcon(Build& b, const Place& place);

}
