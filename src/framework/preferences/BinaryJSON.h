#pragma once

#include "base/ByteView.h"
#include "base/ValueType.h"
#include "base/Zip.h"

namespace ZandorraSDK {

class BinaryError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The compact form in which values lie in the game's own files. Each value is a byte that tells its type and
// then its content; records carry the names of their fields, so they may gain and lose some over time.
//
// It holds whatever JSON does, but for records of one of several kinds and for untyped JSON. Reading checks
// everything, because files get damaged.
class BinaryJSON {
public:
    template <class T> static std::vector<uint8_t> Write(const T& value)
    {
        return Write(&value, TypeAsData<T>());
    }

    template <class T> static T Read(ByteView bytes)
    {
        T value{};
        Read(bytes, &value, TypeAsData<T>());
        return value;
    }

    static std::vector<uint8_t> Write(const void* value, const ValueType& type);
    static void Read(ByteView bytes, void* value, const ValueType& type);
};

// The same, compressed.
class ZBSON {
public:
    template <class T> static std::vector<uint8_t> Write(const T& value)
    {
        return Compress(BinaryJSON::Write(value), ZipFormat::Zlib);
    }

    template <class T> static T Read(ByteView bytes)
    {
        if (auto unpacked = Decompress(bytes))
            return BinaryJSON::Read<T>(*unpacked);
        throw BinaryError("the compressed data is damaged");
    }
};

}
