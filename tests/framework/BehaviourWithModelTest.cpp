/*
 * Follows when a view hears of its model: on being given one, on a change in it, on starting and
 * on being destroyed. The view writes each notice to calls, as old->new for a swap and as the
 * points for a change, and Score keeps the number of its observers.
 */
#include "framework/views/BehaviourWithModel.h"

#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"

using namespace ZandorraSDK;

namespace {

std::string calls;

struct Score : Observable {
    explicit Score(std::string name) : name(std::move(name)) {}
    std::string name;
    int points = 0;
    int32_t observers = 0;

    void OnObserversChanged(int32_t count) override { observers = count; }
};

template <bool isEager> class ScoreView : public BehaviourWithModel<Score> {
    void OnApplyModel(const Ref<Score>& model) override
    {
        auto nameOf = [](const Ref<Score>& score) { return score ? score->name : "none"; };
        // When a model is swapped, GetModel still returns the old one at this point. At a delayed
        // start it is already the new one, which gives "a->a".
        calls += fmt::format("{}->{} ", nameOf(this->GetModel()), nameOf(model));
    }
    void OnModelChanged(Score& model) override { calls += fmt::format("{} ", model.points); }
    bool ShouldIgnoreOnStart() const override { return isEager; }
};

}

TEST(BehaviourWithModel, ShowsItsModelOnceItHasStarted)
{
    Runtime runtime({.manual = true});
    calls.clear();
    Score score("a"), other("b");
    auto view = SceneObject::Create("view")->Add<ScoreView<false>>();
    view->SetModel(&score);
    // A change before the start is not reported by itself; the first step shows the model and its
    // points.
    score.SetChanged();
    EXPECT_EQ(calls, "");
    runtime.Step(0.1f);
    EXPECT_EQ(calls, "a->a 0 ");

    calls.clear();
    auto copy = Clone(view);
    copy->SetModel(&other);
    EXPECT_EQ(calls, "") << "a copy has not started yet";
    DestroyNow(copy->Object());

    EXPECT_EQ(score.observers, 1);
    view->SetModel(&other);
    EXPECT_EQ(score.observers, 0);
    score.SetChanged();
    other.points = 5;
    other.SetChanged();
    // Destroying the view applies an empty model and stops it listening, so the last change is not
    // logged.
    DestroyNow(view->Object());
    other.SetChanged();
    EXPECT_EQ(calls, "a->b 0 5 b->none ");

    EXPECT_TRUE(other.IsChanged());
    other.Commit();
    EXPECT_FALSE(other.IsChanged());
}

TEST(BehaviourWithModel, AnEagerOneShowsItAtOnce)
{
    Runtime runtime({.manual = true});
    calls.clear();
    Score score("a");
    SceneObject::Create("view")->Add<ScoreView<true>>()->SetModel(&score);
    runtime.Step(0.1f);
    EXPECT_EQ(calls, "none->a 0 ");
}
