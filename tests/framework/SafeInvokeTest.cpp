/*
 * Calls SafeInvoke with an empty callback, with one that replaces itself and with one that throws.
 */
#include "framework/events/SafeInvoke.h"

#include "base/Console.h"

using namespace ZandorraSDK;

TEST(SafeInvoke, CallsWhatIsSetAndHandsErrorsOn)
{
    std::string calls;
    std::function<void(int)> callback;
    auto onError = [&](const std::exception_ptr& error) { calls += DescribeError(error); };
    SafeInvoke(callback, 1);
    SafeInvoke(callback, onError, 2);

    // Replaces itself and then still reads its own text, so the callable must outlive its call
    // even when the variable that held it changes.
    callback = [&callback, &calls, text = std::string("a text long enough to need memory of its own ")](int) {
        callback = [](int) { throw std::runtime_error("broken"); };
        calls += text;
    };
    SafeInvoke(callback, 3);
    SafeInvoke(callback, onError, 4);
    EXPECT_EQ(calls, "a text long enough to need memory of its own broken (runtime_error)");
}
