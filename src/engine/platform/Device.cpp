/*
 * Describes the machine from what Linux tells in /proc and /sys and through system calls. The
 * facts that stay the same are gathered at the first call of Facts and kept until Reset, while
 * storage, memory use and reachability are looked up anew at each call. A reachability set by a
 * test wins over the real network cards. What can't be found out gets a neutral value instead of
 * an error.
 */
#include "engine/platform/Device.h"

#include "base/SecureRandom.h"
#include "base/Text.h"
#include "engine/platform/Files.h"

#include <filesystem>
#include <fstream>
#include <mutex>

#include <ifaddrs.h>
#include <malloc.h>
#include <net/if.h>
#include <sys/utsname.h>
#include <unistd.h>

namespace Engine::Device {

namespace {

// Guards the two values below.
std::mutex mutex;
std::optional<DeviceFacts> facts;
std::optional<Reachability> injectedReachability;

std::string FirstLine(const std::string& path)
{
    std::string line;
    std::getline(std::ifstream(path), line);
    return std::string(Trim(line));
}

std::string Id()
{
    // Made first, so that there is an id to return whatever fails below. ReadSaved gives nothing
    // when there is no file but throws when one can't be read, so an old id that is only out of
    // reach isn't replaced.
    std::string newId = NewGuid();
    try {
        std::string path = Files::EnginePath() + "/device-id";
        if (std::string id(Trim(Files::ReadSaved(path).value_or(""))); !id.empty())
            return id;
        Files::Write(path, newId);
    } catch (const FileError&) {
        // On a full disk, or where the old one can't be read now, it lasts for this run only.
    }
    return newId;
}

std::string Model()
{
    std::string model = FirstLine("/sys/devices/virtual/dmi/id/product_name");
    return model.empty() ? "Computer" : model;
}

// What the system says of its first processor; empty where it says nothing.
std::string ProcessorFact(std::string_view name)
{
    std::ifstream file("/proc/cpuinfo");
    for (std::string line; std::getline(file, line);) {
        // The name is followed by a tab: "model name\t: ABC" gives "ABC". The first match belongs
        // to the first processor.
        if (line.starts_with(name) && line.find(": ") != line.npos)
            return line.substr(line.find(": ") + 2);
    }
    return "";
}

std::string NetworkAddress()
{
    std::error_code error;
    std::vector<std::string> addresses;
    for (const auto& card : std::filesystem::directory_iterator("/sys/class/net", error)) {
        std::string address = FirstLine(card.path().string() + "/address");
        // Skips cards without a real address, such as the loopback with 00:00:00:00:00:00.
        if (address.find_first_not_of("0:") != address.npos)
            addresses.push_back(card.path().filename().string() + " " + ToUpper(address));
    }
    if (addresses.empty())
        return "";
    // The system lists the cards in no fixed order. Taking the smallest name, eth0 before wlan0,
    // gives the same card at each start.
    std::string first = *std::ranges::min_element(addresses);
    return first.substr(first.find(' ') + 1);
}

DeviceFacts FindFacts()
{
    utsname system{};
    uname(&system);
    std::string processor = ProcessorFact("model name");
    // Widened before multiplying, since the product may not fit into a 32-bit long. 2,097,152
    // pages of 4096 bytes, shifted by 20 bits below, are 8192 megabytes.
    int64_t memory = int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGESIZE);
    return {.id = Id(),
        .model = Model(),
        .system = fmt::format("{} {}", system.sysname, system.release),
        .processor = processor.empty() ? system.machine : processor,
        .processors = int32_t(sysconf(_SC_NPROCESSORS_ONLN)),
        .processorMegahertz = int32_t(ParseNumber<double>(ProcessorFact("cpu MHz")).value_or(0)),
        .memoryMegabytes = int32_t(memory >> 20),
        .networkAddress = NetworkAddress()};
}

bool HasNetwork()
{
    ifaddrs* cards = nullptr;
    if (getifaddrs(&cards) != 0)
        return false;
    bool isFound = false;
    for (ifaddrs* card = cards; card; card = card->ifa_next) {
        bool isInternet =
            card->ifa_addr && (card->ifa_addr->sa_family == AF_INET || card->ifa_addr->sa_family == AF_INET6);
        isFound |= isInternet && (card->ifa_flags & IFF_RUNNING) && !(card->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(cards);
    return isFound;
}

}

const DeviceFacts& Facts()
{
    std::lock_guard lock(mutex);
    if (!facts)
        facts = FindFacts();
    // The reference outlives the lock and holds until Reset empties the value.
    return *facts;
}

float Battery()
{
    return -1;
}

int64_t FreeStorage()
{
    std::error_code error;
    // On failure the library sets the number to the largest unsigned value, which the cast turns
    // into -1.
    return int64_t(std::filesystem::space(Files::PersistentPath(), error).available);
}

int64_t ProcessMemory()
{
    int64_t pages = 0, residentPages = 0;
    // The file counts in pages, the total first and those in memory second. If it can't be read,
    // the result is 0.
    std::ifstream("/proc/self/statm") >> pages >> residentPages;
    return residentPages * sysconf(_SC_PAGESIZE);
}

HeapUse Heap()
{
    // Large blocks are mapped outside the arena and are wholly in use, so hblkhd is added to both
    // sums.
    struct mallinfo2 heap = mallinfo2();
    return {int64_t(heap.arena + heap.hblkhd), int64_t(heap.uordblks + heap.hblkhd)};
}

Reachability GetReachability()
{
    std::lock_guard lock(mutex);
    if (injectedReachability)
        return *injectedReachability;
    // The kind of card isn't examined: a running mobile link counts as LocalNetwork too.
    return HasNetwork() ? Reachability::LocalNetwork : Reachability::None;
}

void InjectReachability(Reachability reachability)
{
    std::lock_guard lock(mutex);
    injectedReachability = reachability;
}

void Reset()
{
    std::lock_guard lock(mutex);
    facts.reset();
    injectedReachability.reset();
}

}
