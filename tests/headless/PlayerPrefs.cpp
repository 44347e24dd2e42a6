/*
 * Writes preferences to a file, drops them from memory and loads them again, first from a good
 * file and then from a damaged one.
 */
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "headless/PlayerPrefs.h"
#include "host/PlayerPrefs.h"
#include "tests/Game.h"

namespace {

TEST_F(Game, PreferencesOutliveTheProgram) {
  std::string file = str(testing::TempDir(), "prefs-", getpid());
  headless::keepPrefsIn(file);
  PlayerPrefs::SetInt("playerlevel", -5);
  PlayerPrefs::SetString("note", "two \"lines\"\nand a \\");
  PlayerPrefs::Save();
  // Set after the save, so forgetPrefs drops the only copy of it.
  PlayerPrefs::SetInt("unsaved", 1);

  headless::forgetPrefs();
  headless::keepPrefsIn(file);
  EXPECT_EQ(PlayerPrefs::GetInt("playerlevel"), -5);
  EXPECT_EQ(PlayerPrefs::GetString("note"), "two \"lines\"\nand a \\");
  EXPECT_FALSE(PlayerPrefs::HasKey("unsaved"));

  headless::forgetPrefs();
  // The nested table is never closed, so loading fails and GetInt answers with its default of 1.
  std::ofstream(file) << "{[1]={[1]=";
  headless::keepPrefsIn(file);
  EXPECT_EQ(PlayerPrefs::GetInt("playerlevel", 1), 1);
  EXPECT_TRUE(logged("can't be read"));
  EXPECT_TRUE(std::filesystem::remove(file + ".damaged")) << "the next save doesn't write over it";
}

}  // namespace
