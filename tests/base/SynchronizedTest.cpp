/*
 * Two threads count up the same ten keys under the dictionary's lock, and each key must reach
 * 1000: 2 threads times 5000 rounds over 10 keys.
 */
#include "base/Synchronized.h"

#include <gtest/gtest.h>

#include <thread>

using namespace Base;

TEST(SynchronizedTest, LosesNothingOfWhatSeveralThreadsAdd)
{
    SynchronizedDictionary<int32_t, int32_t> sums;
    auto add = [&] {
        for (int32_t i = 0; i < 5000; ++i) {
            auto access = sums.Lock();
            ++(*access)[i % 10];
            sums.Lock()->Remove(10); // a thread that has access may lock again
        }
    };
    std::thread other(add);
    add();
    other.join();
    for (const auto& [key, sum] : *sums.Lock())
        EXPECT_EQ(sum, 1000);
}
