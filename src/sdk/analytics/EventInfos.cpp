/*
 * Turns a described record into event parameters: ToCustomParams walks the field table, and Put
 * stores each value by its kind, leaving out empty holders and early dates.
 */
#include "sdk/analytics/EventInfos.h"

#include "base/ValueAccess.h"

namespace ZandorraSDK {

// This makes 259200 seconds; a date at exactly that second still counts as none.
static constexpr int64_t firstDate = 3 * 24 * 60 * 60; // earlier ones mean none

static void Put(CustomParams& params, std::string_view key, const void* value, const ValueType& type)
{
    switch (type.kind) {
    case ValueKind::Holder:
        // An empty holder leaves no key, while a full one goes through Put again with the type of
        // its content.
        if (!IsNull(value, type)) {
            const auto& holder = Details<HolderDetails>(type);
            Put(params, key, holder.get(value), *holder.content);
        }
        break;
    case ValueKind::Bool:
        params.Put(key, As<bool>(value));
        break;
    case ValueKind::Text:
        params.Put(key, As<String>(value));
        break;
    case ValueKind::Float:
        params.Put(key, As<float>(value));
        break;
    case ValueKind::Double:
        params.Put(key, As<double>(value));
        break;
    case ValueKind::Date:
        if (int64_t seconds = As<DateTime>(value).ToUnixSeconds(); seconds > firstDate)
            params.Put(key, seconds);
        break;
    default:
        // A kind without a case above is read as an integer, so one that isn't an integer needs
        // its own case.
        params.Put(key, LoadInteger(value, type));
    }
}

CustomParams ToCustomParams(const void* info, const RecordType& type)
{
    CustomParams params;
    for (const Field& field : type.fields)
        Put(params, field.key, static_cast<const char*>(info) + field.offset, *field.type);
    return params;
}

}
