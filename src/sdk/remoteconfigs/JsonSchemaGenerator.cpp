#include "sdk/remoteconfigs/JsonSchemaGenerator.h"

#include "base/Text.h"
#include "base/ValueAccess.h"

#include <limits>

namespace ZandorraSDK {

using Schema = Map<String, Json>;

static Schema OfType(const char* name)
{
    return {{"type", Json::Of(String(name))}};
}

template <class Number> static Schema OfInteger()
{
    Schema schema = OfType("integer");
    schema["minimum"] = Json::Of(std::numeric_limits<Number>::min());
    schema["maximum"] = Json::Of(std::numeric_limits<Number>::max());
    return schema;
}

static Schema OfEnum(const EnumDetails& details)
{
    Schema schema = OfType("integer");
    if (!details.info)
        return schema;
    std::vector<std::string> names;
    List<int64_t> values;
    for (const EnumMember& member : details.info().MembersByUnsignedValue()) {
        names.push_back(member.name);
        values.push_back(member.value);
    }
    schema["description"] = Json::Of(String(Join(names, ";")));
    schema["enum"] = Json::Of(values);
    return schema;
}

static Schema OrNull(Schema schema)
{
    Json& type = schema["type"];
    type = Json::Of(List<Json>{type, Json::Of(String("null"))});
    return schema;
}

Schema JsonSchemaGenerator::Describe(const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Bool:
        return OfType("boolean");
    case ValueKind::Int8:
        return OfInteger<int8_t>();
    case ValueKind::Int16:
        return OfInteger<int16_t>();
    case ValueKind::Int32:
        return OfInteger<int32_t>();
    case ValueKind::Int64:
        return OfInteger<int64_t>();
    case ValueKind::UInt8:
        return OfInteger<uint8_t>();
    case ValueKind::UInt16:
        return OfInteger<uint16_t>();
    case ValueKind::UInt32:
        return OfInteger<uint32_t>();
    case ValueKind::UInt64:
        return OfInteger<uint64_t>();
    case ValueKind::Float:
    case ValueKind::Double:
        return OfType("number");
    case ValueKind::Enum:
        return OfEnum(Details<EnumDetails>(type));
    case ValueKind::Date:
    case ValueKind::Span:
        return OfType("string");
    case ValueKind::Text:
    case ValueKind::Secret:
    case ValueKind::Bytes:
    case ValueKind::Written:
        return OrNull(OfType("string"));
    case ValueKind::Raw:
        return Schema::Empty(); // anything
    case ValueKind::List: {
        Schema schema = OfType("array");
        schema["items"] = Json::Of(Describe(*Details<ListDetails>(type).item));
        return schema;
    }
    case ValueKind::Map: {
        Schema schema = OfType("object");
        schema["additionalProperties"] = Json::Of(Describe(*Details<MapDetails>(type).value));
        return schema;
    }
    case ValueKind::Holder: {
        const ValueType& content = *Details<HolderDetails>(type).content;
        bool isPlain = content.kind <= ValueKind::Span; // all others may be missing anyway
        return isPlain ? OrNull(Describe(content)) : Describe(content);
    }
    case ValueKind::Record:
        return DescribeRecord(Details<RecordType>(type));
    case ValueKind::Poly: {
        Schema schema = OfType("object");
        schema["additionalProperties"] = Json::Of(true);
        return schema;
    }
    }
    return {};
}

Schema JsonSchemaGenerator::DescribeRecord(const RecordType& type)
{
    Schema schema = OfType("object");
    if (std::ranges::find(_outer, &type) != _outer.end())
        return schema; // a record that holds itself would never end

    _outer.push_back(&type);
    Schema properties = Schema::Empty();
    for (const Field& field : type.fields) {
        Schema property = Describe(*field.type);
        if (field.member != field.key)
            property["title"] = Json::Of(String(field.member));
        properties[field.key] = Json::Of(property);
    }
    _outer.pop_back();

    schema["properties"] = Json::Of(properties);
    schema["additionalProperties"] = Json::Of(false);
    return schema;
}

}
