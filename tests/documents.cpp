#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <utility>

#include "config/Table.h"

// Whether the documents are true of the tree.
namespace {

namespace fs = std::filesystem;

bool isPlain(const fs::path& name) { return std::islower(static_cast<unsigned char>(name.string()[0])); }

TEST(Documents, ListEachFolderOfFeaturesWithItsManagers) {
  std::map<std::string, std::string> rows;
  std::ifstream index("features/README.md");
  const std::regex row("\\| `([a-z/]+)` \\|(.*)");
  std::smatch found;
  for (std::string line; std::getline(index, line);)
    if (std::regex_match(line, found, row)) rows[found[1]] = found[2];

  for (auto ground : {"features", "shared"})
    for (const auto& entry : fs::recursive_directory_iterator(ground)) {
      const fs::path& path = entry.path();
      if (entry.is_directory() && isPlain(path.filename())) {
        EXPECT_TRUE(rows.contains(path)) << path << " has no row in features/README.md";
      }
      fs::path folder = path.parent_path();
      // The folder belongs to that manager alone.
      if (!isPlain(folder.filename())) folder = folder.parent_path();
      if (path.filename().string().ends_with("Manager.h")) {
        EXPECT_NE(rows[folder].find(path.stem()), std::string::npos)
            << path << " isn't in the row of its folder";
      }
    }
}

TEST(Documents, NameOnlyFilesThatAreThere) {
  const std::regex path(
      "[^\\w/"
      ".-]([A-Z]+\\.md|(app|bench|config|core|data|features|headless|host|screens|shared|states|tests|tools)"
      "/[\\w/.]*\\w)");
  for (auto document :
       {"ARCHITECTURE.md", "DECISIONS.md", "README.md", "WALKTHROUGH.md", "app/plays/README.md",
        "app/servers/README.md", "features/README.md", "features/others.md", "host/README.md",
        "host/unconfirmed.md", "tools/schemagen/README.md"}) {
    std::ifstream lines(document);
    for (std::string line; std::getline(lines, line);)
      for (std::sregex_iterator named(line.begin(), line.end(), path), end; named != end; ++named)
        EXPECT_TRUE(fs::exists((*named)[1].str())) << document << " names " << (*named)[1];
  }
}

void addWords(const fs::path& file, std::set<std::string>& words) {
  std::ifstream text(file);
  std::string word;
  for (char letter; text.get(letter);)
    if (std::isalnum(static_cast<unsigned char>(letter)) || letter == '_') word += letter;
    else words.insert(std::exchange(word, {}));
}

// Where a line names files, what else it names stands in one of them. Of a document with tables, only these
// are read.
TEST(Documents, NameFunctionsBesideTheFileThatHoldsThem) {
  const std::regex quoted("`([^`]+)`"), path("[\\w/]+/\\w+\\.(h|cpp|schema)"),
      name("(\\w+(::|\\.))*([A-Za-z]\\w+)(\\(.*\\))?");
  for (std::string document :
       {"ARCHITECTURE.md", "DECISIONS.md", "WALKTHROUGH.md", "features/README.md", "host/unconfirmed.md"}) {
    const bool hasTables = document == "ARCHITECTURE.md" || document == "features/README.md";
    std::ifstream lines(document);
    for (std::string line; std::getline(lines, line);) {
      if (hasTables && !line.starts_with('|')) continue;
      std::set<std::string> names, held;
      for (std::sregex_iterator next(line.begin(), line.end(), quoted), end; next != end; ++next) {
        const std::string text = (*next)[1];
        std::smatch found;
        if (std::regex_match(text, path)) addWords(text, held);
        else if (std::regex_match(text, found, name)) names.insert(found[3]);
      }
      if (held.empty()) continue;
      for (const auto& name : names)
        EXPECT_TRUE(held.contains(name))
            << document << " looks for " << name << " in the wrong file: " << line;
    }
  }
}

TEST(Documents, NameOnlyColumnsThatTablesHave) {
  const std::regex column("`(\\w+)\\.(\\w+)`");
  std::ifstream lines("host/unconfirmed.md");
  for (std::string line; std::getline(lines, line);)
    for (std::sregex_iterator next(line.begin(), line.end(), column), end; next != end; ++next) {
      const auto* table = layer::AnyTable::named((*next)[1].str() + "Data");
      EXPECT_TRUE(table && table->shape().find((*next)[2].str())) << (*next)[0];
    }
}

}  // namespace
