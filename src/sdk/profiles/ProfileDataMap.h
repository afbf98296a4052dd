#pragma once

#include "base/Record.h"

namespace ZandorraSDK {

// Base of classes that show a part of a profile. The keys of their fields are paths in the profile:
//
//     struct PlayerProfile : ProfileInfoBase {
//         String Name;
//         Progress Progress; // such a class, too: its paths begin with this one
//
//         FIELDS(ProfileInfoBase, FIELD(Name, "data.name"), FIELD(Progress, "data.progress"))
//     };
struct ProfileInfoBase : Record {
    static constexpr const char* preset = ""; // in the settings; names the fields to read in place of these

    FIELDS(Record)
};

template <class T>
concept ProfileClass = std::derived_from<T, ProfileInfoBase>;

// Maps the fields of such a class to their paths in a profile.
class ProfileDataMap {
public:
    struct Field {
        String path;
        const ValueType* type;
        size_t offset; // in the whole object
    };

    template <ProfileClass T> static const ProfileDataMap& Of()
    {
        static const ProfileDataMap map(recordType<T>);
        return map;
    }

    const RecordType& Type() const { return _type; }
    const std::vector<Field>& Fields() const { return _fields; }
    const List<String>& FieldsNameList() const { return _names; } // those of its parts included

    // Numbers are converted. A member whose value is missing or of another kind keeps its default.
    void Fill(void* profile, const Map<String, Json>& values) const;
    template <ProfileClass T> static T Convert(const Map<String, Json>& values)
    {
        T profile;
        Of<T>().Fill(&profile, values);
        return profile;
    }

private:
    explicit ProfileDataMap(const RecordType& type) : _type(type) { Add(type, "", 0); }
    void Add(const RecordType& type, const std::string& start, size_t offset);

    const RecordType& _type;
    std::vector<Field> _fields;
    List<String> _names;
};

}
