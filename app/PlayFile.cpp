/*
 * Finds files of commands by path or play name and splits them into commands. exists and find
 * share pathOf, and tellsStory goes through linesOf and find to look into a play and those it
 * runs.
 */
#include "app/PlayFile.h"

#include <fstream>

#include "core/str.h"
#include "headless/PlayerView.h"

namespace layer {

namespace fs = std::filesystem;

static const fs::path playsFolder = "app/plays";

static fs::path pathOf(std::string_view name) {
  // An existing file goes before a play of that name; otherwise intro means app/plays/intro.play.
  return fs::is_regular_file(name) ? fs::path(name) : playsFolder / str(name, ".play");
}
std::vector<std::string> playFile::all() {
  std::vector<std::string> plays;
  if (fs::is_directory(playsFolder))
    for (const auto& entry : fs::directory_iterator(playsFolder))
      if (entry.path().extension() == ".play") plays.push_back(entry.path().stem());
  // A directory is listed in no particular order.
  std::ranges::sort(plays);
  return plays;
}
bool playFile::exists(std::string_view name) { return fs::is_regular_file(pathOf(name)); }

fs::path playFile::find(std::string_view name) {
  if (exists(name)) return pathOf(name);
  throw std::invalid_argument(str("there is no play ", name, "; there is ", headless::closest(name, all())));
}

std::vector<playFile::Line> playFile::linesOf(const fs::path& file) {
  std::vector<Line> lines;
  std::ifstream in(file);
  std::string line;
  for (int number = 1; std::getline(in, line); ++number) {
    const auto text = trimmed(line);
    if (text.empty() || text[0] == '#') continue;
    // An indented line continues the command before it, also across blank lines and # lines: "say
    // Hello" and an indented "there" become "say Hello there", under the number of the first.
    if (!lines.empty() && (line[0] == ' ' || line[0] == '\t')) lines.back().text += str(' ', text);
    else lines.push_back({number, std::string(text)});
  }
  return lines;
}

bool playFile::tellsStory(const fs::path& play) {
  return std::ranges::any_of(linesOf(play), [](const Line& line) {
    const std::string_view text = line.text;
    // Looks into the named play too; find throws if there is none.
    return text.starts_with("say ") ||
           (text.starts_with("play ") && tellsStory(find(trimmed(text.substr(5)))));
  });
}

}  // namespace layer
