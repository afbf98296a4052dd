#pragma once

#include "engine/ui/Image.h"
#include "framework/Manager.h"
#include "framework/views/PrefabManager.h"

namespace Game {

// Shows pictures by name, also those that have to come from the web:
//
//     _sprites->Show(_view->avatar, rival.Avatar, PlayerInfoHelper::GetPlayerAvatar(rival.UserId));
class SpriteManager : public Manager {
public:
    // A wheel turns in the image until the picture is there. The default one takes its place when there is no
    // name, or no such picture. Without either the image shows nothing.
    void Show(const Ref<Image>& image, const std::string& name, const std::string& defaultName = {});

    // Loads a picture for what is no image. It is there for as long as somebody holds it.
    Task<std::shared_ptr<Sprite>> Load(std::string name, std::string defaultName);

private:
    Inject<IPrefabManager> _prefabs{this};
};

}
