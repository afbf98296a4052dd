#pragma once

#include "sdk/files/KitFiles.h"

#include <deque>

namespace ZandorraSDK {

// Events that wait to be sent, the oldest first. A file on the device follows each change, so they outlive
// the program.
class EventQueue final : public Tracked {
public:
    using Text = std::shared_ptr<const std::string>; // the JSON of one

    static constexpr size_t maxCount = 10'001;

    explicit EventQueue(KitFile file) : _file(std::move(file)) {}

    // What earlier runs have left goes before what was added until then.
    Task<> Load(KitFiles& files);

    void Add(Text event);
    void RemoveFirst(size_t count);

    size_t Count() const { return _content->events.size(); }
    const Text& operator[](size_t index) const { return _content->events[index]; }

private:
    // Shared with the worker that writes it. Only the main thread changes it.
    struct Content {
        std::string ToJson();

        std::mutex mutex;
        std::deque<Text> events;
    };

    void Save();

    KitFile _file;
    KitFiles* _files = nullptr; // none until it is loaded
    std::shared_ptr<Content> _content = std::make_shared<Content>();
};

}
