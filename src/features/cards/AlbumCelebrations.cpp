/*
 * Celebrates the high points of the card album: a full set, a full album, and the start of an
 * album with its first gift. Each mediator's Bind fills in its own picture and then passes title,
 * description and rewards to Celebrate, which the mediators share through CollectMediator. The
 * builders put a pocket or a banner on the common reward stage, and the two album windows share
 * one builder.
 */
#include "features/cards/AlbumCelebrations.h"

#include "app/audio/VibrationHelper.h"
#include "base/Find.h"
#include "engine/assets/Build.h"
#include "engine/assets/LongPhones.h"
#include "features/cards/GameCardsManager.h"
#include "features/cards/SetPocketView.h"
#include "game/rewards/CollectMediator.h"

namespace Game {

using namespace Placement;
using namespace Profile;

namespace {

// Holds the parts that the three windows have in common, so each view adds just its own picture.
class AlbumMomentView : public Component {
public:
    SLOT(Text, title);
    SLOT(Text, description);
    SLOT(RewardCellsView, rewards);
    SLOT(Button, collect);
};

// --- A set

class AlbumSetCompletedView : public AlbumMomentView {
public:
    SLOT(SetPocketView, pocket);
};

class AlbumSetCompletedMediator : public CollectMediator<AlbumSetCompletedView, AlbumSetCompletedWindowData> {
    void Bind() override
    {
        const auto& sets = _cards->Config().Cards.Sets;
        // The found set points into `sets`, so its distance from the first one is its index: the
        // third set gives 2. With an unknown key the pocket isn't filled, but the rewards are
        // still celebrated.
        if (const CardSetDto* set = FindBy(sets, &CardSetDto::SetKey, _data->SetKey))
            _view->pocket->ShowFull(size_t(set - &sets[0]));
        _view->collect->CLICKED.Add(
            this, [] { VibrationHelper::TriggerPlay(VibrationTrigger::CollectionsSetCollect); });
        Celebrate("ALBUM_SET_COMPLETE", "ALBUM_SET_COMPLETE_DESCRIPTION", _data->Items);
    }

    Inject<GameCardsManager> _cards{this};
};

void BuildAlbumSetCompletedWindow(Build& b)
{
    BuildRewardStage(b, [&] {
        b.Box("pocket", Bottom(20).Sized(470, SetPocketView::Height()).Scaled(Tall(1, 0.8f)),
            [&] { SetPocketView::Build(b); });
    });
}

// --- The album

class AlbumBannerView : public AlbumMomentView {
public:
    SLOT(Image, album);

    void ShowBanner(const String& icon)
    {
        // An icon "spring" loads "spring_banner". Without an icon the picture from
        // BuildAlbumWindow stays.
        if (!icon.empty())
            album->SetSprite(Assets::Load<Sprite>(icon + "_banner"));
    }
};
class AlbumCompletedView : public AlbumBannerView {};
class AlbumIntroView : public AlbumBannerView {};

class AlbumCompletedMediator
    : public CollectMediator<AlbumCompletedView, AlbumCollectionCompletedWindowData> {
    void Bind() override
    {
        _view->collect->CLICKED.Add(
            this, [] { VibrationHelper::TriggerPlay(VibrationTrigger::CollectionsCompleteCollect); });
        // Name and icon come from the window's data and not from the config, which may describe
        // the next album by now.
        _view->ShowBanner(_data->Icon);
        Celebrate(_data->Name, "ALBUM_COMPLETE_DESCRIPTION", _data->Items);
    }
};

class AlbumIntroMediator : public CollectMediator<AlbumIntroView, AlbumIntroWindowData> {
    void Bind() override
    {
        // Opening the window is what completes the intro and yields the gift, before any tap on
        // the button. If there is no gift, the button invites the player to begin instead of to
        // collect.
        Rewards gift = _cards->CompleteIntro();
        if (gift.empty())
            _view->collect->SetCaption(_texts->Get("ALBUM_BEGIN"));
        _view->ShowBanner(_cards->Config().Cards.Icon);
        // A player who has completed no album yet reads the first text, the others read the one
        // about doing it again.
        bool isFirst = _cards->GetState()->Complete.CompleteCount == 0;
        Celebrate(_cards->Config().Cards.Name,
            isFirst ? "WINDOW_SEASON_COLLECTION_COMPLETE_THE_COLLECTION"
                    : "WINDOW_COLLECTION_COMPLETE_THE_COLLECTION_AGAIN",
            gift);
    }

    Inject<GameCardsManager> _cards{this};
};

void BuildAlbumWindow(Build& b)
{
    // This picture is the fallback for ShowBanner, whose slot has the same name.
    BuildRewardStage(b, [&] { b.Image("album", Fill(), "icon_album"); });
}

}

void AddAlbumCelebrations(ModuleManager& modules)
{
    modules.AddWindow<AlbumSetCompletedMediator>(BuildAlbumSetCompletedWindow);
    modules.AddWindow<AlbumCompletedMediator>(BuildAlbumWindow);
    modules.AddWindow<AlbumIntroMediator>(BuildAlbumWindow);
}

}
