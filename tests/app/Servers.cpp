#include <filesystem>
#include <fstream>
#include <sstream>

#include "app/Answers.h"
#include "app/PlayFile.h"
#include "app/Written.h"
#include "core/codec.h"
#include "core/str.h"
#include "headless/ConfigManager.h"
#include "schema/Host.h"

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

// As plays send them, to servers that know nobody yet: what is missing is no reason to answer nothing.
struct Requests {
  Requests() {
    headless::config::clearTables();
    for (const auto& file : std::set<fs::path>(fs::directory_iterator("app/servers"), {}))
      if (file.extension() == ".play")
        for (const auto& [number, line] : playFile::linesOf(file)) {
          const size_t name = line.find(' ') + 1, colon = line.find(':');
          const std::string what = line.substr(name, colon - name), text(trimmed(line.substr(colon + 1)));
          if (line.starts_with("let ")) known.called[what] = text;
          else answers.emplace_back(what, text);
        }
    for (const auto& file : fs::directory_iterator("app/plays"))
      if (file.path().extension() == ".txt") {
        std::ifstream told(file.path());
        for (std::string line; std::getline(told, line);)
          if (line.starts_with("sent U2GS_")) sent.insert(line.substr(5));
      }
  }

  std::string answerTo(const headless::Record& request) const {
    for (auto one = answers.rbegin(); one != answers.rend(); ++one)
      if (const RecordType& type = written::typeOf(one->first); type.id == request.id)
        if (one->first.find('(') == std::string::npos ||
            written::pack(type, one->first, request.bytes) == request.bytes)
          return one->second;
    return {};
  }

  Known known{.said = {{"characters", "[]"}, {"named so", "0"}}};
  std::vector<std::pair<std::string, std::string>> answers;
  std::set<std::string> sent;
};

TEST(Servers, WhateverPlaysAskIsAnsweredAlsoToSomebodyNew) {
  Requests requests;
  EXPECT_GT(requests.sent.size(), 500);
  Character mira;
  mira.introduce(1001, "Mira", 60, 1);
  for (const std::string& sent : requests.sent) {
    headless::Record request;
    try {
      request = written::record(sent);
    } catch (const std::exception&) {
      continue;  // it shows otherwise than it is written
    }
    decltype(Turn::later) later;
    auto answerNow = [&](std::string_view text) {
      answer(
          text, {.known = requests.known,
                 .player = &mira,
                 .request = request,
                 .send = [](const auto&) {},
                 .later = later});
    };
    bool isLater = false;  // some of it comes again and again
    later = [&](double, std::string_view text, auto&&...) {
      if (std::exchange(isLater, true)) return;
      answerNow(std::string(text));
      isLater = false;
    };
    EXPECT_NO_THROW(answerNow(requests.answerTo(request))) << sent;
  }
}

// There are many ways into a fight, so its end needs no particular request.
TEST(Servers, AnyFightCanEndForSomebodyWhoHasAskedForNothing) {
  Requests requests;
  requests.known.said["m_rankNumber"] = "5";  // but in the arena a rival is chosen
  for (const auto& map : MapsettingData.rows())
    for (const int64_t isWon : {0, 1}) {
      Character mira;
      mira.introduce(1001, "Mira", 60, 1);
      const auto end = written::record(
          str("FightEnds(m_mapAi ", map.MapAi, ", m_mapDataID ", map.ID, ", m_isWin ", isWon, ")"));
      const Turn turn{
          .known = requests.known,
          .player = &mira,
          .request = end,
          .send = [](const auto&) {},
          .later = [](auto&&...) {}};
      EXPECT_NO_THROW(answer(requests.answerTo(end), turn)) << map.ID << ", " << map.NameString;
    }
}

TEST(Servers, WhatIsWrittenWrongIsToldWithWhatIsRight) {
  const std::tuple<const char*, const char*> cases[] = {
      {"once(a, pya([[1, 2]]))", "there is no rule pya; there is pay"},
      {"when({x}, GS2U_SendTipMsg(m_mgs {name}))", "GS2U_SendTipMsg has no m_mgs"},
      {"count(GS2U_SendTipMgs(), m_msg)", "there is no record GS2U_SendTipMgs; there is GS2U_SendTipMsg"},
  };
  for (auto [text, said] : cases) {
    std::string told;
    try {
      check(text);
    } catch (const std::exception& failure) {
      told = failure.what();
    }
    EXPECT_TRUE(told.starts_with(said)) << text << ": " << told;
  }
  const Known known{.called = {{"one", "{other}"}, {"other", "{one}"}}};
  for (const char* text : {"{one}", "{m_x]}", "{m_x"})
    EXPECT_THROW(filled(text, {.known = known}), std::exception) << text;
}

}  // namespace
