#pragma once
#include <string_view>

// The engine's log, which every platform has, and log files of the host, one for each kind.
namespace layer::host {

enum class LogLevel { info, warning, error };

void Log(LogLevel level, std::string_view line);
void CommonLog(LogLevel level, std::string_view kind, std::string_view text);

// The platform on which the app runs: "Android", "IPhonePlayer"... If it ends with "Editor", it is the
// engine's editor, where the layer helps testers. In "WindowsEditor" they are also given what they buy.
std::string_view Platform();
bool IsDesktop();  // the app runs on a desktop, or in the engine's editor

}  // namespace layer::host
