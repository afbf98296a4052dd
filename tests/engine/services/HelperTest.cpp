/*
 * A shell script is run as a child process, and the test polls for the lines it prints until it
 * ends.
 */
#include "engine/services/Helper.h"

#include <chrono>
#include <thread>

using namespace Engine;

// Waits for so many lines, or until the program has ended.
static std::vector<std::string> Hear(Helper& helper, size_t count)
{
    std::vector<std::string> heard;
    while (heard.size() < count) {
        auto lines = helper.TakeLines();
        if (!lines)
            break;
        heard.insert(heard.end(), lines->begin(), lines->end());
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return heard;
}

TEST(Helper, TalksInLinesUntilItsEnd)
{
    Helper helper("/bin/sh", {"-c", "echo one; printf two; read word; echo $word; printf rest"});
    helper.Write("way");
    // Asking for more lines than will come waits for the end. Output is split only at line breaks,
    // so "two" joins the echoed word, and the unfinished "rest" is left out.
    EXPECT_EQ(Hear(helper, 9), (std::vector<std::string>{"one", "twoway"}));
    helper.Write("nobody listens any more");

    Helper missing("/no/such/program", {});
    EXPECT_TRUE(Hear(missing, 1).empty());
}
