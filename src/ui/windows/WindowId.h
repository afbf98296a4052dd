#pragma once

#include "base/Enum.h"

namespace Game {

// Every window of the game. Its name is also that of its template, and what log lines and analytics call it.
// The number says 0xTTBBNN00: type, background, and a number of its own. Three ids have no window; instead
// of them use `LobbyView` for `LobbyWindow`, `EventBoosterAnnouncePopup` for `BoostersQueueInfoPopup` and
// `EventTransitionManager` for `EventTransitionScreen`.
ENUM(WindowId,
    (Undefined, 0), (LobbyWindow, 0x00000100), (PoliceWindow, 0x00000200), (AlbumWindow, 0x00000300),
    (CalendarWindow, 0x00000400), (CityWindow, 0x00000500), (BankHeistWindow, 0x00000600),
    (ExperienceProgressWindow, 0x00000700), (CheatPanel, 0x00000800), (RewardWindow, 0x00000900),
    (AttackWindow, 0x00000a00), (AlbumSetWindow, 0x00000b00), (NewCityWindow, 0x00000c00),
    (AlbumIntroWindow, 0x00000d00), (AlbumOpenCardsPackWindow, 0x00000e00),
    (AlbumSetCompletedWindow, 0x00000f00), (AlbumCollectionCompletedWindow, 0x00001000),
    (ShopWindow, 0x00001100), (DailyQuestsWindow, 0x00001200), (OfferNoDiceNoMoneyWindow, 0x00001300),
    (CheckpointsEventWindow, 0x00001400), (RewardCheckpointsEventWindow, 0x00001500),
    (ChangeAvatarPopup, 0x00001600), (ChangePlayerNamePopup, 0x00001700),
    (OfferStarterSpecialPackPopup, 0x00001800), (ShootingGalleryWindow, 0x00001900), (MapWindow, 0x00001a00),
    (RewardTournamentWindow, 0x00001b00), (TournamentWindow, 0x00001c00), (GiftLetterWindow, 0x00001d00),
    (WheelOfFortuneWindow, 0x00001e00), (ChooseOneOfferWindow, 0x00001f00), (EndlessOfferWindow, 0x00002000),
    (FriendsWindow, 0x00002100), (MetaStarsInfoWindow, 0x00002200), (OpenChestRewardWindow, 0x00002300),
    (AdAidWindow, 0x00002400), (PiggyPathWindow, 0x00012500), (ChallengeTasksWindow, 0x00012600),
    (EventThimblesWindow, 0x00012700), (SkinCollectionWindow, 0x00012800), (EventStampClubWindow, 0x00012900),
    (RateUsWindow, 0x00012a00), (OfferNoDiceMoneyTrioWindow, 0x00012b00), (ConfirmationPopup, 0x00013300),
    (SettingsPopup, 0x00013400), (JournalPopup, 0x00013500), (LawCardPopup, 0x00013600),
    (RatingPopup, 0x00013700), (ExperienceUpgradePopup, 0x00013800), (CommunityChestPopup, 0x00013900),
    (ExperienceProgressDetailPopup, 0x00013b00), (MenuPopup, 0x00013c00), (LanguagePopup, 0x00013d00),
    (SafePopup, 0x00013e00), (RewardPopup, 0x00013f00), (InfoCardsChancesPopup, 0x00014000),
    (ShopPurchaseResultPopup, 0x00014100), (SystemPopup, 0x01014200), (LoadingPopup, 0x00014300),
    (AlbumInfoPopup, 0x00014400), (CheckpointsEventInfoPopup, 0x00014500), (RewardMapPopup, 0x00014600),
    (TournamentInfoPopup, 0x00014700), (FriendRemovePopup, 0x00014800), (SwitchOpponentPopup, 0x00014900),
    (OfferTaskPopup, 0x00014a00), (AlbumCardDetailPopup, 0x00014b00), (EventBoosterAnnouncePopup, 0x00014c00),
    (BoostersQueueInfoPopup, 0x00014d00), (FriendsInvitePopup, 0x00014e00),
    (FriendsInviteInfoPopup, 0x00014f00), (AdsTaskPopup, 0x00015000), (PiggyPathInfoPopup, 0x00015100),
    (RewardVariationsPopup, 0x00015200), (AdsWheelOfFortunePopup, 0x00015300),
    (ChooseOneRewardPopup, 0x00015400), (InterstitialLoadingPopup, 0x00015500),
    (EventThimblesIntroPopup, 0x00015600), (NewSkinOpenedPopup, 0x00015700), (SkinInfoPopup, 0x00015800),
    (SkinRewardInfoPopup, 0x00015900), (EventTransitionScreen, 0x00015a00),
    (EventThimblesOfferPopup, 0x00015b00), (EventThimblesConversionPopup, 0x00015c00),
    (EventThimblesEndPopup, 0x00015d00), (EventThimblesInfoPopup, 0x00015e00),
    (EventThimblesCheckpointsPopup, 0x00015f00), (EventStampClubConversionPopup, 0x00016000),
    (EventStampClubEndPopup, 0x00016100), (EventStampClubInfoPopup, 0x00016200), (SkinOpenPopup, 0x00016300),
    (RateUsImprovePopup, 0x00016400), (WeekendOfferPopup, 0x00016500),
    (MapOfDistrictsPopup, 0x00016600));

}
