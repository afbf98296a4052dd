/*
 * Decides which log channels are open and at what level. Start sets up the log and picks the
 * channels, and SetLevels later applies remote levels. Both ask IsChosenByDeveloper, so a settings
 * file in a Develop build wins over the defaults and over the remote levels.
 */
#include "app/GameLog.h"

#include "base/Text.h"
#include "engine/platform/App.h"
#include "engine/platform/Files.h"
#include "framework/log/Log.h"

namespace Game::GameLog {

std::string ChosenChannelsFile()
{
    return Files::PersistentPath() + "/log_settings.data";
}

static bool IsChosenByDeveloper()
{
    return App::Build().stage == ReleaseStage::Develop && Files::Exists(ChosenChannelsFile());
}

static List<LogChannel> ReadChosenChannels()
{
    List<LogChannel> channels;
    // Lines that name no channel are skipped, so an empty file opens none.
    for (const std::string& line : Split(Files::Read(ChosenChannelsFile()), "\n")) {
        if (auto channel = ParseEnum<LogChannel>(Trim(line)))
            channels.push_back(*channel);
    }
    return channels;
}

static List<LogChannel> AllChannels()
{
    List<LogChannel> channels;
    for (LogChannel channel : EnumValues<LogChannel>()) {
        // These two stay closed unless the file names them.
        if (channel != LogChannel::Output && channel != LogChannel::Audio)
            channels.push_back(channel);
    }
    return channels;
}

void Start()
{
    Log::Header = "TarvoGo";
    Log::IsUseTimeFormat = true;
    Log::SetLoggerDebugType(LoggerDebugType::EngineConsole);
    if (IsChosenByDeveloper())
        Console::printsEverything = true;
    // Channels must be set before UpdateChannels is called.
    Log::Channels = IsChosenByDeveloper() ? ReadChosenChannels() : AllChannels();
    Log::UpdateChannels();
}

void SetLevels(const ZandorraLogLevels& levels)
{
    auto level = ParseEnum<LoggerLevelType>(levels.Level);
    if (!level || IsChosenByDeveloper())
        return;
    LogLevels chosen{.Level = *level};
    // Entries with an unknown channel or level are dropped singly, and the last entry for a
    // channel wins.
    for (const ZandorraLogChannelLevel& entry : levels.ChannelLevels) {
        auto channel = ParseEnum<LogChannel>(entry.Channel);
        auto channelLevel = ParseEnum<LoggerLevelType>(entry.Level);
        if (channel && channelLevel)
            chosen.ChannelLevels[*channel] = *channelLevel;
    }
    Log::SetLevels(std::move(chosen));
}

}
