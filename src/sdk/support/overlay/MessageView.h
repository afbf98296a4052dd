#pragma once

#include "sdk/overlay/LoadingWindow.h"
#include "sdk/support/overlay/PictureView.h"

namespace ZandorraSDK {

// A picture in a message. Dots move in its place until it is there; one that can't be had leaves no trace.
class MessagePicture : public Component {
public:
    SLOT(PictureView, picture);
    SLOT(LoaderView, loader);

    Task<> Show(Task<Picture> load);
};

// What somebody has said. People's words are shown as they stand.
class MessageView : public Component {
public:
    SLOT(Text, heading); // who and when
    SLOT(LayoutRect, bubble);
    SLOT(Text, words);
    SLOT(Column, pictures);
    TEMPLATE(MessagePicture, picture);
    OPTIONAL(Image, face); // the player needs none
    OPTIONAL(PictureView, photo);

    void Say(std::string_view text);
    Ref<PictureView> Add(const Task<Picture>& load);
    Task<> ShowPhoto(Task<Picture> load);
};

// A template for a list. The player's own messages are on the right.
void BuildMessageView(Build& b, const char* name, bool isOwn);

}
