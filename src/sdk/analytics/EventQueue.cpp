#include "sdk/analytics/EventQueue.h"

#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

Task<> EventQueue::Load(KitFiles& files)
{
    auto stored = co_await files.ReadLater<List<String>>(_file);

    std::deque<Text> early;
    {
        std::lock_guard lock(_content->mutex);
        early.swap(_content->events);
        if (stored) {
            for (String& event : *stored)
                _content->events.push_back(std::make_shared<const std::string>(std::move(event)));
        }
    }
    _files = &files;
    for (Text& event : early)
        Add(std::move(event));
}

void EventQueue::Add(Text event)
{
    if (Count() >= maxCount)
        return ZandorraDebug::LogError(
            "ANALYTICS", "ERROR! The maximum value of events in the database has been reached");
    {
        std::lock_guard lock(_content->mutex);
        _content->events.push_back(std::move(event));
    }
    Save();
}

void EventQueue::RemoveFirst(size_t count)
{
    {
        std::lock_guard lock(_content->mutex);
        auto first = _content->events.begin();
        _content->events.erase(first, first + std::min(count, Count()));
    }
    Save();
}

void EventQueue::Save()
{
    if (_files)
        _files->WriteText(_file, [content = _content] { return content->ToJson(); });
}

std::string EventQueue::Content::ToJson()
{
    std::vector<Text> held;
    {
        std::lock_guard lock(mutex); // only as long as it takes to hold them
        held.assign(events.begin(), events.end());
    }
    List<String> texts = List<String>::Empty();
    for (const Text& event : held)
        texts.push_back(*event);
    return Base::ToJson(texts);
}

}
