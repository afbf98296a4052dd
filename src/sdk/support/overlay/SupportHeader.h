#pragma once

#include "engine/ui/Indicators.h"
#include "sdk/overlay/HeaderBar.h"
#include "sdk/overlay/TruncatedText.h"

namespace ZandorraSDK {

// Tells where the player is, and leads to the tickets.
class SupportHeader : public HeaderBar {
public:
    SLOT(TruncatedText, title);
    SLOT(TruncatedText, subtitle);
    SLOT(Button, tickets);
    SLOT(Badge, unread); // messages

    void Show(std::string_view title, std::string_view subtitle);
    void OfferTickets(int32_t unreadMessages);
    void HideTickets();
};

void BuildSupportHeader(Build& b);

}
