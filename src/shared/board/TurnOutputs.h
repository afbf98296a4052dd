#pragma once

#include "shared/Items.h"
#include "shared/board/CubesDto.h"
#include "shared/board/Output.h"

// The outcomes that every part of a turn uses. Those of cells and objects stand beside their rules.
namespace Shared::Board {

// Where the main generator stood when the throw began.
class RandomOutput : public Output {
public:
    RandomOutput(int32_t iteration, int32_t subIteration) : Iteration(iteration), SubIteration(subIteration)
    {}

    int32_t Iteration;
    int32_t SubIteration;

    std::string ToString() const override;
};

class DebugOutput : public Output {
public:
    DebugOutput(std::string objects, int32_t iteration) : Objects(std::move(objects)), Iteration(iteration) {}

    String Objects;
    int32_t Iteration; // 0 after a preparation, 1 and 2 before and after the one of a throw

    std::string ToString() const override;
};

class CubesOutput : public Output {
public:
    List<int32_t> Cubes;
    bool Predefined = false;
    CubesStrategyType Type = {};
    PlayStrategyType PlayStrategy = {};

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

class CircleChangedOutput : public Output {
public:
    explicit CircleChangedOutput(int64_t circle) : Circle(circle) {}

    int64_t Circle;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

class MoveOutput : public Output {
public:
    MoveOutput(int32_t cellFrom, int32_t cellTo, String cellToKey, bool isStand)
        : CellFrom(cellFrom),
          CellTo(cellTo),
          CellToKey(std::move(cellToKey)),
          IsStand(isStand)
    {}

    int32_t CellFrom;
    int32_t CellTo;
    String CellToKey;
    bool IsStand; // the move ends here

    std::string ToString() const override;
};

// Items that the player gets or, with a negative amount, pays.
class ItemsOutput : public Output {
public:
    explicit ItemsOutput(ItemDefinitionList items) : Items(std::move(items)) {}

    ItemDefinitionList Items;

    std::string ToString() const override;
};

// The objects that pay items when they are collected.
ENUM(CellObjectType, (Shield, 1), (EventPoints), (SpyHunt));

class CellItemsOutput : public ItemsOutput {
public:
    CellItemsOutput(int32_t cell, ItemDefinitionList items, std::optional<CellObjectType> objectType = {})
        : ItemsOutput(std::move(items)),
          Cell(cell),
          ObjectType(objectType)
    {}

    int32_t Cell;
    std::optional<CellObjectType> ObjectType; // none when the cell itself pays

    std::string ToString() const override;
};

}
