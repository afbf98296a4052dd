#include "engine/platform/Files.h"
#include "services/LocalServices.h"

#include <unistd.h>

using namespace Game;

// Starts all services, writes their addresses into the named settings file and serves until it is ended. Content
// comes from the named folder. With SHOP_DATABASE in the environment the shop's catalogue comes as a database.
int main(int count, char** arguments)
{
    if (count != 3) {
        fmt::print(stderr, "The names of a settings file and of a folder with content are needed\n");
        return 2;
    }
    auto mail = [](const std::string& email, uint32_t code) {
        fmt::print("Mail to {}: your code is {}\n", email, code);
        fflush(stdout);
    };
    LocalServices services(mail, std::getenv("SHOP_DATABASE"));
    services.configs.HasTutorials = true;
    services.content.Folder = arguments[2];
    Files::Write(arguments[1], ToJson(services.Settings(), JsonLayout::Indented));
    pause();
}
