#include "sdk/support/SupportRecords.h"

#include "sdk/log/ZandorraDebug.h"

namespace ZandorraSDK {

std::string ImageLinksData::Url() const
{
    std::string_view scheme = path.find("://") == path.npos ? "https://" : "";
    return fmt::format("{}{}{}", scheme, path, file);
}

void Message::LogParseError(const JsonError& error)
{
    ZandorraDebug::LogError("SUPPORT", "PARSE ERROR\nexception: {}", error.what());
}

}
