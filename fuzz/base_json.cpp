/*
 * Reads input into a self-nesting record that mixes lists, maps, polymorphic leaves, optional
 * dates and free JSON, then checks that writing is stable. Input that the first read refuses with
 * a JsonError counts as handled.
 */
#include "base/Poly.h"

using namespace Base;

namespace {

ENUM(Kind, (First, 1), (Second, -2));

struct Tree;
RECORD(Leaf, Record, (String) Name, (Kind) Kind_, (std::optional<DateTime>) At, (TimeSpan) For);
RECORD(Flower, Leaf, (Bytes) Data, (float) Size, (double) Weight, (int8_t) Count);
KINDS(Leaf, Leaf, Flower);

struct Tree : Record {
    List<Tree> Branches;
    Map<int32_t, Poly<Leaf>> Leaves;
    Map<String, Nested<Leaf>> Named;
    Json Any;
    uint64_t Huge = 0;

    FIELDS(Record, FIELD(Branches), FIELD(Leaves), FIELD(Named), FIELD(Any), FIELD(Huge))
};

}

// Whatever can be read can be written, and reads back the same.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    Tree tree;
    try {
        tree = FromJson<Tree>({reinterpret_cast<const char*>(data), size});
    } catch (const JsonError&) {
        return 0;
    }
    std::string text = ToJson(tree, JsonLayout::Indented);
    // This read stands outside the try, so refusing the program's own output ends the run just as
    // a different text does.
    if (ToJson(FromJson<Tree>(text), JsonLayout::Indented) != text)
        abort();
    return 0;
}
