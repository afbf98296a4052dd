/*
 * Checks that queued events survive a restart in the right order and without doubles. The events
 * are consecutive numbers, so a gap or a repetition shows at once, and a restart is played by
 * dropping the queue and loading a new one from the same files.
 */
#include "sdk/analytics/EventQueue.h"

#include "base/Text.h"
#include "sdk/KitTest.h"

#include <numeric>

using namespace ZandorraSDK;

namespace {

struct EventQueueTest : KitTest {
    EventQueueTest() { Load(); }

    // As after a sudden end.
    void Load()
    {
        queue = std::make_unique<EventQueue>(file);
        Finish(queue->Load(Get<KitFiles>()));
    }

    void Add(size_t count)
    {
        for (size_t i = 0; i < count; ++i)
            queue->Add(std::make_shared<const std::string>(std::to_string(next++)));
    }

    // Each event by its number.
    std::vector<int32_t> Numbers() const
    {
        std::vector<int32_t> numbers;
        for (size_t i = 0; i < queue->Count(); ++i)
            numbers.push_back(*ParseNumber<int32_t>(*(*queue)[i]));
        return numbers;
    }

    static std::vector<int32_t> Range(int32_t begin, int32_t end)
    {
        std::vector<int32_t> numbers(size_t(end - begin));
        std::iota(numbers.begin(), numbers.end(), begin);
        return numbers;
    }

    const KitFile file{.name = "events"};
    std::unique_ptr<EventQueue> queue;
    int32_t next = 0;
};

}

TEST_F(EventQueueTest, GoesOnWithTheOneFileOfEarlierVersions)
{
    List<String> old;
    while (next < 250)
        old.push_back(std::to_string(next++));
    // A plain list under the queue's own name is the earlier form. 250 old and 150 new events less
    // the first 40 leave 40 to 399.
    Get<KitFiles>().Write(file, old);
    Load();
    Add(150);
    queue->RemoveFirst(40);
    Load();
    EXPECT_EQ(Numbers(), Range(40, 400));
    queue->RemoveFirst(290);
    Load();
    EXPECT_EQ(Numbers(), Range(330, 400));
}

TEST_F(EventQueueTest, ASuddenEndBetweenTwoFilesCostsNoOthers)
{
    Add(50);
    for (int32_t i = 0; i < 101; ++i) { // until the first file is used anew
        Add(100);
        queue->RemoveFirst(100);
    }
    Add(350);
    std::vector<int32_t> all = Numbers();
    // Losing one file may cost the 100 events in it, but the rest must load, and later additions
    // must not overwrite or double them.
    Get<KitFiles>().Delete(file);
    Load();
    std::vector<int32_t> left = Numbers();
    EXPECT_EQ(left.size(), all.size() - 100);
    Add(500);
    Load();
    std::vector<int32_t> kept = Numbers();
    for (int32_t number : left)
        EXPECT_EQ(std::ranges::count(kept, number), 1) << number;
    EXPECT_EQ(kept.size(), left.size() + 500);
}
