/*
 * Turns the passes that run as paths into buttons for the main screen. Initialize hooks into the
 * offer buttons once, and each collection asks GetPasses afresh, so a notice shows the state of
 * that moment. As the buttons go through GetPasses, a path that it drops has no button either.
 */
#include "features/piggypath/PiggyPathManager.h"

#include "features/piggypath/PiggyPathInfo.h"
#include "features/piggypath/PiggyPathWindow.h"
#include "framework/preferences/PlayerPrefsFile.h"
#include "game/shop/OfferButtons.h"
#include "game/shop/OfferFamilies.h"
#include "game/shop/OfferLogicInfo.h"
#include "sdk/shop/logics/BattlePassService.h"
#include "sdk/time/INtpTimer.h"

namespace Game {

void PiggyPathManager::Initialize()
{
    Manager::Initialize();
    _families->Add("BattlePass", FeatureType::PiggyPath, *_passes);
    _buttons->COLLECT.Add(this, [this](std::vector<OfferNotice>& notices) {
        for (const BattlePassInfo& pass : GetPasses(OfferPlacement::MainScreen)) {
            PiggyPathInfo path(pass);
            // GetPasses lets an expired path through only while prizes can be collected. Such a
            // button gets no end time.
            bool isOver = pass.State->IsExpired(_clock->GetCurrentUnixTimeInt());
            notices.push_back({.Button = {.Picture = "icon_piggy",
                                   .Priority = pass.Config->priority,
                                   .Feature = FeatureType::PiggyPath,
                                   .Key = GetButtonKey(GetFullKey(pass), pass.State->expire)},
                .Window = PiggyPathWindowData{.Info = pass, .From = fromPathButton},
                .Look = GetAdditionalData(pass),
                .End = isOver ? std::nullopt : pass.State->expire,
                .News = int32_t(path.GetReady().size()),
                .IsNewsLocked = path.IsLocked,
                .IsReady = path.CanCollect(),
                .HasMoved = GetSeenPoints(*_prefs, pass) < path.Points});
        }
    });
}

std::vector<BattlePassInfo> PiggyPathManager::GetPasses(std::string_view placement, const String& key) const
{
    std::vector<BattlePassInfo> passes = _passes->GetInfos(placement, key);
    // With two prizes reached when time runs out, a bought path stays and a locked one goes,
    // because CanCollect is false for a locked path however many steps are ready.
    std::erase_if(passes, [now = _clock->GetCurrentUnixTimeInt()](const BattlePassInfo& pass) {
        PiggyPathInfo path(pass);
        return path.IsAllTaken() || (pass.State->IsExpired(now) && !path.CanCollect());
    });
    return passes;
}

}
