#pragma once

#include "base/Task.h"
#include "engine/ui/Image.h"

namespace ZandorraSDK {

// The icon of one of the maker's games, from the web. It appears when it has arrived.
class ApplicationIconView : public Image {
public:
    void SetIconUrl(std::string url);

private:
    Task<> Load(std::string url);

    std::string _url;
};

}
