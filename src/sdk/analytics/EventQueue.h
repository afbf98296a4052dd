#pragma once

#include "sdk/files/KitFiles.h"

#include <deque>

namespace ZandorraSDK {

// Events that wait to be sent, the oldest first. Files on the device follow each change, so they outlive the
// program. Each file holds a few, so that a change writes little, however many wait.
class EventQueue final : public Tracked {
public:
    using Text = std::shared_ptr<const std::string>; // the JSON of one

    static constexpr size_t maxCount = 10'001;

    explicit EventQueue(KitFile file) : _file(std::move(file)) {}

    // Reads the events that earlier runs have left, and puts them before those that were added until then.
    Task<> Load(KitFiles& files);

    void Add(Text event);
    void RemoveFirst(size_t count);

    size_t Count() const { return _events.size(); }
    const Text& operator[](size_t index) const { return _events[index]; }

private:
    static constexpr size_t blockSize = 100, places = maxCount / blockSize + 3; // one is always free

    struct Block {
        size_t place = 0;
        size_t count = 0; // of its events
    };

    KitFile FileAt(size_t place) const;
    size_t NextPlace() const;
    void Save(size_t block);

    KitFile _file;
    KitFiles* _files = nullptr; // none until it is loaded
    std::deque<Text> _events;
    std::deque<Block> _blocks; // the files that the events lie in, in a ring of places
};

}
