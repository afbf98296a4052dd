#include "sdk/core/CustomParams.h"

#include "base/ValueAccess.h"

namespace ZandorraSDK {

static void PutValue(CustomParams& params, const String& name, const void* value, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Holder:
        if (const void* content = Details<HolderDetails>(type).get(value))
            PutValue(params, name, content, *Details<HolderDetails>(type).content);
        break;
    case ValueKind::Text:
        if (const auto& text = As<String>(value); !text.IsNull())
            params.Put(name, text);
        break;
    case ValueKind::Map:
        for (const auto& [key, number] : As<Map<String, int64_t>>(value))
            params.Put(key, number);
        break;
    case ValueKind::Float:
        params.Put(name, As<float>(value));
        break;
    case ValueKind::Double:
        params.Put(name, As<double>(value));
        break;
    case ValueKind::Date:
        params.Put(name, As<DateTime>(value));
        break;
    case ValueKind::Bool:
        params.Put(name, int64_t(As<bool>(value)));
        break;
    default:
        params.Put(name, LoadInteger(value, type));
    }
}

CustomParams CustomParams::Of(const void* record, const RecordType& type)
{
    CustomParams params;
    for (const Field& field : type.fields)
        PutValue(params, field.key, static_cast<const char*>(record) + field.offset, *field.type);
    return params;
}

}
