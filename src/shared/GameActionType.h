#pragma once

#include "base/Enum.h"

namespace Shared {

// What a mission or challenge can count.
ENUM(GameActionType,
    (PassLap, 1000),
    (CellStart),
    (CellCasino),
    (CellPolice),
    (CellBusiness),
    (CellDarkScam),
    (CellShootingGallery),
    (CellCommunityChest),
    (CellBribe),
    (CellLaw),

    (BankHeist, 2000),
    (BankHeistLarge),
    (BankHeistMedium),
    (BankHeistSmall),

    (ShutDown, 3000),
    (ShutDownSuccess),
    (ShutDownBlocked),
    (ShutDownBonus),

    (SpyHunt, 3200),

    (PoliceArrest, 4000),
    (PoliceEscape),

    (CasinoJackpot, 5000),
    (CasinoDice1, 5101),
    (CasinoDice2),
    (CasinoDice3),
    (CasinoCash1, 5201),
    (CasinoCash2),
    (CasinoCash3),

    (LawReward, 6000),
    (LawPenalty),
    (LawRelocation),

    (ShootingGalleryHits, 7000),
    (ShootingGalleryExtraBullet),

    (UnitUpgrade, 10000),
    (DistrictComplete),
    (LocationComplete),

    (CollectStars, 11000),
    (CollectShields),

    (CollectCard, 15000),
    (CollectCardStars),

    (OpenChest, 16000),
    (SkinCollect, 17000),

    (OfferPurchase, 20000),
    (OfferPurchaseAds, 20010),
    (OfferPurchaseFiat, 20020),
    (OfferPurchaseFree, 20030),

    (DiceDouble, 100000),
    (DiceSum02, 110002),
    (DiceSum03),
    (DiceSum04),
    (DiceSum05),
    (DiceSum06),
    (DiceSum07),
    (DiceSum08),
    (DiceSum09),
    (DiceSum10),
    (DiceSum11),
    (DiceSum12),

    (DiceRoll, 120000),
    (DiceRoll11, 120101),
    (DiceRoll12),
    (DiceRoll13),
    (DiceRoll14),
    (DiceRoll15),
    (DiceRoll16),
    (DiceRoll22, 120202),
    (DiceRoll23),
    (DiceRoll24),
    (DiceRoll25),
    (DiceRoll26),
    (DiceRoll33, 120303),
    (DiceRoll34),
    (DiceRoll35),
    (DiceRoll36),
    (DiceRoll44, 120404),
    (DiceRoll45),
    (DiceRoll46),
    (DiceRoll55, 120505),
    (DiceRoll56),
    (DiceRoll66, 120606));

}
