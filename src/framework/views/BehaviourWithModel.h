#pragma once

#include "engine/scene/Component.h"
#include "framework/events/OneListener.h"

namespace ZandorraSDK {

// Base of the models that views show.
class Observable : public Tracked {
public:
    OneListener<> CHANGED;

    void SetChanged()
    {
        _isChanged = true;
        CHANGED.Invoke();
    }

    // Since the last commit.
    bool IsChanged() const { return _isChanged; }
    void Commit() { _isChanged = false; }

private:
    bool _isChanged = false;
};

// A view that shows a model and follows its changes:
//
//     class PoliceWindowView : public BehaviourWithModel<PoliceWindowModel> {
//         void OnModelChanged(PoliceWindowModel& model) override { _title->SetText(model.Title); }
//     };
//     view->SetModel(&_model);
template <class Model> class BehaviourWithModel : public Component {
public:
    const Ref<Model>& GetModel() const { return _model; }

    // None: it lets go of the model that it has.
    void SetModel(const Ref<Model>& model)
    {
        if (_model)
            _model->CHANGED.Remove(this, &BehaviourWithModel::OnChanged);
        _model = model;
        if (_isStarted || ShouldIgnoreOnStart())
            Apply();
    }

    void OnStart() override
    {
        _isStarted = true;
        if (_model && !ShouldIgnoreOnStart())
            Apply();
    }
    void OnDestroy() override { SetModel(nullptr); }

protected:
    virtual void OnApplyModel(const Ref<Model>& model) {} // another one, or none
    virtual void OnModelChanged(Model& model) = 0;        // also right after another one was applied

    // Whether a model shows even before the view has started.
    virtual bool ShouldIgnoreOnStart() const { return false; }

private:
    void Apply()
    {
        OnApplyModel(_model);
        if (!_model)
            return;
        _model->CHANGED.Add(this, &BehaviourWithModel::OnChanged);
        OnModelChanged(*_model);
    }
    void OnChanged() { OnModelChanged(*_model); }

    Ref<Model> _model;
    bool _isStarted = false;
};

}
