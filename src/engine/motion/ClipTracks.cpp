/*
 * Moves clips along numbered tracks, each a queue whose front entry plays. A step advances the
 * front, raises the events it passed, reports its completion and poses the object; when the next
 * entry is due, it takes over with the time that is left. Handlers run in the middle of this and
 * may replace tracks, so entries are held by shared pointers and _isOver is checked after each
 * call that can reach a handler. Completion means the clip reached its end, being over means it
 * left its track.
 */
#include "engine/motion/ClipTracks.h"

#include "base/Numbers.h"
#include "base/Time.h"
#include "engine/scene/SceneObject.h"

#include <cmath>

namespace Engine {

static constexpr double tolerance = 1e-6; // seconds; the rounding of many small steps must not cost a frame

ClipEntry::ClipEntry(std::shared_ptr<const Clip> clip, bool isLooping, float delay)
    : _clip(std::move(clip)),
      _frame(Base::Time::Frame()),
      _delay(delay),
      _isLooping(isLooping)
{}

ClipEntry::~ClipEntry()
{
    // Whoever still waits gets an answer, false if the clip never reached its end.
    TellWaiters();
}

Task<bool> ClipEntry::Completed()
{
    if (!_completion)
        _completion.emplace();
    // For those who ask after the fact, since no later call may come to tell them.
    if (_isComplete || _isOver)
        TellWaiters();
    return _completion->GetTask();
}

void ClipEntry::TellWaiters()
{
    // Works on a copy, as a waiter may let go of this entry while it is being told.
    if (auto completion = _completion)
        completion->Set(_isComplete);
}

void ClipEntry::Start()
{
    if (std::exchange(_isStarted, true))
        return;
    ToStart();
    START.Invoke();
}

void ClipEntry::ToStart()
{
    bool isBackward = timeScale < 0;
    // Backwards, the clip begins at its length with all events counted as passed.
    _time = isBackward ? _clip->length : 0;
    _nextEvent = isBackward ? _clip->events.size() : 0;
}

// Takes the way it went off `seconds`. At 0.2 of a clip of 0.3, a step of 0.25 has a way of 0.1:
// the time becomes 0.3, 0.15 is left and the answer is true. Short of the end, `seconds` turns
// negative and means nothing more.
bool ClipEntry::Move(double& seconds)
{
    bool isForward = timeScale >= 0;
    double way = isForward ? _clip->length - _time : _time;
    bool isAtEnd = seconds >= way - tolerance;
    if (isAtEnd)
        _time = isForward ? _clip->length : 0;
    else
        _time += isForward ? seconds : -seconds;
    seconds -= way;
    return isAtEnd;
}

void ClipEntry::Complete()
{
    // Once per entry: a looping clip reports only its first round.
    if (std::exchange(_isComplete, true))
        return;
    COMPLETE.Invoke();
    TellWaiters();
}

void ClipEntry::End()
{
    if (std::exchange(_isOver, true))
        return;
    TellWaiters();
    END.Invoke();
}

double ClipEntry::SecondsUntil(const ClipEntry& next) const
{
    // Seconds of the clip's own time until the next may begin. A delay counts from the entry's age
    // and goes before everything else; without one, a looping clip finishes its current round.
    double left = _clip->length - _time;
    if (next._delay > 0)
        left = next._delay - _age;
    else if (_isComplete && !_isLooping)
        left = 0;
    else if (timeScale < 0 && _isStarted)
        left = _time;
    // Turns them into seconds of the game: 0.6 left at a time scale of 2 takes 0.3. At a scale of
    // 0 it is infinite, and the next one keeps waiting.
    return left <= 0 ? 0 : left / std::abs(timeScale);
}

// --- What stands on the tracks

Ref<ClipEntry> ClipTracks::Current(int32_t number) const
{
    auto track = _tracks.find(number);
    return track == _tracks.end() || track->second.empty() ? nullptr : track->second.front().get();
}

Ref<ClipEntry> ClipTracks::Set(int32_t number, std::shared_ptr<const Clip> clip, bool isLooping)
{
    auto entry = std::make_shared<ClipEntry>(std::move(clip), isLooping, 0.f);
    Replace(_tracks[number], {entry});
    return entry.get();
}

Ref<ClipEntry> ClipTracks::Queue(
    int32_t number, std::shared_ptr<const Clip> clip, bool isLooping, float delay)
{
    Track& track = _tracks[number];
    auto entry = std::make_shared<ClipEntry>(std::move(clip), isLooping, delay);
    // A lone clip that is already due gives way at once; otherwise the new one waits its turn.
    if (track.empty() || (track.size() == 1 && track.front()->SecondsUntil(*entry) <= 0))
        Replace(track, {entry});
    else
        track.push_back(entry);
    return entry.get();
}

void ClipTracks::ClearTracks()
{
    for (auto& [number, track] : _tracks)
        Replace(track, {});
}

// The new ones are in place before a handler hears of the end of the old ones.
void ClipTracks::Replace(Track& track, Track entries)
{
    track.swap(entries);
    for (const Entry& replaced : entries) {
        // An entry that merely moved up the queue is in both lists and must not end.
        if (std::ranges::find(track, replaced) == track.end())
            replaced->End();
    }
}

// --- How they move

void ClipTracks::PlayTracks(SceneObject& object, float seconds)
{
    for (auto& [number, track] : _tracks) {
        if (track.empty())
            continue;
        Entry entry = track.front();
        // A clip set in this frame only starts and shows its first pose. Its time runs from the
        // next frame, so it doesn't lose a step that passed before it existed.
        if (entry->_frame != Time::Frame()) {
            Advance(object, track, seconds);
        } else if (!entry->_isStarted) {
            entry->Start();
            Pose(object, *entry);
        }
    }
}

void ClipTracks::Advance(SceneObject& object, double seconds)
{
    for (auto& [number, track] : _tracks)
        Advance(object, track, seconds);
}

void ClipTracks::Advance(SceneObject& object, Track& track, double seconds)
{
    // With 0.1 until the next and a step of 0.25, the first moves 0.1 and the next gets the
    // remaining 0.15 in the same call.
    while (!track.empty()) {
        Entry entry = track.front();
        double untilNext = track.size() > 1 ? entry->SecondsUntil(*track[1]) : INFINITY;
        if (untilNext > seconds + tolerance)
            return Move(object, *entry, seconds);

        // A clip that a handler starts here begins with the next frame.
        Move(object, *entry, untilNext);
        // A handler has replaced or cleared the track. If the entry isn't over, it still stands in
        // front with the next one behind it.
        if (entry->_isOver)
            return;
        Entry next = track[1];
        Replace(track, Track(track.begin() + 1, track.end()));
        // The END handlers of the old entry may have thrown out the next one too.
        if (next->_isOver)
            return;
        seconds = std::max(0.0, seconds - untilNext);
    }
}

void ClipTracks::Move(SceneObject& object, ClipEntry& entry, double seconds)
{
    double before = entry._isStarted ? entry._time : -1; // a new one also shows where it begins
    entry.Start();
    double left = std::max(0.0, seconds * std::abs(entry.timeScale));
    // Age grows through all rounds, while _time begins anew with each, so a delay can outlast a
    // loop.
    entry._age += left;
    while (!entry._isOver) {
        bool isAtEnd = entry.Move(left);
        RaisePassed(object, entry);
        if (!isAtEnd || entry._isOver)
            break;
        entry.Complete();
        // A loop with nothing left rests at its end and rewinds in the next step. A clip without
        // length stops here as well, or it would go round forever without using up time.
        if (!entry._isLooping || left <= tolerance || entry._clip->length <= tolerance)
            break;
        entry.ToStart();
    }
    // Posed once per step, where the time came to rest, however many rounds were passed.
    if (entry._time != before)
        Pose(object, entry);
}

// A clip that runs backwards tells nothing.
void ClipTracks::RaisePassed(SceneObject& object, ClipEntry& entry)
{
    const auto& events = entry._clip->events;
    if (entry.timeScale < 0) {
        // Takes the index back along with the time, so these events come again if the clip turns
        // forward.
        while (entry._nextEvent > 0 && events[entry._nextEvent - 1].time > entry._time)
            --entry._nextEvent;
        return;
    }
    while (!entry._isOver && entry._nextEvent < events.size()) {
        const ClipEvent& event = events[entry._nextEvent];
        // An event at 2 seconds in a clip of 0.6 comes at 0.6, as do those marked for the end.
        if (std::min(event.time, entry._clip->length) > entry._time + tolerance)
            return;
        // Counted before the handlers run, so one that moves the clip again doesn't raise the same
        // event twice.
        ++entry._nextEvent;
        entry.EVENT.Invoke(event.name);
        EVENT.Invoke(entry, event.name);
        for (size_t i = 0; i < object.Components().size(); ++i) { // each may add and destroy others
            if (Ref<Component> component = object.Components()[i])
                component->CallExposed(event.name);
        }
    }
}

void ClipTracks::Pose(SceneObject& object, const ClipEntry& entry)
{
    // A pose that throws is reported here, and the other tracks still get their step.
    try {
        if (entry._clip->pose)
            entry._clip->pose(object, entry.Time());
    } catch (...) {
        Console::CaughtException(object.Name());
    }
}

}
