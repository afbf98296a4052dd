/*
 * Hands the arguments and a start callback to the engine, whose result becomes the exit code.
 */
#include "engine/Program.h"
#include "start/GameStart.h"

int main(int count, char** arguments)
{
    return Engine::RunProgram(count, arguments, "Board Game", [] { Game::StartGame(); });
}
