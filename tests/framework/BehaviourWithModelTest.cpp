#include "framework/views/BehaviourWithModel.h"

#include "engine/Runtime.h"
#include "engine/scene/SceneObject.h"

using namespace ZandorraSDK;

namespace {

std::string calls;

struct Score : Observable {
    int points = 0;
};

template <bool isEager> class ScoreView : public BehaviourWithModel<Score> {
    void OnApplyModel(const Ref<Score>& model) override { calls += model ? "model " : "none "; }
    void OnModelChanged(Score& model) override { calls += fmt::format("{} ", model.points); }
    bool ShouldIgnoreOnStart() const override { return isEager; }
};

}

TEST(BehaviourWithModel, ShowsItsModelOnceItHasStarted)
{
    Runtime runtime({.manual = true});
    calls.clear();
    Score score, other;
    auto view = SceneObject::Create("view")->Add<ScoreView<false>>();
    view->SetModel(&score);
    score.SetChanged();
    EXPECT_EQ(calls, "");
    runtime.Step(0.1f);
    EXPECT_EQ(calls, "model 0 ");

    calls.clear();
    view->SetModel(&other);
    score.SetChanged();
    other.points = 5;
    other.SetChanged();
    DestroyNow(view->Object());
    other.SetChanged();
    EXPECT_EQ(calls, "model 0 5 none ");

    EXPECT_TRUE(other.IsChanged());
    other.Commit();
    EXPECT_FALSE(other.IsChanged());
}

TEST(BehaviourWithModel, AnEagerOneShowsItAtOnce)
{
    Runtime runtime({.manual = true});
    calls.clear();
    Score score;
    SceneObject::Create("view")->Add<ScoreView<true>>()->SetModel(&score);
    runtime.Step(0.1f);
    EXPECT_EQ(calls, "model 0 ");
}
