#pragma once

#include "base/Waits.h"

namespace Base {

// All timed waits, per clock in a heap with the earliest on top.
class Schedule {
public:
    void Add(Timer& timer);
    void Remove(Timer& timer);

    // Marks what is due by now. What begins to wait later has to wait for the next call.
    void Collect(std::initializer_list<Clock> clocks);

    // Wakes the marked ones: waits before delays, and each in the order in which they began.
    void Ring();

private:
    struct Entry {
        double due;
        uint64_t order;
        Timer* timer;

        bool IsBefore(const Entry& other) const
        {
            return due != other.due ? due < other.due : order < other.order;
        }
    };
    using Heap = std::vector<Entry>;

    static double Read(Clock clock);
    static void Put(Heap& heap, size_t place, const Entry& entry);
    static void Rise(Heap& heap, size_t place, Entry entry);
    static void Sink(Heap& heap, size_t place, Entry entry);
    static void Take(Heap& heap, size_t place);

    std::array<Heap, 7> _heaps;
    std::vector<Entry> _due;
    uint64_t _lastOrder = 0;
};

}
