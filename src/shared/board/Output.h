#pragma once

#include "base/Format.h"
#include "base/List.h"
#include "base/Text.h"
#include "base/TypeName.h"
#include "shared/GameActionType.h"

namespace Shared::Board {

// Progress of missions.
struct BoardEventData {
    GameActionType Type;
    int32_t Progress = 1;
    bool UseMultiplier = true; // the progress counts once for every die that the throw cost

    bool operator==(const BoardEventData&) const = default;
};

// Something that happened on the board. Outcomes are played back and logged but never sent, and the game adds
// kinds of its own; so they are an open family of classes, not records.
class Output : public std::enable_shared_from_this<Output> {
public:
    virtual ~Output() = default;

    // The log line. The services write the same ones, so that both can be compared.
    virtual std::string ToString() const = 0;

    virtual std::vector<BoardEventData> GetEventData() const { return {}; }

    template <class Kind> const Kind* As() const { return dynamic_cast<const Kind*>(this); }

protected:
    std::string_view ClassName() const { return ShortTypeNameOf(*this); }
};

// An outcome that belongs to one cell.
class CellOutput : public Output {
public:
    explicit CellOutput(int32_t cell) : Cell(cell) {}

    int32_t Cell;

    std::string ToString() const override;
};

// The outputs of a throw, in order.
class OutputList : public std::vector<std::shared_ptr<const Output>> {
public:
    template <std::derived_from<Output>... Kinds> OutputList(Kinds... outputs)
    {
        reserve(sizeof...(outputs));
        (Add(std::move(outputs)), ...);
    }

    template <std::derived_from<Output> Kind> void Add(Kind output)
    {
        push_back(std::make_shared<Kind>(std::move(output)));
    }

    void Append(OutputList outputs)
    {
        insert(end(), std::make_move_iterator(outputs.begin()), std::make_move_iterator(outputs.end()));
    }

    template <class Kind> bool Has() const
    {
        return std::any_of(begin(), end(), [](const auto& output) { return output->template As<Kind>(); });
    }
};

std::vector<BoardEventData> GetBoardEvents(const OutputList& outputs);

// The entries' texts with blanks between them.
template <class Items> std::string Joined(const Items& items)
{
    std::vector<std::string> texts;
    for (const auto& item : items)
        texts.push_back(FormatArgument(item).ToString({}));
    return Join(texts, " ");
}

}
