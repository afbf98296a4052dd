#pragma once

#include "base/Enum.h"

namespace Game {

// Things on the screen that others must find, such as the tutorial, or what flies there.
ENUM(UILinkKey,
    // clang-format off
    (None),
    (GameHud_ExperiencePanel, 1), (GameHud_MoneyPanel), (GameHud_ShieldsPanel), (GameHud_StarsPanel),
    (GameHud_SettingsButton), (GameHud_MoneyAddButton),
    (GameMenu_TasksButton, 50), (GameMenu_CityButton), (GameMenu_CollectionsButton), (GameMenu_FriendsButton),
    (CityWindow_SliderPanel, 100), (CityWindow_CloseButton), (CityWindow_View), (CityWindow_Slot_1),
    (CityWindow_Slot_2), (CityWindow_Slot_3), (CityWindow_Slot_4), (CityWindow_Slot_5), (CityParty_Speech),
    (Board_PlayButton, 150), (Board_MultiplierButton), (Board_MultiplierButtonView), (Board_Player),
    (Board_Star), (Board_CommunityChest),
    (AttackWindow_Target_1, 200), (AttackWindow_Target_2), (AttackWindow_Target_3), (AttackWindow_Target_4),
    (AttackWindow_Target_5), (AttackWindow_Wheapon),
    (BankHeist_Bag_1, 250), (BankHeist_Bag_2), (BankHeist_Bag_3), (BankHeist_Bag_4), (BankHeist_Bag_5),
    (BankHeist_Bag_6), (BankHeist_Bag_7), (BankHeist_Bag_8), (BankHeist_Bag_9), (BankHeist_Bag_10),
    (BankHeist_Bag_11), (BankHeist_Bag_12), (BankHeist_Sage_Small), (BankHeist_Sage_Mid),
    (BankHeist_Sage_Big), (BankHeist_Next_Target), (BankHeist_Header_Content), (BankHeist_View),
    (PoliceWindow_View, 300), (PoliceWindow_PlayButton), (PoliceWindow_Bubble), (PoliceWindow_PanelReward),
    (ShieldsAnimation_View, 350),
    (ShootingRange_View, 450), (ShootingRange_Bullets), (ShootingRange_Target_1), (ShootingRange_Target_2),
    (ShootingRange_Target_3), (ShootingRange_Target_4), (ShootingRange_Target_5), (ShootingRange_Target_6),
    (ShootingRange_Target_7), (ShootingRange_Target_8), (ShootingRange_Target_9), (ShootingRange_Hint),
    (Wheel_SpinButton, 500), (Wheel_View),
    (MorvikAd_View, 550), (ShopHudMoneyIcon), (ShopHudDiceIcon),
    (ThimblesEvent_View, 570), (ThimblesEvent_PlayButton), (ThimblesEvent_Thimble_1),
    (ThimblesEvent_Thimble_2), (ThimblesEvent_Thimble_3), (ThimblesEvent_Progress),
    (ThimblesEvent_Checkpoints_CloseButton), (ThimblesEvent_Tokens), (ThimblesEvent_Button)
    // clang-format on
);

}
