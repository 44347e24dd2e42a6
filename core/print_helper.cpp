/*
 * Puts colour tags around debug lines and passes them to host::Log as info, whatever the platform.
 */
#include "core/print_helper.h"

#include "core/Trail.h"
#include "host/Log.h"

namespace {

std::string coloured(std::string_view colour, std::string_view text) {
  return str("<color=", colour, ">", text, "</color>");
}
std::string from(std::string_view colour, const std::source_location& at) {
  return coloured(colour, str("[", at.file_name(), ":", at.line(), "]:"));
}

}  // namespace

void ColouredPrint::write(const std::source_location& at, std::string_view text) const {
  host::Log(host::LogLevel::info, from(colour_, at) + coloured(colour_, text));
}

void look_traceback(std::string_view tag, std::source_location at) {
  constexpr std::string_view green = "#04FF10FF";
  // Only the tag, the place and the heading are green: the trail follows outside the colour tags.
  // An empty tag leaves its part out.
  host::Log(
      host::LogLevel::info, str(tag.empty() ? "" : coloured(green, str("Tag:", tag)), from(green, at),
                                coloured(green, "----- Trackback-----"), "\r\n", Trail::text()));
}
