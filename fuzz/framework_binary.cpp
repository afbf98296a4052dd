/*
 * Reads input as a binary record that holds itself in lists and maps, writes it, and requires that
 * reading and writing once more gives identical bytes.
 */
#include "base/Record.h"
#include "framework/preferences/BinaryJSON.h"

using namespace ZandorraSDK;

namespace {

ENUM(Kind, (First, 1), (Second, -2));

struct Tree : Record {
    List<Tree> Branches;
    Map<int32_t, String> Leaves;
    Map<String, Nested<Tree>> Named;
    Map<Kind, std::optional<double>> Weights;
    Bytes Data;
    DateTime At;
    uint64_t Huge = 0;
    int8_t Small = 0;
    bool IsGreen = false;

    FIELDS(Record, FIELD(Branches), FIELD(Leaves), FIELD(Named), FIELD(Weights), FIELD(Data), FIELD(At),
        FIELD(Huge), FIELD(Small), FIELD(IsGreen))
};

}

// Whatever can be written reads back the same.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    std::vector<uint8_t> written;
    try {
        // Only this first pass may refuse its input. Its output is the reference, because the
        // input itself may be laid out differently.
        written = BinaryJSON::Write(BinaryJSON::Read<Tree>({data, size}));
    } catch (const BinaryError&) {
        return 0;
    }
    // Comparing bytes rather than trees also works for a NaN weight, which doesn't equal itself.
    if (BinaryJSON::Write(BinaryJSON::Read<Tree>(written)) != written)
        abort();
    return 0;
}
