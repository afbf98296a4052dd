#include "devtools/DeveloperTools.h"
#include "engine/Program.h"
#include "engine/platform/App.h"
#include "start/GameStart.h"

// The game with tools for developers, which no player gets.
int main(int count, char** arguments)
{
    return Engine::RunProgram(count, arguments, "Board Game for developers", [] {
        Engine::App::Build().stage = Engine::ReleaseStage::Develop;
        Game::StartGame(Game::InstallDeveloperTools);
    });
}
