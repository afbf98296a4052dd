#include "sdk/analytics/EventQueue.h"

#include "base/Find.h"
#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

// The first one has the name under which earlier versions kept all events in one file.
KitFile EventQueue::FileAt(size_t place) const
{
    KitFile file = _file;
    for (std::string* name : {&file.name, &file.testName}) {
        if (place > 0)
            *name += fmt::format("-{}", place);
    }
    return file;
}

Task<> EventQueue::Load(KitFiles& files)
{
    std::vector<Task<std::optional<List<String>>>> loads;
    for (size_t place = 0; place < places; ++place)
        loads.push_back(files.ReadLater<List<String>>(FileAt(place)));
    for (auto& load : loads)
        co_await load;

    std::deque<Text> early = std::exchange(_events, {});
    size_t gap = 0;
    while (gap + 1 < places && loads[gap].Result())
        ++gap;
    for (size_t i = 1; i <= places; ++i) { // the oldest ones lie behind a free place
        size_t place = (gap + i) % places;
        const auto& stored = loads[place].Result();
        if (!stored)
            continue;
        for (const String& event : *stored)
            _events.push_back(std::make_shared<const std::string>(event));
        _blocks.push_back({place, stored->size()});
    }
    _files = &files;
    for (Text& event : early)
        Add(std::move(event));
}

void EventQueue::Add(Text event)
{
    if (Count() >= maxCount || _blocks.size() >= places)
        return ZandorraDebug::LogError(
            "ANALYTICS", "ERROR! The maximum value of events in the database has been reached");
    _events.push_back(std::move(event));
    if (!_files)
        return;
    if (_blocks.empty() || _blocks.back().count >= blockSize)
        _blocks.push_back({.place = NextPlace()});
    ++_blocks.back().count;
    Save(_blocks.size() - 1);
}

// Finds a free place. After a sudden end a file may be missing, so that the ring seems to begin in its
// middle.
size_t EventQueue::NextPlace() const
{
    size_t place = _blocks.empty() ? 0 : (_blocks.back().place + 1) % places;
    while (FindBy(_blocks, &Block::place, place))
        place = (place + 1) % places;
    return place;
}

void EventQueue::RemoveFirst(size_t count)
{
    count = std::min(count, Count());
    _events.erase(_events.begin(), _events.begin() + count);
    while (_files && count > 0) {
        size_t removed = std::min(count, _blocks.front().count);
        count -= removed;
        _blocks.front().count -= removed;
        if (_blocks.front().count > 0) {
            Save(0);
        } else {
            _files->Delete(FileAt(_blocks.front().place));
            _blocks.pop_front();
        }
    }
}

// Writes the first or the last block. No other one ever changes.
void EventQueue::Save(size_t block)
{
    auto begin = block == 0 ? _events.begin() : _events.end() - _blocks[block].count;
    std::vector<Text> held(begin, begin + _blocks[block].count);
    _files->WriteText(FileAt(_blocks[block].place), [held] {
        List<String> texts = List<String>::Empty();
        for (const Text& event : held)
            texts.push_back(*event);
        return Base::ToJson(texts);
    });
}

}
