#pragma once

#include "engine/scene/SceneObject.h"

// Members of a component that hold references into its view. They know their name and type, so the view's
// parts fill them by themselves, a copy of the view points to its own parts, and whatever nobody wrote is
// made from its type.
//
//     SLOT(Text, _title);              one part
//     SLOTS(Image, _stars, 5);         a list; without a count it holds whatever there is
//     TEMPLATE(RewardCell, _cell);     a part that sleeps: no hook runs until it is copied with `Clone`
//     OPTIONAL(Text, _hint);           may stay empty
//
// An empty one tests false, and access through it throws MissingObject. The type must be complete where the
// component is added, not where it is declared.
#define SLOT(Type, name)                                                                                     \
    ::Engine::Slot<Type> name                                                                                \
    {                                                                                                        \
        this, #name, ::Engine::FieldRule::Needed                                                             \
    }
#define SLOTS(Type, name, ...)                                                                               \
    ::Engine::SlotList<Type> name                                                                            \
    {                                                                                                        \
        this, #name __VA_OPT__(, ) __VA_ARGS__                                                               \
    }
#define TEMPLATE(Type, name)                                                                                 \
    ::Engine::Slot<Type> name                                                                                \
    {                                                                                                        \
        this, #name, ::Engine::FieldRule::Template                                                           \
    }
#define OPTIONAL(Type, name)                                                                                 \
    ::Engine::Slot<Type> name                                                                                \
    {                                                                                                        \
        this, #name, ::Engine::FieldRule::Optional                                                           \
    }

namespace Engine {

enum class FieldRule : uint8_t { Needed, Optional, Template };

class ViewField {
public:
    // The name as declared, without a leading underscore.
    std::string_view Name() const { return _name; }
    FieldRule Rule() const { return _rule; }
    virtual const std::type_info& Type() const = 0;
    // The class of the component that fills an empty field. There is none for interfaces, base classes, plain
    // objects and assets.
    virtual const ComponentClass* Class() const = 0;

    virtual bool IsList() const = 0;
    // How many references are still to be found; 0 for a list without a declared count.
    virtual int32_t MissingCount() const = 0;

    // Whether the object itself or one of its components is of the field's type.
    virtual bool Accepts(SceneObject& part) const = 0;
    // Takes it. False when there is no such thing, or no room.
    virtual bool FillFrom(SceneObject& part) = 0;
    // Takes anything else that is referred to, such as an asset, under the same conditions.
    virtual bool Fill(Tracked& target) = 0;

    // Exchanges each reference for what `counterpart` answers; for none it stays.
    virtual void Redirect(const std::function<Tracked*(Tracked*)>& counterpart) = 0;

protected:
    ViewField(Component* owner, const char* name, FieldRule rule);
    ViewField(const ViewField&) = default;
    ViewField& operator=(const ViewField&) { return *this; } // a value is assigned, not the name
    ~ViewField() = default;

private:
    const char* _name;
    FieldRule _rule;
};

namespace Detail {

template <class T> const ComponentClass* ClassToMake()
{
    if constexpr (std::derived_from<T, Component> && std::default_initializable<T>)
        return &ClassOf<T>();
    else
        return nullptr;
}

template <class T> Ref<T> PartOf(SceneObject& object)
{
    if constexpr (std::same_as<T, SceneObject>)
        return &object;
    else
        return object.Get<T>();
}

template <class T> void RedirectTo(Ref<T>& reference, const std::function<Tracked*(Tracked*)>& counterpart)
{
    if (T* old = reference.Get()) {
        if (auto* found = dynamic_cast<T*>(counterpart(dynamic_cast<Tracked*>(old))))
            reference = found;
    }
}

}

template <class T> class Slot final : public ViewField, public Ref<T> {
public:
    Slot(Component* owner, const char* name, FieldRule rule) : ViewField(owner, name, rule) {}
    Slot(const Slot&) = default;
    Slot& operator=(const Slot&) = default;
    Slot& operator=(const Ref<T>& target)
    {
        Ref<T>::operator=(target);
        return *this;
    }

    const std::type_info& Type() const override { return typeid(T); }
    const ComponentClass* Class() const override { return Detail::ClassToMake<T>(); }
    bool IsList() const override { return false; }
    int32_t MissingCount() const override { return *this ? 0 : 1; }

    bool Accepts(SceneObject& part) const override { return bool(Detail::PartOf<T>(part)); }
    bool FillFrom(SceneObject& part) override { return Take(Detail::PartOf<T>(part)); }
    bool Fill(Tracked& target) override { return Take(dynamic_cast<T*>(&target)); }
    void Redirect(const std::function<Tracked*(Tracked*)>& counterpart) override
    {
        Detail::RedirectTo<T>(*this, counterpart);
    }

private:
    bool Take(Ref<T> target)
    {
        if (*this || !target)
            return false;
        *this = target;
        return true;
    }
};

template <class T> class SlotList final : public ViewField {
public:
    SlotList(Component* owner, const char* name, int32_t count = 0)
        : ViewField(owner, name, FieldRule::Needed),
          _count(count)
    {}

    int32_t Count() const { return static_cast<int32_t>(_items.size()); }
    const Ref<T>& operator[](size_t index) const { return _items.at(index); }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }

    void Add(Ref<T> item) { _items.push_back(item); }
    void Clear() { _items.clear(); }

    const std::type_info& Type() const override { return typeid(T); }
    const ComponentClass* Class() const override { return Detail::ClassToMake<T>(); }
    bool IsList() const override { return true; }
    int32_t MissingCount() const override { return std::max(0, _count - Count()); }

    bool Accepts(SceneObject& part) const override { return bool(Detail::PartOf<T>(part)); }
    bool FillFrom(SceneObject& part) override { return Take(Detail::PartOf<T>(part)); }
    bool Fill(Tracked& target) override { return Take(dynamic_cast<T*>(&target)); }
    void Redirect(const std::function<Tracked*(Tracked*)>& counterpart) override
    {
        for (Ref<T>& item : _items)
            Detail::RedirectTo(item, counterpart);
    }

private:
    bool Take(Ref<T> target)
    {
        if (!target || (_count > 0 && MissingCount() == 0))
            return false;
        _items.push_back(target);
        return true;
    }

    std::vector<Ref<T>> _items;
    int32_t _count; // 0: any number
};

}
