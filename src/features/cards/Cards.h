#pragma once

#include "framework/context/IContext.h"

namespace Game {

// The album, and the card packs that fill it.
void InstallCards(IContext& game);

// `InstallCards` calls:
void InstallCardAnalytics(IContext& game);
void InstallCardTutorial(IContext& game);

}
