#include "engine/Program.h"
#include "preview/PreviewScene.h"

int main(int count, char** arguments)
{
    return Engine::RunProgram(count, arguments, "Board Game", Preview::ShowPreviewScene);
}
