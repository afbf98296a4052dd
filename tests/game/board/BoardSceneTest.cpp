/*
 * Checks what the board's scene shows: token, dice, bird, van, cells, camera and traffic. The
 * tests change something through a manager, an action or the view itself, or just let time run,
 * and then compare positions in the world or, through OnScreen, on the screen. Waiting is part of
 * the checks: some look at once because the effect must not need a frame, others wait until a
 * movement has ended.
 */
#include "base/Rotation.h"
#include "engine/assets/Texture.h"
#include "engine/platform/Screen.h"
#include "game/BoardFixture.h"
#include "game/ads/MorvikAd.h"
#include "game/board/scene/BoardAdditionalView.h"
#include "game/board/scene/CameraActions.h"
#include "game/board/scene/CommunityChestView.h"
#include "game/board/scene/Mobs.h"
#include "game/board/scene/SpawnObjectsAction.h"
#include "game/board/scene/ThrowDicesAction.h"
#include "game/cells/GameCommunityChestManager.h"
#include "game/places/Models.h"
#include "ui/core/InputManager.h"

using namespace Game;

namespace {

struct BoardSceneTest : BoardFixture {
    Vec2 OnScreen(const Ref<Transform>& thing)
    {
        // Uses the camera as it stands at this moment, so a point has to be computed again after
        // the camera or the screen has changed.
        return view->camera->Object()->Get<Camera>()->WorldToScreen(thing->Position());
    }
};

}

TEST_F(BoardSceneTest, ShowsWhatTheRulesSay)
{
    Vec3 place = board->CurrentCellView()->tokenPlace->Position();
    EXPECT_LT(distance(view->token->GetTransform()->Position(), place), 0.001f);

    std::string price = board->GetCellView(1)->textPrice->GetText();
    Get<GameMultiplierManager>().TryToIncreaseMultiplier();
    EXPECT_NE(board->GetCellView(1)->textPrice->GetText(), price);

    EXPECT_TRUE(board->GetCellMediator<BusinessCellMediator>(1));
    EXPECT_FALSE(board->GetCellMediator<BusinessCellMediator>(0));
    // boardSize is one past the last cell, so this asks for a cell that doesn't exist and must get
    // nothing.
    EXPECT_FALSE(board->GetCellMediator(BoardHelper::boardSize));

    states->SwitchToState(GameState::Init); // builds it anew
    EXPECT_EQ(view->cellPlaceHolders[1]->Object()->FindAllBelow<BaseCellView>().size(), 1);
}

TEST_F(BoardSceneTest, TheTokenHopsOverAllCells)
{
    for (int32_t cell = 0; cell < BoardHelper::boardSize; ++cell) {
        board->MoveTokenToPosition(cell, false, false);
        Seconds(0.2);
        auto token = view->token->GetTransform();
        EXPECT_LT(distance(token->Position(), board->GetCellView(cell)->tokenPlace->Position()), 0.001f);
        Vec3 ahead = board->GetCellView(BoardHelper::GetNextCellId(cell))->GetTransform()->Position();
        // A positive product means that the token looks less than 90 degrees away from the
        // direction to the next cell.
        EXPECT_GT(
            dot(view->token->model->Forward(), ahead - board->GetCellView(cell)->GetTransform()->Position()),
            0);
    }
}

TEST_F(BoardSceneTest, DiceFallOnTheNumbersAskedFor)
{
    for (int32_t number = 1; number <= 6; ++number) {
        // Hiding takes 0.3 seconds and the throw begins after 0.1, so the two overlap; the dice
        // must still be active at the end.
        view->dice->Start(view->dice->HideSmoothly(0.3f));
        Seconds(0.1);
        // Pairs 1 with 6, 2 with 5 and so on, so that in six rounds each die shows each number
        // once.
        auto action = std::make_shared<ThrowDicesAction>(std::vector{number, 7 - number});
        Get<ActionManager>().AddAction(action);
        Seconds(1);
        EXPECT_TRUE(action->IsSuccess() && action->IsComplete());
        EXPECT_TRUE(view->dice->Object()->IsActive());
        for (int32_t die = 0; die < 2; ++die) {
            Vec3 side = DieSide(die == 0 ? number : 7 - number);
            // Turns the side's own direction by the die's rotation; a y above 0.99 means that it
            // points up, to within about 8 degrees.
            EXPECT_GT((view->dice->dice[size_t(die)]->body->GetTransform()->Rotation() * side).y, 0.99f)
                << number;
        }
    }
}

TEST_F(BoardSceneTest, ATapNamesTheCellOrWhoseThingLiesThere)
{
    std::vector<int32_t> tapped;
    view->touch->ON_CELLVIEW_CLICK.Add(
        &context, [&](const Ref<BaseCellView>& cell) { tapped.push_back(cell->id); });
    int32_t chests = 0;
    view->touch->ON_COMMUNITY_CHEST_CLICK.Add(&context, [&] { ++chests; });

    Vec2 point = OnScreen(view->cells[4]->tokenPlace);
    player.Tap(point);
    player.Drag(point, point + Vec2(80, 0)); // moves the eye
    player.Steps(60);
    Vec2 van = OnScreen(view->environment->communityChest->van->GetTransform());
    for (Vec2 aside : {Vec2(), Vec2(60, 0), Vec2(0, -40)})
        player.Tap(van + aside);
    // Neither the drag nor the taps around the van may count as a tap on a cell.
    EXPECT_THAT(tapped, testing::ElementsAre(4));
    EXPECT_EQ(chests, 3);

    // Locked input and a turn that is going on must both swallow the tap, so the count stays at 1.
    Get<InputManager>().Lock();
    player.Tap(OnScreen(view->cells[4]->tokenPlace));
    Get<InputManager>().Unlock();
    states->SwitchToState(GameState::Turn);
    player.Tap(OnScreen(view->cells[4]->tokenPlace));
    EXPECT_EQ(tapped.size(), 1);
}

// Neither houses nor things that are drawn in the wrong order may cover a cell.
TEST_F(BoardSceneTest, NothingHidesACell)
{
    view->token->Object()->SetActive(false);
    lobby->Object()->SetActive(false);
    Get<GameCameraManager>().FocusCameraOnTarget({}, {.zoom = 7.8f, .seconds = 0});
    player.Steps(2);
    Texture picture = runtime.TakePicture();
    for (const Ref<BaseCellView>& cell : view->cells) {
        Vec3 nearEnd = cell->GetTransform()->ToWorld({0, BoardHelper::cellHeight, -0.41f}); // below the words
        Vec2 place = view->camera->Object()->Get<Camera>()->WorldToScreen(nearEnd);
        // Screen y counts from the bottom and picture rows from the top, so y 0 lies in row Height
        // - 1.
        auto pixel = size_t(picture.Height() - 1 - int32_t(place.y)) * picture.Width() + size_t(place.x);
        EXPECT_EQ(ToString(picture.Pixels()[pixel]), ToString(Paints::cream)) << cell->id;
    }
}

TEST_F(BoardSceneTest, AThingLiesOnACellUntilItIsTaken)
{
    const Ref<BaseCellView>& cell = board->GetCellView(3);
    auto shield = Assets::Load<ViewTemplate>("BoardShield_00")->Instantiate<BoardAdditionalView>();
    cell->AddAdditionalView(shield);
    EXPECT_FALSE(cell->CanAddAdditionalView());
    Seconds(1);
    // The cell is free as soon as the view is taken, though its animation still runs. A second
    // later the view itself must be gone, and then even the Ref held here is empty.
    cell->TakeAdditionalView()->AnimateCollect();
    EXPECT_TRUE(cell->CanAddAdditionalView());
    EXPECT_FALSE(cell->TakeAdditionalView());
    Seconds(1);
    EXPECT_FALSE(shield);
}

TEST_F(BoardSceneTest, ALightGoesRoundTheBoard)
{
    auto light = Get<ActionManager>().AddAction<FirstMetaExitVFXAction>();
    auto countLit = [this] {
        return std::ranges::count_if(view->cells, [](const auto& cell) { return cell->glow->IsActive(); });
    };
    Seconds(2);
    EXPECT_GT(countLit(), 0);
    Seconds(6);
    EXPECT_TRUE(light->IsComplete());
    EXPECT_EQ(countLit(), 0);
}

// With PICTURES=folder in the environment it saves a picture of each bird there.
TEST_F(BoardSceneTest, TheBirdHasOtherFeathers)
{
    // A set, so feathers worn twice count once: four choices give three names, and Morvik_99 is
    // not one of them.
    std::set<std::string> worn;
    for (const char* plumage : {"", "Morvik_02", "Morvik_03", "Morvik_99"}) {
        view->mascot->Wear(plumage);
        view->mascot->StartFly(Get<GameCameraManager>().Touch(), view->token->GetTransform());
        Seconds(4);
        if (const char* folder = std::getenv("PICTURES"))
            player.WritePng(fmt::format("{}/bird{}.png", folder, plumage));
        auto feathers = view->mascot->plumage->Object()->Children();
        EXPECT_EQ(std::ranges::distance(feathers), 1);
        worn.insert((*feathers.begin())->Name());
    }
    EXPECT_THAT(worn, testing::ElementsAre("Morvik_01", "Morvik_02", "Morvik_03"));
}

// The buttons at both sides are 190 units wide.
TEST_F(BoardSceneTest, TheVansSumAndTheBirdsSignCanBeReadFromEachCell)
{
    const Ref<CommunityChestView>& van = view->environment->communityChest;
    Get<GameCommunityChestManager>().AddItems({{MoneyItem(), 3'730'000}}, 1);
    view->mascot->StartFly(Get<GameCameraManager>().Touch(), view->token->GetTransform());
    Seconds(5);
    // The width of the buttons in pixels: on a screen 720 wide, 190 * 720 / 1080 is about 127.
    float column = 190.f * float(Screen::Width()) / 1080;
    for (int32_t cell = 0; cell < BoardHelper::boardSize; cell += 3) {
        Get<GameCameraManager>().FocusCameraOnCell(cell, {.seconds = 0, .clampEnd = true});
        view->token->GetTransform()->SetPosition(view->cellPlaceHolders[size_t(cell)]->Position());
        Seconds(1);
        // Bird and sign must keep more than 75 pixels away from the token, or they could cover it.
        for (const Ref<Transform>& part :
            {view->mascot->GetTransform(), view->mascot->reward->GetTransform()})
            EXPECT_GT(distance(OnScreen(part), OnScreen(view->token->GetTransform())), 75) << cell;
        for (const Ref<Transform>& sign :
            {van->moneyText->GetTransform(), view->mascot->reward->GetTransform()}) {
            float x = OnScreen(sign).x;
            EXPECT_GT(x, column + 20) << cell;
            EXPECT_LT(x, float(Screen::Width()) - column - 20) << cell;
        }
    }
}

TEST_F(BoardSceneTest, TheBirdCanBeSentAway)
{
    view->mascot->StartFly(Get<GameCameraManager>().Touch(), view->token->GetTransform());
    Seconds(1);
    EXPECT_TRUE(view->mascot->IsUp());
    // No time runs after this: the bird must count as gone when the action is added, not when it
    // has flown off.
    Get<ActionManager>().AddAction<MorvikAdHideAction>();
    EXPECT_FALSE(view->mascot->IsUp());
}

TEST_F(BoardSceneTest, AStoredCellThatIsNotThereHoldsNobodyUp)
{
    // The two ids without a cell come first, so they must be passed over for cell 3 to get its
    // thing.
    Get<ActionManager>().AddAction<SpawnObjectsAction>(List<int32_t>{77, -1, 3}, "BoardSpyHunt");
    EXPECT_TRUE(board->GetCellView(3)->GetAdditionalView());
}

TEST_F(BoardSceneTest, TheWholeBoardIsSeenOnEveryScreen)
{
    states->SwitchToState(GameState::Init);
    for (Vec2 screen :
        {Vec2(720, 1280), {1080, 2400}, {1536, 2048}, {1030, 1000}, {1600, 900}, {2560, 1080}}) {
        Screen::Inject(int32_t(screen.x), int32_t(screen.y)); // while it is open
        player.Steps(2);
        // Steps of one edge lead from corner to corner; if these are seen, so is what lies between
        // them.
        for (int32_t corner = 0; corner < BoardHelper::boardSize; corner += BoardHelper::edgeSize) {
            Vec2 place = OnScreen(view->cellPlaceHolders[size_t(corner)]) - screen / 2.f;
            EXPECT_LT(std::abs(place.x), screen.x / 2) << screen.x;
            EXPECT_LT(std::abs(place.y), screen.y / 2) << screen.x;
        }
    }
}

TEST_F(BoardSceneTest, TheTokenIsSeenBetweenHudAndButtonsWithLittleSeaBehindIt)
{
    Seconds(2); // the eye comes to rest
    for (Vec2 screen : {Vec2(720, 1280), {1080, 2400}, {1536, 2048}, {1030, 1000}, {1600, 900}}) {
        Screen::Inject(int32_t(screen.x), int32_t(screen.y));
        player.Steps(2);
        // Both heights are in screen pixels counted from the bottom, so the token has to lie above
        // the buttons and below the money.
        float hud = UiToScreen(lobby->gameHud->money->GetTransform()->Position()).y;
        float buttons = UiToScreen(RectOf(*lobby->playButton)->WorldCorners()[1]).y;
        for (int32_t corner = 0; corner < BoardHelper::boardSize; corner += BoardHelper::edgeSize) {
            view->camera->MoveCamera(corner, corner, 0);
            player.Steps(2);
            Vec2 token = OnScreen(board->GetCellView(corner)->tokenPlace);
            EXPECT_GT(token.y, buttons) << screen.x << " " << corner;
            EXPECT_LT(token.y, hud) << screen.x << " " << corner;
            // Keeps the token between 15 and 85 percent of the width, which is 108 to 612 on 720
            // pixels.
            EXPECT_LT(std::abs(token.x / screen.x - 0.5f), 0.35f) << screen.x << " " << corner;
            // The ray goes through the middle of the screen at the height of the hud; where it
            // meets the ground tells how far one looks beyond the board.
            Vec3 top = view->camera->Object()->Get<TouchCamera>()->GroundPoint(
                view->camera->Object()->Get<Camera>()->ScreenRay({screen.x / 2, hud}));
            EXPECT_LT(top.z, 13) << screen.x << " " << corner;
        }
    }
}

TEST_F(BoardSceneTest, AGlideThatIsCutShortGivesTheEyeBack)
{
    Ref<TouchCamera> eye = Get<GameCameraManager>().Touch();
    auto glide = std::make_shared<MoveCameraAction>(Vec3(), FocusOptions{.seconds = 1});
    Get<ActionManager>().AddAction(glide);
    EXPECT_FALSE(eye->IsEnabled());
    // No frame has run since the start, so the glide is cut off long before its second is over;
    // even then it must give control back.
    glide->Complete(false);
    EXPECT_TRUE(eye->IsEnabled());
}

TEST_F(BoardSceneTest, TwoFingersBringTheBoardNearerWhileItWaits)
{
    Seconds(2); // the eye comes to rest
    Ref<TouchCamera> eye = Get<GameCameraManager>().Touch();
    auto spread = [&] {
        float before = eye->Zoom();
        // Each finger moves from 60 to 90 pixels off the middle, so their distance grows from 120
        // to 180. Both are injected before the frames run, so that they are seen together.
        for (auto [phase, way] :
            {std::pair(TouchPhase::Began, 60.f), {TouchPhase::Moved, 90.f}, {TouchPhase::Ended, 90.f}}) {
            Input::InjectTouch(1, phase, Vec2(360 - way, 640));
            Input::InjectTouch(2, phase, Vec2(360 + way, 640));
            player.Steps(2);
        }
        player.Steps(2);
        return eye->Zoom() - before;
    };
    EXPECT_LT(spread(), -1);
    states->SwitchToState(GameState::Turn);
    // During a turn the same gesture must not change the zoom at all.
    EXPECT_EQ(spread(), 0);
}

TEST_F(BoardSceneTest, NobodyStrollsOrDrivesOverTheBoard)
{
    // The board stands on a corner in x and z, so its outline is where |x| + |z| equals its side
    // divided by the root of 2; a side of 10 would give about 7.07.
    constexpr float half = (BoardHelper::sideLength + BoardHelper::cellDepth) / std::numbers::sqrt2_v<float>;
    std::vector<Ref<Component>> mobs;
    for (const auto& stroller : view->environment->mobs->FindAllBelow<Stroller>())
        mobs.push_back(stroller);
    for (const auto& car : view->environment->mobs->FindAllBelow<Car>())
        mobs.push_back(car);
    Vec3 before = mobs[0]->GetTransform()->Position();
    for (int32_t second = 0; second < 60; ++second) {
        Seconds(1);
        for (const Ref<Component>& mob : mobs) {
            Vec3 place = glm::abs(mob->GetTransform()->Position());
            // The absolute values let one sum cover all four sides. An assert ends the test here,
            // since a mob gone astray could otherwise fail again each second.
            ASSERT_GT(place.x + place.z, half) << mob->ToString() << " " << ToString(place);
        }
    }
    // Without this, mobs that stand still outside the board would pass.
    EXPECT_GT(distance(mobs[0]->GetTransform()->Position(), before), 1);
}
