#pragma once

#include "framework/Manager.h"
#include "game/queue/QueueSettings.h"

namespace ZandorraSDK {
class INtpTimer;
class PlayerPrefsFile;
}

namespace Game {

RECORD(QueueShows, Record,
    (DateTime) Last,
    (int64_t) LimitedSince,          // in Unix seconds, as the next
    (int64_t) Lifetime,              // when the offer or event that is limited ends
    (std::optional<int32_t>) Limit); // how often it may still be shown until then

// Remembers on the device what the queue has shown, for the cooldowns and limits in its settings.
class QueueHistory : public Manager {
public:
    void SaveLastShow(const String& group, const QueueWindowSettings& window);

    // Both return whether the cooldown is over.
    bool CanShow(const String& group, const QueueTriggerSettings& trigger) const;
    bool CanShow(const String& group, const QueueWindowSettings& window) const;

    // Lets the window's limit hold until the offer or event ends, and returns whether that may be shown once
    // more. Until then others in the same window count, too. For the next one the count begins anew.
    bool ApplyLimit(std::optional<int64_t> end, const String& group, const QueueWindowSettings& window);
    int32_t GetLimit(const String& group, const QueueWindowSettings& window) const;

protected:
    void Initialize() override;

private:
    void Read();
    bool HasPassed(const std::string& key, int64_t minutes) const;

    Map<String, QueueShows> _shows; // by the keys of groups and of windows

    Inject<INtpTimer> _clock{this};
    Inject<PlayerPrefsFile> _prefs{this};
};

}
