/*
 * Puts loaded sprites into images, or hands them out, and keeps each asset retained while its
 * sprite is held. For an image, a component on the same object draws the wheel while it is enabled
 * and switches itself off once the sprite is set. A failed load gives way to the default, and
 * without one the mesh is emptied.
 */
#include "ui/widgets/SpriteManager.h"

#include "engine/assets/Sprite.h"
#include "ui/widgets/Spinner.h"

namespace Game {

using Load = std::shared_ptr<PrefabResult>;

// The pointer never deletes the sprite: its deleter gives the asset back and keeps the load alive
// until then.
static std::shared_ptr<Sprite> Use(const Load& load)
{
    load->RetainAsset();
    return {load->Asset<Sprite>().Get(), [load](Sprite*) { load->ReleaseAsset(); }};
}

namespace {

// Waits for the picture of the image on its object, and keeps it while it is shown.
class LoadedSprite : public Spinner {
public:
    using Needs = Image;

    // A copy waits for itself.
    void OnCreate() override { Await(); }

    void Show(Load picture, Load defaultPicture)
    {
        // Else the old load, finishing late, would still report here.
        if (_load)
            _load->COMPLETE.Remove(this, &LoadedSprite::OnLoaded);
        _load = std::move(picture);
        _default = std::move(defaultPicture);
        _use = nullptr;
        Await();
    }

    void ChangeMesh(Mesh& mesh) override
    {
        Spinner::ChangeMesh(mesh);
        if (!IsLoading())
            mesh.Clear(); // there is no picture to come
    }

private:
    bool IsLoading() const { return _load && _load->IsLoading(); }

    // Enabled means still without a picture; a copy that shares one switches off at once.
    void Await()
    {
        SetEnabled(!_use);
        if (IsLoading())
            _load->COMPLETE.Add(this, &LoadedSprite::OnLoaded);
        else if (_load && !_use)
            OnLoaded(*_load);
    }

    void OnLoaded(PrefabResult& load)
    {
        // The default is moved out first, so it is tried only once.
        if (load.IsError())
            return _default ? Show(std::exchange(_default, nullptr), nullptr) : MarkDirty();
        _use = Use(_load);
        Object()->Get<Image>()->SetSprite(_use.get());
        SetEnabled(false);
    }

    Load _load, _default;
    std::shared_ptr<Sprite> _use; // shared with copies, which show the same picture
};

}

void SpriteManager::Show(const Ref<Image>& image, const std::string& name, const std::string& defaultName)
{
    auto load = [&](const std::string& name) {
        return name.empty() ? nullptr : _prefabs->Get(name, true, PrefabPriority::Low);
    };
    image->Object()->GetOrAdd<LoadedSprite>()->Show(
        load(name.empty() ? defaultName : name), load(defaultName));
}

Task<std::shared_ptr<Sprite>> SpriteManager::Load(std::string name, std::string defaultName)
{
    auto picture = _prefabs->Get(name.empty() ? defaultName : name);
    co_await *picture;
    if (picture->IsError()) {
        picture = _prefabs->Get(defaultName);
        co_await *picture;
    }
    co_return Use(picture);
}

}
