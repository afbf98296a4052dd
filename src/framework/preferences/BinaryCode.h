#pragma once

#include "framework/preferences/BinaryJSON.h"

// What the writer and the reader of the binary form share.
namespace ZandorraSDK {

enum class BinaryCode : uint8_t {
    Boolean = 1,
    Byte,
    SByte,
    Int16,
    UInt16,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Decimal, // is read but never written
    Char,    // is read but never written
    Double,
    String,
    Object,
    Array,
    Null,
    Dictionary,
    Enum,
};

// Counts how deep values lie in one another.
struct BinaryLevel {
    static constexpr int deepest = 100;

    explicit BinaryLevel(int& depth) : depth(depth)
    {
        if (++depth > deepest)
            throw BinaryError("values are nested too deeply");
    }
    ~BinaryLevel() { --depth; }
    int& depth;
};

}
