/*
 * Holds the list of functions in host/calls.md against the modules and against the names quoted in
 * the headless sources. The paths are relative, so the test has to run from the directory that
 * holds host and headless.
 */
#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

#include "core/Module.h"
#include "tests/Game.h"

namespace {

std::string textOf(const std::filesystem::path& file) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  return text.str();
}

// The functions, "Module.Function", that a text names between two such marks.
std::set<std::string> named(const std::string& text, char mark) {
  const std::regex name(std::string(1, mark) + "(\\w+\\.\\w+)" + mark);
  std::set<std::string> names;
  for (std::sregex_iterator found(text.begin(), text.end(), name), end; found != end; ++found)
    names.insert((*found)[1]);
  return names;
}

class EngineCalls : public Game {};

TEST_F(EngineCalls, AreListed) {
  const auto listed = named(textOf("host/calls.md"), '`');
  // A file that can't be opened reads as empty text, and the loop below would then check nothing.
  EXPECT_GT(listed.size(), 50u);
  for (const std::string& function : listed)
    EXPECT_TRUE(findFunction(function)) << function << " is listed, but no module offers it";
  // Quoted text such as a file name can match the pattern too, so only names that a module offers
  // count.
  for (const auto& file : std::filesystem::directory_iterator("headless"))
    for (const std::string& function : named(textOf(file), '"'))
      EXPECT_TRUE(listed.contains(function) || !findFunction(function))
          << file.path() << " calls " << function << ", which host/calls.md doesn't list";
}

}  // namespace
