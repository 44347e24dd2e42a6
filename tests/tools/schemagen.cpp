/*
 * Runs the schema generator as a process of its own on small schemas, and checks its complaints
 * and the C++ it writes. run() writes two schemas and a list of them into a temporary folder,
 * starts the generator and returns its error text, which is empty on success. The folder lives as
 * long as the test, so a later run() finds the output of the earlier one, which the test of
 * unchanged files depends on.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <sstream>

namespace {

// A file that can't be opened gives an empty text, not an error.
std::string contents(const std::filesystem::path& path) {
  std::ostringstream text;
  text << std::ifstream(path).rdbuf();
  return text.str();
}

struct Schemagen : testing::Test {
  Schemagen() { std::filesystem::create_directories(folder); }
  ~Schemagen() override { std::filesystem::remove_all(folder); }

  // Runs the generator with two schemas, and returns its errors.
  std::string run(std::string_view first, std::string_view second = "") {
    // The unnamed stream closes at the end of its statement, so the file is complete before the
    // generator starts.
    std::ofstream(folder / "First.schema") << first;
    std::ofstream(folder / "Second.schema") << second;
    std::string in = folder.string() + "/";
    std::ofstream(folder / "list") << in + "First.schema\n" + in + "Second.schema\n";
    // SCHEMAGEN has to be a string literal, as it is joined to its neighbours. The single quotes
    // keep a path with spaces in one piece.
    std::string command = "'" SCHEMAGEN "' '" + in + "list' '" + in + "out' 2>'" + in + "errors'";
    bool failed = std::system(command.c_str()) != 0;
    std::string errors = contents(folder / "errors");
    // The exit status and the error text have to agree: failing silently is as wrong as
    // complaining and reporting success.
    EXPECT_EQ(failed, !errors.empty()) << first;
    return errors;
  }

  // The process id keeps test processes that run at the same time out of each other's folders.
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("schemagen" + std::to_string(getpid()));
};

TEST_F(Schemagen, FaultsAreToldWithTheirPlace) {
  for (auto [schema, complaint] :
       {std::pair{
            "GS2U_A = 5 (m_id)\nGS2U_B = 5 ()",
            "First.schema:2: GS2U_B has the id of GS2U_A (First.schema:1); players' games know the older "
            "one's"},
        std::pair{"GS2U_A()\n\nGS2U_A()", "First.schema:3: GS2U_A stands already in First.schema:1"},
        std::pair{
            "GS2U_A(m_playerID,\nm_player_id)", "First.schema:2: the fields m_playerID and m_player_id"},
        std::pair{"GS2U_A(m_id int)", "First.schema:1: no type int"},
        std::pair{"GS2U_A(m_item Item)\nrecord Item(m_id)", "First.schema:1: no type Item"},
        std::pair{
            "GS2U_A(m_list [(m_list [(m_id)])])", "First.schema:1: m_list lies in a record of the same name"},
        std::pair{"GS2U_A = 70000 ()", "First.schema:1: an id is a number"},
        std::pair{"GS2U_A(m_id", "First.schema:1: expected ','"},
        std::pair{"use Third", "First.schema:1: there is no schema file Third"},
        std::pair{"table Shop[ID_Goods](ID, Index text)", "First.schema:1: ID_Goods doesn't name columns"},
        std::pair{"table T[ID](ID, Order i16)", "First.schema:1: a table's numbers have no width"},
        std::pair{"table T[ID](ID, Num amount)", "First.schema:1: only what a request that costs"},
        std::pair{"U2GS_A(m_num amount) asks -> GS2U_A()", "First.schema:1: only what a request that costs"},
        std::pair{"rows R(Costs [[f32]])", "First.schema:1: a table's numbers have no width"},
        std::pair{"GS2U_A(..., m_id)", "First.schema:1: '...' stands last"},
        std::pair{"record R(m_id)\nGS2U_A : R(m_no = m_idd)", "First.schema:2: R has no field m_idd"},
        std::pair{"record R(m_id)\nGS2U_A : R(m_idd)", "First.schema:2: R has no field m_idd"},
        std::pair{"record R(m_id)\nGS2U_A : R(m_id text)", "First.schema:2: m_id is of another type"},
        std::pair{"record R(m_id)\ntable T[ID] : R", "First.schema:2: no rows R"},
        std::pair{
            "U2GS_A() -> GS2U_A()", "First.schema:1: say ahead of '->' whether U2GS_A 'asks' or 'costs'"},
        std::pair{"U2GS_A() asks\nGS2U_A()", "First.schema:2: expected '->'"},
        std::pair{"U2GS_A() costs -> GS2U_A", "First.schema:1: no schema has the answer GS2U_A"}})
    EXPECT_NE(run(schema).find(complaint), std::string::npos) << schema << "\n" << run(schema);
  // The two schemas use each other, and such a circle has to be reported.
  EXPECT_NE(run("use Second", "use First").find("uses this file too"), std::string::npos);
}

TEST_F(Schemagen, WhatStandsOnARecordHasItsAmounts) {
  EXPECT_EQ(
      run("record Ask(m_id, m_num, m_costs amount [(m_id, m_num)])\n"
          "U2GS_A : Ask(m_level = m_num) costs\n"
          "U2GS_B : Ask(m_num amount, m_food = m_costs) costs"),
      "");
  // Collects the quoted names in the order of the output. U2GS_A gets m_costs from the record,
  // while its m_level comes from a plain number. U2GS_B makes m_num an amount itself and takes
  // over m_costs as m_food.
  std::string amounts;
  std::istringstream lines(contents(folder / "out/First.cpp"));
  for (std::string line; std::getline(lines, line);)
    if (const size_t at = line.find("amount({"); at != line.npos)
      amounts += line.substr(at + 8, line.find(',') - at - 8);
  EXPECT_EQ(amounts, R"("m_costs""m_num""m_food")");
}

TEST_F(Schemagen, AProposedIdIsFree) {
  std::string errors = run("GS2U_A = 5 ()\nGS2U_B = 5 ()\nGS2U_C = 5 ()");
  std::string schema = "GS2U_A = 5 ()";
  // Each complaint proposes an id as "= N behind", and that part is pasted into a new message. The
  // position in the text makes the message's name unique, and ++at keeps the search from finding
  // the same place again.
  for (size_t at = 0; (at = errors.find("= ", at)) != errors.npos; ++at)
    schema += "\nGS2U_" + std::to_string(at) + errors.substr(at, errors.find(" behind", at) - at) + " ()";
  EXPECT_EQ(std::count(schema.begin(), schema.end(), '\n'), 2) << errors;
  // Passes only if the two proposals differ from 5 and from each other.
  EXPECT_EQ(run(schema), "");
}

TEST_F(Schemagen, OnlyWhatChangedIsWrittenAgain) {
  EXPECT_EQ(run("record Item(m_id)", "use First\nGS2U_A(m_items [Item])"), "");
  auto time = [&](const char* name) { return std::filesystem::last_write_time(folder / "out" / name); };
  // Sets both headers to the clock's zero time, so a rewrite shows however quickly the second run
  // follows. Only Second changes, by m_num, so First.h has to keep that time.
  std::filesystem::last_write_time(folder / "out/First.h", {});
  std::filesystem::last_write_time(folder / "out/Second.h", {});
  EXPECT_EQ(run("record Item(m_id)", "use First\nGS2U_A(m_items [Item], m_num)"), "");
  EXPECT_EQ(time("First.h"), std::filesystem::file_time_type());
  EXPECT_NE(time("Second.h"), std::filesystem::file_time_type());
}

}  // namespace
