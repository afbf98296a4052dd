/*
 * Checks the bounds of List and the lookup and order of Map. The list test empties a small list
 * and expects each access to throw. The map test makes the same random changes to a Map and to a
 * plain vector of pairs, and compares the two after every step.
 */
#include "base/List.h"
#include "base/Map.h"

#include <random>

using namespace Base;

TEST(List, ThrowsOutsideItsItems)
{
    List<int32_t> list{1, 2};
    EXPECT_EQ(list.front() + list.back(), 3);
    list.pop_back();
    list.pop_back();
    // An emptied list is still not a null one.
    EXPECT_FALSE(list.IsNull());
    EXPECT_THROW(list[0], std::out_of_range);
    EXPECT_THROW(list.front(), std::out_of_range);
    EXPECT_THROW(std::as_const(list).back(), std::out_of_range);
    EXPECT_THROW(list.pop_back(), std::out_of_range);
}

TEST(Map, FindsAllKeysAndKeepsTheirOrderWhileItGrowsAndShrinks)
{
    constexpr int32_t keys = 32; // half of them held: about as many as need an index
    Map<int32_t, int32_t> map;
    std::vector<std::pair<int32_t, int32_t>> expected;
    // The default seed is fixed, so each run repeats the same steps.
    std::minstd_rand numbers;
    for (int32_t step = 0; step < 2000; ++step) {
        int32_t key = numbers() % keys;
        auto held = std::ranges::find(expected, key, &std::pair<int32_t, int32_t>::first);
        if (numbers() % 2) {
            EXPECT_EQ(map.Remove(key), held != expected.end());
            if (held != expected.end())
                expected.erase(held);
        } else {
            // A held key keeps its place when written again, while a removed one comes back at the
            // end.
            map[key] = step;
            if (held != expected.end())
                held->second = step;
            else
                expected.emplace_back(key, step);
        }
        ASSERT_TRUE(std::ranges::equal(map, expected));
        for (const auto& [known, value] : expected)
            ASSERT_EQ(map.Get(known, -1), value);
        ASSERT_EQ(map.Contains(key), std::ranges::count(expected, key, &std::pair<int32_t, int32_t>::first));
    }
}
