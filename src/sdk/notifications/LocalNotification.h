#pragma once

#include "engine/services/Notifications.h"

namespace ZandorraSDK {

RECORD(AndroidCustomLayout, Record, (String) background, (String) titleColor, (String) textColor);

RECORD(AndroidChannel, Record, (String) id, (String) name);

// A reminder that the system shows while nobody plays. What isn't explained here matters to phones only, and
// they get it as it stands.
struct LocalNotification : Record {
    int32_t delay = 0;            // from now, in seconds
    bool activityWindow = false;  // shown when the player is usually there
    bool currentUserOnly = false; // not if somebody else plays by then
    String title;
    String text;
    String imageUrl;
    String smallIcon;
    String largeIcon;
    String eventType; // told to the game with the data when the player taps the notification
    String eventData;
    String ticker;
    int32_t defaults = 0;
    bool autoCancel = true; // gone once it is tapped
    String sound;
    List<int64_t> vibratePattern;
    int64_t when = 0;
    bool isRepeating = false;
    int64_t interval = 0;
    int32_t number = 0;
    bool alertOnce = false;
    String group;
    String sortKey;
    bool iosCustomLayout = false;
    Nested<AndroidCustomLayout> layout;
    Nested<AndroidChannel> channel;
    List<NotificationButton> buttons;

    FIELDS(Record, FIELD(delay), FIELD(activityWindow), FIELD(currentUserOnly), FIELD(title), FIELD(text),
        FIELD(imageUrl), FIELD(smallIcon), FIELD(largeIcon), FIELD(eventType), FIELD(eventData),
        FIELD(ticker), FIELD(defaults), FIELD(autoCancel), FIELD(sound), FIELD(vibratePattern), FIELD(when),
        FIELD(isRepeating), FIELD(interval), FIELD(number), FIELD(alertOnce), FIELD(group), FIELD(sortKey),
        FIELD(iosCustomLayout), FIELD(layout), FIELD(channel), FIELD(buttons))
};

// A notification that waits for its time.
struct ScheduledNotification : Record {
    int32_t notificationId = 0;
    int64_t fireTime = 0; // in Unix milliseconds
    int64_t userId = 0;   // the only one who sees it; 0: everybody
    String eventType;
    String eventData;
    bool isRemote = false; // it has come from a server

    FIELDS(Record, FIELD(notificationId), FIELD(fireTime), FIELD(userId, "uid"), FIELD(eventType),
        FIELD(eventData), FIELD(isRemote))
};

// What a tapped notification says.
struct NotificationIntent : Record {
    String actionId; // of the button, if it was one
    int32_t notificationId = 0;
    String buttonData; // that the button was given
    int64_t userId = 0;
    String eventType;
    String eventData;

    FIELDS(Record, FIELD(actionId), FIELD(notificationId), FIELD(buttonData), FIELD(userId, "uid"),
        FIELD(eventType), FIELD(eventData))
};
}
