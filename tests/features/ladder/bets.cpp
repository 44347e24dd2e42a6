/*
 * Plays the server through the knockout and checks its main screen, the bracket and the guesses on
 * fights. The fixture keeps one reply, told, which tests change and send again with now(), so
 * every call repeats the fights and guesses gathered so far. A guess travels from a row of the bet
 * screen through the choice screen to the server, and its answer changes the counts in the row.
 * Once the fight is decided, the same row offers the reward.
 */
#include "features/ladder/bets.h"

#include "tests/coverAndDetour.h"
#include "tests/features/ladder/OnLadder.h"

namespace {

using namespace LadderManager;

constexpr std::string_view knockout = "Peakedness1V1MainPanel", bracket = "PeakednessAgainstPlanPanel",
                           bets = "King1V1BetPanel", choice = "King1V1BetSelectPanel";

// Sixteen fights; in the first one Mira meets P2.
struct Knockout : OnLadder {
  // Fights go in from place 16 down to 1, so the screens can't rely on the order of the message.
  // Place 1 pairs P1, who is Mira, with P2, and place 16 pairs P31 with P32; their fight ids are
  // 101 and 116.
  Knockout() {
    table("LMatch1v1Quiz", "ID Num Reward\n1 2 [[2,5,30],[1,2000,2]]\n");
    for (int64_t place = 16; place > 0; --place)
      told.m_rounds.push_back(fight(100 + place, 1, place, place * 2 - 1, place * 2));
    now(3);
  }
  // The next change lies 3661 seconds after noon, which a countdown shows as 01:01:01 as long as
  // the clock stands at noon.
  void now(int64_t state) {
    told.m_state = state;
    told.m_next_time = int64_t(noon) + 3661;
    receive(told);
    tick();
  }
  // Undoes the reversed order: place 1 is at index 15. It holds while the first sixteen entries
  // stay; later rounds are put behind them, but after clear() it must not be used.
  msg::KingFight& fightAt(int64_t place) { return told.m_rounds[16 - place]; }
  // Gives the text of whichever of the three parts the row shows, or an empty string if it shows
  // none.
  std::string state(int64_t row) {
    for (std::string_view part : {"Btn_Bet", "Btn_Take", "State"})
      if (const std::string path = str("Fights/", row, "/", part); sees(bets, path)) return read(bets, path);
    return "";
  }

  msg::GS2U_GetKing1v1UIRet told = season();
};

TEST_F(Knockout, LeadsFightersToTheirNextFight) {
  open(told);
  EXPECT_EQ(read(knockout, "Progress/Title"), "Round of 32");
  EXPECT_EQ(read(knockout, "Progress/Time"), "Fri, 20:00");
  EXPECT_EQ(read(knockout, "Waits"), "Round of 32 starts in 01:01:01");
  press(knockout, "Btn_EnterGame");
  sent<msg::U2GS_EnterKing1v1>();

  now(4);
  EXPECT_FALSE(sees(knockout, "Btn_EnterGame") || sees(knockout, "Waits"));
  EXPECT_EQ(read(knockout, "Underway"), "Round of 32 is being fought: 01:01:01");
  // P2 has gone on in Mira's stead, so she may still see the countdown but has no button to enter.
  told.m_rounds.push_back(fight(201, 2, 1, 2, 3));
  now(5);
  EXPECT_EQ(read(knockout, "Progress/Title"), "Round of 16");
  EXPECT_TRUE(sees(knockout, "Waits") && !sees(knockout, "Btn_EnterGame")) << "she is out";
}

TEST_F(Knockout, GoesWithItsSeason) {
  // Round 9 lies beyond the final, which is round 6, and the screens have to bear it. The choice
  // is open on this very fight when the fight is taken away.
  told.m_rounds.push_back(fight(999, 9, 1, 5, 6));
  open(told);
  LadderBetPanel.Open();
  tick();
  LadderBetChoicePanel.Open(999);
  LadderBracketPanel.Open();
  told.m_rounds.clear();
  unseen([&] { now(0); });
  EXPECT_FALSE(isOpen(knockout) || isOpen(choice));
  EXPECT_TRUE(isOpen("RegularSeason1V1MainPanel"));
}

TEST_F(Knockout, ListsThePairsOfBothGroups) {
  open(told);
  EXPECT_EQ(read(knockout, "GroupA/Pairs/0/Defender/Name"), "<color=#2FBDFF>P2</color>");
  EXPECT_FALSE(sees(knockout, "GroupA/Pairs/4"));
  // Each group has eight fights in two parts of four. Part 2 of group B holds places 13 to 16, so
  // its last row begins with P31, while group A stays on its own part.
  press(knockout, "GroupB/Parts/btn_2");
  EXPECT_EQ(read(knockout, "GroupB/Pairs/3/Attacker/Name"), "<color=#2FBDFF>P31</color>");
  EXPECT_EQ(read(knockout, "GroupA/Pairs/0/Defender/Name"), "<color=#2FBDFF>P2</color>");

  told.m_rounds = {fight(1, 1, 1, 1, 2), fight(501, 5, 1, 3, 4), fight(601, 6, 1, 0, 2)};
  told.m_rounds[2].m_defender.m_king_rank = 1;
  now(19);
  EXPECT_EQ(read(knockout, "GroupA/Title"), "Final  Sat, 21:01");
  EXPECT_EQ(read(knockout, "GroupA/Pairs/0/Attacker/Name"), "Nobody");
  EXPECT_EQ(read(knockout, "GroupA/Pairs/0/Defender/Rank"), "First");
  EXPECT_EQ(read(knockout, "GroupB/Pairs/0/Attacker/Name"), "<color=#2FBDFF>P3</color>");
}

TEST_F(Knockout, HasABracketOfAllKnownRounds) {
  // Place 1 was won by the defender, P2. Place 2 was won by an empty place, so its winner is
  // Nobody. Place 3 has no result: its winner is still to be found during the round, and Nobody
  // once the round is over.
  fightAt(1).m_result = 2;
  fightAt(2).m_result = 1;
  fightAt(2).m_attacker = {};
  told.m_rounds.push_back(fight(401, 4, 1, 2, 0));
  now(4);
  LadderBracketPanel.Open();
  EXPECT_EQ(read(bracket, "Progress/Date"), "2026-03-27");
  EXPECT_EQ(read(bracket, "Progress/Time"), "20:00:00");
  EXPECT_EQ(column(bracket, "Pairs", "A/Winner").substr(0, 21), "P2|Nobody|To be found");
  EXPECT_EQ(column(bracket, "Pairs", "B/Attacker"), "P17|P19|P21|P23|P25|P27|P29|P31");
  EXPECT_FALSE(sees(bracket, "Tabs/btn_2"));
  now(9);
  EXPECT_EQ(column(bracket, "Pairs", "A/Winner").substr(0, 16), "P2|Nobody|Nobody");
  press(bracket, "Tabs/btn_4");
  EXPECT_EQ(column(bracket, "Last", "Defender/Name"), "Nobody");
  press(bracket, "Btn_Quit");
}

TEST_F(Knockout, TakesGuessesWhileARoundIsOpen) {
  fightAt(1).m_num1 = 1;
  fightAt(1).m_num2 = 2;
  fightAt(3).m_defender = {};
  now(2);
  // 23 days after the third at noon is the 26th at noon, and 82800 seconds are 23 hours more.
  // Guesses open an hour later, at 12:00, and close at 20:00, hence the nine hours further down.
  at(noon + 23 * day + 82800);  // Friday, 11:00
  LadderBetPanel.Open();
  tick();
  EXPECT_EQ(read(bets, "Opens"), "Guesses open in 01:00:00");
  press(bets, "Fights/0/Btn_Bet");
  EXPECT_EQ(floatTexts(), "Guesses aren't open yet.");
  for (std::string_view tab : {"Tabs/btn_2", "Tabs/btn_1"}) {
    press(bets, tab);
    EXPECT_EQ(floatTexts(), "Guesses on this round aren't open yet.") << tab;
  }

  now(3);
  EXPECT_EQ(read(bets, "Closes"), "Round of 32: guesses left 2/2, open for 09:00:00");
  // One vote against two: the defender's 66.7% is cut to 66 and the attacker gets the rest, so
  // that both add up to 100.
  EXPECT_EQ(read(bets, "Fights/0/Attacker/Fighter/Support"), "34%");
  EXPECT_EQ(read(bets, "Fights/0/Defender/Fighter/Support"), "66%");
  EXPECT_EQ(state(2), "") << "nobody can lose there";
  press(bets, "Fights/0/Btn_Bet");
  tick();
  press(choice, "Attacker/Btn_Bet");
  EXPECT_FALSE(isOpen(choice));
  EXPECT_EQ(sent<msg::U2GS_King1v1Bet>().m_result, 1);
  forgetSent();
  // The first guess has no answer yet, and a second one on the same fight must not go out
  // meanwhile. A guess on another fight isn't held up.
  press(bets, "Fights/0/Btn_Bet");
  tick();
  press(choice, "Defender/Btn_Bet");
  EXPECT_TRUE(sentNothing()) << "one guess for each fight";
  press(bets, "Fights/1/Btn_Bet");
  tick();
  press(choice, "Defender/Btn_Bet");
  EXPECT_EQ(sent<msg::U2GS_King1v1Bet>().m_fight_id, 102);
  press(bets, "Fights/0/Btn_Bet");
  // The same answer comes twice but counts once: the votes become 2 to 2, which is 50%, and one of
  // the two guesses is left.
  for (int answer : {1, 2}) {
    receive(msg::GS2U_King1v1BetRet{.m_fight_id = 101, .m_result = 1});
    EXPECT_FALSE(isOpen(choice)) << "it is made";
    EXPECT_EQ(read(bets, "Closes"), "Round of 32: guesses left 1/2, open for 09:00:00") << answer;
  }
  EXPECT_EQ(read(bets, "Fights/0/Attacker/Fighter/Support"), "50%");
  EXPECT_EQ(state(0), "Waiting");
  receive(msg::GS2U_King1v1BetRet{.m_fight_id = 102, .m_result = 2});
  press(bets, "Fights/4/Btn_Bet");
  EXPECT_EQ(floatTexts(), "Your guesses for this round are used up.");
  EXPECT_EQ(read(bets, "Closes"), "Round of 32: your guesses are used up, open for 09:00:00");
}

TEST_F(Knockout, TakesNoGuessesAheadOfTheSecondDay) {
  // Round 4 belongs to the second day. In state 9 its pair is already known, yet guesses on it
  // open with state 11.
  told.m_rounds.push_back(fight(401, 4, 1, 2, 3));
  now(9);
  LadderBetPanel.Open();
  tick();
  press(bets, "Tabs/btn_4");
  // Reading the texts also clears them, so the next check sees just what the press brings.
  floatTexts();
  press(bets, "Fights/0/Btn_Bet");
  EXPECT_EQ(floatTexts(), "Guesses on this round aren't open yet.");
  tick();
  EXPECT_FALSE(isOpen(choice));
  now(11);
  press(bets, "Fights/0/Btn_Bet");
  tick();
  EXPECT_TRUE(isOpen(choice));
}

TEST_F(Knockout, PaysForRightGuesses) {
  // Guesses and results use 1 for the attacker and 2 for the defender. The guesses on 101 and 102
  // are right, the one on 104 is wrong, and row 4 had none, so it is merely over.
  told.m_bet_info = {
      {.m_fight_id = 101, .m_result = 2},
      {.m_fight_id = 102, .m_result = 2},
      {.m_fight_id = 104, .m_result = 1}};
  fightAt(1).m_result = fightAt(4).m_result = 2;
  fightAt(2).m_result = 2;
  now(5);
  LadderBetPanel.Open();
  tick();
  press(bets, "Tabs/btn_1");
  EXPECT_EQ(state(0) + "|" + state(3) + "|" + state(4), "Take|Wrong|Over");
  EXPECT_TRUE(wonBetWaits(1) && wonBetWaits() && !wonBetWaits(2));
  press(bets, "Fights/0/Btn_Take");
  EXPECT_EQ(sent<msg::U2GS_King1v1BetAward>().m_fight_id, 101);
  // A refusal gives the button back. After the next request the row says Taken at once, before the
  // server answers.
  receive(msg::GS2U_King1v1BetAwardRet{.m_err_code = 9, .m_fight_id = 101});
  EXPECT_FALSE(floatTexts().empty());
  EXPECT_EQ(state(0), "Take");
  press(bets, "Fights/0/Btn_Take");
  EXPECT_EQ(sent<msg::U2GS_King1v1BetAward>().m_fight_id, 101);
  EXPECT_EQ(state(0), "Taken");
  press(bets, "Fights/1/Btn_Take");
  EXPECT_EQ(sent<msg::U2GS_King1v1BetAward>().m_fight_id, 102) << "it waits for no other";
  receive(msg::GS2U_King1v1BetAwardRet{.m_fight_id = 101});
  EXPECT_EQ(state(0), "Taken");
  receive(msg::GS2U_King1v1BetAwardRet{.m_err_code = 9, .m_fight_id = 102});
  EXPECT_TRUE(wonBetWaits());
  now(1);
  EXPECT_FALSE(wonBetWaits()) << "nothing leads to it in the next season";
  now(5);
  EXPECT_TRUE(wonBetWaits());
  // The reward for 101 is now collected and the one for 102 is not, but without its fight in the
  // bracket 102 no longer counts as waiting.
  told.m_bet_info[0].m_state = 1;
  told.m_rounds.clear();
  now(5);
  EXPECT_FALSE(wonBetWaits()) << "its fight left the bracket";
}

}  // namespace
