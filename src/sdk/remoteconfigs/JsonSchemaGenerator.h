#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// Describes the JSON that a record is read from, for those who write configurations:
//
//     std::string schema = JsonSchemaGenerator().GetSchema<AdsConfig>();
class JsonSchemaGenerator {
public:
    template <class T> std::string GetSchema() { return ToJson(Describe(valueType<T>)); }

private:
    using Schema = Map<String, Json>;

    Schema Describe(const ValueType& type);
    Schema DescribeRecord(const RecordType& type);

    std::vector<const RecordType*> _outer; // records that are being described
};

}
