/*
 * Formats log lines and passes them to the host. The print and trail functions ask isLive first,
 * which gets its answer from the host once and then keeps it.
 */
#include "core/print.h"

#include "core/HandlerList.h"
#include "core/ModuleState.h"
#include "core/Trail.h"
#include "core/eventHub.h"
#include "host/Log.h"

namespace layer {
namespace {

// Whether anybody reads the log. Asked with the first line, as the engine isn't there before its main().
ModuleState<std::optional<bool>> asked;
bool isLive() {
  if (!*asked) *asked = host::IsDesktop();
  return **asked;
}

void write(host::LogLevel level, const Piece& text, std::string_view kind, const std::source_location& at) {
  if (!isLive()) return;
  if (!kind.empty()) return host::CommonLog(level, kind, text.text());
  host::Log(level, str("[", at.file_name(), ":", at.line(), "]:", text.text(), "\n", Trail::text()));
}

void writeTrail(host::LogLevel level) {
  if (isLive()) host::Log(level, Trail::text());
}

}  // namespace

void print(const Piece& text, std::string_view kind, std::source_location at) {
  write(host::LogLevel::info, text, kind, at);
}
void printWarning(const Piece& text, std::string_view kind, std::source_location at) {
  write(host::LogLevel::warning, text, kind, at);
}
void printError(const Piece& text, std::string_view kind, std::source_location at) {
  write(host::LogLevel::error, text, kind, at);
}

void printTrail() { writeTrail(host::LogLevel::info); }
void printErrorTrail() { writeTrail(host::LogLevel::error); }

// Doesn't ask isLive, so a failure is passed to the host on every platform.
void eventHub::reportFailure(std::string_view error) {
  host::Log(host::LogLevel::error, str(error, "\n", Trail::text()));
}

std::string currentFailure() {
  try {
    // A bare throw raises the current exception again, so that the catch clauses can tell its
    // type. With none being handled it ends the program through std::terminate, so this may only
    // be called while one is.
    throw;
  } catch (const std::exception& failure) {
    return failure.what();
  } catch (...) {
    return "an error of unknown kind";
  }
}

void logHandlerFailure() { eventHub::reportFailure(currentFailure()); }

}  // namespace layer
