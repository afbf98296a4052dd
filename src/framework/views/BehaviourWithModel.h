#pragma once

#include "engine/scene/Component.h"
#include "framework/events/OneListener.h"

namespace ZandorraSDK {

// Base of the models that views show.
class Observable : public Tracked {
public:
    // Calls a method with each change.
    template <class Observer, class Class> void AddObserver(Observer* observer, void (Class::*method)())
    {
        ChangeObservers([&] { _changed.Add(observer, method); });
    }
    template <class Observer, class Class> void RemoveObserver(Observer* observer, void (Class::*method)())
    {
        ChangeObservers([&] { _changed.Remove(observer, method); });
    }
    void Clear()
    {
        _changed.Clear();
        OnObserversChanged(0);
    }

    void SetChanged()
    {
        _isChanged = true;
        _changed.Invoke();
    }

    bool IsChanged() const { return _isChanged; } // since the last `Commit`
    void Commit() { _isChanged = false; }
    void SetChangedAndCommit() // for a change that matters only to those who hear of it now
    {
        SetChanged();
        Commit();
    }

protected:
    // For models that only need to be up to date while somebody looks.
    virtual void OnObserversChanged(int32_t count) {}

private:
    template <class Function> void ChangeObservers(Function change)
    {
        int32_t before = _changed.Count();
        change();
        if (_changed.Count() != before)
            OnObserversChanged(_changed.Count());
    }

    OneListener<> _changed;
    bool _isChanged = false;
};

// A view that shows a model and follows its changes. No feature uses it; to fill a view use a `Mediator`.
//
//     class PoliceWindowView : public BehaviourWithModel<PoliceWindowModel> {
//         void OnModelChanged(PoliceWindowModel& model) override { _title->SetText(model.Title); }
//     };
//     view->SetModel(&_model);
template <class Model> class BehaviourWithModel : public Component {
public:
    const Ref<Model>& GetModel() const { return _model; }

    // Shows this model from now on. None only lets go of the former one.
    void SetModel(Ref<Model> model)
    {
        if (_model)
            _model->RemoveObserver(this, &BehaviourWithModel::OnChanged);
        bool isApplied = _isStarted || ShouldIgnoreOnStart();
        if (isApplied)
            OnApplyModel(model);
        _model = model;
        if (isApplied && _model) {
            _model->AddObserver(this, &BehaviourWithModel::OnChanged);
            OnModelChanged(*_model);
        }
    }

    // Overrides of these two call them.
    void OnStart() override
    {
        _isStarted = true;
        if (_model && !ShouldIgnoreOnStart())
            SetModel(_model);
    }
    void OnDestroy() override { SetModel(nullptr); }

protected:
    BehaviourWithModel() = default;
    BehaviourWithModel(const BehaviourWithModel& other) : Component(other) {} // a copy has no model yet

    // Called with another model, or none, while the view still has the former one.
    virtual void OnApplyModel(const Ref<Model>& model) {}
    virtual void OnModelChanged(Model& model) = 0; // called with each change, and when a model comes

    // Whether a model shows even before the view has started.
    virtual bool ShouldIgnoreOnStart() const { return false; }

private:
    void OnChanged() { OnModelChanged(*_model); }

    Ref<Model> _model;
    bool _isStarted = false;
};

}
