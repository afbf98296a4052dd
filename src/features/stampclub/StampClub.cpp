#include "features/stampclub/StampClub.h"

#include "features/stampclub/StampClubPopups.h"
#include "features/stampclub/StampClubWindow.h"
#include "ui/windows/ModuleManager.h"

namespace Game {

void InstallStampClub(IContext& game)
{
    for (auto add : {AddStampClubPopups, AddStampClubWindow})
        add(*game.Get<ModuleManager>());
}

}
