#pragma once

#include "base/Record.h"
#include "base/Text.h"

namespace ZandorraSDK {

// What an analytics event tells beside its name:
//
//     CustomParams().Put("code", 404).Put("text", error)
//
// Each kind of value has a map of its own, so one key may stand in several.
struct CustomParams : Record {
    Map<String, int64_t> mapLong = Map<String, int64_t>::Empty();
    Map<String, double> mapDouble = Map<String, double>::Empty();
    Map<String, String> mapString = Map<String, String>::Empty();
    Map<String, int64_t> mapTimestamp = Map<String, int64_t>::Empty(); // Unix seconds

    FIELDS(
        Record, FIELD(mapLong, "i"), FIELD(mapDouble, "d"), FIELD(mapString, "s"), FIELD(mapTimestamp, "t"))

    // All members of a record under their keys, but those that are missing.
    template <IsRecord T> static CustomParams Of(const T& record) { return Of(&record, recordType<T>); }
    static CustomParams Of(const void* record, const RecordType& type);

    template <class T> CustomParams& Put(std::string_view key, const T& value)
    {
        if constexpr (std::is_integral_v<T>)
            mapLong[key] = int64_t(value);
        else if constexpr (std::is_same_v<T, float>)
            mapDouble[key] = *ParseNumber<double>(fmt::format("{:.7g}", value)); // 0.1 stays 0.1
        else if constexpr (std::is_same_v<T, double>)
            mapDouble[key] = value;
        else if constexpr (std::is_same_v<T, DateTime>)
            mapTimestamp[key] = value.ToUtc().ToUnixSeconds();
        else
            mapString[key] = value;
        return *this;
    }

    int32_t Size() const
    {
        return mapLong.Count() + mapDouble.Count() + mapString.Count() + mapTimestamp.Count();
    }
};

}
