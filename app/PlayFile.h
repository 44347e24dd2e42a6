#pragma once
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

// Files of commands: plays, and what servers answer.
namespace layer::playFile {

std::vector<std::string> all();  // the plays by name
bool exists(std::string_view name);
std::filesystem::path find(
    std::string_view name);  // itself, or the play of that name; throws when there is none

struct Line {
  int number;  // of the first one, if others go on with it
  std::string text;
};
std::vector<Line> linesOf(const std::filesystem::path& file);

bool tellsStory(const std::filesystem::path& play);  // itself, or by one that it goes on from

}  // namespace layer::playFile
