/*
 * Pins the exact JSON text that JsonSchemaGenerator returns for a record with one field of each
 * interesting kind and for a bare uint64_t, so that even a changed order of keys fails the test.
 */
#include "sdk/remoteconfigs/JsonSchemaGenerator.h"

#include <gtest/gtest.h>

using namespace ZandorraSDK;

namespace {

// High has no number of its own and follows Medium, so the values are 0, 2 and 3, as the expected
// enum list shows.
ENUM_OF(uint8_t, Size, (Low), (Medium, 2), (High));

struct Gift : Record {
    String userName;
    std::optional<int16_t> count;
    Size size = Size::Low;
    DateTime until;
    List<Gift> inner;
    Map<String, bool> flags;
    Json other;

    FIELDS(Record, FIELD(userName, "name"), FIELD(count), FIELD(size), FIELD(until), FIELD(inner),
        FIELD(flags), FIELD(other))
};

}

TEST(JsonSchemaGeneratorTest, DescribesARecord)
{
    // Gift contains a list of itself, so the items of inner are expected as a plain object:
    // spelling out their properties would never end.
    EXPECT_EQ(JsonSchemaGenerator().GetSchema<Gift>(),
        R"({"type":"object","properties":{)"
        R"("name":{"type":["string","null"],"title":"userName"},)"
        R"("count":{"type":["integer","null"],"minimum":-32768,"maximum":32767},)"
        R"("size":{"type":"integer","description":"Low;Medium;High","enum":[0,2,3]},)"
        R"("until":{"type":"string"},)"
        R"("inner":{"type":"array","items":{"type":"object"}},)"
        R"("flags":{"type":"object","additionalProperties":{"type":"boolean"}},)"
        R"("other":{}},"additionalProperties":false})");
    EXPECT_EQ(JsonSchemaGenerator().GetSchema<uint64_t>(),
        R"({"type":"integer","minimum":0,"maximum":18446744073709551615})");
}
