/*
 * Fills the members of a record from JSON values by their paths. Add must run first: it notes the
 * path, type and offset of the members, and Fill writes through those offsets, so its profile must
 * be of the type that Add was given.
 */
#include "sdk/profiles/ProfileDataMap.h"

#include "base/ValueAccess.h"

#include <cmath>

namespace ZandorraSDK {

void ProfileDataMap::Add(const RecordType& type, const std::string& start, size_t offset)
{
    for (const Base::Field& field : type.fields) {
        std::string path = start + std::string(field.key);
        _names.push_back(path);
        bool isPart = field.type->kind == ValueKind::Record &&
                      Details<RecordType>(*field.type).Is(recordType<ProfileInfoBase>);
        // Offsets add up on the way down: a field at 8 in a part at 16 is written at 24.
        if (isPart)
            Add(Details<RecordType>(*field.type), path + ".", offset + field.offset);
        else
            _fields.push_back({path, field.type, offset + field.offset});
    }
}

static bool TryRead(std::string_view text, void* member, const ValueType& type)
{
    try {
        ReadJson(text, member, type);
        return true;
    } catch (const JsonError&) {
        SetNull(member, type); // it may be half read
        return false;
    }
}

void ProfileDataMap::Fill(void* profile, const Map<String, Json>& values) const
{
    for (const Field& field : _fields) {
        const Json* value = values.Find(field.path);
        void* member = static_cast<char*>(profile) + field.offset;
        double number = 0;
        // What can't be read as it stands is tried as a number without its fraction, so 3.7 fills
        // an integer with 3. If that fails too, the member is left null.
        if (value && !TryRead(value->Text(), member, *field.type) &&
            TryRead(value->Text(), &number, valueType<double>))
            TryRead(fmt::format("{:.0f}", std::trunc(number)), member, *field.type);
    }
}

}
