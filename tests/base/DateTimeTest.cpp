/*
 * Checks how dates and time spans are read, written, converted and kept within their range. Most
 * date tests go through text, because it shows the clock time, the fraction and the offset at
 * once. The results of local conversions depend on the TZ variable, which the whole process
 * shares, so a test that needs a zone sets it through the fixture before it parses or converts.
 * The fixture puts UTC back afterwards.
 */
#include "base/DateTime.h"
#include "base/MainLoop.h"

#include <cstdlib>
#include <ctime>

using namespace Base;

namespace {

class DateTimeTest : public testing::Test {
protected:
    // Runs after a failed test too, so a zone never leaks into the next test.
    ~DateTimeTest() override { SetZone("UTC0"); }

    // Rules written out, so that no time-zone files are needed.
    static void SetZone(const char* rules)
    {
        setenv("TZ", rules, 1);
        // The C library goes by the new TZ value for certain only after this call.
        tzset();
    }

    // In these rules the sign counts westward, so CET-1 is one hour ahead of UTC. M3.5.0 is the
    // last Sunday of March, at 02:00 unless a time follows, as /3 does for October.
    static constexpr const char* berlin = "CET-1CEST,M3.5.0,M10.5.0/3";
    static constexpr const char* newYork = "EST5EDT,M3.2.0,M11.1.0";
};

}

TEST_F(DateTimeTest, TextSurvivesARoundTrip)
{
    // Texts with an offset come back unchanged only if it is the zone's own on that date: -05:00
    // in February, -04:00 in July.
    SetZone(newYork);
    for (const char* text : {"0001-01-01T00:00:00", "2024-02-29T12:30:00Z", "2024-02-29T12:30:00.0000001",
             "9999-12-31T23:59:59.9999999Z", "2024-02-29T12:30:00.25-05:00", "2024-07-01T00:00:00-04:00",
             "0001-01-01T00:00:00-05:00"}) {
        auto date = DateTime::Parse(text);
        ASSERT_TRUE(date) << text;
        EXPECT_EQ(date->ToString(), text);
        EXPECT_EQ(DateTime::FromBinary(date->ToBinary())->ToString(), text);
    }
    EXPECT_EQ(DateTime::Parse("2024-02-29"), DateTime(2024, 2, 29));
    // 01:00 at +02:00 is 23:00 UTC on the day before, which is 18:00 in New York.
    EXPECT_EQ(DateTime::Parse("2024-03-01T01:00:00+02:00")->ToString(), "2024-02-29T18:00:00-05:00");
}

TEST_F(DateTimeTest, RefusesBadText)
{
    for (const char* text : {"", "2024", "2023-02-29", "0000-01-01", "2024-13-01", "2024-02-29T24:00:00",
             "2024-02-29T12:30", "2024-02-29T12:30:00.", "2024-02-29T12:30:00ZZ", "2024-02-29T12:30:00+1:00",
             "2024-02-29T12:30:00+00:60", "2024-02-29 12:30:00", " 2024-02-29"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;
    EXPECT_FALSE(DateTime::FromBinary(-1));
    EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
    // 257 is 1 when cut to eight bits, so the month must be checked before it is narrowed.
    EXPECT_THROW(DateTime(2023, 257, 1), std::out_of_range);
}

TEST_F(DateTimeTest, ConvertsBetweenClocksAroundTheirChanges)
{
    struct Case {
        const char* zone;
        const char* utc;
        const char* local;
    };
    // The cases lie next to the hour that is skipped in spring and the one that comes twice in
    // autumn. At 00:00 UTC on 27 October Berlin shows 02:00 for the first time, still at +02:00.
    // The offset in the local text tells the two apart on the way back.
    for (auto [zone, utc, local] :
        std::initializer_list<Case>{{berlin, "2024-03-31T00:59:59Z", "2024-03-31T01:59:59+01:00"},
            {berlin, "2024-03-31T01:00:00Z", "2024-03-31T03:00:00+02:00"},
            {berlin, "2024-10-26T23:59:59Z", "2024-10-27T01:59:59+02:00"},
            {berlin, "2024-10-27T00:00:00Z", "2024-10-27T02:00:00+02:00"},
            {berlin, "2024-10-27T02:00:00Z", "2024-10-27T03:00:00+01:00"},
            {newYork, "2024-03-10T06:59:59Z", "2024-03-10T01:59:59-05:00"},
            {newYork, "2024-03-10T07:00:00Z", "2024-03-10T03:00:00-04:00"},
            {newYork, "2024-11-03T07:00:00Z", "2024-11-03T02:00:00-05:00"}}) {
        SetZone(zone);
        EXPECT_EQ(DateTime::Parse(utc)->ToLocal().ToString(), local);
        EXPECT_EQ(DateTime::Parse(local)->ToUtc().ToString(), utc);
    }
}

TEST_F(DateTimeTest, StopsAtItsEnds)
{
    // TimeSpan(1) is a single tick, the smallest step past the end.
    EXPECT_EQ(DateTime::Max() + TimeSpan(1), DateTime::Max());
    EXPECT_EQ(DateTime(2024, 1, 1) - TimeSpan::Max(), DateTime::Min());
    EXPECT_EQ(DateTime(2024, 1, 1) - TimeSpan::Min(), DateTime::Max());
    EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MAX), DateTime::Max());
    EXPECT_EQ(DateTime::FromUnixSeconds(INT64_MIN), DateTime::Min());
    SetZone(newYork);
    // New York is behind UTC, so the local time would lie before the first date.
    EXPECT_EQ(DateTime().ToLocal(), DateTime::Min());
}

TEST_F(DateTimeTest, FollowsTheLoopsClock)
{
    SetZone(berlin);
    DateTime start(2024, 7, 1, DateKind::Utc);
    // While this loop lives, the current time comes from its start ticks plus the time stepped,
    // not from the system.
    MainLoop loop({.manual = true, .wallClockTicks = start.Ticks()});
    loop.Step(1.5);
    EXPECT_EQ(DateTime::UtcNow().ToString(), "2024-07-01T00:00:01.5Z");
    EXPECT_EQ(DateTime::Now().ToString(), "2024-07-01T02:00:01.5+02:00");
}

TEST_F(DateTimeTest, HasPartsAndPatterns)
{
    // 60 milliseconds tell the fraction patterns apart: fff writes 060, FFF drops the last zero
    // and writes 06.
    DateTime date = DateTime(2024, 2, 29, 15, 4, 5, DateKind::Utc) + TimeSpan::FromMilliseconds(60);
    EXPECT_EQ(date.DayOfWeek(), DayOfWeek::Thursday);
    EXPECT_EQ(date.Date(), DateTime(2024, 2, 29));
    EXPECT_EQ(date.ToString("yyyy-MM-dd HH:mm:ss.fff"), "2024-02-29 15:04:05.060");
    // Quoted text is copied as it stands, and the single quote at the end, which has no partner,
    // is dropped.
    EXPECT_EQ(date.ToString("dddd d MMMM yy, h:m:s tt HH.FFF 'day' x'"),
        "Thursday 29 February 24, 3:4:5 PM 15.06 day x");
    // With no fraction left to write, FFF takes the point before it away too.
    EXPECT_EQ(date.Date().ToString("HH:mm:ss.FFF "), "00:00:00 ");
    EXPECT_EQ(date.ToUnixSeconds(), 1709219045);
    EXPECT_EQ(DateTime::FromUnixSeconds(1709219045).ToString(), "2024-02-29T15:04:05Z");
}

TEST_F(DateTimeTest, ReadsHttpDates)
{
    auto date = DateTime::ParseHttpDate("Sun, 06 Nov 1994 08:49:37 GMT");
    ASSERT_TRUE(date);
    EXPECT_EQ(date->ToString(), "1994-11-06T08:49:37Z");
    for (const char* text :
        {"", "Sun, 06 Xxx 1994 08:49:37 GMT", "Sun, 06 Nov 1994 08:49:37", "Sun, 32 Nov 1994 08:49:37 GMT"})
        EXPECT_FALSE(DateTime::ParseHttpDate(text)) << text;
}

TEST(TimeSpanTest, TextSurvivesARoundTrip)
{
    // The last two are the ends of a 64-bit count of 100-nanosecond ticks. The negative end
    // reaches one tick further, so it can't be read as a positive number and then negated.
    for (const char* text : {"00:00:00", "00:01:00", "-1.02:03:04.0500000", "10675199.02:48:05.4775807",
             "-10675199.02:48:05.4775808"}) {
        auto span = TimeSpan::Parse(text);
        ASSERT_TRUE(span) << text;
        EXPECT_EQ(span->ToString(), text);
    }
    EXPECT_EQ(TimeSpan::Parse("1:02:03.5"), TimeSpan(1, 2, 3) + TimeSpan::FromSeconds(0.5));
    for (const char* text : {"", "-", "1", "00:60:00", "24:00:00", "1.:00:00", "10675199.02:48:05.4775808",
             "99999999.00:00:00", "00:00:00x"})
        EXPECT_FALSE(TimeSpan::Parse(text)) << text;
}

TEST(TimeSpanTest, StopsAtItsEnds)
{
    EXPECT_EQ(TimeSpan::Max() + TimeSpan(1), TimeSpan::Max());
    EXPECT_EQ(TimeSpan::Min() - TimeSpan(1), TimeSpan::Min());
    // The exact result is one tick more than the largest span, so it stops there.
    EXPECT_EQ(TimeSpan() - TimeSpan::Min(), TimeSpan::Max());
    EXPECT_EQ(TimeSpan::FromDays(1e300), TimeSpan::Max());
    EXPECT_EQ(TimeSpan::FromHours(-0.5).TotalMinutes(), -30);
}
