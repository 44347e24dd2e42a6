#include <filesystem>
#include <fstream>
#include <sstream>

#include "app/AnswerNames.h"
#include "app/Answers.h"
#include "app/PlayFile.h"
#include "app/RecordNotation.h"
#include "core/codec.h"
#include "core/str.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/ConfigManager.h"
#include "headless/ObservedChanges.h"
#include "schema/Host.h"

using namespace layer;

namespace {

namespace fs = std::filesystem;

std::string textOf(const fs::path& file) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  return text.str();
}

// once(...) remembers by words what the player has done. If two files used the same words for different
// things, each would forget what the other one has counted.
TEST(StandInServers, WhatCountsOnceBeginsWithTheFileWhoseItIs) {
  for (const auto& file : fs::directory_iterator("app/servers")) {
    if (file.path().extension() != ".play") continue;
    const std::string text = textOf(file.path());
    for (const std::string_view before : {"once(", "again(", "{done "})
      for (size_t at = text.find(before); at != text.npos; at = text.find(before, at + 1)) {
        const size_t start = at + before.size();
        // The owner is the first word behind the opening: "once(arena tea, ...)" gives "arena", so
        // app/servers/arena.play has to exist. If no end character follows, npos minus start is
        // longer than the rest and substr stops at the text's end.
        const std::string owner = text.substr(start, text.find_first_of(" ,)}", start) - start);
        EXPECT_TRUE(fs::exists(str("app/servers/", owner, ".play")))
            << file.path() << ": " << text.substr(at, 40);
      }
  }
}

// A rule that only one file uses is explained beside its C++.
TEST(StandInServers, TheirPageTellsOfAllThatSeveralFilesUse) {
  const std::string page = textOf("app/servers/README.md");
  std::vector<std::string> rules;
  for (const auto& file : fs::directory_iterator("app/servers"))
    if (file.path().extension() == ".play") rules.push_back(textOf(file.path()));
  for (const std::string& word : vocabulary()) {
    // A rule's name ends with its parenthesis. The space in front keeps " pay(" from being found
    // at the end of a longer name.
    const std::string used = str(word.ends_with('(') ? " " : "", word);
    if (std::ranges::count_if(rules, [&](const auto& text) { return text.find(used) != text.npos; }) < 2)
      continue;
    // The word has to open a code span on the page. A space, brace or parenthesis must follow, so
    // a longer word that only begins alike doesn't count.
    const bool isThere = page.find(str('`', word, word.ends_with('(') ? "" : " ")) != page.npos ||
                         page.find(str('`', word, '}')) != page.npos ||
                         page.find(str('`', word, '(')) != page.npos;
    EXPECT_TRUE(isThere) << word;
  }
}

// All requests that plays send, for servers to which the player is new: they have to answer all the same.
struct Requests {
  Requests() {
    headless::config::clearTables();
    // A directory is listed in no fixed order. The set sorts the paths, because answerTo depends
    // on the order in which answers were read.
    for (const auto& file : std::set<fs::path>(fs::directory_iterator("app/servers"), {}))
      if (file.extension() == ".play")
        for (const auto& [number, line] : playFile::linesOf(file)) {
          // "let card: 5" has its name at 4 and its colon at 8, which gives "card" and "5". Later
          // colons belong to the text. For an answer the word before the first space is dropped,
          // too.
          const size_t name = line.find(' ') + 1, colon = line.find(':');
          const std::string what = line.substr(name, colon - name), text(trimmed(line.substr(colon + 1)));
          if (line.starts_with("let ")) known.namedTexts[what] = text;
          else answers.emplace_back(what, text);
        }
    for (const auto& file : fs::directory_iterator("app/plays"))
      if (file.path().extension() == ".txt") {
        std::ifstream told(file.path());
        for (std::string line; std::getline(told, line);)
          if (line.starts_with("sent U2GS_")) sent.insert(line.substr(5));
      }
  }

  // Goes from the last answer to the first, so of two that fit the later one wins. A name without
  // parenthesis fits each request of its type. One with fields is packed onto the request's bytes
  // and fits if they stay the same. If nothing fits, the text is empty.
  std::string answerTo(const headless::Record& request) const {
    for (auto one = answers.rbegin(); one != answers.rend(); ++one)
      if (const RecordType& type = recordNotation::typeOf(one->first); type.id == request.id)
        if (one->first.find('(') == std::string::npos ||
            recordNotation::pack(type, one->first, request.bytes) == request.bytes)
          return one->second;
    return {};
  }

  ServerMemory known{.latestFields = {{"characters", "[]"}, {"named so", "0"}}};
  std::vector<std::pair<std::string, std::string>> answers;
  std::set<std::string> sent;
};

// Requests without a fitting answer are tried with an empty text. One Mira meets them all in turn,
// so what an answer changes in her stays for the next.
TEST(StandInServers, WhateverPlaysAskIsAnsweredAlsoToSomebodyNew) {
  Requests requests;
  constexpr double whenPlaysBegin = 1772445600;
  headless::clock::set(whenPlaysBegin);  // who wins the quiz depends on the day
  EXPECT_GT(requests.sent.size(), 500);
  Character mira;
  mira.introduce(1001, "Mira", 60, 1);
  for (const std::string& sent : requests.sent) {
    headless::Record request;
    try {
      request = recordNotation::record(sent);
    } catch (const std::exception&) {
      continue;  // a record with a text that can't be read back
    }
    // Declared before answerNow because the two call each other; it is filled below, before the
    // first answer is worked out.
    decltype(AnswerContext::later) later;
    auto answerNow = [&](std::string_view text, std::string_view one = {}) {
      answer(
          text, {.serverMemory = requests.known,
                 .player = &mira,
                 .request = request,
                 .one = std::string(one),
                 .send = [](const auto&) {},
                 .later = later});
    };
    bool isLater = false;  // an answer may begin itself again and again
    // Runs a postponed answer at once, but one level deep: the first call finds false and goes on,
    // a call from inside that answer finds true and returns. Clearing the flag lets the same
    // request postpone a second answer.
    later = [&](double, std::string_view text, std::string_view one, bool) {
      if (std::exchange(isLater, true)) return;
      answerNow(std::string(text), std::string(one));
      isLater = false;
    };
    EXPECT_NO_THROW(answerNow(requests.answerTo(request))) << sent;
  }
}

// What the servers send at once to a player who knows these records already. Of several requests the answer
// to the last one.
std::string replyTo(const Requests& requests, std::string_view known, std::string_view asks) {
  Character mira;
  mira.introduce(1001, "Mira", 60, 1004);
  for (const std::string_view news : recordNotation::recordsIn(known))
    mira.hear(recordNotation::record(news));
  std::string told;
  for (const std::string_view request : recordNotation::recordsIn(asks)) {
    // Drops what earlier requests brought, while the player keeps their effects. That is how a
    // second U2GS_blessWedding can be refused because of the first.
    told.clear();
    const headless::Record asked = recordNotation::record(request);
    answer(
        requests.answerTo(asked),
        {.serverMemory = requests.known,
         .player = &mira,
         .request = asked,
         .send = [&](const auto& news) { told += str(told.empty() ? "" : " ", headless::writtenText(news)); },
         .later = [](auto&&...) {}});
  }
  return told;
}

// A case holds what the player knows, what she asks and how the reply begins. An expectation that
// ends behind a number, without its parenthesis, leaves further fields open.
TEST(StandInServers, TakeTheirPriceAndRefuseWhoeverCantPayOrMayNot) {
  Requests requests;
  timer::set_cur_ser_time(1'767'744'000);  // a Wednesday, on which the ring is closed
  // In members Mira, 1001, has rank 4. She can't change 1004 with rank 5, remove 8, her equal, or
  // raise 9 to 4 or 5, but she can raise 9 to 3. sea offers two prices, one piece of 1100029 or 40
  // of currency 11; rich has only the currency, and 50 - 40 leaves 10.
  const std::string_view
      cantPay = "GS2U_GenErrorNotify(m_errorCode 900008)",
      members =
          "GS2U_GuildAllMemberInfo(m_member_list [(m_nPlayerID 1001, m_nRank 4), "
          "(m_nPlayerID 1004, m_nRank 5), (m_nPlayerID 8, m_nRank 4), (m_nPlayerID 9)])",
      married = "GS2U_WeddingInfo(m_state 2, m_otherPlayerID 1002)",
      rich = "GS2U_currency_list(m_currencyList [(m_id 11, m_value 50)])",
      sea =
          "GS2U_sendActivityBaseListEx(m_activity_list [(m_id 9, m_ac_play_list [(m_q_id 4, "
          "m_buy_cost [(m_p1 1100029, m_p2 1), (m_p1 11, m_p2 40)])])])";
  // Needs a string that lives until the test ends, since the cases hold only views into it.
  const std::string richAtSea = str(rich, ' ', sea);
  // forOneSkill goes from 39 to 19, so 20 are taken. Map 2370001 asks for item 1100031, which
  // withPass has and atSquare lacks; 1901001 lets the player in without it.
  const std::string_view
      forOneSkill =
          "GS2U_currency_list(m_currencyList [(m_id 1, m_value 39)]) GS2U_StudySkillResult("
          "m_newSkillList [(m_index 1, m_skillID 831, m_skillLevel 1), (m_index 2, m_skillID 832, "
          "m_skillLevel 1)])",
      allRaised =
          "PlayerBaseInfo(m_id 1001, m_level 70, m_career 1004) GS2U_currency_list(m_currencyList [(m_id 1, "
          "m_value 39)]) "
          "GS2U_StudySkillResult(m_newSkillList [(m_index 1, m_skillID 831, m_skillLevel 5)])",
      atSquare = "GS2U_CurrentTeamNofity(m_teamInfo (m_mapId 2370001))",
      withPass =
          "GS2U_CurrentTeamNofity(m_teamInfo (m_mapId 2370001)) GS2U_item_bag_list(m_bag_list "
          "[(m_bag_type 1, m_item_list [(m_id 61, m_cfg_id 1100031, m_amount 1)])])",
      asCouple = "GS2U_CurrentTeamNofity(m_teamInfo (m_mapId 1901001))",
      lacksPass =
          "GS2U_startEnterTeamMapResult(m_result 1, m_reason_list [(m_reason 5, m_name \"Mira\", "
          "m_player_id 1001)])";
  // Several requests stand here twice, without and with what they need, so that a refusal for a
  // wrong reason shows. U2GS_CPMonthCardBuy tells the unmarried 900007 and the married without
  // currency 900008: both are without currency, so the marriage is looked at first.
  const std::tuple<std::string_view, std::string_view, std::string_view> cases[] = {
      {"GS2U_currency_list(m_currencyList [(m_id 11, m_value 19)])",
       "U2GS_SpecMapBuyNumberOfChallenges(m_type 3, m_buyNumber 1)", cantPay},
      {"", "U2GS_SpecMapBuyNumberOfChallenges(m_type 1, m_buyNumber 1)",
       "GS2U_SpecMapBuyNumberOfChallengesRet(m_result 103030"},
      {"", "U2GS_buyArenaFightCount(m_count 2)", cantPay},
      {"", "U2GS_DivorceAgreement(m_type 3)", cantPay},
      {rich, "U2GS_DivorceAgreement(m_type 3)", "GS2U_currency_update(m_currency (m_id 11, m_value 0))"},
      {sea, "U2GS_AcPlayBuyTimes(m_ac_id 9, m_q_id 4)", cantPay},
      {richAtSea, "U2GS_AcPlayBuyTimes(m_ac_id 9, m_q_id 4)",
       "GS2U_currency_update(m_currency (m_id 11, m_value 10))"},
      {"", "U2GS_SellRequest(m_id 508, m_num 5)", cantPay},
      {rich, "U2GS_border_war_bp_score_buy(m_type 2, m_times 2)",
       "GS2U_currency_update(m_currency (m_id 11, m_value 0))"},
      {married, "U2GS_CPMonthCardBuy()", cantPay},
      {"", "U2GS_CPMonthCardBuy()", "GS2U_CPMonthCardBuy(m_err_code 900007"},
      {members, "U2GS_GuildMemberRankChanged(m_nPlayerID 1004, m_nRank 0)",
       "GS2U_GuildMemberRankChangedResult(m_result 900009)"},
      {members, "U2GS_GuildMemberRankChanged(m_nPlayerID 9, m_nRank 4)",
       "GS2U_GuildMemberRankChangedResult(m_result 900009)"},
      {members, "U2GS_GuildMemberRankChanged(m_nPlayerID 9, m_nRank 5)",
       "GS2U_GuildMemberRankChangedResult(m_result 900009)"},
      {members, "U2GS_RequestGuildKickOutMember(m_nPlayerID 8)",
       "GS2U_RequestGuildKickOutMemberResult(m_result 900009)"},
      {members, "U2GS_GuildMemberRankChanged(m_nPlayerID 9, m_nRank 3)", "GS2U_GuildAllMemberInfo("},
      {"", "U2GS_blessWedding(m_type 2) U2GS_blessWedding(m_type 2)",
       "GS2U_blessWeddingResult(m_result 190003"},
      {forOneSkill, "U2GS_OneKeyStudySkill()", "GS2U_currency_update(m_currency (m_id 1, m_value 19))"},
      {allRaised, "U2GS_OneKeyStudySkill()", "GS2U_StudySkillResult("},
      {atSquare, "U2GS_startEnterTeamMap()", lacksPass},
      {withPass, "U2GS_startEnterTeamMap()", "GS2U_startEnterTeamMapResult(m_result 0"},
      {asCouple, "U2GS_startEnterTeamMap()", "GS2U_startEnterTeamMapResult(m_result 0"},
  };
  for (auto [known, request, reply] : cases) {
    const std::string told = replyTo(requests, known, request);
    EXPECT_TRUE(told.starts_with(reply)) << request << ": " << told;
  }
}

// The end of a fight can't count on the request by which the player came there: there are many ways.
TEST(StandInServers, AnyFightCanEndForSomebodyWhoHasAskedForNothing) {
  Requests requests;
  // Only the arena needs one: the player has chosen a rival.
  requests.known.latestFields["m_rankNumber"] = "5";
  // Each map is both lost and won, by a new Mira each time, so no ending can build on what the
  // last one left in her.
  for (const auto& map : MapsettingData.rows())
    for (const int64_t isWon : {0, 1}) {
      Character mira;
      mira.introduce(1001, "Mira", 60, 1);
      const auto end = recordNotation::record(
          str("FightEnds(m_mapAi ", map.MapAi, ", m_mapDataID ", map.ID, ", m_isWin ", isWon, ")"));
      const AnswerContext turn{
          .serverMemory = requests.known,
          .player = &mira,
          .request = end,
          .send = [](const auto&) {},
          .later = [](auto&&...) {}};
      EXPECT_NO_THROW(answer(requests.answerTo(end), turn)) << map.ID << ", " << map.Name;
    }
}

// A comparison gives 1 or 0 and comes before sums; multiplication and division come before
// addition and subtraction. With level 60, "{level > 59 + level > 60 + 1}" is 1 + 0 + 1, and
// "{level - 2 * 3}" is 60 - 6. Division drops the remainder: 60 / 7 is 8, times 7 is 56.
TEST(StandInServers, ReckonFromLeftToRightAndCompareFirst) {
  Character mira;
  mira.introduce(1001, "Mira", 60, 1004);
  ASSERT_TRUE(mira.noteFirstTime("couple tea"));
  const ServerMemory known{.namedTexts = {{"tea is cold", "3"}, {"cakes", "[7, 8]"}}};
  // Positions in a list begin at 1, so cakes[2] is 8. A name such as "tea is cold" stays one name
  // in spite of its "is".
  constexpr std::pair<std::string_view, std::string_view> cases[] = {
      {"{level / 7 * 7}", "56"},
      {"{level - 10 - 5 + 1}", "46"},
      {"{level - 2 * 3}", "54"},
      {"{level > 59 + level > 60 + 1}", "2"},
      {"{tea is cold * 2}", "6"},
      {"{done couple tea + 1}", "2"},
      {"{done couple wine * 2 + done couple tea}", "1"},
      {"{when(level > 59, cakes, 0)}", "[7, 8]"},
      {"{when(done couple wine, level, \"No, thanks\")}", "\"No, thanks\""},
      {"{when(level > 59, 100 - level, 0)}", "40"},
      {"{when(level is 1, 5, cakes[2]) * 2}", "16"},
      {"{3 + level} {86400 > level}", "63 1"},
      {"{{level + 3} / 9}", "7"},
      {"{level > 5 is 0}", "0"},
  };
  for (auto [text, value] : cases)
    EXPECT_EQ(filled(text, {.serverMemory = known, .player = &mira}), value) << text;
}

// The last to join, the free places, and the map, after each of these records.
TEST(StandInServers, KnowATeamByWhatTheyHaveTold) {
  headless::config::clearTables();
  Character mira;
  mira.introduce(1001, "Mira", 60, 1004);
  // The steps build on each other. Map 2370001 has three places, so Mira alone leaves 2 free.
  // Hearing of 21 twice counts once. m_set_type 2 takes a member out, m_set_type 1 changes the
  // map, here to one with two places. A leave with an error code changes nothing. Once Mira
  // herself is out, only the map remains.
  constexpr std::pair<std::string_view, std::string_view> steps[] = {
      {"GS2U_CurrentTeamNofity(m_teamInfo (m_team_id 9, m_mapId 2370001, m_team_member [(m_id 1001)]))",
       "0 2 2370001"},
      {"GS2U_TeamMemberNofity(m_member (m_id 8))", "8 1 2370001"},
      {"GS2U_TeamMemberNofity(m_member (m_id 21))", "21 0 2370001"},
      {"GS2U_TeamMemberNofity(m_member (m_id 21))", "21 0 2370001"},
      {"GS2U_TeamSetNotify(m_set_type 2, m_param 21)", "8 1 2370001"},
      {"GS2U_TeamSetNotify(m_set_type 1, m_param 1901001)", "8 0 1901001"},
      {"GS2U_TeamLeaveRet(m_errorCode 5)", "8 0 1901001"},
      {"GS2U_TeamSetNotify(m_set_type 2, m_param 1001)", "0 0 1901001"},
  };
  for (auto [told, knows] : steps) {
    mira.hear(recordNotation::record(told));
    EXPECT_EQ(filled("{comrade} {free places} {team}", {.serverMemory = {}, .player = &mira}), knows) << told;
  }
}

TEST(StandInServers, WhatIsWrittenWrongIsToldWithWhatIsRight) {
  const std::tuple<const char*, const char*> cases[] = {
      {"once(a, pya([[1, 2]]))", "there is no rule pya; there is pay"},
      {"when({x}, GS2U_SendTipMsg(m_mgs {name}))", "GS2U_SendTipMsg has no m_mgs"},
      {"count(GS2U_SendTipMgs(), m_msg)", "there is no record GS2U_SendTipMgs; there is GS2U_SendTipMsg"},
  };
  for (auto [text, said] : cases) {
    std::string told;
    try {
      checkAnswer(text);
    } catch (const std::exception& failure) {
      told = failure.what();
    }
    EXPECT_TRUE(told.starts_with(said)) << text << ": " << told;
  }
  // These two names stand for each other, so filling them would never end; it has to throw
  // instead, as for brackets that don't match.
  const ServerMemory known{.namedTexts = {{"one", "{other}"}, {"other", "{one}"}}};
  for (const char* text : {"{one}", "{m_x]}", "{m_x"})
    EXPECT_THROW(filled(text, {.serverMemory = known}), std::exception) << text;
}

// The servers' names are also used in a play's answers once somebody plays on by hand, so a play can't give
// them another meaning.
TEST(StandInServers, NoPlayGivesTheirNamesAnotherMeaning) {
  const Requests servers;
  for (const std::string& play : playFile::all())
    for (const auto& [number, line] : playFile::linesOf(playFile::find(play)))
      if (line.starts_with("let ")) {
        EXPECT_FALSE(servers.known.namedTexts.contains(line.substr(4, line.find(':') - 4)))
            << play << ":" << number;
      }
}

TEST(StandInServers, NamesThatMeanNothingOrTwoThingsAreToldWithTheirLine) {
  // Names of both files count together: card comes from a.play and leads the check to the fields
  // of GS2U_CardSync. Operators need spaces around them, and braces group where parentheses don't.
  const std::pair<const char*, const char*> cases[] = {
      {"let card: 5", "b.play:1: something else is called card, too"},
      {"let level: 5", "b.play:1: something else is called level, too"},
      {"let two: 2\nlet more: {m_cuont + two}", "b.play:2: nothing is called m_cuont"},
      {"let more: {when(m_count > 2, level, tow)}", "b.play:1: nothing is called tow"},
      {"let more: {better than {levle}}", "b.play:1: nothing is called levle"},
      {"let more: {m_satr of card}", "b.play:1: GS2U_CardSync has no m_satr"},
      {"let more: {m_star of GS2U_CradSync()}", "b.play:1: there is no record GS2U_CradSync"},
      {"let more: {PetStar(m_pet_id, {m_star of card}).NedItem[2]}", "b.play:1: no table has a column"},
      {"let more: {3+level}", "b.play:1: \"3+level\" is no value"},
      {"let more: {level - }", "b.play:1: \"- \" is no value"},
      {"let more: {(level + 3) * 2}", "b.play:1: \"(level + 3)\" is no value"},
      // These have no fault, though some names read like a comparison, or are known only later.
      {"let card is new: 1\nlet more: {card is new} {m_star of card - 1} {runs of {level}} {item m_uid}\n"
       "let others: {{level + 3} / 9} {when(level > 5, [1], \"No - never\")} {when(3 > level, , 5)}",
       ""},
  };
  const fs::path folder = fs::temp_directory_path() / str("servers", getpid());
  fs::create_directory(folder);
  // The unnamed stream closes at the end of the statement, so the text is written out before the
  // check reads it.
  std::ofstream(folder / "a.play") << "let card: GS2U_CardSync(m_cards [(m_id {m_id})])\n";
  for (auto [text, said] : cases) {
    std::ofstream(folder / "b.play") << text;
    std::string told;
    try {
      checkAnswerNames(folder);
    } catch (const std::exception& failure) {
      told = std::string_view(failure.what()).substr(folder.string().size() + 1);
    }
    // Any text starts with an empty one, so a case without a fault has to demand silence.
    EXPECT_TRUE(*said ? told.starts_with(said) : told.empty()) << text << ": " << told;
  }
  fs::remove_all(folder);
}

}  // namespace
