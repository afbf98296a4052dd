/*
 * Checks that a binding keeps one chain for each distinct pair of source and target property,
 * found by its source only, and that an AsyncResult made from a value is complete without error.
 */
#include "framework/events/Binding.h"
#include "framework/events/AsyncResult.h"

#include <gtest/gtest.h>

using namespace ZandorraSDK;

TEST(Binding, NotesEachPairOnce)
{
    Tracked purse, label;
    Binding binding;
    for (const char* property : {"text", "text", "colour"})
        binding.Bind(&purse, "money", &label, property);
    EXPECT_EQ(binding.ChainsOf(&purse, "money").size(), 2u);
    EXPECT_TRUE(binding.ChainsOf(&label, "money").empty());
}

TEST(AsyncResult, IsCompleteFromTheStart)
{
    AsyncResult<int32_t> result(7);
    EXPECT_TRUE(result.IsCompleted());
    EXPECT_FALSE(result.IsError());
    EXPECT_EQ(result.Result(), 7);
}
