#include <filesystem>
#include <fstream>
#include <sstream>

#include "app/Answers.h"
#include "core/str.h"

namespace {

namespace fs = std::filesystem;

std::string textOf(const fs::path& file) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  return text.str();
}

// Two that mean different things by the same words would each forget what the other one has counted.
TEST(Servers, WhatCountsOnceBeginsWithTheFileWhoseItIs) {
  for (const auto& file : fs::directory_iterator("app/servers")) {
    if (file.path().extension() != ".play") continue;
    const std::string text = textOf(file.path());
    for (const std::string_view before : {"once(", "again(", "{done "})
      for (size_t at = text.find(before); at != text.npos; at = text.find(before, at + 1)) {
        const size_t start = at + before.size();
        const std::string owner = text.substr(start, text.find_first_of(" ,)}", start) - start);
        EXPECT_TRUE(fs::exists(str("app/servers/", owner, ".play")))
            << file.path() << ": " << text.substr(at, 40);
      }
  }
}

TEST(Servers, TheirPageTellsOfAllThatMayBeWritten) {
  const std::string page = textOf("app/servers/README.md");
  for (const std::string& word : vocabulary()) {
    const bool isThere = page.find(str('`', word, word.ends_with('(') ? "" : " ")) != page.npos ||
                         page.find(str('`', word, '}')) != page.npos ||
                         page.find(str('`', word, '(')) != page.npos;
    EXPECT_TRUE(isThere) << word;
  }
}

}  // namespace
