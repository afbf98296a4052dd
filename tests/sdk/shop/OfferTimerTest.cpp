/*
 * Checks when a cron text or a fixed date opens and closes an offer's window. CronSchedule finds
 * the nearest matching times around a moment, and OfferTimer makes of them a start, an end and the
 * next start. The cases are tables of texts, with At and ToText translating between text and UTC
 * time. Tests that read the local clock set TZ for the whole process and must put UTC0 back, or
 * later tests would run in a foreign zone.
 */
#include "sdk/shop/offers/OfferTimer.h"

#include <gtest/gtest.h>

using namespace ZandorraSDK;

namespace {

// The added "Z" makes the text a UTC time whatever the zone of the machine. The result of Parse is
// used unchecked, so the text must be a valid time.
DateTime At(const char* time)
{
    return DateTime::Parse(std::string(time) + "Z")->ToUtc();
}

std::string ToText(const std::optional<DateTime>& time)
{
    return time ? time->ToString("d.M. H:mm") : "never";
}

}

TEST(CronScheduleTest, FindsTheNearestTimes)
{
    const struct {
        const char *cron, *now, *previous, *next;
    } cases[] = {
        {"*/15 * * * *", "2024-05-06T10:15:01", "6.5. 10:15", "6.5. 10:30"},
        {"*/15 * * * *", "2024-05-06T10:15:00", "6.5. 10:15", "6.5. 10:15"},
        {"0 */6 * * *", "2024-05-06T18:01:00", "6.5. 18:00", "7.5. 0:00"},
        {"0 0 */10 * *", "2024-02-25T00:00:00", "21.2. 0:00", "1.3. 0:00"},
        {"0 0 1 */4 *", "2024-05-06T00:00:00", "1.5. 0:00", "1.9. 0:00"},
        {"0 12 * * MON", "2024-05-08T00:00:00", "6.5. 12:00", "13.5. 12:00"},
        {"0 12 1 * mon", "2024-05-28T00:00:00", "27.5. 12:00", "1.6. 12:00"},
        {"0 12 1 * *", "2024-05-28T00:00:00", "1.5. 12:00", "1.6. 12:00"},
        {"0 12 * * MON-FRI", "2024-05-05T13:00:00", "5.5. 12:00", "6.5. 12:00"},
        {"10-20/5 * * * *", "2024-05-06T10:16:00", "6.5. 10:15", "6.5. 10:20"},
        {"1-5,10 * * * *", "2024-05-06T10:06:00", "6.5. 10:05", "6.5. 11:01"},
        {"0  12 * * *", "2024-05-06T23:30:00", "12.4. 23:00", "12.5. 0:00"},
        {"20-10 * * * *", "2024-05-06T10:00:00", "never", "never"},
        {"0 0 31 2 *", "2024-05-06T10:00:00", "never", "never"},
    };
    for (const auto& [cron, now, previous, next] : cases) {
        CronSchedule schedule(cron);
        DateTime time = At(now);
        // The second argument bounds the search. A text that is well formed but matches no day,
        // like 31 February, ends there as "never".
        EXPECT_EQ(ToText(schedule.GetPrevTime(time, time - TimeSpan::FromDays(365))), previous) << cron;
        EXPECT_EQ(ToText(schedule.GetNextTime(time, time + TimeSpan::FromDays(365))), next) << cron;
    }
    // A number far too long for any integer type must be refused in the same way as other wrong
    // texts.
    const std::string tooLong = std::string(100'000, '1') + " * * * *";
    for (const char* text : {"0 12 * *", "0 300 * * *", "1,x * * * *", tooLong.c_str()})
        EXPECT_THROW(CronSchedule{text}, std::invalid_argument) << text;
}

// One timer for all times of a case: it must notice when its window is over.
TEST(OfferTimerTest, OpensItsWindowsInTime)
{
    // The end belongs to the window: 8:30 plus 3600 seconds is still open at 9:30:00. Where one
    // window ends as the next begins, the new one counts. If windows overlap, the oldest that
    // isn't over is shown, so with two days the window of 5.5. is still shown on 6.5. at noon; the
    // next start is the first one not before its end. Duration 0 means no end. The greatest int32
    // is 24855 days and 3:14:07, so that window began on 19.4.1956.
    const struct {
        const char* schedule;
        int32_t duration;
        std::vector<std::pair<const char*, const char*>> states;
    } cases[] = {
        {"30 8 * * *", 3600,
            {{"2024-05-06T08:45:00", "open 6.5. 8:30, 6.5. 9:30, 7.5. 8:30"},
                {"2024-05-06T09:30:00", "open 6.5. 8:30, 6.5. 9:30, 7.5. 8:30"},
                {"2024-05-06T09:31:00", "closed 7.5. 8:30, 7.5. 9:30, 8.5. 8:30"},
                {"2024-05-06T08:00:00", "closed 6.5. 8:30, 6.5. 9:30, 7.5. 8:30"}}},
        {"0 0 * * *", 0,
            {{"2024-05-06T23:59:59", "open 6.5. 0:00, never, 7.5. 0:00"},
                {"2024-05-07T00:00:00", "open 7.5. 0:00, never, 8.5. 0:00"}}},
        {"0 0 * * *", std::numeric_limits<int32_t>::max(),
            {{"2024-05-06T12:00:00", "open 19.4. 0:00, 7.5. 3:14, 8.5. 0:00"}}},
        {"0 0 * * *", 86400,
            {{"2024-05-06T12:00:00", "open 6.5. 0:00, 7.5. 0:00, 7.5. 0:00"},
                {"2024-05-07T00:00:00", "open 7.5. 0:00, 8.5. 0:00, 8.5. 0:00"}}},
        {"0 0 * * *", 2 * 86400, // they overlap
            {{"2024-05-06T12:00:00", "open 5.5. 0:00, 7.5. 0:00, 7.5. 0:00"},
                {"2024-05-07T00:00:00", "open 6.5. 0:00, 8.5. 0:00, 8.5. 0:00"},
                {"2024-05-07T23:59:59", "open 6.5. 0:00, 8.5. 0:00, 8.5. 0:00"}}},
        {"0 0 29 2 *", 60, {{"2026-06-01T00:00:00", "closed never, never, never"}}},
        {"1.6.2024", 86400,
            {{"2024-05-31T23:59:59", "closed 1.6. 0:00, 2.6. 0:00, never"},
                {"2024-06-01T00:00:00", "open 1.6. 0:00, 2.6. 0:00, never"},
                {"2024-06-02T00:00:01", "closed 1.6. 0:00, 2.6. 0:00, never"}}},
        {"01.06.2024 10:5", 0, {{"2030-01-01T00:00:00", "open 1.6. 10:05, never, never"}}},
    };
    for (const auto& [schedule, duration, states] : cases) {
        // The moments of the first case end with a step back from 9:31 to 8:00. The timer must
        // then show the window of that day again, not the later one it found before.
        OfferTimer timer(schedule, duration, false);
        for (const auto& [now, expected] : states) {
            TimerState state = timer.GetTimerState(At(now));
            EXPECT_EQ(fmt::format("{} {}, {}, {}", state.isActive ? "open" : "closed",
                          ToText(state.startTime), ToText(state.endTime), ToText(state.nextStartTime)),
                expected)
                << schedule << " at " << now;
        }
    }
}

TEST(OfferTimerTest, ReadsLocalTimes)
{
    // EST5 is five hours behind UTC, so noon there is 17:00 UTC. Reading either text as UTC would
    // give a start five hours off.
    setenv("TZ", "EST5", 1);
    // The C library takes over a changed TZ for certain only with this call.
    tzset();
    DateTime noon = DateTime(2024, 6, 1, 12, 0, 0, DateKind::Local).ToUtc();
    EXPECT_EQ(OfferTimer("1.6.2024 12:00", 0, true).GetTimerState(noon).startTime, noon);
    EXPECT_EQ(OfferTimer("0 12 * * *", 0, true).GetTimerState(noon).startTime, noon);
    setenv("TZ", "UTC0", 1);
    tzset();
}

// A day may have 23 or 25 hours. Times are those of UTC.
TEST(OfferTimerTest, KeepsToTheLocalClockWhenThatChanges)
{
    // In these POSIX rules M3.5.0 is the last Sunday of March, and the hour after the slash is the
    // local time of the change, 2:00 if none is given. The sign is reversed: CET-1 is one hour
    // ahead of UTC.
    constexpr const char *berlin = "CET-1CEST,M3.5.0,M10.5.0/3", *havana = "CST5CDT,M3.2.0/0,M11.1.0/1";
    // Durations run on the local clock. From Saturday, 30.3., 0:00 in Berlin, 48 hours end on
    // Monday at 0:00, which is only 47 real hours later: 29.3. 23:00 to 31.3. 22:00 UTC. The day
    // of 27.10. lasts 25 hours. An hour that occurs twice counts from its first 2:00: a window of
    // four hours from 22:00 ends at 0:00 UTC and doesn't open again at 1:00 UTC. In Havana the
    // midnight of 10.3. doesn't exist, and 1:00, which is 5:00 UTC, takes its place.
    const struct {
        const char *zone, *schedule;
        int32_t hours;
        const char *now, *expected;
    } cases[] = {
        {berlin, "0 0 * * 6", 48, "2024-03-31T21:59:59", "open 29.3. 23:00, 31.3. 22:00"},
        {berlin, "0 0 * * *", 24, "2024-10-27T22:30:00", "open 26.10. 22:00, 27.10. 23:00"},
        {berlin, "0 * * * *", 1, "2024-10-27T00:30:00", "open 27.10. 0:00, 27.10. 2:00"},
        // After 2:59 it is 2:00 again.
        {berlin, "0 22 * * *", 4, "2024-10-27T00:00:00", "open 26.10. 20:00, 27.10. 0:00"},
        {berlin, "0 22 * * *", 4, "2024-10-27T01:00:00", "closed 27.10. 21:00, 28.10. 1:00"},
        {berlin, "30 2 * * *", 24, "2024-10-27T01:15:00", "open 27.10. 0:30, 28.10. 1:30"},
        // After 23:59 it is 1:00.
        {havana, "0 0 * * *", 24, "2024-03-10T04:59:59", "open 9.3. 5:00, 10.3. 5:00"},
        {havana, "0 0 * * *", 24, "2024-03-10T05:00:01", "open 10.3. 5:00, 11.3. 4:00"},
    };
    for (const auto& [zone, schedule, hours, now, expected] : cases) {
        setenv("TZ", zone, 1);
        tzset();
        TimerState state = OfferTimer(schedule, hours * 3600, true).GetTimerState(At(now));
        EXPECT_EQ(fmt::format("{} {}, {}", state.isActive ? "open" : "closed", ToText(state.startTime),
                      ToText(state.endTime)),
            expected)
            << schedule << " at " << now;
    }
    setenv("TZ", "UTC0", 1);
    tzset();
}

TEST(OfferTimerTest, NeverOpensForAWrongText)
{
    // Duration 0 has no end and 2030 lies after the dates, so a text wrongly accepted as a date of
    // 2024 would show as open. The constructor doesn't throw here, though CronSchedule does for
    // four fields.
    for (const char* schedule : {"1.13.2024", "2024.06.01", "1.6.2024 10", "0 12 * *", "", "noon"}) {
        TimerState state = OfferTimer(schedule, 0, false).GetTimerState(At("2030-01-01T00:00:00"));
        EXPECT_FALSE(state.isActive || state.startTime) << schedule;
    }
}
