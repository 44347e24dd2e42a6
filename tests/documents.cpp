#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>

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
      "[^\\w/.-]((app|bench|config|core|data|features|headless|host|screens|shared|states|tests|tools)"
      "/[\\w/.]*\\w)");
  for (auto document :
       {"ARCHITECTURE.md", "README.md", "app/plays/README.md", "app/servers/README.md", "features/README.md",
        "features/others.md", "host/README.md"}) {
    std::ifstream lines(document);
    for (std::string line; std::getline(lines, line);)
      for (std::sregex_iterator named(line.begin(), line.end(), path), end; named != end; ++named)
        EXPECT_TRUE(fs::exists((*named)[1].str())) << document << " names " << (*named)[1];
  }
}

}  // namespace
