#pragma once

#include "engine/ui/Text.h"

namespace ZandorraSDK {

// Names, addresses and other texts of any length, as they stand. What does not fit ends with a tail.
class TruncatedText : public Text {
public:
    std::string tail = "…";
    int32_t maxLines = 1;
    bool checkHeight = false; // takes as many lines as there is room for, whatever `maxLines` says

    void SetText(std::string_view text) override;
    void OnSizeChanged() override;

private:
    void Shorten();
    bool Fits(std::string_view text) const;

    std::string _fullText;
};

}
