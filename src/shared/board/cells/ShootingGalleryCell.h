/*
 * Declares the outputs of a shooting gallery round: one with the course of the round, shot by
 * shot, and one with the bare number of hits. Each raises its own events.
 */
#pragma once

#include "shared/board/cells/CellMove.h"

namespace Shared::Board {

RECORD(ShootingGalleryResult, Record,
    (String) Key,
    (ItemDefinitionList) Rewards,
    (int32_t) Bullets); // won by this hit

class ShootingGalleryOutput : public CellOutput {
public:
    using CellOutput::CellOutput;

    // The bullets at the start, without those won on the way.
    int32_t InitialBullets = 0;
    float MoveSpeed = 0;
    List<String> Icons;
    List<ShootingGalleryResult> Results; // by shot
    // True as soon as one shot followed the script, even if others were drawn.
    bool Predefined = false;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

class ShootingGalleryTargetsOutput : public CellOutput {
public:
    ShootingGalleryTargetsOutput(int32_t cell, int32_t targetHits) : CellOutput(cell), TargetHits(targetHits)
    {}

    // Equal to the number of entries in ShootingGalleryOutput::Results, as every shot hits.
    int32_t TargetHits;

    std::string ToString() const override;
    std::vector<BoardEventData> GetEventData() const override;
};

OutputList ProcessMove(BoardGame& game, const ShootingGalleryCellDto& cell, const CellMove& move);

}
