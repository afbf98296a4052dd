/*
 * Runs the player's street, where each item of the city has a car and an animal as its driver. The
 * mediator keeps a copy of the items, replaces it on each change, and lets the cars, drivers and
 * street follow. One looping routine, Fight, sends rivals until the city is completed; each attack
 * is a routine of its own, so several can overlap. Drivers, cars and lanes all go by the item's
 * index. When all is built, GoOn stops the routines and drives off the rivals, while Celebrate
 * sets up the party.
 */
#include "game/city/scene/CityParade.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "base/Find.h"
#include "base/LooksRandom.h"
#include "base/Numbers.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "framework/application/TimerManager.h"
#include "game/board/scene/GameCameraManager.h"
#include "game/places/GameCityVisualManager.h"
#include "ui/core/UILinkStorageManager.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Paints;

// --- The crew

void CarView::SetManned(bool isManned)
{
    SetActive(gun, isManned);
    // The hull is mixed anew from paint each time, so a car that gets its driver back has its full
    // colour again.
    hull->color = isManned ? paint : Mix(paint, Theme::grey, 0.45f);
}

void CarView::SetExtras(int32_t count)
{
    // Extras that are visible already are left alone, and just new ones pop up, so a repeated call
    // moves nothing. A level of 3 gives 2 extras; level 0 passes -1, which hides all of them.
    for (int32_t i = 0; i < extras.Count(); ++i) {
        const Ref<SceneObject>& extra = extras[size_t(i)];
        bool isNew = i < count && !extra->IsActive();
        extra->SetActive(i < count);
        if (isNew) {
            extra->GetTransform()->SetLocalScale({});
            Tween::Scale(extra, 1, 0.5f).With(Ease::OutBack);
        }
    }
}

Tween CarView::Shoot(const Vec3& target)
{
    Tween::PunchRotation(gun, {0, 0, 20}, 0.3f, 4);
    SetActive(water, true);
    // The water starts at the gun each time, because the last shot left it at its target. The
    // returned tween lets the caller wait for the hit.
    water->GetTransform()->SetPosition(gun->GetTransform()->Position());
    return Tween::Move(water, target, 0.2f).With(Ease::Linear).Then(this, [this] {
        SetActive(water, false);
    });
}

void CityParade::PlaceCars(size_t count)
{
    constexpr float unit = 0.0029f; // the size of a unit of the canvases at the place of the cars
    // Cars beyond count are hidden. With 5 cars the spacing is 1056 / 5 = 211.2, so car 0 stands
    // at -422.4 units, about -1.22 in the scene, at scale 1.02. With 3 cars the spacing is held at
    // 330 and the scale at 1.3.
    for (size_t i = 0; i < size_t(cars.Count()); ++i) {
        SetActive(cars[i], i < count);
        cars[i]->GetTransform()->SetLocalPosition({PlaceOf(i, count) * unit, 0, 0.3f});
        cars[i]->GetTransform()->SetLocalScale(Vec3(std::min(SpacingOf(count) / 207, 1.3f)));
    }
}

void CityParade::Celebrate()
{
    // The camera stands low, so that half of the screen is sky.
    eye->Look({.place = {0, 1.5f, -5.5f}, .height = 500, .lens = 1990}, 0.6f).With(Ease::InOutSine);
    // The tween runs on the camera and the lambda holds its own reference to it, so both work
    // after this method has returned.
    Ref<Camera> camera = eye->Object()->Get<Camera>();
    Tween::Change<Color>(camera, camera->background, Color::Hex(0x4c68bb), 0.5f,
        [camera](const Color& sky) { camera->background = sky; });

    SetActive(star, true);
    // A star at a height of 4.2 gives a scale of 1.2, which brings it to 5.04.
    float size = 5.04f / star->GetTransform()->LocalPosition().y; // so that all landmarks are equally high
    Tween::Scale(landmark, size, 0.6f).With(Ease::OutBack).After(0.2f);
    Tween::MoveLocal(landmark, Axis::Z, 11, 0.6f).After(0.2f);
    party->Begin(star->GetTransform());

    // One colour for each of the 5 cars; with more cars the list has to grow too.
    constexpr Color hats[] = {amber, azure, coral, leaf, grape};
    for (size_t i = 0; i < size_t(cars.Count()); ++i) {
        cars[i]->SetExtras(0); // the animals would hop against the roof
        cars[i]->gun->SetText("🎉");
        cars[i]->gun->GetTransform()->SetLocalEulerAngles({});
        animals[i]->hat->color = hats[i];
        SetActive(animals[i]->hat, true);
        // Each animal starts to hop 0.2 s after the one before, so that they go up in a wave.
        Tween::MoveLocal(animals[i], Axis::Y, 0.5f, 0.3f)
            .With(Ease::OutQuad)
            .After(0.2f * float(i))
            .BackAndForth(20);
    }
}

// --- What happens there

namespace {

class CityParadeMediator : public Mediator<CityParade> {
    void Bind() override
    {
        _enemies = _visuals->GetEnemiesIds(_player->City());
        // The items have to be read first, as their number decides where the cars stand.
        ReadItems();
        _view->PlaceCars(_items.size());
        _view->street->Lay(_visuals->GetCityInfo(_player->City()));
        _view->Show(_items, _visuals->GetHeroIds(_player->City()));
        for (const CityItemInfo& item : _items)
            ShowDriver(item);
        _city->ON_CHANGE.Add(this, &CityParadeMediator::OnChange);
        // The eye follows the distance of the game's camera on every tick, so it adapts when that
        // changes.
        _timer->TICK.Add(this, [this] { _view->eye->distance = _camera->CityDistance(); });
        _links->Link(UILinkKey::CityParty_Speech, _view->party->speech);
        GoOn();
    }

    // Reads the items of the city, as many as there are cars for.
    void ReadItems()
    {
        _items = _city->GetCityItemsInfoList();
        // Items without a car are dropped here, so the indexes that follow stay within the cars.
        _items.resize(std::min(_items.size(), size_t(_view->cars.Count())));
    }

    // An item counts as manned when it is built and not damaged. This decides about the driver,
    // the car's look and who can fight.
    static bool IsThere(const CityItemInfo& item) { return item.Level > 0 && !item.NeedToFix; }
    bool IsAnybodyThere() const { return std::ranges::any_of(_items, IsThere); }

    AnimalView& DriverOf(const CityItemInfo& item) const { return *_view->animals[size_t(item.Index)]; }

    // The higher the level of its item, the larger is the animal, and the finer its car.
    void ShowDriver(const CityItemInfo& item)
    {
        _view->cars[size_t(item.Index)]->SetManned(IsThere(item));
        _view->cars[size_t(item.Index)]->SetExtras(item.Level - 1);
        SetActive(&DriverOf(item), IsThere(item));
        // Level 1 of 5 gives a size of 0.86, and level 5 gives 1.1. The maximum is taken as at
        // least 1, so that it can be divided by.
        DriverOf(item).Appear(0.8f + 0.3f * float(item.Level) / float(std::max(item.MaxLevel, 1)));
    }

    void OnChange(const String& key)
    {
        // Has to be asked before ReadItems replaces the list, otherwise the state before the
        // change is lost.
        bool wasAnybodyThere = IsAnybodyThere();
        ReadItems();
        _view->street->SetProgress(CityScene::ProgressOf(_items), true);
        GoOn();
        // If the first driver has only just arrived, Fight wakes from its wait and sends the rival
        // itself. The check also guarantees Attack somebody to choose from.
        if (wasAnybodyThere && IsAnybodyThere() && !_city->IsCompleted())
            Start(Attack()); // besides the rivals that keep coming
        // The key may belong to an item that has no car; then nobody is found and nobody moves.
        const CityItemInfo* item = FindBy(_items, &CityItemInfo::Key, key);
        if (item && item->NeedToFix) {
            Start(LoseDriver(size_t(item->Index)));
        } else if (item) {
            ShowDriver(*item);
            DriverOf(*item).Jump(0.4f);
        }
    }

    // Lets the driver fly out of the car. By then the animal may be healed again.
    Routine LoseDriver(size_t index)
    {
        // Keeps the index and not the item, because OnChange may replace the list during the
        // flight. It relies on the items lying in the order of their indexes.
        co_await DriverOf(_items[index]).FlyAway();
        ShowDriver(_items[index]);
    }

    // The cars drive and fight until all is built.
    void GoOn()
    {
        bool isCompleted = _city->IsCompleted();
        _view->street->speed = isCompleted || !IsAnybodyThere() ? 0 : 0.3f;
        if (isCompleted) {
            // Ends Fight and every attack under way. The rivals then fly off in routines of their
            // own, started on themselves after the stop, so that it does not cut them short.
            StopAll();
            for (const Ref<AnimalView>& rival : _rivals) {
                if (rival)
                    rival->Start(rival->FlyAway());
            }
            Play(AudioTrigger::GangVictory);
        } else if (!_fight.IsRunning()) {
            _fight = Start(Fight());
        }
    }

    // --- Rivals

    // Sends rivals again and again. As long as nobody has built anything they stand in the way.
    Routine Fight()
    {
        // In an empty street each car gets a rival right in front of it, who waits until somebody
        // drives.
        for (const CityItemInfo& item : _items) {
            if (!IsAnybodyThere())
                Start(StandInTheWay(AddRival(item.Index, 1.5f, item.Index)));
        }
        for (;;) {
            co_await Until([this] { return IsAnybodyThere(); });
            Start(Attack());
            float progress = CityScene::ProgressOf(_items);
            // The pause shrinks from 3 s to 2 s above a progress of 0.3 and to 1 s above 0.6.
            // Attack is started and not awaited, so the pause alone sets the pace.
            co_await Seconds(progress > 0.6f ? 1 : progress > 0.3f ? 2 : 3);
        }
    }

    Ref<AnimalView> AddRival(int32_t lane, float distance, int32_t enemy)
    {
        auto rival = Views::Make<AnimalView>(_view->Object());
        float x = _view->cars[size_t(lane)]->GetTransform()->LocalPosition().x;
        rival->GetTransform()->SetLocalPosition({x, 0, distance});
        // Wraps around, since there may be more lanes than enemies: with 3 enemies, number 4 gets
        // face 1. The list of enemies must not be empty.
        rival->SetFace(_enemies[size_t(enemy % _enemies.Count())]);
        // Fall destroys rivals without touching the list, so the dead references are cleared when
        // the next one is added.
        std::erase(_rivals, nullptr);
        return _rivals.emplace_back(rival);
    }

    Routine StandInTheWay(Ref<AnimalView> rival)
    {
        auto isChased = [this] { return IsAnybodyThere(); };
        while (!isChased()) {
            rival->Jump(0.15f);
            // Hops at random intervals, but wakes at once when somebody arrives.
            co_await UntilOrLate(isChased, LooksRandom::Range(0.6f, 2.f));
        }
        // A random delay, so that the rivals do not all fall at the same moment.
        co_await Seconds(LooksRandom::Range(0.1f, 2.f));
        co_await Fall(rival);
    }

    Task<> Fall(Ref<AnimalView> rival)
    {
        Play(LooksRandom::Range(0, 2) ? AudioTrigger::DeathVoiceGangster01
                                      : AudioTrigger::DeathVoiceGangster02);
        Play(AudioTrigger::DisappearBodyGangster, 0.7); // the rival vanishes in a puff
        co_await rival->FlyAway();
        Destroy(rival->Object());
    }

    // Lets a rival come who is hit by the car in the same lane.
    Routine Attack()
    {
        std::vector<CityItemInfo> crew;
        std::ranges::copy_if(_items, std::back_inserter(crew), IsThere);
        // Needs at least one manned car, which the callers check right before the start. The upper
        // end of the range is excluded, so it is a valid index.
        int32_t lane = crew[size_t(LooksRandom::Range(0, int32_t(crew.size())))].Index;
        Ref<AnimalView> rival = AddRival(lane, 10, LooksRandom::Range(0, _enemies.Count()));
        // The rival covers 8 units in 5 s, so after 3 s it is at about 5.2, still well before the
        // car, when the shot falls. The body bobs separately, so that it does not disturb the way
        // along the street.
        Tween::MoveLocal(rival, Axis::Z, 2, 5).With(Ease::Linear);
        Tween::MoveLocal(rival->body, Axis::Y, 0.1f, 0.15f).BackAndForth(20);
        co_await Seconds(3);
        constexpr AudioTrigger shots[] = {AudioTrigger::PistolGangsterOneShot, AudioTrigger::RifleOneShot,
            AudioTrigger::RifleGangsterLoopShot};
        Play(shots[LooksRandom::Range(0, int32_t(std::size(shots)))]);
        co_await _view->cars[size_t(lane)]->Shoot(rival->face->GetTransform()->Position());
        co_await Fall(rival);
    }

    // Plays a sound of the street, unless another window is open.
    void Play(AudioTrigger sound, double delay = 0)
    {
        if (_windows->TotalOpened() <= 1)
            AudioHelper::TriggerPlay(sound, delay);
    }

    List<String> _enemies;
    std::vector<CityItemInfo> _items;
    std::vector<Ref<AnimalView>> _rivals;
    RoutineHandle _fight;

    Inject<GameCameraManager> _camera{this};
    Inject<GameCityManager> _city{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<ITimer> _timer{this};
    Inject<PlayerModel> _player{this};
    Inject<UILinkStorageManager> _links{this};
    Inject<WindowsManager> _windows{this};
};

}

void AddCityParade(ModuleManager& modules)
{
    modules.Add<CityParadeMediator>();
}

}
