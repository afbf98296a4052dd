#pragma once

#include "framework/context/IContext.h"

namespace ZandorraSDK {

// The whole kit. The file, if one is named, replaces the kit's settings.
class KitExtension final : public IExtension {
public:
    explicit KitExtension(std::string settingsFile = {}) : _settingsFile(std::move(settingsFile)) {}
    void Extend(IContext& context) override;

private:
    std::string _settingsFile;
};

}
