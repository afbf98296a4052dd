#include "base/Ref.h"

#include "base/TypeName.h"

#include <deque>
#include <mutex>

namespace Base {

namespace {

// Slots are never freed, so that the oldest handle can still be asked.
struct SlotTable {
    std::mutex mutex;
    std::deque<LifeSlot> slots;
    std::vector<LifeSlot*> free;
};

SlotTable& Table()
{
    static auto& table = *new SlotTable; // objects of other files may still vanish while the program ends
    return table;
}

std::atomic<uint64_t> lastInstanceId;

}

MissingObject::MissingObject(const std::type_info& type)
    : std::runtime_error(fmt::format("{} is missing: it was destroyed or never set", TypeName(type)))
{}

Tracked::Tracked() : _instanceId(lastInstanceId.fetch_add(1, std::memory_order_relaxed) + 1)
{
    auto& table = Table();
    std::lock_guard lock(table.mutex);
    if (table.free.empty()) {
        _slot = &table.slots.emplace_back();
    } else {
        _slot = table.free.back();
        table.free.pop_back();
    }
}

Tracked::~Tracked()
{
    Vanish();
    auto& table = Table();
    std::lock_guard lock(table.mutex);
    table.free.push_back(_slot);
}

void Tracked::Vanish()
{
    _vanished = true;
    _slot->object.fetch_add(1, std::memory_order_relaxed);
    _slot->life.fetch_add(1, std::memory_order_relaxed);
}

}
