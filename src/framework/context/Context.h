#pragma once

#include "framework/context/IContext.h"

#include <deque>

namespace ZandorraSDK {

// Owns what is installed. It first runs the extensions, then maps all links, builds and injects their
// objects, configures and at last initialises them, each step in the order of installing.
class Context : public IContext {
public:
    // Services that are not installed here come from the parent.
    explicit Context(Ref<IContext> parent = nullptr);
    ~Context() override;

    void Initialize();
    bool Initialized() const { return _isInitialized; }

    void Dispose() override;

    Injector& GetInjector() override { return _injector; }

    // The first object installed under this name, or none.
    template <class T> T* GetLink(const std::string& name) const { return dynamic_cast<T*>(FindLink(name)); }

protected:
    void Add(std::unique_ptr<IExtension> extension) override;
    void Add(Link link) override;

private:
    struct Installed {
        template <class T> T* As() const { return dynamic_cast<T*>(object.Get()); }

        Ref<Tracked> object;
        std::shared_ptr<Tracked> keeper; // owns nothing if the object belongs to somebody else
    };

    template <class T, class Function> void ForEach(size_t first, Function function)
    {
        for (size_t i = first; i < _objects.size(); ++i) {
            Installed kept = _objects[i]; // it may dispose the whole context
            if (T* object = kept.As<T>())
                function(*object);
        }
    }

    Tracked* FindLink(const std::string& name) const;

    void Start();
    void Extend();
    void InstallLinks();
    void WakeUp(size_t firstNew);
    void Keep(std::shared_ptr<Tracked> object, const std::string& name);

    Injector _injector;
    std::deque<std::unique_ptr<IExtension>> _newExtensions;
    std::vector<Link> _newLinks;

    std::vector<Installed> _objects; // each once, in order of installing
    std::unordered_map<std::string, Ref<Tracked>> _names;
    bool _isInitialized = false;
    bool _isStarting = false;
};

}
