#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// Reads files of commands: plays, and the answers in app/servers.
namespace layer::playFile {

std::vector<std::string> all();  // the names of all plays
bool exists(std::string_view name);
// The file itself, or the play of that name. Throws when there is none.
std::filesystem::path find(std::string_view name);

struct Line {
  int number;  // of its first line, if indented ones continue it
  std::string text;
};
std::vector<Line> linesOf(const std::filesystem::path& file);

// It says sentences to a reader, or begins with a play that does.
bool tellsStory(const std::filesystem::path& play);

}  // namespace layer::playFile
