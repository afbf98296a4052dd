#include "game/city/scene/CityParade.h"

#include "app/PlayerModel.h"
#include "app/audio/AudioHelper.h"
#include "base/LooksRandom.h"
#include "base/Numbers.h"
#include "base/Waits.h"
#include "engine/assets/Build.h"
#include "engine/assets/Views.h"
#include "game/city/GameCityVisualManager.h"
#include "shared/Find.h"
#include "ui/windows/ModuleManager.h"
#include "ui/windows/WindowsManager.h"

namespace Game {

using namespace Paints;

// --- The crew

void CarView::SetManned(bool isManned)
{
    SetActive(gun, isManned);
    hull->color = isManned ? paint : Mix(paint, Theme::grey, 0.7f);
}

Tween CarView::Shoot(const Vec3& target)
{
    Tween::PunchRotation(gun, {0, 0, 20}, 0.3f, 4);
    SetActive(water, true);
    water->GetTransform()->SetPosition(gun->GetTransform()->Position());
    return Tween::Move(water, target, 0.2f).With(Ease::Linear).Then(this, [this] {
        SetActive(water, false);
    });
}

float CityParade::SpacingFor(size_t count)
{
    return std::min(1056.f / float(std::max<size_t>(count, 1)), 330.f);
}

void CityParade::PlaceCars(size_t count)
{
    constexpr float unit = 0.0029f; // of the canvases, where the cars are
    float spacing = SpacingFor(count) * unit;
    for (size_t i = 0; i < size_t(cars.Count()); ++i) {
        SetActive(cars[i], i < count);
        cars[i]->GetTransform()->SetLocalPosition({(float(i) - float(count - 1) / 2) * spacing, 0, 0.3f});
        cars[i]->GetTransform()->SetLocalScale(Vec3(std::min(spacing / 0.6f, 1.3f)));
    }
}

// --- What happens there

namespace {

class CityParadeMediator : public Mediator<CityParade> {
    void Bind() override
    {
        _heroes = _visuals->GetHeroIds(_player->City());
        _enemies = _visuals->GetEnemiesIds(_player->City());
        _items = _city->GetCityItemsInfoList();
        _view->PlaceCars(_items.size());
        _view->Show(_items, _heroes);
        for (const CityItemInfo& item : _items)
            ShowDriver(item);
        _city->ON_CHANGE.Add(this, &CityParadeMediator::OnChange);
        _fight = Start(Fight());
        DriveOn();
    }

    static bool IsThere(const CityItemInfo& item) { return item.Level > 0 && !item.NeedToFix; }

    // The more is built for him, the larger he is.
    void ShowDriver(const CityItemInfo& item)
    {
        if (item.Index >= _view->cars.Count())
            return;
        AnimalView& driver = *_view->animals[size_t(item.Index)];
        _view->cars[size_t(item.Index)]->SetManned(IsThere(item));
        SetActive(&driver, IsThere(item));
        driver.Appear(0.8f + 0.3f * float(item.Level) / float(std::max(item.MaxLevel, 1)));
    }

    void OnChange(const String& key)
    {
        _items = _city->GetCityItemsInfoList();
        const CityItemInfo& item = *FindBy(_items, &CityItemInfo::Key, key);
        if (item.NeedToFix)
            Start(LoseDriver(item));
        else
            ShowDriver(item);
        _view->street->SetProgress(CityScene::ProgressOf(_items), true);
        DriveOn();
    }

    Routine LoseDriver(CityItemInfo item)
    {
        if (item.Index < _view->animals.Count())
            co_await _view->animals[size_t(item.Index)]->FlyAway();
        ShowDriver(item);
    }

    void DriveOn()
    {
        bool isComplete = _city->IsCompleted();
        _view->street->speed = isComplete || std::ranges::none_of(_items, IsThere) ? 0 : 0.3f;
        if (isComplete)
            Celebrate();
    }

    void Celebrate()
    {
        Stop(_fight);
        for (const Ref<AnimalView>& rival : _rivals) {
            if (rival)
                rival->Start(rival->FlyAway());
        }
        Play(AudioTrigger::GangVictory);
        for (const Ref<AnimalView>& animal : _view->animals)
            Tween::MoveLocal(animal->body, Axis::Y, 0.3f, 0.2f).With(Ease::OutQuad).BackAndForth();
    }

    // --- Rivals

    // As long as nobody has built anything they stand in the way.
    Routine Fight()
    {
        for (const CityItemInfo& item : _items) {
            if (std::ranges::none_of(_items, IsThere) && item.Index < _view->cars.Count())
                Start(Wait(AddRival(item.Index, 1.5f)));
        }
        for (;;) {
            co_await Until([this] { return std::ranges::any_of(_items, IsThere); });
            Start(Attack());
            float progress = CityScene::ProgressOf(_items);
            co_await Seconds(progress > 0.6f ? 1 : progress > 0.3f ? 2 : 3);
        }
    }

    Ref<AnimalView> AddRival(int32_t lane, float distance)
    {
        auto rival = Views::Make<AnimalView>(_view->Object());
        float x = _view->cars[size_t(lane)]->GetTransform()->LocalPosition().x;
        rival->GetTransform()->SetLocalPosition({x, 0, distance});
        if (!_enemies.empty())
            rival->SetFace(_enemies[size_t(LooksRandom::Range(0, _enemies.Count()))]);
        std::erase(_rivals, nullptr);
        return _rivals.emplace_back(rival);
    }

    Routine Wait(Ref<AnimalView> rival)
    {
        co_await Until([this] { return std::ranges::any_of(_items, IsThere); });
        co_await Seconds(LooksRandom::Range(0.1f, 2.f));
        co_await rival->FlyAway();
        Destroy(rival->Object());
    }

    // Whoever comes along the street is hit by him whose lane it is.
    Routine Attack()
    {
        std::vector<int32_t> lanes;
        for (const CityItemInfo& item : _items) {
            if (IsThere(item) && item.Index < _view->cars.Count())
                lanes.push_back(item.Index);
        }
        int32_t lane = lanes[size_t(LooksRandom::Range(0, int32_t(lanes.size())))];
        Ref<AnimalView> rival = AddRival(lane, 10);
        Tween::MoveLocal(rival, Axis::Z, 2, 5).With(Ease::Linear);
        Tween::MoveLocal(rival->body, Axis::Y, 0.1f, 0.15f).BackAndForth(20);
        co_await Seconds(3);
        Play(AudioTrigger::PistolGangsterOneShot);
        co_await _view->cars[size_t(lane)]->Shoot(rival->face->GetTransform()->Position());
        Play(AudioTrigger::DisappearBodyGangster);
        co_await rival->FlyAway();
        Destroy(rival->Object());
    }

    // Other windows keep the street quiet.
    void Play(AudioTrigger sound)
    {
        if (_windows->TotalOpened() <= 1)
            AudioHelper::TriggerPlay(sound);
    }

    List<String> _heroes, _enemies;
    std::vector<CityItemInfo> _items;
    std::vector<Ref<AnimalView>> _rivals;
    RoutineHandle _fight;

    Inject<GameCityManager> _city{this};
    Inject<GameCityVisualManager> _visuals{this};
    Inject<PlayerModel> _player{this};
    Inject<WindowsManager> _windows{this};
};

}

void AddCityParade(ModuleManager& modules)
{
    modules.Add<CityParadeMediator>();
}

}
