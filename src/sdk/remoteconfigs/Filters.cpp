/*
 * Turns filters from JSON into a tree of conditions and checks a player's context against it. The
 * constructor makes a FieldCondition of each operator on a field and of each list of groups; all
 * conditions of one Filters must hold, and groups are Filters again, so the check recurses. Check
 * also logs what failed, and CheckAsync runs it on a worker. JSON of the wrong form throws
 * JsonError from the constructor, before there is anything to check. On request a check also
 * collects the segments that made it pass.
 */
#include "sdk/remoteconfigs/Filters.h"

#include "base/Find.h"
#include "base/Text.h"
#include "base/Workers.h"
#include "sdk/log/ZandorraDebug.h"
#include "sdk/remoteconfigs/CheckContext.h"

namespace ZandorraSDK {

ENUM(FieldConditionType, (Equals), (In), (NotIn), (GreaterThan), (GreaterThanOrEquals), (LessThan),
    (LessThanOrEquals), (Begins), (Ends), (Contains), (NotEquals), (Mod), (And), (Or), (Nor), (NotSupported));

using enum FieldConditionType;

struct FieldCondition {
    FieldConditionType type;
    String fieldName;                // none for And, Or and Nor
    std::vector<FieldValue> targets; // one, unless it is a list
    bool isList = false;
    std::vector<Filters> groups; // of And, Or and Nor

    bool Holds(const CheckContext& context, std::vector<Segment>* segments) const;
    bool HoldsFor(const FieldValue& value) const;
    bool HoldsForMissing() const;
    bool HoldsAmong(const Ids* owned) const;
    const String* FindAmong(const Ids* owned) const;
    void NoteSegment(const CheckContext& context, std::vector<Segment>& segments) const;
};

struct Operator {
    std::string_view name;
    FieldConditionType type;
};

static constexpr Operator logicalOperators[] = {{"$and", And}, {"$or", Or}, {"$nor", Nor}};

static constexpr Operator fieldOperators[] = {{"$eq", Equals}, {"$ne", NotEquals}, {"$in", In},
    {"$nin", NotIn}, {"$gt", GreaterThan}, {"$gte", GreaterThanOrEquals}, {"$lt", LessThan},
    {"$lte", LessThanOrEquals}, {"$begins", Begins}, {"$ends", Ends}, {"$contains", Contains}, {"$mod", Mod}};

// An unknown name gives NotSupported, which HoldsFor and HoldsAmong answer with false.
static FieldConditionType Find(std::string_view name, std::span<const Operator> operators)
{
    auto* found = FindBy(operators, &Operator::name, name);
    return found ? found->type : NotSupported;
}

static bool IsObject(const Json& json)
{
    return json.Text().starts_with('{');
}

static bool IsArray(const Json& json)
{
    return json.Text().starts_with('[');
}

static FieldValue ReadValue(const Json& json)
{
    switch (json.Text()[0]) {
    case '{':
    case '[':
        throw JsonError("", "a single value is expected");
    case 'n':
        return {};
    case 't':
    case 'f':
        return json.As<bool>();
    case '"':
        return json.As<String>();
    default:
        // 5 becomes a whole number, 5.0 and 5e0 a float; Compare still finds them equal.
        if (json.Text().find_first_of(".eE") == std::string_view::npos)
            return json.As<int64_t>();
        return float(json.As<double>());
    }
}

static FieldCondition ReadGroups(FieldConditionType type, const Json& json)
{
    FieldCondition condition{.type = type};
    // A group that isn't an object becomes Filters without conditions, which FieldCondition::Holds
    // counts as failed, not as open to everyone.
    for (const Json& group : json.As<List<Json>>())
        condition.groups.emplace_back(IsObject(group) ? group.As<Map<String, Json>>() : Map<String, Json>());
    return condition;
}

static FieldCondition ReadCondition(const String& fieldName, FieldConditionType type, const Json& json)
{
    FieldCondition condition{.type = type, .fieldName = fieldName, .isList = IsArray(json)};
    for (const Json& target : condition.isList ? json.As<List<Json>>() : List<Json>{json})
        condition.targets.push_back(ReadValue(target));

    // Checked here because HoldsFor takes both numbers with std::get, which would throw in the
    // middle of a check.
    auto isWhole = [](const FieldValue& target) { return std::holds_alternative<int64_t>(target); };
    bool isDivision = type == Mod && condition.isList;
    if (isDivision && (condition.targets.size() < 2 || !std::ranges::all_of(condition.targets, isWhole)))
        throw JsonError(fieldName, "a divisor and a remainder are expected");
    return condition;
}

Filters::Filters(const Map<String, Json>& filters)
{
    std::vector<FieldCondition> conditions;
    for (const auto& [name, value] : filters) {
        // Groups are sorted out first, since their value is an array, which under a field's name
        // adds no condition.
        FieldConditionType logical = Find(name, logicalOperators);
        if (logical != NotSupported) {
            conditions.push_back(ReadGroups(logical, value));
        } else if (IsObject(value)) {
            // Each operator gives a condition of its own: {"level": {"$gte": 5, "$lt": 10}} gives
            // two, and both must hold.
            for (const auto& [operation, target] : value.As<Map<String, Json>>())
                conditions.push_back(ReadCondition(name, Find(operation, fieldOperators), target));
        } else if (!IsArray(value)) {
            conditions.push_back(ReadCondition(name, Equals, value));
        }
    }
    // Stays null when there is nothing to check. Otherwise copies of the Filters share one list
    // that can't change.
    if (!conditions.empty())
        _conditions = std::make_shared<const std::vector<FieldCondition>>(std::move(conditions));
}

// Stops at the first condition that fails, so segments may hold entries of earlier ones although
// the whole fails. CheckAsync therefore tells a segment only on success.
const FieldCondition* Filters::FindFailed(const CheckContext& context, std::vector<Segment>* segments) const
{
    if (!_conditions)
        return nullptr;
    auto failed = std::ranges::find_if_not(
        *_conditions, [&](const FieldCondition& condition) { return condition.Holds(context, segments); });
    return failed == _conditions->end() ? nullptr : &*failed;
}

bool Filters::Holds(const CheckContext& context, std::vector<Segment>* segments) const
{
    return !FindFailed(context, segments);
}

bool Filters::Check(const CheckContext& context, std::vector<Segment>* segments) const
{
    const FieldCondition* failed = FindFailed(context, segments);
    // Groups have no field name and aren't logged, nor are the conditions inside them, which are
    // checked by Holds.
    if (failed && !failed->fieldName.empty())
        ZandorraDebug::LogDebug("CONFIGS_FILTER",
            "Condition with type {} for parameter with name {} is false.", NameOf(failed->type),
            failed->fieldName);
    return !failed;
}

Task<CheckResult> Filters::CheckAsync(CheckContext context) const
{
    // The worker gets copies, so the caller may change or drop its own context meanwhile; segments
    // found out there stay in the copy's cache.
    return Workers::Run([filters = *this, context = std::move(context)] {
        std::vector<Segment> segments;
        bool success = filters.Check(context, &segments);
        return CheckResult{success, success && !segments.empty() ? std::optional(segments[0]) : std::nullopt};
    });
}

// One condition is enough here, where Holds needs all; without conditions both are true.
bool Filters::HoldsInPart(const CheckContext& context, std::vector<Segment>* segments) const
{
    return !_conditions || std::ranges::any_of(*_conditions, [&](const FieldCondition& condition) {
        return condition.Holds(context, segments);
    });
}

bool FieldCondition::Holds(const CheckContext& context, std::vector<Segment>* segments) const
{
    // An empty group never passes, and an empty list of groups fails for all three types. Under
    // Nor no segments are noted, since a match there speaks against the player.
    auto passes = [&](const Filters& group) {
        return group._conditions && group.Holds(context, type == Nor ? nullptr : segments);
    };
    if (type == And)
        return !groups.empty() && std::ranges::all_of(groups, passes);
    if (type == Or)
        return std::ranges::any_of(groups, passes);
    if (type == Nor)
        return !groups.empty() && std::ranges::none_of(groups, passes);

    if (fieldName == "$offerskeys")
        return HoldsAmong(context.specialFeatureFields.boughtOffers.get());
    if (fieldName == "$segment") {
        bool holds = HoldsAmong(context.GetActiveIds());
        // Only for Equals and In does a true answer mean that a target was found, and NoteSegment
        // relies on that.
        if (holds && segments && (type == Equals || type == In))
            NoteSegment(context, *segments);
        return holds;
    }

    const Fields& fields = Fields::IsSpecial(fieldName) ? static_cast<const Fields&>(context.specialFields)
                                                        : context.customFields;
    const FieldValue* value = fields.Find(fieldName);
    return value ? HoldsFor(*value) : HoldsForMissing();
}

const String* FieldCondition::FindAmong(const Ids* owned) const
{
    for (const FieldValue& target : targets) {
        const String* id = std::get_if<String>(&target);
        if (owned && id && owned->contains(*id))
            return id;
    }
    return nullptr;
}

// Dereferences what FindAmong finds, so it may be called only after HoldsAmong held for Equals or
// In. Of several targets that match, only the first is noted.
void FieldCondition::NoteSegment(const CheckContext& context, std::vector<Segment>& segments) const
{
    const String& id = *FindAmong(context.GetActiveIds());
    if (std::ranges::find(segments, id, &Segment::id) == segments.end())
        segments.push_back(*std::ranges::find(context.GetActiveSegments(), id, &Segment::id));
}

// Whether the player has one of the targets, or none.
bool FieldCondition::HoldsAmong(const Ids* owned) const
{
    const String* found = FindAmong(owned);
    switch (type) {
    case Equals:
        return found && !isList;
    case In:
        return found && isList;
    // When owned is null, NotEquals fails but NotIn holds.
    case NotEquals:
        return owned && !found && !isList && std::holds_alternative<String>(targets[0]);
    case NotIn:
        return !found || !isList;
    default:
        return false;
    }
}

// Compares two numbers; everything else has no order.
static std::partial_ordering Compare(const FieldValue& a, const FieldValue& b)
{
    // Two whole numbers are compared without a detour through float, which can't tell 16777217
    // from 16777216. An unordered result makes each comparison with 0 false, so a text is neither
    // greater nor smaller than a number.
    const auto* wholeA = std::get_if<int64_t>(&a);
    const auto* wholeB = std::get_if<int64_t>(&b);
    if (wholeA && wholeB)
        return *wholeA <=> *wholeB;
    const auto* floatA = std::get_if<float>(&a);
    const auto* floatB = std::get_if<float>(&b);
    if ((!wholeA && !floatA) || (!wholeB && !floatB))
        return std::partial_ordering::unordered;
    return (floatA ? *floatA : float(*wholeA)) <=> (floatB ? *floatB : float(*wholeB));
}

// The remainder takes the sign of the number: -7 by 4 gives -3, not 1. Dividing by 0 is undefined
// in C++, and so is the smallest int64_t by -1, hence the two cases of their own.
static int64_t Remainder(int64_t number, int64_t divisor)
{
    return divisor == 0 ? number : divisor == -1 ? 0 : number % divisor;
}

bool FieldCondition::HoldsFor(const FieldValue& value) const
{
    // A list may be empty, so targets[0] is read only without one. With a list the target is null,
    // which has no order, so GreaterThan and its like fail.
    static const FieldValue none;
    const FieldValue& target = isList ? none : targets[0];
    // Variants that hold different types are never equal, so Compare is needed to match 5 with
    // 5.0.
    auto isSame = [&](const FieldValue& other) { return value == other || Compare(value, other) == 0; };
    auto hasText = [&](auto matches) {
        const String* text = std::get_if<String>(&value);
        return text && std::ranges::any_of(targets, [&](const FieldValue& other) {
            const String* part = std::get_if<String>(&other);
            return part && matches(std::string_view(*text), std::string_view(*part));
        });
    };

    switch (type) {
    case Equals:
        return !isList && isSame(target);
    case NotEquals:
        return isList || !isSame(target);
    case In:
        return isList && std::ranges::any_of(targets, isSame);
    case NotIn:
        return !isList || std::ranges::none_of(targets, isSame);
    case GreaterThan:
        return Compare(value, target) > 0;
    case GreaterThanOrEquals:
        return Compare(value, target) >= 0;
    case LessThan:
        return Compare(value, target) < 0;
    case LessThanOrEquals:
        return Compare(value, target) <= 0;
    case Begins:
        return hasText([](auto text, auto part) { return text.starts_with(part); });
    case Ends:
        return hasText([](auto text, auto part) { return text.ends_with(part); });
    case Contains:
        return hasText([](auto text, auto part) { return text.find(part) != text.npos; });
    // {"$mod": [4, 1]} holds for 9, since 9 % 4 is 1; a float never matches.
    case Mod: {
        const auto* number = std::get_if<int64_t>(&value);
        return isList && number &&
               Remainder(*number, std::get<int64_t>(targets[0])) == std::get<int64_t>(targets[1]);
    }
    default:
        return false;
    }
}

// Whether the condition holds for a player without the field, whatever the operator is.
bool FieldCondition::HoldsForMissing() const
{
    // The targets alone decide: an empty list, null or the text "null" in upper or lower case
    // hold. So {"$ne": "x"} and {"$nin": ["x"]} both fail for a player without the field.
    if (isList)
        return targets.empty();
    const String* text = std::get_if<String>(&targets[0]);
    return text ? EqualsIgnoringCase(*text, "null") : std::holds_alternative<std::monostate>(targets[0]);
}

}
