#pragma once

#include "sdk/overlay/TruncatedText.h"
#include "sdk/support/overlay/PictureView.h"

namespace ZandorraSDK {

class AttachedPictureView : public PictureView {
public:
    SLOT(TruncatedText, name); // of the file
};

// The pictures that the player is about to send. A tap removes one.
class PictureStrip : public Component {
public:
    static constexpr int32_t maxPictures = 5;

    SLOT(Row, tiles);
    TEMPLATE(AttachedPictureView, tile);

    Event<int32_t> REMOVED;

    void Show(const std::vector<PickedPicture>& pictures);
};

void BuildPictureStrip(Build& b);

// Builds a field for a message of several lines, which grows with them.
Part<InputField> BuildMessageInput(
    Build& b, const Place& place, float maxHeight, std::string_view placeholder);

// Once something is written, the words of the placeholder go on above it, in small letters.
void KeepPlaceholder(InputField& input);

}
