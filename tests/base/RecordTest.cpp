/*
 * Checks how records travel to JSON and back. The Sample types declare their fields through
 * macros, and ToJson and FromJson work from these declarations. One large record takes every kind
 * of field through a round trip. The other tests cover what peers may send: other letter case,
 * repeated, missing or unknown keys, kinds added later, and damaged text with the message it
 * causes. Poly holds one of several record kinds, named by "$type", and Signed keeps the text it
 * was read from.
 */
#include "base/Poly.h"
#include "base/Signed.h"

#include <gmock/gmock.h>

using namespace Base;

namespace Sample {

// No member is 0, so Rarity(0) stands for an unset value in Spare below.
ENUM(Rarity, (Common, 1), (Rare, 2));

// Types stand in parentheses so that the comma in one such as Map<int32_t, String> doesn't split
// the macro's argument.
RECORD(Item, Record, (std::optional<DateTime>) ExpiresAt);
RECORD(MoneyItem, Item, (int64_t) Amount);
// The underscore keeps the field from having the same name as its type; it also appears in the
// JSON key.
RECORD(CardItem, Item, (String) CardKey, (Rarity) Rarity_);
RECORD(GoldCardItem, CardItem, (bool) IsShiny);
// Lists the kinds a Poly<Item> can read; their names are the values of "$type".
KINDS(Item, MoneyItem, CardItem, GoldCardItem);

RECORD(Guest, Record, (String) Name);
RECORD(Friend, Guest, (int32_t) Gifts);
KINDS(Guest, Friend);
RECORD(Visit, Record, (Poly<Guest>) Who, (int32_t) Days);
RECORD(Room, Record, (int32_t) Number, (Visit) Next);

RECORD(Random, Record, (int32_t) Seed, (int32_t) Iteration);

RECORD(Everything, Record,
    (bool) IsOn,
    (uint8_t) Small,
    (int64_t) Large,
    (uint64_t) Huge,
    (float) Single,
    (double) Double,
    (Rarity) Kind,
    (String) Name,
    (Secret) Signature,
    (Bytes) Data,
    (DateTime) At,
    (TimeSpan) For,
    (Random) State,
    (Nested<Random>) Before,
    (List<int32_t>) Numbers,
    (List<Poly<Item>>) Items,
    (Map<int32_t, String>) Texts,
    (Map<Rarity, Random>) States,
    (std::optional<int32_t>) Limit,
    (Json) Payload);

// One field may have several keys: Hash is read from "hash" or "h" but written only as "hash".
template <class T> struct Answer : Record {
    Nested<T> Settings;
    String Hash;

    FIELDS(Record, FIELD(Settings, "settings", leftOutWhenNull), FIELD(Hash, "hash", leftOutWhenNull),
        FIELD(Hash, "h", onlyRead))
};

// Every field starts at the zero of its type, so a fresh Spare writes an empty object. For the
// String that is null, and an empty text is still written.
struct Spare : Record {
    int32_t Number = 0;
    bool IsSet = false;
    double Share = 0;
    Rarity Kind = Rarity(0);
    String Name;

    FIELDS(Record, FIELD(Number, "n", leftOutWhenZero), FIELD(IsSet, "b", leftOutWhenZero),
        FIELD(Share, "d", leftOutWhenZero), FIELD(Kind, "k", leftOutWhenZero),
        FIELD(Name, "s", leftOutWhenZero))
};

RECORD(Ticket, Record,
    (Signed<Random>) Payload,
    (Signed<Poly<Item>>) Bonus,
    (Secret) Signature);

// A record may hold a list of itself. Weight starts at 5 to show that a key missing from the text
// leaves the initial value.
struct Tree : Record {
    int32_t Weight = 5;
    List<Tree> Branches;

    FIELDS(Record, FIELD(Weight), FIELD(Branches))
};

}

using namespace Sample;

TEST(Record, KeepsEveryValueOnItsWayThroughJson)
{
    // Uses the limits of the integer types, an enum value without a name, a control character, an
    // empty list next to fields left null, and a null between two kinds of item.
    Everything value{.IsOn = true,
        .Small = 255,
        .Large = INT64_MIN,
        .Huge = UINT64_MAX,
        .Single = 0.1f,
        .Double = 1,
        .Kind = Rarity(77),
        .Name = "a\"b\\\n\x01 ü",
        .Data = {1, 2, 3},
        .At = DateTime(638'000'000'012'345'678, DateKind::Utc),
        .For = TimeSpan(-12'345'678),
        .State = {.Seed = 3},
        .Numbers = List<int32_t>::Empty(),
        .Items = {MoneyItem{{}, 5}, nullptr, GoldCardItem{{{}, "gold", Rarity::Rare}, true}},
        .Texts = {{5, "five"}, {-1, "minus"}},
        .States = {{Rarity::Rare, {.Seed = 9}}},
        .Payload = Json::Parse(R"( {"b": 1.50, "$type":"X", "a":[null]} )")};

    std::string text = ToJson(value);
    // Fields of the base record come before the record's own. An enum is written as its number,
    // but by its name as a map key. Payload keeps its text to the letter, with 1.50, its spaces
    // and its own "$type"; only the blanks around it go.
    EXPECT_EQ(text,
        R"({"IsOn":true,"Small":255,"Large":-9223372036854775808,"Huge":18446744073709551615,"Single":0.1,)"
        R"("Double":1.0,"Kind":77,"Name":"a\"b\\\n\u0001 ü","Signature":null,"Data":"AQID",)"
        R"("At":"2022-09-28T22:13:21.2345678Z","For":"-00:00:01.2345678","State":{"Seed":3,"Iteration":0},)"
        R"("Before":null,"Numbers":[],"Items":[{"$type":"MoneyItem","ExpiresAt":null,"Amount":5},null,)"
        R"({"$type":"GoldCardItem","ExpiresAt":null,"CardKey":"gold","Rarity_":2,"IsShiny":true}],)"
        R"("Texts":{"5":"five","-1":"minus"},"States":{"Rare":{"Seed":9,"Iteration":0}},"Limit":null,)"
        R"("Payload":{"b": 1.50, "$type":"X", "a":[null]}})");

    auto read = FromJson<Everything>(text);
    EXPECT_TRUE(read == value);
    EXPECT_EQ(ToJson(read), text);
    // Asking for a base kind works too: the item is a GoldCardItem.
    EXPECT_EQ(read.Items[2].As<CardItem>()->CardKey, "gold");
    // Reading through a null Poly gives the fields of a default record instead of failing.
    EXPECT_EQ(read.Items[1]->ExpiresAt, std::nullopt);
    EXPECT_FALSE(read.Items[0].Is<CardItem>());
    EXPECT_EQ(read.Payload["a"].As<List<Json>>().size(), 1);

    read.States[Rarity::Rare].Seed = 8;
    EXPECT_FALSE(read == value);
}

// Copies of a Poly share one record until one of them is edited. Edit then makes its own copy
// first, so the other keeps 5. Once nothing is shared, it changes the record in place and the
// address stays the same. Edit for a kind that isn't held gives null.
TEST(Record, CopiesASharedKindBeforeItChanges)
{
    Poly<Item> item = MoneyItem{.Amount = 5};
    Poly<Item> copy = item;
    EXPECT_EQ(item.Edit<CardItem>(), nullptr);
    item.Edit<MoneyItem>()->Amount = 6;
    EXPECT_EQ(copy.As<MoneyItem>()->Amount, 5);

    const MoneyItem* own = item.As<MoneyItem>();
    item.Edit<MoneyItem>()->Amount = 7;
    EXPECT_EQ(item.As<MoneyItem>(), own);
}

TEST(Record, ReadsWhatPeersWrite)
{
    // Keys match in any letter case, and the last of several wins. The second State replaces the
    // first as a whole, so Iteration is 0 again and not 2. "$type" may come after other fields,
    // and text behind the closing brace is ignored.
    auto read = FromJson<Everything>(R"({"unknown":{"deep":[1,{"x":"}"}]},"NAME":"by case","name":"wins",
        "State":{"Seed":1,"Iteration":2},"Kind":"rare","State":{"Seed":7},"Texts":null,"Before":{"seed":4},
        "Items":[{"Amount":3,"$type":"MoneyItem"}],"Name":"half \ud83d pair \\ \ud83d\ude00"} trailing " text)");
    // Half of a surrogate pair can't be stored as UTF-8 and becomes the replacement character,
    // while a whole pair becomes one character.
    EXPECT_EQ(read.Name, "half \uFFFD pair \\ \U0001F600");
    EXPECT_EQ(read.Kind, Rarity::Rare);
    EXPECT_TRUE(read.State == (Random{.Seed = 7}));
    EXPECT_TRUE(read.Texts.IsNull());
    EXPECT_EQ(read.Before->Seed, 4);
    EXPECT_EQ(read.Items[0].As<MoneyItem>()->Amount, 3);

    EXPECT_EQ(FromJson<int32_t>(" 42"), 42);
    FromJson<Record>(R"({"unknown":1})");
    EXPECT_EQ(FromJson<Tree>(R"({"Branches":[{}]})").Branches[0].Weight, 5);
    EXPECT_EQ(ToJson(FromJson<Answer<Random>>(R"({"hash":"x"})")), R"({"hash":"x"})");
    EXPECT_EQ(ToJson(FromJson<Answer<Random>>(R"({"h":"x"})")), R"({"hash":"x"})");
    // An empty object is not null, so settings is written with all its fields.
    EXPECT_EQ(ToJson(FromJson<Answer<Random>>(R"({"settings":{}})"), JsonLayout::Indented),
        "{\n  \"settings\": {\n    \"Seed\": 0,\n    \"Iteration\": 0\n  }\n}");

    EXPECT_EQ(ToJson(Spare()), "{}");
    EXPECT_EQ(ToJson(Spare{.Number = -1, .IsSet = true, .Share = 0.5, .Kind = Rarity::Rare, .Name = ""}),
        R"({"n":-1,"b":true,"d":0.5,"k":2,"s":""})");
}

TEST(Record, SaysWhereTheTextIsWrong)
{
    struct Case {
        std::string text;
        std::string message;
    };
    // 70 levels are more than the reader accepts. The limit holds even for Json, which is kept as
    // text.
    std::string deep = R"({"Payload":)" + std::string(70, '[') + std::string(70, ']') + "}";
    // The message starts with the path to the value, made of field names, list indices and map
    // keys.
    for (const Case& test :
        std::initializer_list<Case>{{R"({"Items":[null,{"$type":"MoneyItem","Amount":"x"}]})",
                                        "Items[1].Amount: a whole number of the right size is expected"},
            {R"({"Items":[{"Amount":1}]})", "Items[0]: \"$type\" is missing"},
            {R"({"Small":256})", "Small: the number is out of range"},
            {R"({"Small":null})", "Small: null is not allowed here"},
            {R"({"At":"yesterday"})", "At: a date is expected"},
            {R"({"Texts":{"":"x"}})", "Texts: a whole number is expected as key"},
            {R"({"Texts":{"99999999999999999999":"x"}})",
                "Texts.99999999999999999999: a whole number is expected as key"},
            {R"({"States":{"Rare":{"Seed":1.5}}})",
                "States.Rare.Seed: a whole number of the right size is expected"},
            {deep, "Payload: the text is nested too deeply"}}) {
        try {
            FromJson<Everything>(test.text);
            // FAIL returns from the test at once, so the cases after it don't run.
            FAIL() << test.text;
        } catch (const JsonError& error) {
            EXPECT_EQ(error.what(), test.message);
        }
    }

    // Json keeps its text unparsed in the record, but it must still be checked in full while it is
    // read: 01 is no JSON number, and the byte FF never occurs in UTF-8.
    for (std::string_view damaged : {"", " ", "{", "[1,2", R"({"Numbers":[1,2)", R"({"Numbers":[1 2]})",
             R"({"Name":"x)", R"({"Name":"\q"})", R"({"Payload":[1,nul]})", R"({"Payload":{"a":1)",
             R"({"Payload":[01]})", "{\"Name\":\"\xFF\"}"}) {
        EXPECT_THROW(FromJson<Everything>(damaged), JsonError) << damaged;
        EXPECT_THROW(FromJson<Json>(damaged), JsonError) << damaged;
    }
}

TEST(Record, LeavesOutWhatLaterVersionsHaveAdded)
{
    // Uncle is not among the kinds of Guest, so it stands for one that a later version has added.
    std::string uncle = R"({"$type":"Uncle","Name":"Bo","Cars":[{}]})",
                ada = R"({"$type":"Friend","Gifts":2})";
    // Doubled braces are single ones to fmt. "Who" comes first in one visit and last in the other,
    // so the order of keys must not matter.
    std::string visits = fmt::format(R"([{{"Who":{},"Days":1}},{{"Days":2,"Who":{}}}])", uncle, ada);
    // The unknown kind is left out of the list, while a null that was really sent stays.
    EXPECT_EQ(ToJson(FromJson<List<Poly<Guest>>>(fmt::format("[{},{},null]", uncle, ada))),
        R"([{"$type":"Friend","Name":null,"Gifts":2},null])");
    // A visit in the list whose guest is unknown is dropped as a whole.
    EXPECT_EQ(FromJson<List<Visit>>(visits).size(), 1);

    auto rooms = FromJson<List<Room>>(fmt::format(R"([{{"Next":{{"Who":{}}},"Number":5}}])", uncle));
    ASSERT_EQ(rooms.size(), 1); // the room stays, though its next guest is of an unknown kind
    EXPECT_EQ(rooms[0].Number, 5);
    EXPECT_TRUE(rooms[0].Next.Who.IsNull());

    // Epic is no member of Rarity, so its entry is skipped before its value, which doesn't fit
    // Random, can cause an error.
    auto states = FromJson<Map<Rarity, Random>>(R"({"Epic":{"Seed":[1]},"Rare":{"Seed":2}})");
    EXPECT_EQ(states.Count(), 1);
    EXPECT_EQ(states[Rarity::Rare].Seed, 2);
}

TEST(Record, KeepsSecretsOutOfTheLog)
{
    EXPECT_THAT(ToJson(Everything{.Signature = "token"}, JsonLayout::ForLog),
        testing::HasSubstr(R"("Signature":"***")"));
}

TEST(Record, WritesSmallLettersForWhoWantsThem)
{
    EXPECT_EQ(ToJson(Random{.Seed = 1}, JsonLayout::CamelCase), R"({"seed":1,"iteration":0})");
}

// A signature covers the exact text, so a value that was only read, or copied, is written with its
// spacing, key order and unknown fields as they came. The log gets the fields instead, and
// assigning a new value gives up the kept text.
TEST(Record, SendsSignedValuesBackAsTheyCame)
{
    std::string text = R"({"Payload":{"extra":[1.50], "iteration" : 7},)"
                       R"("Bonus":{ "Amount":5,"$type":"MoneyItem"},"Signature":"a+b="})";
    auto ticket = FromJson<Ticket>(text);
    EXPECT_EQ(ticket.Payload->Iteration, 7);
    EXPECT_EQ((*ticket.Bonus).As<MoneyItem>()->Amount, 5);
    EXPECT_EQ(ticket.Bonus->ExpiresAt, std::nullopt);

    Ticket copy = ticket;
    EXPECT_EQ(ToJson(copy), text);
    EXPECT_EQ(ToJson(copy, JsonLayout::ForLog),
        R"({"Payload":{"Seed":0,"Iteration":7},)"
        R"("Bonus":{"$type":"MoneyItem","ExpiresAt":null,"Amount":5},"Signature":"***"})");

    copy.Payload = Random{.Seed = 1};
    copy.Bonus = nullptr;
    EXPECT_EQ(ToJson(copy), R"({"Payload":{"Seed":1,"Iteration":0},"Bonus":null,"Signature":"a+b="})");
    // The assignment to the copy must not reach the ticket it was made from.
    EXPECT_EQ(ticket.Payload->Iteration, 7);

    // A wrong value is reported while reading, not when the payload is first used.
    EXPECT_THROW(FromJson<Ticket>(R"({"Payload":{"Seed":"one"}})"), JsonError);
}
