/*
 * Runs the tests with a listener that collects the console's error lines and, at the end of each
 * test, compares them with the parts given to `ExpectError`. A part without a line fails the test,
 * and so does a line without a part. The data folder is a temporary one, removed after the run.
 */
#include "base/Console.h"
#include "base/SharedEvent.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <mutex>

using namespace Base;

namespace {

class ErrorWatch : public testing::EmptyTestEventListener {
public:
    ErrorWatch()
    {
        Console::Lines().Add(nullptr, [this](std::string_view line, std::string_view, LineKind kind) {
            if (kind == LineKind::Log || kind == LineKind::Warning)
                return;
            std::lock_guard lock(_mutex);
            _errors.emplace_back(line);
        });
    }

    void Expect(std::string part) { _expected.push_back(std::move(part)); }

private:
    void OnTestStart(const testing::TestInfo&) override
    {
        std::lock_guard lock(_mutex);
        _errors.clear();
    }

    void OnTestEnd(const testing::TestInfo&) override
    {
        std::lock_guard lock(_mutex);
        // Taken out, so that expectations last for one test only.
        auto expected = std::exchange(_expected, {});
        // One line may meet several parts, and one part several lines: "luck" covers both "no
        // luck" and "bad luck".
        auto isIn = [](const std::string& line, const std::string& part) {
            return line.find(part) != line.npos;
        };
        for (const std::string& part : expected) {
            if (std::ranges::none_of(_errors, [&](const auto& line) { return isIn(line, part); }))
                ADD_FAILURE() << "no error was logged with: " << part;
        }
        for (const std::string& line : _errors) {
            if (std::ranges::none_of(expected, [&](const auto& part) { return isIn(line, part); }))
                ADD_FAILURE() << "an unexpected error was logged: " << line;
        }
    }

    std::mutex _mutex;
    std::vector<std::string> _errors; // any thread may log
    std::vector<std::string> _expected;
};

ErrorWatch* watch = nullptr; // the framework owns it

}

void ExpectError(std::string part)
{
    watch->Expect(std::move(part));
}

int main(int count, char** arguments)
{
    testing::InitGoogleMock(&count, arguments);
    Console::printsEverything = true;
    watch = new ErrorWatch;
    // Listeners hear of a test's end in reverse order, so a failure added by this one comes before
    // the printer's verdict.
    testing::UnitTest::GetInstance()->listeners().Append(watch);

    // A test that chooses no folder for its files must not meet those of whoever runs it.
    std::string home = testing::TempDir() + "home-XXXXXX";
    // `mkdtemp` writes the real name over the X's in `home`, so the removal below finds the same
    // folder.
    setenv("XDG_DATA_HOME", mkdtemp(home.data()), 1);
    int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(home);
    return result;
}
