#pragma once
#include <string_view>

// The engine's log, there on every platform, and the host's typed log files.
namespace layer::host {

enum class LogLevel { info, warning, error };

void Log(LogLevel level, std::string_view line);
void CommonLog(LogLevel level, std::string_view kind, std::string_view text);

// The engine's name of the platform the app runs on.
std::string_view Platform();
bool IsDesktop();  // the engine's editor, or the player on a desktop

}  // namespace layer::host
