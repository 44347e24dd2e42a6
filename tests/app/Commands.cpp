/*
 * Types commands into a game, as a player or a written play would, and checks what is told, which
 * requests the servers get and what failures say. Each test has a fresh game that writes into a
 * string stream. A command that can't be carried out throws, which fails the test unless
 * failureOf() turns it into text. Since told() empties the stream, it is often called only to drop
 * what came before the step that matters. Many tests play "first" and then call handOver(), after
 * which bare words are enough to press things.
 */
#include <filesystem>
#include <fstream>
#include <sstream>

#include "app/Commands.h"
#include "core/str.h"
#include "core/timer.h"
#include "headless/Clock.h"
#include "headless/ConfigManager.h"
#include "headless/Frame.h"
#include "schema/BorderInvasionManager.h"
#include "schema/InspireManager.h"
#include "schema/MailManager.h"
#include "schema/QuizManager.h"
#include "schema/TaskManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/player/Currencies.h"

using namespace layer;

namespace {

struct Program : testing::Test {
  // Runs the line for real and gives back the message of its failure, or an empty text when it
  // worked. Comparing with "" is therefore a check for success, and whatever the line did stays
  // done.
  std::string failureOf(std::string_view line) {
    try {
      game.run(line);
    } catch (const std::exception& failure) {
      return failure.what();
    }
    return "";
  }
  // Reading also clears the stream, so each call gives only what was told since the last one. A
  // test that forgets an earlier call finds old text in its result.
  std::string told() {
    auto text = out.str();
    out.str("");
    return text;
  }

  // The first line that throws ends the list and the test, so later lines can rely on the earlier
  // ones.
  void run(std::initializer_list<std::string_view> lines) {
    for (std::string_view line : lines) game.run(line);
  }
  // Some tests have logged out and let time pass before they call this, so logging out has to work
  // on the login screen too. It needs the account mira with a character called Mira.
  void comeBack() {  // logs out, and in again as Mira
    run({"log out", "type mira into Account", "press Enter", "press Dawn Harbour", "press Mira"});
  }

  // It is declared before the game, and members are built in that order, so the tables are cleared
  // before the game can read one.
  struct Samples {  // the tables in data/, and none that other tests have given
    Samples() { headless::config::clearTables(); }
  } samples;
  std::ostringstream out;
  Commands game{out};
};

// The README shows a game as it is typed: each command stands behind the prompt.
TEST_F(Program, TheReadmeShowsTheGameAsItIs) {
  // The path is relative, so the test has to run where README.md lies. The loop without a body
  // skips everything up to the first fence; the second loop reads the example until the fence that
  // closes it.
  std::ifstream readme("README.md");
  std::string shown, now;
  for (std::string line; std::getline(readme, line) && line != "```";) {
  }
  // A second game writes into the same stream as the fixture's own. The fixture's game runs
  // nothing here, so the stream holds the words of this one alone.
  Commands first(out, false);
  first.play("first");
  first.handOver();
  first.tellsFailures = true;
  // What the play itself has told is dropped, as the example begins with the first prompt.
  told();
  for (std::string line; std::getline(readme, line) && line != "```"; shown += line + "\n") {
    const size_t prompt = line.find(" > ");
    // Only lines with a prompt are commands. The others are output, which is compared at the end
    // and not here.
    if (prompt == line.npos) continue;
    if (!now.empty()) out << "\n";
    // The text of the last command is fetched before the next one runs, so the result grows in the
    // order of the README. What the final command tells has no prompt after it and is added in the
    // comparison below.
    now += str(told(), first.whereabouts(), line.substr(prompt), "\n");
    first.run(line.substr(prompt + 3));
  }
  EXPECT_EQ(shown, now + told());
}

// Fields of a request can be named in braces in the answer: typing ada fills {m_account}, and
// {m_identity} becomes the level 7 that is expected. The same works in what the server sends by
// itself, which takes {m_serverID} from a request that went before.
TEST_F(Program, TheServersAnswerWithWhatTheRequestsSaid) {
  game.run("type ada into Account");
  game.run("press Enter");
  game.run("expect sent U2LS_Login(m_platformAccount \"ada\")");
  game.run(
      "on U2GS_RequestLogin: GS2U_LoginResult(m_info [(m_name {m_account}, m_level {m_identity}), "
      "(m_playerID 2, m_name \"{m_account}, the second\")])");
  game.run("press Dawn Harbour");
  game.run("expect text [ada Level 7]");
  game.run("expect text ada, the second");
  // The expectation names another account on purpose. Its failure has to show what was really
  // sent, so that the difference can be read from the message.
  EXPECT_NE(
      failureOf("expect sent U2GS_RequestLogin(m_account \"eve\")").find("m_account \"ada\""),
      std::string::npos);
  game.run("server sends GS2U_SendTipMsg(m_msg \"{m_serverID} (here)\") GS2U_SendTipMsg(m_msg \"twice\")");
  EXPECT_NE(told().find("* 1 (here)\n* twice\n"), std::string::npos);
  EXPECT_NE(failureOf("expect sent U2LS_Login()"), "") << "each request is found once";
}

// The rule for eve came later but doesn't fit ada's request, so the first rule answers. The last
// rule names no field and fits everybody; being the latest, it wins over the more exact one.
TEST_F(Program, TheLatestAnswerThatFitsARequestCounts) {
  game.run("on U2LS_Login(m_platformAccount \"ada\"): LS2U_LoginResult(m_result 4, m_msg \"Not you\")");
  game.run("on U2LS_Login(m_platformAccount \"eve\"): LS2U_LoginResult(m_result 4, m_msg \"Nor you\")");
  game.run("type ada into Account");
  game.run("press Enter");
  game.run("expect text Not you");
  game.run("on U2LS_Login: LS2U_LoginResult(m_result 4, m_msg \"Nobody\")");
  game.run("press Enter");
  game.run("expect text Nobody");
}

TEST_F(Program, ErrorsSayWhatWouldHaveWorked) {
  // Each line is wrong in another way: a misspelt command, screen, play or message, a missing
  // word, a text where a number belongs, or an expectation that fails. The second text is the
  // piece of help that the message must contain.
  const std::pair<const char*, const char*> cases[] = {
      {"pres Enter", "press"},
      {"press Shop", "Enter"},
      {"type ada", "\"into\" is missing"},
      {"type", "it goes: type TEXT into FIELD"},
      {"wait long", "\"long\" is no number"},
      {"open LoginPanle", "LoginPanel"},
      {"play frist", "first"},
      {"server sends GS2U_LoginResul()", "GS2U_LoginResult"},
      {"on U2LS_Login: LS2U_LoginResult(m_code 1)", "m_code"},
      {"expect sent U2LS_Login()", "expected that the server gets U2LS_Login()\nactual: it got nothing new"},
      {"expect text Goodbye", "Welcome, traveller"},
      {"expect no text Welcome", "Welcome, traveller"},
  };
  for (auto [line, said] : cases)
    EXPECT_NE(failureOf(line).find(said), std::string::npos) << line << ": " << failureOf(line);
}

// Indented lines go on with the command above them, even across a comment, so "type ada" and "into
// Account" are one command. The failing expectation begins in the fifth line, which is the number
// that the message gives, and not the sixth, where its text stands.
TEST_F(Program, APlayTellsWhereTheGameDiffersFromIt) {
  auto file = std::filesystem::temp_directory_path() / "differs.play";
  std::ofstream(file) << "# a visit\ntype ada\n  # long ago\n  into Account\nexpect text\n  Goodbye\nquit\n";
  const std::string failure = failureOf("play " + file.string());
  EXPECT_NE(failure.find("differs.play:5: expected text: Goodbye\nactual:\nLoginPanel\n"), std::string::npos)
      << failure;
  // The failure stops the play, so its last line, "quit", is never reached.
  EXPECT_FALSE(game.quits);
  // The stream is a temporary that closes at the end of the statement, so the whole text is on
  // disk before the play reads it. A play that names its own file is refused, as it would
  // otherwise never end.
  std::ofstream(file) << "play " << file.string() << "\n";
  EXPECT_NE(failureOf("play " + file.string()).find("plays itself"), std::string::npos);
  std::filesystem::remove(file);
}

// Goes through what shows up after a command: tags for colours are left out of a tip, a request
// that nobody answers is named while traces are on, and "trace" turns that off. Windows are headed
// by the button that led to them, with their contents indented below.
TEST_F(Program, ItTellsWhatACommandDid) {
  game.tellsFailures = true;
  game.run("play login");
  told();
  // A whole day passes in one command. The names that are offered afterwards still have to come
  // from what is on the screens then.
  game.run("wait 86400");
  EXPECT_TRUE(failureOf("press Nobody").find("Bag") != std::string::npos) << "from all screens";
  game.run("server sends GS2U_SendTipMsg(m_msg \"<color=#ff0000>Run</color>\")");
  EXPECT_NE(told().find("* Run\n"), std::string::npos);
  game.run("host calls ASystrmManager.U2GS_StrongerInfo");
  EXPECT_NE(told().find("nobody answers U2GS_StrongerInfo"), std::string::npos);
  game.run("trace");
  game.run("host calls ASystrmManager.U2GS_StrongerInfo");
  EXPECT_EQ(told().find("U2GS"), std::string::npos) << "players don't read requests";

  game.run("press Bag");
  game.run("press Store");
  const std::string places = told();
  EXPECT_NE(places.find("Bag\n  [Close]"), std::string::npos) << "called as what led there";
  EXPECT_NE(places.find("\nStore\n  Grid"), std::string::npos);
  EXPECT_EQ(places.find("Bag is closed"), std::string::npos) << "only its first page";

  game.run("log out");
  EXPECT_NE(told().find("Welcome, traveller\n  Account"), std::string::npos)
      << "nor what screens are called in the code";
}

// A part counts where a word begins, in either case, and a node's own name counts besides its
// text. So "harbour" finds Dawn Harbour, "b" fits both Begin and Back and leads to a question, and
// "ck" finds nothing.
TEST_F(Program, AnyPartOfANameWillDo) {
  game.run("type ada into account");
  game.run("press LOGIN");  // the button has another text, but its node has this name
  game.run("press harbour");
  game.run("press war");
  game.run("expect text [x] Warrior");
  EXPECT_EQ(failureOf("press b"), "Which one? Type its number.\n  1  Begin\n  2  Back");
  // The question before had two choices. A number outside them is refused with the range, and no
  // button is pressed.
  EXPECT_EQ(failureOf("3"), "it is a number from 1 to 2");
  EXPECT_NE(failureOf("press ck").find("nothing is called ck"), std::string::npos) << "not a piece of Back";
  told();
  game.run("press ba");
  EXPECT_TRUE(told().starts_with("(Back)\n")) << "it may be something else";
}

// Several guilds have a button Apply, so the question adds what stands beside each. The answer 2
// leads to the guild with the id 8, which shows that the number counts the choices and isn't an
// id.
TEST_F(Program, WhatIsCalledTheSameIsNumbered) {
  game.run("play login");
  game.run(
      "server sends PlayerBaseInfo(m_id 1001, m_level 30) GS2U_sendCloseFuncIDList(m_funcID_list [13, 167])");
  game.run("press Guild");
  const std::string asked = failureOf("press apply");
  EXPECT_NE(asked.find("\n  2  Apply (Owls"), std::string::npos) << asked;
  game.run("2");
  game.run("expect sent U2GS_RequestJoinGuild(m_nGuildID 8)");
  EXPECT_NE(failureOf("2"), "") << "it is asked once";
  // The bag's button is on a screen that the guild covers. The failure says which window is in the
  // way instead of claiming that there is no bag.
  EXPECT_EQ(failureOf("press bag"), "Bag lies under Guild: go back first");
}

// After handOver() a bare name presses the thing that is called so. If no name fits, the failure
// lists what can be pressed, and for a misspelt command it lists the commands, so both kinds of
// mistakes are tried here.
TEST_F(Program, WhoeverPlaysByHandOnlyNamesWhatTheyPress) {
  game.run("play login");
  game.run(
      "server sends GS2U_item_bag_list(m_bag_list [(m_bag_type 1, m_capacity 50, m_item_list "
      "[(m_id 2, m_cfg_id 8010201, m_amount 1)])])");
  game.traces = false;
  game.handOver();
  told();
  game.run("bag");
  EXPECT_TRUE(told().starts_with("Bag\n"));
  game.run("look");
  game.run("close");
  EXPECT_TRUE(told().ends_with("Bag is closed\n"));
  EXPECT_NE(failureOf("quilt").find("there is to press"), std::string::npos);
  EXPECT_NE(failureOf("pres bag").find("there is press"), std::string::npos);

  EXPECT_NE(failureOf("open it").find("nothing is called open it"), std::string::npos);
  run({"level 30", "wait 2", "next", "couples", "propose", "go there", "what is here"});
  told();
  game.run("not today");
  EXPECT_EQ(told(), "What is here is closed\n") << "the menu is back, and well known";
  game.run("wait until 20:00");
  // Only the beginning of the time is compared, since the minute may have gone on by the time the
  // command ends.
  EXPECT_TRUE(game.whereabouts().starts_with("Mon 20:0"));

  // The same word twice has to show the tasks both times. If it pressed a switch, the second time
  // would hide them.
  for (int time = 0; time < 2; ++time) {
    game.run("tasks");
    EXPECT_NE(told().find("What to do\n"), std::string::npos) << "and never hides them";
  }

  game.run("market");
  EXPECT_NE(failureOf("quality").find("choose Rare from Quality"), std::string::npos) << "it drops down";
  told();
  game.run("type ring into words");
  EXPECT_EQ(told(), "Market\n  Words {ring}\n") << "they know the rest of it";
  game.run("choose rare from quality");
  game.run("sell");
  game.run("iron sword");
  game.run("100");  // the price opens a pad of keys
  told();
  // The keys 7 and 5 add up to 75. Clearing sets the price to 1 and not to nothing, and clearing
  // once more changes nothing, so the pad is never left without a price. Typing a number replaces
  // all of it at once.
  for (auto [key, typed] : {std::pair("7", "7"), {"5", "75"}, {"C", "1"}, {"C", "1"}}) {
    game.run(key);
    EXPECT_NE(told().find(str("Pad \"", typed, '"')), std::string::npos) << key;
  }
  game.run("type 80");
  EXPECT_NE(told().find("Pad \"80\""), std::string::npos);
}

// Lines such as "look at them", "found it" and "open it" start with words that commands use as
// well. Each has to work as the button it names, so an empty failure is expected for every line.
TEST_F(Program, AButtonGoesBeforeACommandThatItOnlyBeginsLike) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  game.run("level 40");
  for (const char* line :
       {"friends", "tom", "look at them", "expect text Owls[Chairman]", "back", "guild", "found a guild",
        "type Sparrows into name", "found it", "benefits", "guild dungeons", "boxes"})
    EXPECT_EQ(failureOf(line), "") << line;
  run({"open it", "expect text The box is yours."});  // one of two boxes that look alike
  // Here the order is the other way round: no button is called so, and the command is tried. It
  // refuses, as a level that is reached already can't be gone back to.
  EXPECT_EQ(failureOf("level 1"), "level 40 is reached already") << "it is no button, either";
}

// At level 13 the skills page has a place named by the level that opens it. Typing exactly that
// name tells about the place and must not raise the player to 21.
TEST_F(Program, WhatIsCalledExactlySoGoesBeforeAllElse) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 13", "skills", "level 21"});
  EXPECT_NE(told().find("opens at level 21"), std::string::npos) << "the place, not the developers' command";
  run({"guild", "apply Larks", "assistant", "i see"});
  run({"smelt"});
  EXPECT_NE(told().find("(Smelt old equipment)"), std::string::npos)
      << "a single choice is pressed, and told";
  // With the chat open, "press guild" chooses something there, so the funds stay unseen. The bare
  // word afterwards leads to the guild's page, where they show again.
  run(
      {"guild", "expect text Funds: 5000", "chat", "press guild", "expect no text Funds", "guild",
       "expect text Funds: 5000"});
  // From 10:10 the quiz is on. The answer is given while a question stands, and the waits on both
  // sides let it come and be judged.
  run(
      {"level 60", "wait until 10:10", "yes or no", "to the two doors", "wait 10", "yes", "wait 30",
       "expect text That was right."});
}

// Going into the wolf king's fight from a task uses one of its two runs, without the page of the
// dungeons having been opened. When that page first opens, it must show 1/2 there and still 2/2
// for the drowned one.
TEST_F(Program, ADungeonWhosePageNobodyHasOpenedLeavesTheOthersAsTheyAre) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 40", "next", "task story 115", "the wolf king", "ok", "wait 60", "leave", "elite dungeons"});
  run({"wolf", "expect text Runs left today: 1/2", "drowned", "expect text Runs left today: 2/2"});
}

// Two fights with three stars each make the 0/6 of the chapter. The old mill can be looked at but
// not fought until the harbour gate is won. That win brings 3/3, which opens the box for three
// stars with its 100 coins, and afterwards the mill has its runs.
TEST_F(Program, TheStoryGivesStarsByTimeAndBoxesForThem) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 10", "idle rewards", "press story", "chapter 1", "expect text Chapter 1 0/6"});
  EXPECT_EQ(failureOf("old mill"), "");
  run({"expect text Win the fight before this one first.", "harbour gate", "press challenge", "wait 60"});
  run({"expect text 3/3", "leave", "idle rewards", "press story", "chapter 1", "3", "open it"});
  run({"expect text Coins x100", "old mill", "expect text Runs left today: 3/3"});
}

// "open bag" works, but "open" alone fits no name and has to fail rather than open something
// empty. The chest's description mentions a honey cake, yet only after "use" is there something
// called honey to choose.
TEST_F(Program, AWordDoesWhatItSaysOrNothing) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 10", "server sends gain([[1100006, 2]])", "open bag", "painted chest"});
  EXPECT_NE(failureOf("open").find("nothing is called open"), std::string::npos) << "it leaves no window";
  EXPECT_NE(failureOf("honey cake").find("nothing is called honey cake"), std::string::npos)
      << "that only stands in what the chest says of itself";
  run({"use", "honey", "expect text Chosen", "milestones"});
  told();
  game.run("10");
  EXPECT_TRUE(told().starts_with("* Activated"));
  run({"back", "gifts"});
  told();
  game.run("take");
  EXPECT_TRUE(told().starts_with("* Healing potion +2\n"));
  game.run("seven days");
  // All the buttons that fit are there but can't be pressed. They are listed with a dash in place
  // of a number, so nobody tries to answer with one.
  EXPECT_TRUE(failureOf("take").starts_with("None of these can be pressed now:\n  -  Take (Fights won"));
}

// A window that opens from a list should have a heading of its own. Opening the chest after other
// rewards, or a player's page by "look at them", would otherwise take over a name that belongs to
// another window or to the button.
TEST_F(Program, AWindowIsNeverCalledAsTheLastOneNorAsWhatOnlyPointsToIt) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 36", "feats", "claim everything", "daily", "coins x100", "close"});
  told();
  game.run("chest x1");
  EXPECT_TRUE(told().starts_with("Chest\n"));
  run({"close", "friends", "ann"});
  told();
  game.run("look at them");
  EXPECT_EQ(told().find("Look at them"), std::string::npos);
  run({"back", "back", "task story 107"});
  told();
  // Several tasks have a button Go, so the bare word asks which one. Afterwards the place is
  // headed "Guild hall", which is where the task leads and not what the task is called.
  EXPECT_ANY_THROW(game.run("go")) << "there are several tasks";
  game.run("1");
  EXPECT_TRUE(told().starts_with("Guild hall\n")) << "a task is no place";
  run({"back", "all tasks"});
  told();
  game.run("go");
  EXPECT_TRUE(told().starts_with("Guild hall\n")) << "also from the page that closes";
  // The news of a wedding is sent in answer to opening the mail, so it appears during the same
  // command. It has to be told as well, though it is no part of the mail window.
  run(
      {"back",
       "on U2GS_RequestMailHead: GS2U_CeremonyNotity(m_playerNameA \"Rolf\", m_playerNameB \"Ann\")"});
  told();
  game.run("mail");
  EXPECT_NE(told().find("\nRolf and Ann are about to marry."), std::string::npos) << "that came by itself";
}

// At 21:00 the menu lists the activity both in its usual place and among what is on. Both lead to
// the same thing, so the word must be understood without a question.
TEST_F(Program, WhatIsOnNowStandsTwiceInTheMenuAndIsOneThing) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 60", "wait until 21:00", "ashura", "expect text Into the fight"});
}

// "buy" fits every offer, and naming the leather cap answers the question. After the purchase the
// market is told again only with its changed line, the coins, which is why the text ends after
// that line and the closed window.
TEST_F(Program, AfterAPurchaseOnlyWhatItChangedIsTold) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 20", "server sends gain([[1001, 900]])"});
  told();
  game.run("next");
  // The whole text is compared, so nothing but the hint that closed and what it said may be told.
  EXPECT_EQ(told(), "Closed: Pet dungeon is new. You find it in the menu.\n");
  game.run("market");
  EXPECT_TRUE(failureOf("buy").starts_with("Which one? Type its number.\n  1  Buy (Leather quiver"));
  game.run("leather cap");  // this answers the question which one
  told();
  game.run("buy");
  const std::string news = told();
  EXPECT_NE(news.find("* Leather cap +1\n"), news.npos) << news;
  EXPECT_NE(news.find("\nMarket\n  [Coins]: \"1440\"  [More]\nBuy is closed\n"), news.npos) << news;
}

// "recharge" alone doesn't settle which thing is meant, and "the tab" does. The price of 98 is
// answered with a line that explains itself; nothing is added, and no request is left waiting.
TEST_F(Program, WhatOnlyPhonesCanPaySaysSo) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  game.run("vip");
  EXPECT_NE(failureOf("recharge"), "");
  game.run("the tab");
  EXPECT_NE(told().find("nobody can by hand"), std::string::npos);
  game.run("98");
  EXPECT_EQ(told(), "* A phone would ask you to pay 98 for 980. Here nothing is paid, and nothing comes.\n");
}

// Without a character, "quit" ends the game at once. With one, the first "quit" only warns and the
// second one leaves. A line that merely begins with the word is refused and doesn't count as the
// second time.
TEST_F(Program, NobodyLosesTheirCharacterUnawares) {
  game.run("quit");
  EXPECT_TRUE(game.quits) << "there is none yet";
  // The flag stays set once the game has ended, so the test clears it to be able to watch it a
  // second time.
  game.quits = false;
  game.run("play first");
  game.handOver();
  game.run("quit");
  EXPECT_FALSE(game.quits);
  EXPECT_EQ(failureOf("quit the guild"), "\"quit\" alone leaves the game");
  EXPECT_FALSE(game.quits);
  game.run("quit");
  EXPECT_TRUE(game.quits);
}

// The bigger chat covers more of the menu and has buttons of its own. The word "guild" must still
// reach the guild's page, which its funds prove.
TEST_F(Program, ABiggerChatHidesNoButtonBehindItsMicrophones) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"guild", "apply Larks", "back", "bigger", "guild", "expect text Funds: 5000"});
}

// The first word opens the window; the second one then finds the same word only in its title. If
// it were taken for a button's name, something in the window would be pressed and the age would no
// longer show.
TEST_F(Program, AWindowsTitleNamesNoneOfItsButtons) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  // This presses nothing in the window, such as "Back to the login".
  run({"healthy", "healthy", "expect text Age: 18"});
}

// A win at noon counts for both the week and the day. As it is past 12:10, waiting until 10:00
// leads to the next morning, when the count of the day is back at 0 of 1 and its points at 0 of
// 30.
TEST_F(Program, WhatWasDoneYesterdayIsToBeDoneAgain) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 60", "wait until 12:10", "melee", "into the arena", "win", "wait 3", "close", "season pass"});
  run({"season tasks", "this week", "expect text This week: 1/3"});
  run({"daily", "timed", "take", "expect text Done: 1/1", "wait until 10:00"});
  run({"expect text Done: 0/1, Points: 0/30, Daily 12:00 (not open now)"});
}

// When the connection is lost, parts of the screen vanish that have no text of their own. They may
// not be reported by the names that only the code uses for them.
TEST_F(Program, WhatGoesIsCalledAsItReads) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 60", "wait 300"});
  told();
  game.run("lose connection");
  EXPECT_EQ(told().find("no longer: Channels"), std::string::npos) << "a name in the code";
}

// Entering the fight closes the guild's windows and opens the fight. The told text has to end with
// the fight and not mention what closed, and after leaving, a single line says where the player
// is.
TEST_F(Program, WhatBeginsIsToldRatherThanWhatItCloses) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 120", "dragon tower", "challenge", "win", "leave", "back"});
  run({"guild", "apply Larks", "benefits", "guild dungeons"});
  told();
  game.run("fight there");
  const std::string fight = told();
  EXPECT_TRUE(fight.ends_with("(You fight.)\n")) << fight;
  EXPECT_EQ(fight.find("closed"), fight.npos) << fight;
  game.run("leave");
  EXPECT_EQ(told(), "Back: The harbour\n");
}

// Finishing a part of the guild's tasks pays coins and berries. The first and the last place of "*
// Coins +500" have to be the same, which is how the test makes sure that it was paid a single
// time.
TEST_F(Program, AGuildsTasksPayOnceWhatTheyPromise) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 120", "server sends gain([[1011, 300], [1004, 90]])", "guild", "apply Larks"});
  EXPECT_NE(told().find("* Honour +90\n"), std::string::npos) << "nothing else shows it";
  run({"tasks work", "take the first task", "finish the whole part", "ok"});
  told();
  game.run("take it");
  const std::string gains = told();
  EXPECT_NE(gains.find("* Berries +3\n"), gains.npos) << gains;
  EXPECT_EQ(gains.find("* Coins +500"), gains.rfind("* Coins +500")) << gains;
  // The button is gone once the reward is taken, so the request is sent directly. The servers have
  // to remember by themselves that part 1 was paid.
  send(msg::U2GS_GetGuildTaskPartReward{.m_part_id = 1});
  game.run("wait 1");
  EXPECT_EQ(told().find("Coins"), std::string::npos) << "whoever asks once more has had it";
  // Two whole days pass without the player. After that the second part's reward has to be there
  // still, and the tasks that were left undone show up as missed.
  run({"finish the whole part", "ok", "log out", "wait 24 h", "wait 24 h"});
  comeBack();
  run(
      {"expect text Coins \"2600\"", "bag", "expect text Berries x9", "daily", "missed",
       "expect text 6 left"});
}

// Each request asks for something that costs more than the servers' purse holds. Comparing the
// whole text with the refusal shows both that it comes once and that nothing was given beside it.
TEST_F(Program, WhoeverCantPayIsToldOnceAndGetsNothing) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 60", "next", "server sends gain([[1000, 900]])", "wait until 00:01", "guild", "apply Larks"});
  run({"tasks work", "take the first task"});
  auto purseHolds = [this](int64_t coins) {  // only the servers know it, so the game still sends its requests
    // "note" changes what the servers remember without telling the game. The game thus believes
    // that there is enough and sends the request, so it is the servers' own check that is tried.
    game.run(str(
        "server sends note(GS2U_currency_list(m_currencyList [(m_id 0), (m_id 1, m_value ", coins, ")]))"));
    told();
  };
  constexpr std::string_view refusal = "* You don't have enough for that.\n";
  purseHolds(0);
  send(msg::U2GS_QuickCompleteGuildTask{.m_type = 2});
  game.run("wait 1");
  EXPECT_EQ(told(), refusal);
  send(msg::U2GS_BountyTaskFastFinish{.m_type = 1});
  run({"wait 1", "close"});
  EXPECT_EQ(told().find("done!"), std::string::npos);
  run({"daily", "missed"});
  // The second round shows that a refused request doesn't leave the page waiting for an answer:
  // the same buttons work again and give the same refusal.
  for (int time = 0; time < 2; ++time) {  // after a refusal the page can be used again
    run({"everything at once"});
    told();
    run({"take everything"});
    EXPECT_TRUE(told().starts_with(refusal));
  }

  game.run(
      "server sends GS2U_RequestEnterMapResult(m_mapDataID 2900002) "
      "GS2U_CurrentTeamNofity(m_teamInfo (m_team_id 9, m_team_leader 1001, m_team_member [(m_id 1001), "
      "(m_id 21, m_name \"Edda\", m_enter_time 9), (m_id 8, m_name \"Anna\", m_enter_time 9)]))");
  // With 60 coins the price for inspiring everybody is too high, so that is refused as a whole.
  // Inspiring the assistants alone then works, and Edda ends with twice as much as Anna.
  purseHolds(60);
  send(msg::U2GS_dungeons_inspire_buy_all{.m_index = 1});
  game.run("wait 1");
  EXPECT_EQ(told(), refusal);
  game.run("inspire your assistants");
  const std::string assistants = told();
  for (const char* inspired : {"\"Edda\"  \"Attack +20%\"", "\"Anna\"  \"Attack +10%\""})
    EXPECT_NE(assistants.find(inspired), assistants.npos) << assistants;
}

// Wearing, summoning, riding and making friends each have to raise a count of their own. One pet
// and one mount make 2 of 3 companions, and Tom alone makes 1 of 5 friends.
TEST_F(Program, FeatsCountWhatThePlayerDoes) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 60", "server sends gain([[5610101, 1], [5610201, 1], [30011, 10], [30111, 10]])"});
  run({"hero", "ornaments", "wear the best", "expect text Ornaments worn that are Legendary or better: 2"});
  // The comparison needs a std::string on one side. Two plain character pointers would be compared
  // by address, and the choice between "take along" and "ride it" would not depend on the text.
  for (const char* kind : {"pets", "mounts"})
    run({kind, "summon", "wait 5", kind == std::string("pets") ? "take along" : "ride it"});
  run({"friends", "tom", "add as a friend", "wait 6"});
  run({"feats", "companions", "expect text (2/3)", "friends", "expect text (1/5)"});
}

// The play starts at a level without having passed through the lower ones. While it runs, the menu
// lacks the duels; handOver() has to add what the level opens, including the gifts for levels.
TEST_F(Program, WhoeverBeginsAtALevelHasWhatItOpens) {
  run({"play wars", "expect no text Duels"});
  game.traces = false;
  game.handOver();
  run({"duels", "back", "demon square", "back", "gifts", "levels", "expect text Reach level 20"});
}

// Hiring is paid from the 300 that are given. Two hours are long enough for the assistant to go
// through the first fights of the story one after the other, leaving each dungeon before the next.
TEST_F(Program, TheAssistantGoesIntoTheDungeonsOfTheStoryAndComesOut) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run(
      {"task story 101", "level 20", "server sends gain([[1000, 300]])", "assistant", "i see", "hire",
       "jobs"});
  told();
  run({"start", "wait 2 h"});
  const std::string story = told();
  EXPECT_NE(story.find("First steps: done!"), story.npos) << story;
  EXPECT_NE(story.find("Wolves at the gate: done!"), story.npos) << story;
}

// Tries several doors that depend on something done before. One victory on the moor uses up the
// day's run, so the bog is refused although it is open now; a wish needs 61 seconds until Tom has
// given something.
TEST_F(Program, ADoorOpensOnceWhatItAsksForIsDone) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 60", "next", "uncharted trial", "the moor", "challenge the moor", "win", "leave", "the moor"});
  run({"challenge the bog", "expect text You have no runs left today.", "back", "back"});

  run({"guild", "apply Owls", "wishing well", "wish for it the wolf", "wait 61", "who gave"});
  run({"expect text Tom gave you 1.", "back", "back"});

  run({"trial for two", "enter", "join", "hurry them", "wait 6", "agree", "wait 3", "a rose"});
  run({"wait 10", "expect text Fallen: 2/2", "win", "leave"});

  // At 18:29 the battlefield still counts down. Two minutes later it is past half past six and
  // open, and at 19:01 the line has to be gone again.
  run({"wait until 18:29", "battlefield", "expect text Opens in", "wait 120"});
  run(
      {"expect text The battlefield is open.", "wait until 19:01",
       "expect no text The battlefield is open."});
}

// The play ends on the evening of the wedding. An hour mark later, the invitation may no longer be
// in the mail, while the marriage itself still shows on the page for couples.
TEST_F(Program, AMarriageOutlastsItsEvening) {
  game.run("play wedding");
  game.handOver();
  run({"wait until 21:01", "press Mail", "expect no text Your wedding", "back", "press Couples"});
  run({"expect text For life with Mira"});
}

TEST_F(Program, PartingTakesItsPriceAndATimeToThink) {
  game.run("play wedding");
  game.handOver();
  // The purse is read before the first press, so that the difference below holds only the price of
  // 100 and not how rich the play has made the player.
  const int64_t coins = PlayerInfo::purse().coins;
  run({"press Couples", "press My wedding", "press Records", "press Part", "press Go on"});
  run({"press Ways/List/0/Btn_Choose", "expect text Tom has been asked", "press OK"});
  EXPECT_EQ(coins - PlayerInfo::purse().coins, 100);
  // Tom's consent takes until the next morning. The news then has to be read and accepted before
  // the page for couples forgets him.
  run({"wait until 7:00", "press You are free again", "expect text You and Tom are no longer married."});
  run({"press So be it", "press Couples", "expect no text Tom"});
}

// A minute at the fire brings 360, and with the roasts the next one takes it to 780, so it brings
// 420 where the first brought 360.
TEST_F(Program, TheFireWarmsMoreWithCompanyAndRoasts) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run(
      {"level 60", "guild", "apply Larks", "wait until 18:01", "activities", "feast", "to the camp",
       "at the fire"});
  run({"press sit down beside", "wait 61", "expect text Experience: 360", "roasts", "+20", "treat them"});
  run({"expect text +20% for a roast until 18:15", "wait 60", "expect text Experience: 780", "stand up"});
  // Two more minutes at that rate would lift 780 past 1000, so the number would begin with 1. That
  // no such text shows proves that standing up ends the gain.
  run({"wait 120", "expect no text Experience: 1"});
}

// Places on the screen count from 0 and those in the request from 1, so Places/1 asks for index 2.
// As it is empty, the game has to pick a skill that has no place yet by itself.
TEST_F(Program, AnEmptyButtonTakesASkillThatHasNone) {
  run({"play first", "level 13", "press Skills", "press Places/1"});
  run({"expect sent U2GS_BindPlayerSkill(m_bind_index 2, m_skill_index 2)"});
}

// Each "say" ends a page, and the reader is asked before the play goes on. The bar marks where
// that happened, so the compared text shows exactly what stands before each pause.
TEST_F(Program, AStoryWaitsForItsReader) {
  const auto file = std::filesystem::temp_directory_path() / "story.play";
  std::ofstream(file)
      << "play login\nsay She looks.\npress Bag\nserver sends GS2U_SendTipMsg(m_msg \"Hear!\")\n"
         "say She leaves.\nback\nsay The end.\n";
  std::string pages;
  // The first question is answered with yes, as 1 is left, and the second with no, as 0 are left.
  // From then on the play still runs to its end, but silently.
  int left = 2;
  game.waitForReader = [&] {
    pages += told() + "|";
    return --left > 0;
  };
  game.run("play " + file.string());
  pages += told();
  // Cuts out what lies between the first page and the last pause. What comes before depends on the
  // login play, and what comes after is checked on its own below.
  const size_t from = pages.find("She looks"), to = pages.rfind('|') + 1;
  EXPECT_EQ(pages.substr(from, to - from), R"(She looks.
|
> press Bag
PlayerMainPanel
  [Close]
  Tabs: [x] Bag  [ ] Store
PlayerItemBagPanel
  Grid: nothing
  Cells "Normal bag: 0 of 50 cells"
  [Sort]
  [Sell]
* Hear!

She leaves.
|)");
  EXPECT_EQ(pages.find("The end"), std::string::npos) << "the rest is skipped";
  EXPECT_NE(pages.find("[Bag]", to), std::string::npos) << "but not where it leads";
  std::filesystem::remove(file);
}

// Leaving asks for map 0, which names no place. The menu that shows afterwards proves that the
// servers have worked out themselves where the player goes.
TEST_F(Program, AFightCanBeLeft) {
  game.run("play login");
  game.run("server sends GS2U_RequestEnterMapResult(m_mapDataID 2600001)");
  game.run("expect no text NewMainMenuPanel");
  game.run("press Leave");
  game.run("expect sent U2GS_RequestEnterMap(m_mapDataID 0)");
  game.run("expect text NewMainMenuPanel");
}

// Before handOver() a fight ends only when a command says so, and a finished one can't be won any
// more. Afterwards it ends by itself within a minute: nothing after 50 seconds, a victory after
// 60.
TEST_F(Program, FightsEnd) {
  const std::string enter = "server sends GS2U_RequestEnterMapResult(m_mapDataID 2340001)";
  game.run("play login");
  EXPECT_EQ(failureOf("win"), "no fight runs");
  game.run(enter);
  game.run("lose");
  game.run("expect text Defeat");
  EXPECT_EQ(failureOf("win"), "no fight runs") << "it is over";
  game.run("press Leave");

  game.handOver();
  game.run(enter);
  game.run("wait 50");
  game.run("expect no text Victory");
  game.run("wait 10");
  game.run("expect text Victory");
  game.run("press Leave");
  game.run("press Bag");
  // The closing bracket belongs to the expected text, so an amount such as x30 doesn't pass for
  // the three that were won.
  game.run("expect text  x3]");
}

TEST_F(Program, TasksLeadSomebodyNewOn) {
  game.run("play login");
  game.run("expect no text [Go]");  // plays tell their tasks themselves
  game.handOver();
  // Go stands beside several tasks, so pressing it has to ask. The task that the test wants must
  // come first in that question, which checks the order of the tasks as well as the text.
  auto go = [&](const char* task) {
    game.run(str("expect text ", task));
    EXPECT_NE(failureOf("press Go").find(str("1  Go (", task)), std::string::npos);
    game.run("1");
  };
  go("The harbour");
  game.run("press GuidePanel/Btn_Next");
  go("First steps");  // this task is a fight
  for (const char* line : {"press OK", "win", "press Leave"}) game.run(line);
  go("Wolves at the gate");  // the player's figure hunts them by itself
  game.run("expect text Lv. 7");
  game.run("expect text Coins +200");

  go("A fox for company");
  game.run("back");
  // The tasks belong to what the servers keep. After a new login the one that was just begun has
  // to be there again, without the finished ones in its place.
  game.run("log out");
  game.run("type mira into Account");
  for (const char* button : {"Enter", "Dawn Harbour", "Mira", "Tasks"}) game.run(str("press ", button));
  game.run("expect text A fox for company");
}

// The gift for level 10 can't be taken at 9. Signing in works once a day, so 86400 seconds have to
// pass before the second time, and the logins count the same two days.
TEST_F(Program, GiftsFollowDaysAndLevels) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 9", "press Gifts", "press Levels", "expect no text [Take]", "level 10", "press Take",
        "expect text Taken", "press Sign in", "press Take", "expect text Days signed in: 1", "wait 86400",
        "press Take", "expect text Days signed in: 2", "press Logins", "expect text 2/2"})
    game.run(line);
}

TEST_F(Program, SomebodyNewHasNoPast) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 70", "next"});
  // Each page could have been filled with sample fights. For somebody who has just begun, all
  // three lists have to be empty, even at a level that opens them.
  for (const auto& [place, past] :
       {std::pair("arena", "past fights"), {"duels", "past duels"}, {"cross-server", "past fights"}}) {
    run({place});
    told();
    run({past});
    EXPECT_NE(told().find("List: nothing"), std::string::npos) << place;
    run({"close", "close"});
  }
}

// Proposing is refused while the two hardly know each other. Letters and two dates later it works.
// Both dates show 20/60 for the first deed, so that count starts anew with each date.
TEST_F(Program, FriendsGrowCloseByLettersAndDatesUntilOneProposes) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  // The same walk is needed before and after they have grown close. It starts from the menu, so
  // the calls in between have to end there.
  const auto propose = [this] {
    run({"couples", "propose", "go there", "what is here", "press Propose", "press Friends/0/Btn_Propose"});
  };
  run(
      {"friends", "expect text Nobody yet", "close", "level 40", "next", "friends", "tom", "add as",
       "wait 6"});
  propose();
  run({"expect text You don't know each other well enough.", "close"});
  run({"friends", "tom"});
  for (const char* line : {"Hello!", "What do you do?", "Ha!"})
    run({str("type ", line, " into Input"), "send"});
  game.run("server sends gain([[1100072, 1]])");
  // The dates differ only in how they go on in the middle: one lets a moment pass, the other
  // lights the firework that was given just above. The rest of the evening is the same.
  for (const auto& [first, then] : {std::pair("i see", "wait 1"), {"wait 1", "large firework"}})
    run(
        {"somebody asks", "agree", "wait 3", "wait 8", first, then, "press Deeds/0", "expect text 20/60",
         "expect no text You couldn't be any closer", "wait 15", "press Deeds/1", "wait 5", "end the date",
         "wait 3", "leave", "wait 25"});
  propose();
  run({"wait 25", "expect text You are engaged."});
}

// The pages for the trial and the month card would offer to ask a partner. Looking for the end of
// a button's text, with its bracket, finds such a button but not the word in other sentences.
TEST_F(Program, WhoeverIsSingleIsOfferedNobodyToAskForRunsOrACard) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run({"level 60", "next", "trial for two", "month card"});
  EXPECT_NE(told().find("My card: none"), std::string::npos);
  EXPECT_EQ(told().find("partner]"), std::string::npos);
}

// The servers are told directly that Mira is engaged to Tom, which spares the courtship. Before
// the booked hour the ceremony is refused. At 20:00 the page names the wedding, and 150 seconds
// after it begins they are married and the notice about it goes.
TEST_F(Program, ACoupleMarriesWhenItHasBookedAndIsThenTried) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run(
      {"level 60",
       "next",
       "server sends GS2U_WeddingInfo(m_state 1, m_otherPlayerID 1002, m_otherPlayerName \"Tom\") "
       "GS2U_VariantDataSet(m_variant_type 1, m_info_list [(m_index 101, m_value 4)]) "
       "GS2U_SyncLoveTaskStep(m_step 3)",
       "couples",
       "the wedding",
       "what is here",
       "book a wedding",
       "press Kinds/0/Btn_Choose",
       "press Slots/1/Btn_Order",
       "ok",
       "what is here",
       "begin our",
       "ok",
       "expect text Come back at the time that you have booked.",
       "wait until 20:00",
       "couples",
       "wait 7",
       "expect text Tom and Mira hold",
       "back",
       "what is here",
       "begin our",
       "ok",
       "wait 150",
       "expect text You and Tom are married.",
       "couples",
       "expect text News \"Rolf and Ann",
       "wait 5",
       "expect no text Tom and Mira hold",
       "back"});
  // The same two then go through the trial together, and Tom has to choose by himself within the
  // time that the waits leave him.
  run(
      {"trial for two", "enter", "invite", "press invite", "wait 10", "start", "wait 60", "a rose",
       "expect text Tom has chosen"});
}

// Rules for the same hour add up and don't replace one another as rules for a request do. An hour
// after the start it is eleven on Monday, so two tips come; a day later it is Tuesday, and the
// third one joins them.
TEST_F(Program, WhatSeveralFilesSayOfAnHourAddsUp) {
  game.run("play login");
  game.handOver();
  for (const char* line :
       {"on HourBegins(m_hour 11): GS2U_SendTipMsg(m_msg \"The bakery opens.\")",
        "on HourBegins(m_hour 11): GS2U_SendTipMsg(m_msg \"The smithy opens.\")",
        "on HourBegins(m_hour 11, m_weekday 2): GS2U_SendTipMsg(m_msg \"It is Tuesday.\")", "wait 3600",
        "expect text The bakery opens.", "expect text The smithy opens.", "expect no text Tuesday",
        "wait 86400", "expect text The smithy opens.", "expect text It is Tuesday."})
    game.run(line);
}

// Both mails are due after 60 seconds, and the player logs out before that. What is "owed" waits
// for them, while what is sent "later" is lost.
TEST_F(Program, WhatIsOwedWaitsForWhoeverLogsOut) {
  game.run("play first");
  game.handOver();
  run(
      {"server sends owed(60, post(\"The market\", \"Sold.\", [[1001, 70]])) "
       "later(60, post(\"The tower\", \"Come up!\", [[1001, 80]]))",
       "log out", "wait 3600"});
  // Another account logs in while the mail is still waiting. It may not get what Mira is owed,
  // though more than 60 seconds pass there too.
  run(
      {"type ben into Account", "press Enter", "press Dawn Harbour", "type Ben into Name", "press Begin",
       "press Ben", "wait 100", "press Mail", "expect no text The market", "back"});
  comeBack();
  run({"wait 2", "press Mail", "expect text The market", "expect no text The tower"});
}

// The game starts on a Monday, and five days pass in one absence. The rule for Thursday has to run
// for the day that went by, and what was owed has to arrive.
TEST_F(Program, WhoeverWasAwayForDaysHasMissedNoneOfThem) {
  game.run("play first");
  game.handOver();
  run(
      {"on HourBegins(m_hour 0, m_weekday 4): post(\"The baker\", \"It was Thursday.\", [[1001, 5]]) "
       "gain([[1001, 7]])",
       "server sends note(amend(GS2U_border_war_season_info(m_season 2, m_season_end_time 1772500000))) "
       "owed(60, once(daily cake, GS2U_SendTipMsg(m_msg \"The cake is yours.\") gain([[1001, 50]]))) "
       "owed(90, post(\"The cook\", \"Late\", [[1001, 5]])) owed(30, post(\"The miller\", \"Early\", [[1001, "
       "5]]))",
       "log out", "wait 24 h", "wait 24 h", "wait 24 h", "wait 24 h", "wait 24 h"});
  comeBack();
  // The play starts with 600 coins; 50 came with the cake and 7 on Thursday. What lies in the
  // mails isn't counted, as nobody has taken it.
  EXPECT_EQ(PlayerInfo::currencyAmount(CurrencyType::coins), 657);
  // The mails were asked for in another order than they were due: the cook at 90 seconds before
  // the miller at 30. They have to be listed by the time when they were sent.
  EXPECT_TRUE(std::ranges::is_sorted(
      game.servers().latest<msg::GS2U_RequestMailHeadRet>().m_head_list, {}, &msg::MailHead::m_sendTime));
  run({"expect text The cake is yours.", "press Mail", "expect text The baker 03-05"});
  // The cake's "once" was used on a day that has passed, so the same name works again today.
  run(
      {"server sends once(daily cake, GS2U_SendTipMsg(m_msg \"Today's, too.\"))",
       "expect text Today's, too."});
  // The amendment named only the season and its end. The level of the world was not mentioned and
  // has to be kept.
  EXPECT_EQ(game.servers().latest<msg::GS2U_border_war_season_info>().m_world_lv, 60);
}

// A founded guild draws applicants after a while. Once it is dissolved and the player has joined
// the Larks, those people may not turn up in the list there, whether they had asked already or
// were still to come.
TEST_F(Program, WhoeverWantsToJoinAGuildDoesNotFollowItsFounderElsewhere) {
  game.run("play first");
  game.handOver();
  // Founding costs diamonds and happens twice here, so enough for both is given at the start.
  run({"level 60", "next", "server sends gain([[1011, 5000]])"});
  for (const char* moment : {"wait 70", "wait 1"})  // others have asked to join by then, or not yet
    run(
        {"guild", "found a guild", "type Herons into Name", "press found", moment, "people", "members",
         "dissolve", "ok", "guild", "apply larks", "wait 70", "people", "applicants",
         "expect text Nobody wants to join.", "people", "members", "leave", "ok"});
}

// Left alone, such a fight would be decided within a minute. The player logs out first, so after
// 70 seconds the coins still stand at 600, and no fight is left to be won.
TEST_F(Program, NobodyWinsAFightThatTheyHaveLeft) {
  game.run("play first");
  game.handOver();
  run(
      {"level 100", "next", "server sends GS2U_RequestEnterMapResult(m_mapDataID 2450001)", "log out",
       "wait 70"});
  comeBack();
  run({"expect text Coins \"600\""});
  EXPECT_EQ(failureOf("win"), "no fight runs");
}

// Each tab and the search have to replace the list, not add to it, which is why something from the
// last tab is expected to be gone. The 100000 coins are shown shortened.
TEST_F(Program, TheMarketShowsWhatIsAskedFor) {
  run({"play first", "level 30", "wait 4"});
  for (const char* line :
       {"press GuidePanel/Btn_Next", "server sends gain([[1001, 100000]])", "press Market",
        "expect text [Coins]: \"100k\"", "press Potions", "expect text Healing potion",
        "expect no text Yew bow", "press Weapons", "expect text Yew bow", "press Armour",
        "expect text Elk cap", "expect no text Yew bow", "type moon dust into Words", "press Search",
        "expect text Moon dust", "press List/0/Btn_Buy", "press buyPreviewPanel/Btn_Buy",
        "expect text You have bought it."})
    game.run(line);
}

// The offer to wear the new piece comes a second after the purchase. Accepting it moves the piece
// to bag 9 while the market stays open.
TEST_F(Program, WhatIsBoughtCanBeWornWithoutLeavingTheMarket) {
  game.run("play first");
  game.handOver();
  run(
      {"level 30", "press GuidePanel/Btn_Next", "press Market", "press Armour", "press List/0/Btn_Buy",
       "press buyPreviewPanel/Btn_Buy", "wait 1", "wear",
       "expect sent U2GS_item_bag_transfer(m_target_bag_type 9)", "expect text BoursePanel"});
}

// The first day starts at ten. An hour later the demon is gone, and Ashura, which begins at 21:00,
// is just under ten hours away. Another 82800 seconds, 23 hours, lead to ten o'clock on the next
// day, and the shown date has moved on with it.
TEST_F(Program, TimedActivitiesTellTheirHours) {
  run({"play first", "level 60", "wait 4"});
  for (const char* line :
       {"press GuidePanel/Btn_Next", "press Flame demon", "expect text 03-02 10:00-10:30", "back",
        "wait 3600", "expect no text Flame demon", "press Ashura", "expect text Opens in 09:59", "back",
        "wait 82800", "press Flame demon", "expect text 03-03 10:00-10:30"})
    game.run(line);
}

// Losing the dot changes the text of the button's line. A plain comparison of the old and new text
// would say that the button is gone.
TEST_F(Program, WhatLosesOnlyItsRedDotIsStillThere) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 30", "next"});
  told();
  game.run("server sends GS2U_sendAttainmentReachList(m_reachList [(m_id 1201, m_isGet 1)])");
  EXPECT_EQ(told(), "") << "and not \"no longer: [Feats]\"";
}

// "look" describes the topmost window alone and "look all" everything beneath it too. When the
// window is closed, a plain "look" falls back to the menu.
TEST_F(Program, WhoeverLooksSeesTheWindowBeforeThem) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"mail", "take all", "close"});
  told();
  game.run("close");
  EXPECT_EQ(told(), "The offer is closed\n");
  game.run("shops");
  told();
  game.run("look");
  const std::string window = told();
  EXPECT_TRUE(window.starts_with("Armoury\n")) << window;
  EXPECT_EQ(window.find("The menu"), window.npos);
  run({"look all", "back", "look"});
  const std::string all = told();
  // The text holds two answers, from "look all" and from the last "look". Two different places for
  // the same words mean that the menu stood in both.
  EXPECT_NE(all.find("The menu"), all.rfind("The menu")) << "where there is no window, the menu shows";
  game.run("log out");
  EXPECT_EQ(failureOf("bagg").find("the menu"), std::string::npos) << "there is none";
}

// "no" has to lead back to the offer without buying, so that "buy" and "yes" work right after it.
// A number does the same job where the answers are longer sentences.
TEST_F(Program, PeopleAnswerYesNoOrByNumber) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run(
      {"server sends gain([[11, 50]])", "shops", "buy herbs", "buy", "no", "expect text Herbs", "buy",
       "yes"});
  EXPECT_NE(told().find("* Bought!"), std::string::npos);
  run({"back", "back", "go thief", "2"});
  EXPECT_NE(told().find("* The guard gives him soup"), std::string::npos);
  run({"chat"});
  told();
  // The channel is chosen already, so pressing it would change nothing. The player is told so, and
  // the word isn't passed on to another button that also fits.
  game.run("world");
  EXPECT_EQ(told(), "That is chosen already.\n") << "and not the microphone below";
}

// The question is due a second later by itself, between two commands. Whoever typed "bag" had not
// seen it, so the word isn't carried out; the question is shown, and the failure asks for an
// answer to it.
TEST_F(Program, AQuestionThatComesBeforeACommandIsReadFirst) {
  game.run("play first");
  game.handOver();
  game.run("level 11");
  timer::delay(1, [] { CommonNotice::confirm({.content = "Do you come?", .buttons = {{"No"}, {"Yes"}}}); });
  told();
  EXPECT_EQ(failureOf("bag"), "(First answer that.)");
  EXPECT_NE(told().find("Do you come?"), std::string::npos);
}

// The offer appears after the mail is emptied and lies under each window that is opened next.
// Going back uncovers it, which must not be told as something new.
TEST_F(Program, AnOfferThatWindowsCoverIsToldOnce) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"mail", "take all"});
  EXPECT_NE(told().find("The offer"), std::string::npos);
  run({"daily", "wings", "card album", "back"});
  EXPECT_EQ(told().find("The offer"), std::string::npos);
  // One more close is enough to reach the bare menu, so the offer was there the whole time and
  // only once.
  run({"close", "expect no text [Close]"});
}

// When a text disappears, it has to be quoted in full. Cut to its first words, it might not be
// recognised as the line that stood there.
TEST_F(Program, WhatIsGoneIsNamedWhole) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 30", "next", "guild", "Found a guild", "type Ravens into Name", "Found it", "Sciences"});
  told();
  run({"guild"});
  EXPECT_NE(told().find("no longer: \"All levels together\"\n"), std::string::npos);
}

// A wish writes into the chat over the menu, and such lines fade with time. Three waits give them
// long enough, and their going isn't worth a word.
TEST_F(Program, TheChatClearsItselfWithoutAWord) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 30", "next", "guild", "apply larks", "wishing well", "press New/Cards/0/Btn_Wish", "back"});
  told();
  run({"wait 40", "wait 40", "wait 40"});
  EXPECT_EQ(told().find("no longer"), std::string::npos);
}

// During a talk the menu's buttons can't be reached. With and without "press" the failure has to
// say the same: what can be pressed here, and that back leads to the menu.
TEST_F(Program, WhoeverIsTalkedToReadsHowToGetBackToTheMenu) {
  game.run("play first");
  game.handOver();
  game.run("go thief");
  for (const char* typed : {"bag", "press bag"}) {
    const std::string why = failureOf(typed);
    EXPECT_TRUE(why.starts_with("bag isn't here; there is to press: Bring him to the guard")) << why;
    EXPECT_NE(why.find("back leads to the menu"), why.npos) << why;
  }
  run({"back", "bag", "expect text Normal bag"});
}

// The play leaves gaps in what it tells about the player. Dating and the duel of couples need such
// facts, so they have to work from what can be filled in after handOver().
TEST_F(Program, WhoeverGoesOnFromAPlayCanDateTomAndFightBesideHim) {
  game.run("play arena");  // doesn't tell that Mira is a woman
  game.handOver();
  run(
      {"server sends each([({as tom})], {befriends}) GS2U_RequestEnterMapResult(m_mapDataID 2000002)",
       "host calls UITriggerManager.showInMainMenu 25", "what is here", "i want to ask", "expect text Tom",
       "server sends GS2U_WeddingInfo(m_state 2, m_otherPlayerID 1002)", "wait until 20:05", "couples' duel",
       "call the partner", "wait 4", "ready", "expect text Not yet"});
}

// Makes rewards ready in many places and takes just a few of them. What was taken may not come
// again by mail, and the rest has to come once when its day, week or season is over.
TEST_F(Program, WhatWasReachedAndNotTakenComesByMailOnce) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 100", "next", "guild", "apply larks", "wait until 18:01", "close"});
  run(
      {"server sends GS2U_DailyTaskUpdate(m_progress_list [(m_task_id 1, m_progress 1), (m_task_id 4, "
       "m_progress 2)]) count({bounty draws}, m_value, 3)",
       "daily", "press Activities/0/Btn", "wait 3", "back"});
  run(
      {"server sends each([1, 2, 3, 4, 5], {duel fought})", "duels", "press Boxes/List/0", "press Take",
       "wait 3", "back"});
  run({"server sends {battle is over}", "battlefield", "tasks", "press List/0/Btn_Claim", "wait 3", "back"});
  run(
      {"server sends each([1, 2, 3], {ring fought}) "
       "amend(GS2U_CroFightRingAttainmentRet(m_infoList [(m_attainmentDataID 3, m_value2 3)]))",
       "king's ladder",
       "server sends amend(GS2U_GetKing1v1UIRet(m_grade 3, m_season_fight_times 1, "
       "m_day_fight_times 3))"});
  // Collects only the mails about rewards that were left, which it knows by a phrase in their
  // text. Earlier ones stay in the list, so each result begins with what the last call has found.
  const auto earned = [&](double days) {  // the mails that a player finds after `days` away
    game.run("log out");
    // The moment is worked out before the frame runs. The frame then gets the whole time in one
    // step, and the clock is set to that moment whatever the frame has done to it.
    const double then = Clock::Now() + days * 86400;
    headless::runFrame(days * 86400);
    headless::clock::set(then);
    comeBack();
    game.run("wait 3");
    std::string mails;
    for (const auto& mail : game.servers().latest<msg::GS2U_RequestMailHeadRet>().m_head_list) {
      if (mail.m_content.find("had not taken") == mail.m_content.npos) continue;
      mails += str(mail.m_title, ":");
      for (const auto& item : mail.m_items) mails += str(' ', item.m_count, " of ", item.m_item_id);
      mails += "\n";
    }
    return mails;
  };
  // From 18:01 on 2 March this leads to the early morning of 7 April. The ladder's next season
  // begins on 6 April, so its rewards are due by then.
  constexpr double season = 35.5;  // days; it ends in the morning
  const std::string mails =
      "The battlefield: 800 of 1001\n"
      "Daily: 1100 of 1001 6 of 30001\n"
      "Duels: 60 of 1004\n"
      "The guild's god: 3 of 1100001 750 of 1001 3 of 1100029\n"
      "The king's ladder (2): 3 of 7902001\n"
      "The king's ladder: 1 of 7901002 20 of 1000\n"
      "Cross-server fight: 850 of 1004\n"
      "Seven days: 70 of 30001 12 of 20001 5 of 30002 2 of 1100043 50 of 1011\n";
  EXPECT_EQ(earned(season), mails);
  // The second absence is one day long. If a mail were sent twice, it would stand behind the first
  // list; only the line of the guild's god may do that.
  EXPECT_EQ(earned(1), mails + "The guild's god: 3 of 1100001 750 of 1001 3 of 1100029\n")
      << "and never again, but the god gives anew for each day on which the player was there";
}

// The reward is taken in the morning, then more progress comes and the player logs in anew.
// Neither may bring the button back. From ten o'clock, 50400 seconds are 14 hours, so the last
// wait ends at midnight, when the points are at 0 again.
TEST_F(Program, WhatIsTakenTodayStaysTakenUntilMidnight) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 30", "server sends GS2U_DailyTaskUpdate(m_progress_list [(m_task_id 1, m_progress 1)])",
        "press GuidePanel/Btn_Next", "press Daily", "press Take", "back", "back",
        "server sends GS2U_DailyTaskUpdate(m_progress_list [(m_task_id 2, m_progress 1)])", "log out",
        "type mira into Account", "press Enter", "press Dawn Harbour", "press Mira", "press Daily",
        "expect no text [Take]", "expect text 10/10, Done", "wait 50400", "expect text Points: 0/10"})
    game.run(line);
}

// Ten hours pass, but only eight of them pay: 480 minutes at 7 coins make the 3360 that are
// expected. All ten would make 4200.
TEST_F(Program, IdleGainsOfEightHoursWaitUntilTheyAreTaken) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 60", "press GuidePanel/Btn_Next", "press Idle rewards", "log out", "wait 36000",
        "type mira into Account", "press Enter", "press Dawn Harbour", "press Mira", "wait 2",
        "expect text Autohost_Reward", "back", "press Idle rewards", "wait 1",
        "press Autohost_Online/Gains/Btn_Get", "wait 1", "press Autohost_Reward/Btn_Get",
        "expect text Coins +3360"})
    game.run(line);
}

// Each day allows eight hours. From Monday at ten, 64 hours lead to Thursday at two: three days
// with eight hours and the two of Thursday make 26, and just under six are left. At 15 a minute,
// 1560 minutes bring 23400.
TEST_F(Program, IdlingGoesOnWhileWhatItHasBroughtWaits) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 60", "next", "server sends gain([[1200010, 1]])", "guardians", "call", "back"});
  run({"idle rewards", "log out", "wait 24 h", "wait 24 h", "wait 16 h"});
  comeBack();
  run({"wait 2", "expect text 26 h 0 min (5 h 59 min left)", "expect text \"23400\""});
  // Two more hours leave four for the day. The time that is shown as gained starts anew, since
  // what came before is a reward of its own now.
  run({"close", "wait 2 h", "idle rewards", "expect text For 2 h", "expect text 03 h 59 min", "back"});
  // Walking away ends the idling. The two hours after the next login therefore neither bring
  // anything nor use up the allowance, which still stands just under four hours.
  run({"walk", "expect text You no longer fight by yourself.", "log out"});
  comeBack();
  run(
      {"wait 2", "wait 2 h", "take", "wait 2", "idle rewards", "expect text For 0 h",
       "expect text 03 h 59 min"});
}

// Following a task stops the idling, and opening its page starts it again. A login and a lost
// connection don't stop it, so one minute is counted.
TEST_F(Program, IdlingEndsOnceThePlayerGoesElsewhere) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run(
      {"level 60", "next", "idle rewards", "back", "press MainMenutaskPanel/Tasks/1/Btn_Go",
       "expect text You no longer fight by yourself.", "back", "idle rewards"});
  comeBack();
  // The fight in the arena is a place elsewhere, so the game has to tell the servers that the
  // idling is over.
  run(
      {"wait 2", "lose connection", "wait 61", "idle rewards", "expect text For 0 h 1 min", "arena",
       "press Rivals/0/Btn_Challenge", "expect sent U2GS_stopHang()"});
  run({"wait 2 min", "close", "idle rewards", "log out", "wait 1 h"});
  comeBack();
  // The two minutes in the arena may not count. Opening the page again starts from zero, though an
  // hour of idling was waiting before.
  run(
      {"wait 2", "close", "arena", "press Rivals/0/Btn_Challenge", "wait 2 min", "close", "idle rewards",
       "expect text For 0 h 0 min"});
}

// What has been gained keeps the rate at which it was gained. A later level changes only the
// minutes that follow.
TEST_F(Program, IdleGainsOfWhoeverGrowsStayAsTheyWere) {
  game.run("play first");
  game.handOver();
  run({"level 20", "next", "idle rewards", "wait 3600", "back", "level 60", "wait 60", "idle rewards"});
  // 61 minutes at 5: the new rate begins only now
  run({"expect text Exp \"14 a minute\"", "expect text Exp \"305\""});
  run({"level 80", "log out", "wait 2 h"});
  comeBack();
  // Added up: 305 from before, 58 × 14 = 812 and 62 × 18 = 1116 make 2233.
  run({"wait 2", "expect text \"2233\""});  // also 58 minutes at 14, and then 62 at 18
  // The guardian stays for 5400 seconds, an hour and a half, which is less than the two hours that
  // the player is then away. Its rate of 21 for 120 minutes adds 2520, and 2233 + 2520 = 4753.
  run({"close", "server sends GS2U_sendGuardList(m_guard_list [(m_guard_id 1200001, m_time {in 5400})])"});
  run({"idle rewards", "expect text 21 a minute", "log out", "wait 2 h"});
  comeBack();
  // Two hours at 21 have come to these: the guardian counts, though it has gone meanwhile.
  run({"wait 2", "expect text \"4753\""});
}

// Pieces go round four places, so the first and the fifth fight bring the same cap. The fifth one
// is compared with the cap that has been worn since the first and may not be called worse.
TEST_F(Program, AWonPieceIsNoWorseThanTheSameThatIsWorn) {
  game.run("play first");
  game.handOver();
  run({"level 10", "next"});
  for (int fight = 1; fight <= 5; ++fight) {  // pieces for four places, then again for the first one
    told();
    run({"server sends GS2U_RequestEnterMapResult(m_mapDataID 101101)", "win"});
    const std::string text = told();
    EXPECT_EQ(text.find("Leather cap") != text.npos, fight % 4 == 1) << text;
    EXPECT_EQ(text.find("Worse"), text.npos) << text;
    game.run("leave");
    // The last piece is left in the bag, as the test ends with the comparison and not with wearing
    // it.
    if (fight < 5) game.run("wear");
  }
}

// Some fights rank their players. A win that is asked for by command has to agree with the list at
// the end, so Mira stands first in it.
TEST_F(Program, WhoeverSaysThatTheyWinIsFirst) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60", "next", "server sends GS2U_RequestEnterMapResult(m_mapDataID 2110000)", "win",
       "expect text Mira was the first!", "leave"});
  run({"bone yard", "challenge", "win", "expect text Victory"});
}

// At such a place the next step isn't a button in a window that could be read out. The last line
// therefore names the words to type.
TEST_F(Program, WhoeverArrivesSomewhereReadsWhatToPressThere) {
  game.run("play first");
  game.handOver();
  run({"level 45", "next", "escort", "to the carts"});
  EXPECT_TRUE(told().ends_with("You go there. \"what is here\" shows what to do.\n"));
}

// At level 4 the spirit's tab is still closed, since it opens at 10. The message about the missing
// level has to add that, or the player would look for a tab that isn't there.
TEST_F(Program, WhatAPetWaitsForIsSaidBeforeItsTabOpens) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 4", "press Mail", "press Take all", "back", "press Pets", "press Summon", "press tap",
        "press Feed", "press Break through",
        "expect text The spirit has to be at level 2 first. Pets' spirit opens at level 10."})
    game.run(line);
}

// A fight that nobody ends is decided by battle value. At level 40 the player is weaker than 6000
// and loses, and at 70 stronger. At 80 they lose against 9000, and one inspiration is then enough
// to turn the same fight.
TEST_F(Program, FightsThatAreLeftAloneGoToTheStronger) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 40", "press GuidePanel/Btn_Next",
        "server sends GS2U_RequestEnterMapResult(m_mapDataID 1210001)", "wait 60",
        "expect text They had a battle value of 6000", "level 70",
        "server sends GS2U_RequestEnterMapResult(m_mapDataID 1210001)", "wait 60",
        "expect no text They had a battle value", "level 80",
        "server sends GS2U_RequestEnterMapResult(m_mapDataID 2450001)", "wait 60",
        "expect text They had a battle value of 9000",
        "server sends GS2U_RequestEnterMapResult(m_mapDataID 2450001)", "inspired 1", "wait 60",
        "expect no text They had a battle value"})
    game.run(line);
}

// The harder level is closed until the easier one is won. The next challenge then leads to the
// deep den by itself, and after the second victory the runs of the day are used up.
TEST_F(Program, WhoeverWinsADungeonMayTryTheNextOne) {
  game.run("play first");
  game.handOver();
  run(
      {"level 100", "press GuidePanel/Btn_Next", "press Pet dungeon", "press Normal", "press Challenge",
       "expect text Win the one before it first.", "press Easy", "press Challenge", "win",
       "expect text First victory", "press Leave", "press Challenge", "expect text The deep den", "win",
       "press Leave", "press Challenge", "expect text You have no runs left today."});
  // The player is out already, so the word has nothing to leave. The failure says so and names the
  // place.
  EXPECT_EQ(failureOf("leave"), "You have left The deep den.");
}

// Two levels are reached before the text is read. The gain of one has to be found in it as its own
// line, not only the sum of both.
TEST_F(Program, WhatCommandsBringIsToldOneByOneAndInWords) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 20", "level 21"});
  EXPECT_NE(told().find("Battle value 2510, Gain +100"), std::string::npos);
  run({"pets"});
  // The pet's state is shown on the screen by pictures and colours. In the text it needs words,
  // such as that it isn't owned and that it is the chosen one.
  EXPECT_NE(told().find("(not yours yet)  Progress 0%  (chosen)"), std::string::npos);
  run({"close", "chat"});
  EXPECT_NE(told().find("Chat\n  [Close]"), std::string::npos) << "not as the first who speaks there";
}

// A wait of 60 seconds would run past a question that is open for less. It has to stop there, so
// the next question is told. A second visit goes on to new ones instead of repeating the first.
TEST_F(Program, TheQuizAsksOtherQuestionsEachTime) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60", "next", "yes or no", "to the two doors", "wait 60", "expect text Is the moon", "yes",
       "wait 60"});
  EXPECT_NE(told().find("Do fish sleep"), std::string::npos) << "nobody sleeps through a question";
  run({"wait 35", "back home", "yes or no", "to the two doors", "wait 6", "expect text Has a snail"});
}

// The number that a piece promises and the change that is told after wearing it have to agree. The
// wings are worth two parts, 2400 and 90, which are expected as one sum.
TEST_F(Program, WhatAPieceSaysIsWhatItAdds) {
  game.run("play first");
  game.handOver();
  run({"level 200", "press GuidePanel/Btn_Next", "server sends gain([[2800102, 1], [1510001, 1]])"});
  for (const auto& [piece, adds] : {std::pair("Owl ring", 110), {"Wings of dawn", 2400 + 90}})
    run({"press Bag", str("press ", piece), "press Wear", str("expect text Gain \"+", adds), "press Close"});
}

// A season starts at 100 points and a win adds 20. The points are read again ten seconds later, to
// make sure that the fight isn't counted a second time when its screen goes.
TEST_F(Program, TheLadderCountsAFightOnceAndRemembersIt) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run({"level 100", "next", "king's ladder", "match", "wait 12", "win", "expect text 120 (20)", "wait 10"});
  run({"expect text Points: 120", "reports", "expect text Won"});
}

// Wins a place through five fights, guesses and fights on the two evenings of the finals, and
// looks at the season that follows. The steps depend on the date, so they have to run in this
// order.
TEST_F(Program, EachMonthTheLadderCrownsAChampion) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  // Works out the distance to a date and gives it to one frame. Setting the clock afterwards makes
  // the date exact, and a second more lets what is due by then happen.
  auto waitUntil = [&](int64_t month, int64_t day, int64_t second) {  // lets all the time pass in one step
    const double time = timer::timeOf({.year = 2026, .month = month, .day = day, .sec = second});
    headless::runFrame(time - Clock::Now());
    headless::clock::set(time);
    game.run("wait 1");
  };
  run({"level 100", "next", "king's ladder"});
  for (int fight = 1; fight <= 5; ++fight) run({"match", "wait 12", "win", "wait 12"});
  game.run("back");
  // Seconds since midnight. Noon is one minute past twelve, so that whatever begins at twelve has
  // begun.
  constexpr int64_t noon = 43260, eight = 72000, halfAnHour = 1800, tenMinutes = 600;
  waitUntil(3, 27, noon);
  run(
      {"expect text Olga is your next rival. Be there before 20:00.", "king's ladder", "press Btn_Bet",
       "press King1V1BetPanel/Fights/0/Btn_Bet", "press King1V1BetSelectPanel/Attacker/Btn_Bet",
       "expect text guesses left 3/4", "press King1V1BetPanel/Btn_Quit", "back"});
  run({"ranking", "press Fights", "press Ladder"});
  // The failure is expected and not looked at. The question it asks is answered by the number in
  // the next line.
  failureOf("press Challenge");  // it asks which player is meant
  run({"1", "wait 12", "lose", "wait 12", "back", "king's ladder"});
  // Three rounds an evening start at 20:00, 20:30 and 21:00. Round 5, for one, is on the 28th, and
  // 5 % 3 = 2 gives 21:00. The first round of an evening is entered from noon on, the others ten
  // minutes before they start.
  for (int64_t round = 0; round < 6; ++round) {
    if (round == 4) continue;  // others fight for the third place
    const int64_t day = round < 3 ? 27 : 28, starts = eight + round % 3 * halfAnHour;
    waitUntil(3, day, round % 3 ? starts - tenMinutes : noon);
    run({"press Btn_EnterGame", "expect text starts in"});
    waitUntil(3, day, starts + 60);
    run({"win", "wait 12"});
  }
  waitUntil(3, 28, eight + 2 * halfAnHour + tenMinutes);
  run(
      {"expect text Mira is the champion!", "press Btn_Bet", "round of 32",
       "press King1V1BetPanel/Fights/0/Btn_Take", "expect text Taken", "press King1V1BetPanel/Btn_Quit",
       "press King1V1MainPanel/Btn_Quit", "mail", "expect text That is you!", "back"});
  run({"ranking", "press Fights", "press Ladder"});
  EXPECT_NE(told().find("Ranks\n    [Mira "), std::string::npos) << "the champion comes first";
  game.run("back");
  // The new season has begun by now, and the points that the fights brought are back at the 100 of
  // the start.
  waitUntil(4, 6, noon);
  run({"king's ladder", "expect text The season: 2026-04-06", "expect text Points: 100"});
}

// The first round is at 20:00 on 27 March. The clock is set ten minutes earlier, and the servers
// are told of five wins, so that the player has a place in it without fighting for it here.
TEST_F(Program, WhoeverLeavesTheGameBeforeTheirLadderFightComesHome) {
  constexpr double firstRound = 1774641600;
  headless::clock::set(firstRound - 600);
  game.run("play first");
  game.handOver();
  run(
      {"server sends note(GS2U_GetKing1v1UIRet(m_start_time 1772409600, m_season_win_times 5))", "level 100",
       "next", "king's ladder", "press Btn_EnterGame", "expect text Round of 32 starts in", "log out"});
  told();
  // After 700 seconds the round is 100 seconds old. The player, who was waiting for it when they
  // logged out, has to arrive at home and not in a fight that began without them.
  run({"wait 700", "press Enter", "press Dawn Harbour", "press Mira", "wait 1"});
  EXPECT_EQ(told().find("Round of 32"), std::string::npos) << "no fight begins";
}

// A fight over two minutes brings its waves while the command still waits, and all of them have to
// be told. Places to build on that look alike are told as one line with their number.
TEST_F(Program, WhatAFightBringsComesWhileItLasts) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run({"level 60", "next", "bone yard", "challenge", "build"});
  EXPECT_NE(told().find("[Build] (17 times)"), std::string::npos);
  run({"press build", "archers", "close", "wait 120"});
  const std::string end = told();
  EXPECT_NE(end.find("Wave 10 is coming"), std::string::npos) << end;
  EXPECT_NE(end.find("Victory"), std::string::npos) << end;
}

// Alone, the victory brings 900. The same fight in a team brings 990, a tenth more. The item that
// is given in between allows a second entry on the same day.
TEST_F(Program, DemonsGiveMoreToATeam) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60",
       "next",
       "mail",
       "take all",
       "back",
       "demon square",
       "enter",
       "agreed",
       "ok",
       "wait 20",
       "expect text Exp \"360\"",
       "win",
       "expect text 30",
       "expect text 900",
       "close",
       "back",
       "server sends gain([[1100031, 1]])",
       "teams",
       "press Join",
       "hurry them",
       "wait 8",
       "ok",
       "win",
       "expect text 990"});
}

// Both rounds enter the same ground and win. The coins belong to the day's first victory, so the
// second round expects that they are missing.
TEST_F(Program, AGroundOfTheDayPaysOnce) {
  game.run("play first");
  game.handOver();
  for (std::string_view pays : {"expect text Coins +300", "expect no text Coins +300"}) {
    game.run("server sends GS2U_RequestEnterMapResult(m_mapDataID 2110000)");
    game.run("win");
    game.run(pays);
  }
}

// Twenty points are enough for the first tier. That it was taken has to survive a login, and the
// 14 hours from ten o'clock to midnight have to clear it.
TEST_F(Program, PointsOfTheDayGiveTheirRewardsOnce) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 30", "server sends count(GS2U_ActivityTaskSync(), m_activity_val, 20)",
        "press GuidePanel/Btn_Next", "press Daily", "press Tiers/0/Normal", "expect text Coins +100",
        "expect text Taken", "log out", "type mira into Account", "press Enter", "press Dawn Harbour",
        "press Mira", "press Daily", "expect text Taken", "wait 50400", "expect no text Taken"})
    game.run(line);
}

// Three gifts bring 30 of favour, ten each, which opens the boxes. Once they are taken, the button
// is gone, and so is the mark in the guild's window that pointed to it, also on a second visit.
TEST_F(Program, GiftsOpenTheBoxesOfTheGuildsGodOnce) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 30", "server sends gain([[1100051, 3]])", "press GuidePanel/Btn_Next", "press Guild",
        "press Guilds/0/Btn_Join", "press Gifts to the god", "press Give 3 at once",
        "expect text The god's favour: 30", "press Take the boxes", "expect text Coins +100",
        "expect no text [Take the boxes]", "back", "back", "expect no text boxes for all.] (!)",
        "press Gifts to the god", "expect no text [Take the boxes]"})
    game.run(line);
}

// Six stones are there. The first step takes 2 and leaves 4, and the next one asks for 3. The
// blessing changes the same place afterwards, and the +1 has to be there after a login all the
// same.
TEST_F(Program, AStepOfAPieceCostsWhatItsPlaceSays) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 60",
        "server sends gain([[5610102, 1], [5610001, 6]])",
        "press GuidePanel/Btn_Next",
        "press Hero",
        "press Ornaments",
        "press Wear the best",
        "press OrnamentPanel/Btn_Strengthen",
        "expect text [6/2]",
        "press StrengthenPage/Btn_Up",
        "expect text [4/3]",
        "press OrnamentStrengthenPanel/Btn_Quit",
        "press OrnamentPanel/Btn_Bless",
        "press Btn_Cast",
        "press Btn_Take",
        "log out",
        "type mira into Account",
        "press Enter",
        "press Dawn Harbour",
        "press Mira",
        "press Hero",
        "press Ornaments",
        "expect text Moon ring +1"})
    game.run(line);
}

// Fourteen hours lead past midnight, so the whole first day counts as missed. Buying it back costs
// 300: from 600 and the 900 that were given, 1200 are left. Then the page has nothing more to
// offer.
TEST_F(Program, WhatADayHasLeftUndoneCanBeBoughtBackOnce) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 60", "press GuidePanel/Btn_Next", "server sends gain([[1001, 900]])", "wait 50400",
        "press Daily", "press Missed", "press For coins", "expect text The harbour gate", "press Take",
        "press ResourcesBuyPanel/Btn_Get", "expect text Coins \"1200\"",
        "expect text You have missed nothing."})
    game.run(line);
}

// Only fights that are won are counted, and going back to the harbour ends each one. Three of them
// fill the task, its claim gives 10 points, and these open the first stage.
TEST_F(Program, FightsThatAreWonCountInTheFirstSevenDays) {
  game.run("play first");
  game.handOver();
  for (int fight = 0; fight < 3; ++fight) {
    game.run("server sends GS2U_RequestEnterMapResult(m_mapDataID 101101)");
    game.run("win");
    game.run("server sends GS2U_RequestEnterMapResult(m_mapDataID 2000000)");
  }
  for (const char* line :
       {"press Seven days", "expect text So far: 3", "press Entries/List/0/Btn_Claim",
        "expect text Score: 10", "press Stages/List/0/Btn_Claim", "expect no text [Take]"})
    game.run(line);
  // The days pass one command at a time while the player is logged out. The last wait lets the
  // screens open that come by themselves after a login.
  const auto returnsAfter = [&](int days) {
    game.run("log out");
    for (; days > 0; --days) game.run("wait 24 h");
    comeBack();
    game.run("wait 3");
  };
  returnsAfter(7);
  // The days without a login don't count, so the first day and this one make 2 of 3.
  run(
      {"expect text Seven days", "level 20", "press Gifts", "press Logins",
       "expect text 2/3"});  // that day has had a login
  returnsAfter(1);
  // A day later the offer has ended. What was reached in it and not taken comes by mail.
  run(
      {"expect no text Seven days", "mail", "press Seven days",
       "expect text Items: [Berries x10]  [Herbs x3]  [Diamonds x50]"});
}

// Most fights that nobody ends are over after a minute. This one goes by the clock: it lasts until
// 19:00, its demon lord comes between 18:44 and 18:46, and at the end one is counted as beaten.
TEST_F(Program, ATimedFightThatIsLeftAloneLastsAsLongAsItSays) {
  game.run("play first");
  game.traces = false;
  game.handOver();
  run({"level 50", "next"});
  // Opens 18 screens before the fight, so that the game has a lot to put away. The message about
  // the end of the battle has to be right in spite of that.
  for (int time = 0; time < 6; ++time)
    run({"arena", "rewards", "bag"});  // each screen covers the one before, which takes the game some time
  run({"back", "wait until 18:30", "battlefield", "to the battle"});
  told();
  game.run("ok");
  EXPECT_NE(told().find("It goes on until 19:00"), std::string::npos);
  run(
      {"wait until 18:44", "expect text A demon lord in", "wait until 18:46",
       "expect text The demon lord is there.", "wait until 19:00", "expect text demon lords beaten: 1."});
}

// The first bet names an outcome that shows only at the end. After the first question has been
// answered, a bet on that one is refused. At 11:01 the quiz is over, and the loss is told.
TEST_F(Program, ABetComesBeforeItsAnswerIsKnownAndMayBeLost) {
  game.run("play first");
  game.handOver();
  run({"level 60", "next", "yes or no", "bets", "press Guesses/1/Options/0", "back", "to the two doors"});
  run({"wait 6", "yes", "wait 30", "leave", "yes or no", "bets", "press Guesses/0/Options/0"});
  run(
      {"expect text It isn't open now.", "back", "back", "wait until 11:01",
       "expect text Your bet is lost."});
}

// The player bets and never goes in. The results are known without them, so the next login tells
// both and pays: from 600 the coins have risen to 620.
TEST_F(Program, WhoeverComesBackOnAnotherDayReadsHowTheirBetsEnded) {
  game.run("play first");
  game.handOver();
  run({"level 60", "next", "yes or no", "bets", "press Guesses/0/Options/0", "press Guesses/1/Options/1"});
  run({"log out", "wait 24 h"});
  comeBack();
  run({"expect text The first right door was the", "expect text Anna has won", "expect text Coins \"620\""});
}

// Leaves the quiz after its first question and comes again an hour later. The bet has to be judged
// by the question that came first on that day, not by the first one of the second visit.
TEST_F(Program, ABetIsOnTheDaysFirstQuestionHoweverItWasLeft) {
  game.run("play first");
  game.handOver();
  run({"level 60", "next", "yes or no", "bets", "press Guesses/0/Options/0", "back", "to the two doors"});
  run(
      {"wait 6", "leave", "wait until 10:59", "wait 45", "yes or no", "to the two doors", "wait 30",
       "wait 20"});
  EXPECT_NE(told().find("was the one that you have named."), std::string::npos);
  // The hour is announced without the clock being moved. That alone has to end the day for the
  // bets, so the same bet can be placed again.
  run({"wait 30", "server sends HourBegins(m_hour 0)"});
  send(msg::U2GS_XOBet{.m_id = 1, .m_result = 1, .m_num = 10});
  game.run("wait 1");
  EXPECT_NE(told().find("Your bet stands."), std::string::npos) << "it is another day";
}

// Goes through the battles of three days, each at its own hour. What one leaves open, such as its
// result or its auction, has to arrive before or beside the next.
TEST_F(Program, AnEveningHoldsOneBattleAfterTheOther) {
  game.run("play first");
  game.handOver();
  // Hours are given as fractions, so 18.6 is 18:36. At 20:31 a call with 1 finds the hour passed,
  // adds a day and ends at one in the next night.
  auto waitUntil = [&](double hour) {  // in one step; an hour that has passed is meant for the next day
    constexpr double anHour = 3600, aDay = 86400;
    const double now = double(timer::timeOfDay()),
                 seconds = hour * anHour - now + (hour * anHour > now ? 0 : aDay);
    headless::runFrame(seconds);
    headless::clock::set(Clock::Now() + seconds);
    game.run("wait 1");
  };
  run({"level 60", "press GuidePanel/Btn_Next", "press Guild", "press Guilds/0/Btn_Join", "back"});
  waitUntil(18.6);
  run(
      {"press Battlefield", "press To the battle", "press OK", "wait 60", "expect no text What you did",
       "press What chests gave", "expect text has opened two chests", "back", "win", "press Stay",
       "wait 60"});
  // The battle is won long before seven, and the player chose to stay. The line about going home
  // may not come until the battlefield closes.
  EXPECT_EQ(told().find("everybody goes home"), std::string::npos);
  waitUntil(19);
  game.run("expect text It closes now, and everybody goes home.");

  waitUntil(20.1);
  run({"press Guild", "press Activities", "press Hegemony", "press To the battle"});
  // The hint that is told on entering has to contain the very command that is run next, so it is
  // checked first and then typed as it stands.
  const std::string hint = told(), until = "wait until 20:31";
  EXPECT_NE(hint.find(until), hint.npos) << hint;
  game.run(until);
  const std::string text = told(), winner = "* The Larks have won";
  EXPECT_NE(text.find("Who won?"), text.npos) << "the way home doesn't wait for a reader";
  EXPECT_NE(text.find(winner), text.npos);
  // The same result arrives in more than one way. The first and last place of the line being equal
  // shows that it is told once.
  EXPECT_EQ(text.find(winner), text.rfind(winner)) << text;
  waitUntil(1);
  run({"press Mail", "press The guild's auction", "expect text [Diamonds x95]", "back"});

  // Twice past midnight would be too little if the hour were still to come on the same day. From
  // one o'clock on Tuesday, half past twelve is on Wednesday already, and 19:06 follows on that
  // day.
  waitUntil(0.5);
  waitUntil(19.1);  // by now it is Wednesday
  run({"press Manor war", "press To the war", "wait 300", "lose", "expect text Your guild has lost."});
  run(
      {"press Manor war", "press To the war", "win", "press Manor war", "press Mount draw",
       "expect text Draws today: 1"});
}

// The guild starts with its founder alone. After a minute people have applied: Nell makes 2 of 25
// and is sent away again, then Edda is let in and made chairman, and the list of guilds has to
// name her.
TEST_F(Program, WhoeverFoundsAGuildLeadsItUntilTheyHandItOver) {
  game.run("play first");
  game.handOver();
  run(
      {"level 30", "next", "guild", "found a guild", "type Sparrows into Name", "press Found it", "wait 60",
       "people"});
  run({"applicants", "press List/0/Btn_Accept", "members", "expect text 2/25", "nell", "send away", "ok"});
  run({"expect text 1/25", "applicants", "accept", "members", "edda", "press Chairman", "ok"});
  run({"press List", "expect text \"Sparrows\"  Chairman \"Edda\""});
}

// The Gulls exist already, so the name is refused while the window and what else was typed stay.
// The new guild then counts like the others and can win the evening's battle under its own name.
TEST_F(Program, AFoundedGuildHasANameOfItsOwnAndGoesToWar) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run(
      {"level 60", "next", "guild", "found a guild", "type gulls into name", "found it",
       "expect text Somebody has that name already.", "type Sparrows into name", "found it",
       "wait until 20:00", "guild", "activities", "hegemony", "expect text Your guild fights here.",
       "to the battle", "win", "expect text The Sparrows have won"});
}

// Each victory leads to a stronger rival, four in all, and then the day is over. On the next day
// the row begins with Ines again, and after three defeats the player is out.
TEST_F(Program, TheTournamentLeadsFromMatchToMatchAndBeginsAnewEachDay) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run({"level 100", "next", "battlefield of the gods", "tournament", "take part"});
  for (const char* rival : {"Ines", "Anna", "Tom", "Wanda"})
    run({str("expect text ", rival, " is your rival."), "wait 20", "win", "expect text Victory", "go on"});
  run({"battlefield of the gods", "tournament", "expect text Opens in 23:", "wait 24 h", "take part"});
  for (const char* rival : {"Ines", "Anna", "Tom"})
    run({str("expect text ", rival, " is your rival."), "wait 20", "lose", "expect text Defeat", "go on"});
  run({"expect text The next tournament begins tomorrow"});
}

// A beaten boss takes a minute to return. The second visit comes too early and brings nothing, so
// after three visits two rewards of five are counted.
TEST_F(Program, BossesOfAllServersCountTheirRewards) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  // The text is emptied right before the victory, so what is returned holds only the outcome and
  // not the way into the fight.
  const auto fight = [this] {
    run({"world server", "holy war relics", "enter"});
    told();
    run({"win"});
    return told();
  };
  run({"level 100", "next"});
  EXPECT_NE(fight().find("You have won."), std::string::npos);
  EXPECT_NE(fight().find("The boss isn't back yet."), std::string::npos);
  run({"wait 60"});
  EXPECT_NE(fight().find("You have won."), std::string::npos);
  run({"world server", "holy war relics", "expect text Rewards of bosses: 2/5"});
}

// From a score of 30, taking the sword leaves 6, so it costs 24. Giving it back adds 12 and makes
// 18, which is less than 24, and taking it once more is refused.
TEST_F(Program, PiecesInTheGuildsStorageHaveTheirScore) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 30", "server sends GS2U_currency_update(m_currency (m_id 23, m_value 30))",
        "press GuidePanel/Btn_Next", "press Guild", "press Guilds/0/Btn_Join", "press Storage",
        "press Iron sword", "press Take it", "expect text Your score: 6", "press Iron sword", "press OK",
        "expect text Your score: 18", "press Iron sword", "press Take it",
        "expect text Your score is too low."})
    game.run(line);
}

// Strength belongs to the place and not to the piece. After two steps on the fine collar, the
// plain one that replaces it has to show +2 as well, and a login may not lose the step that was
// broken through.
TEST_F(Program, APlaceStaysStrongWhateverIsWornThere) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60", "server sends gain([[30031, 1], [30032, 1], [1001, 900]])", "press GuidePanel/Btn_Next",
       "press Pets", "press Spirit", "press Gear", "press Wear the best", "expect text <Fine collar>",
       "press Wear the best", "expect text Nothing better can be worn.", "press Strengthen",
       "press Strengthen", "press Break through", "press Store/0/Btn_Wear", "expect text +2",
       "expect text <Plain collar>"});
  comeBack();
  run(
      {"press Pets", "press Spirit", "press Gear", "expect text Level \"2/3\"", "press Strengthen",
       "expect text As high as it gets"});
}

// Changing the career ends in a new login. Several windows open by themselves then and have to be
// closed before the mail with the promised weapon can be read.
TEST_F(Program, WhoeverChangesTheirCareerFindsWhatWasPromisedInTheMail) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60", "server sends gain([[1338001, 1]])", "press GuidePanel/Btn_Next", "press Bag",
       "press Mask of many faces", "press Use", "press Mage", "press Yes", "press Change"});
  comeBack();
  run(
      {"wait 4", "press Cancel", "press Cancel", "press Cancel", "press Mail", "press Another career",
       "expect text Ash staff"});
}

// Hires the assistant and lets a whole day's work pass inside waits. What is told is gathered in
// one text, since the work goes on across several commands.
TEST_F(Program, TheAssistantPlaysWhileSomebodyWaits) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60", "server sends gain([[1000, 300]])", "press GuidePanel/Btn_Next", "press Guild",
       "press Found a guild", "type Owlets into Name", "press Found it", "back", "press Pet dungeon",
       "press Challenge", "win", "press Leave", "back", "press Assistant", "press I see", "press Hire",
       "press Jobs", "press Start", "wait 605"});
  std::string text = told();
  EXPECT_NE(text.find("5 bounties today!"), text.npos) << "an odd number of seconds is as good as others";
  run({"wait until 18:00"});
  text += told();
  size_t from = 0;
  // Each search starts where the last one ended, so the jobs must not only be there but also come
  // in this order.
  for (const char* next :
       {"begins: Bounties", "10 bounties today!", "through with: Bounties", "begins: Guild tasks",
        "Firewood: done!", "through with: Guild tasks", "begins: Resource dungeons", "Victory",
        "through with: Resource dungeons"}) {
    from = text.find(next, from);
    ASSERT_NE(from, text.npos) << next;
  }
  EXPECT_EQ(text.find("The assistant begins", from), text.npos) << "what it can't do it leaves to the player";
  const size_t thanks = text.find("They will need each other.");  // this bounty is a talk
  ASSERT_NE(thanks, text.npos);
  EXPECT_EQ(text.rfind("They will need each other."), thanks) << "who is asked answers once";
  // The player was asked nothing in the meantime. No hint may be left over on the screen from the
  // talks that the assistant has led.
  run({"expect text Now: Nothing is left", "expect no text GuidePanel"});
}

// The play ends at eight in the evening, so eight hours lead to four o'clock on Tuesday. A
// question that came up in the night would have stopped the wait and left an earlier time.
TEST_F(Program, TheAssistantsNightIsEndedByNoQuestion) {
  game.run("play wedding");
  game.traces = false;
  game.handOver();
  run({"idle rewards", "minimise", "assistant", "i see", "hire", "jobs"});
  told();
  run({"escort", "escort"});
  EXPECT_NE(told().find("[Escort]: (chosen)  [x] Escort"), std::string::npos) << "then its box is meant";
  run({"escort", "start", "wait 8 h"});
  EXPECT_EQ(told().find("You wait no longer"), std::string::npos);
  EXPECT_TRUE(game.whereabouts().starts_with("Tue 04:0")) << game.whereabouts();
}

// Three people are asked before the first has had time to answer. Each answer has its own delay,
// and a later question may not replace an earlier one, so three friends are counted.
TEST_F(Program, EachWhoIsAskedForTheirFriendshipAnswers) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run(
      {"level 35", "next", "friends", "tom", "add as a friend", "ann", "add as a friend", "rolf",
       "add as a friend", "wait 6", "wait 6", "wait 6"});
  run({"feats", "companions", "friends", "expect text (3/5)"});
}

// The same five steps as a player would go: as long as several rivals stand above, the second is
// chosen, and at the end the first. After the last victory the rank has to be 1.
TEST_F(Program, TheArenaLeadsUpToTheFirstPlace) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run({"level 30", "next", "arena"});
  for (const char* rival : {"2", "2", "2", "2", "1"}) {
    EXPECT_NE(failureOf("challenge").find("Which one"), std::string::npos);
    run({rival, "win", "close"});
  }
  run({"expect text My rank: 1\""});
  run({"ranking", "expect text [Wanda 98000]", "expect text [8 Odo 94000]"});
}

// The reward goes by the player's place at 21:00. A sweep gives as much as its fights would one by one.
TEST_F(Program, TheArenaRewardsThePlaceOfTheEvening) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run(
      {"level 30", "next", "server sends gain([[1000, 100]])", "arena", "rewards", "expect text \"none\"",
       "back"});
  run({"press Rivals/1/Btn_Challenge", "win", "press ArenaFightResultPanel/Btn_Quit"});
  run({"rewards", "expect text \"none\"", "back", "sweep all", "press Yes", "expect text [Honour x400]"});
  // The page showed "none" right after the victory too, because only the evening settles the
  // place. Past 21:00 it shows 80, and the mail brings what belongs to that place.
  run(
      {"wait 2", "wait until 21:01", "back", "back", "arena", "rewards", "expect text \"80\"", "back",
       "back"});
  run({"mail", "press The arena", "expect text Honour x90"});
}

// Here the player takes over from a play that has told only parts of its story. What it implies,
// such as the ornaments, the second of the seven days and fresh challenges, has to be filled in.
TEST_F(Program, WhoeverTakesOverAStoryFindsAllThatItTellsOf) {
  game.run("play nextmorning");
  game.handOver();
  game.traces = false;
  run({"hero", "ornaments", "expect text Silver ring", "wear the best", "back"});
  run({"seven days", "expect text [x] Day 2", "back", "boss hunt", "back"});
  run({"arena", "expect text Challenges left: 5", "back"});
  // A new day has eight hours, and one is over.
  run({"wait until 23:30", "wait 3600", "idle rewards", "expect text 07 h"});
}

// Taking the sword off lowers the battle value, and the servers know none from the play. The
// number has to begin with 2 right after the quotation mark, so there can't be a minus sign.
TEST_F(Program, NobodyIsWorthLessThanNothing) {
  game.run("play equipment");  // this play gives the player no battle value
  game.handOver();
  game.traces = false;
  run({"hero", "equipment", "iron sword", "take off"});
  EXPECT_NE(told().find("Battle value \"2"), std::string::npos);
}

// "play" is also a command, and the button may lie below the news of a new level.
TEST_F(Program, AButtonIsPressedWhoseNameBeginsLikeACommand) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run({"task bounty 606", "the fiddler", "play louder", "expect text a bucket of water"});
}

// The bag's details show wheat, which can't be used, while a hint in the menu offers to use the
// fox tail. The word is refused as long as the bag is in front, with the reason, and works after
// going back.
TEST_F(Program, AWordMeansWhatThePlayerLooksAt) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run(
      {"level 60", "server sends gain([[30011, 10], [1100088, 2]])", "press GuidePanel/Btn_Next", "wait 3",
       "bag", "sheaf of wheat"});
  EXPECT_EQ(failureOf("use"), "\"Use\" is for Fox tail, not for Sheaf of wheat: go back first");
  run({"back", "use", "expect text [Summon]", "back"});
  run({"all tasks", "go", "wait 1"});
  told();
  game.run("go");
  EXPECT_NE(told().find("[Next]"), std::string::npos) << "the hint still waits";
}

// The first forging gives Howl, and the second replaces it with Roar, as the place isn't kept.
// Then the other place is chosen and the first left alone, so Howl comes back beside Roar: a skill
// may return once no place has it.
TEST_F(Program, AForgeTakesEachSkillOnceAndLeavesPlacesThatAreKept) {
  game.run("play first");
  game.handOver();
  run(
      {"level 80", "press GuidePanel/Btn_Next",
       "server sends GS2U_VipInfoSync(m_lv 1, m_expire_time 4000000000) GS2U_ShoulingUpdate(m_yl (m_lv 2)) "
       "GS2U_MountNewUpdate(m_mounts [(m_mount_id 1210101, m_mount_lv 1, m_star 1, m_awaken_lv 1), "
       "(m_mount_id 1210102, m_mount_lv 1, m_star 1, m_awaken_lv 1)])",
       "back", "press Mounts", "press MountMainPanel/Spirit", "press MountSoulPanel/Forge",
       "press Forge/Places/0", "press Btn_Forge", "expect text 1 succeeded, 0 failed.",
       "expect text Howl Lv.1", "press Btn_Forge", "expect text Roar Lv.1", "expect no text Howl Lv.1",
       "press Forge/Places/1", "press Forge/Places/0", "press Btn_Forge", "expect text Roar Lv.1",
       "expect text Howl Lv.1"});
}

// Three scrolls are given and the first level of the skill takes one. Two are left, which is what
// the next level asks for, as the line with "takes 2, you have 2" shows.
TEST_F(Program, BloodlinesTeachWhatTheirLevelsPromise) {
  game.run("play first");
  game.handOver();
  run(
      {"level 80", "server sends gain([[1360001, 1], [1360002, 5], [1360004, 3]])",
       "press GuidePanel/Btn_Next", "press Hero", "press Bloodlines", "press Activation/Btn_Up",
       "expect text At tier 2", "press Growth/Btn_Auto", "wait 3", "back", "expect text Tier 2",
       "press Skills/List/0/Icon/SkillPrefab/Btn_SkillBg", "press Skills/Detail/Btn_Up",
       "expect text [Scroll of the pack: takes 2, you have 2]"});
  comeBack();
  run({"press Hero", "press Bloodlines", "expect text \"Lv.1\""});
}

// Two steps take 200 of the 250 and leave 50, while the third asks for 150. The soul's level and
// what is worn lie several lists deep in the servers' memory and have to come back whole.
TEST_F(Program, WhatLiesInListsWithinListsIsThereAgainAfterALogin) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 90",
        "server sends gain([[2920001, 2], [2910102, 2], [2910601, 1], [31, 250]])",
        "press GuidePanel/Btn_Next",
        "press Constellation",
        "press Activation/Btn_Up",
        "press XZPanel/Btn_Souls",
        "press Wear the best",
        "press XZEquipPanel/Btn_Up",
        "press StrengthenPage/Btn_Up",
        "press StrengthenPage/Btn_Up",
        "expect text [50/150]",
        "press XZSoulUpPanel/Btn_Quit",
        "press XZEquipPanel/Btn_Quit",
        "press XZPanel/Btn_Quit",
        "log out",
        "type mira into Account",
        "press Enter",
        "press Dawn Harbour",
        "press Mira",
        "press Constellation",
        "press XZPanel/Btn_Souls",
        "expect text [Spark +2 Blaze of the lion",
        "expect text [Mane +0 Mane of the lion",
        "expect text Bag room \"1/"})
    EXPECT_EQ(failureOf(line), "") << line;
}

// The first oil is put into the store and doesn't count there, so a second one is needed. It fills
// 10 of 20, and what is still missing is bought with the seven that were given.
TEST_F(Program, FoodFillsLevelsAndWhatIsMissingIsBought) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 90", "server sends gain([[1740001, 1], [1000, 7]])", "press GuidePanel/Btn_Next", "press Bag",
        "press Tempering oil", "press Store", "back",  // what lies in the store can't be used
        "server sends gain([[1740001, 1]])", "press Hero", "press Holy shield",
        "press HolyShieldMainPanel/Tabs/btn_2", "press Step/Btn_Up", "expect text Exp 50%: \"10/20\"",
        "expect text Now \"51\"", "press Buy what is missing", "press Step/Btn_Up",
        "expect text Level \"2/4\"", "expect text [2/5]"})
    EXPECT_EQ(failureOf(line), "") << line;
}

// Ten duels are needed. The loop wins nine, after which the button still refuses, and the tenth
// opens it.
TEST_F(Program, ACareerAdvancesByItsTasksAndTrials) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60", "press GuidePanel/Btn_Next", "press Career", "press See what it takes",
       "press Tasks/0/Btn_Go", "expect text Challenges left"});
  auto winsDuel = [&] { run({"server sends GS2U_RequestEnterMapResult(m_mapDataID 1210001)", "win"}); };
  for (int duel = 1; duel < 10; ++duel) winsDuel();
  game.run("press Career");
  EXPECT_EQ(failureOf("press Btn_Promote"), "Advance can't be pressed now");
  winsDuel();
  // Each spirit needs two parts here. The first part shows 1/2, the second one finishes that
  // spirit, and the count for the next begins at 0/2.
  run(
      {"press Career", "press Btn_Promote", "press UpCareerArrivedPanel/Btn_Quit",
       // In the sixth stage spirits come in parts.
       "server sends GS2U_CareerSync(m_career_lv 5) gain([[1230721, 9]]) "
       "GS2U_UpCareerTaskInfoSync(m_left_task [3606101, 3606102, 3606103])",
       "press Career", "press See what it takes", "press Gems/0", "press Growth/Btn_Up", "expect text 1/2",
       "press Gems/0", "press Growth/Btn_Up", "expect text The first spirits\"  Done", "expect text 0/2"});
}

// Follows one piece through store, bag and hero's page, sets a gem into it and logs in again. The
// gem has to be in the piece then, and it lies in the bag only after it was taken out.
TEST_F(Program, AnArtifactKeepsWhatIsSetIntoIt) {
  game.run("play first");
  game.handOver();
  for (const char* line :
       {"level 60",
        "server sends gain([[8100001, 1], [8200001, 1]])",
        "press GuidePanel/Btn_Next",
        "press Bag",
        "press Blade of the storm",
        "expect text You have 1",
        "press ItemTips/Store",
        "expect no text Gain",  // nobody can wear what lies in the store
        "press PlayerMainPanel/Store",
        "press Blade of the storm",
        "press Take out",
        "press Hero",
        "press Artifacts",
        "press Wearers/0/Slot1",
        "press ItemFilterPanel/Grid/0",
        "press Wearers/0/Slot1",
        "press Btn_Gems",
        "press GemPage/Slots/0",
        "press Select/Btn_Confirm",
        "log out",
        "type mira into Account",
        "press Enter",
        "press Dawn Harbour",
        "press Mira",
        "press Bag",
        "expect no text Older equipment",
        "back",
        "press Hero",
        "press Artifacts",
        "press Wearers/0/Slot1",
        "press Btn_Gems",
        "expect text Red gem",
        "press GemPage/Slots/0",
        "press Take out",
        "expect text [Attack gem]",
        "press GemPage/Slots/0",
        "expect text Red gem"})
    game.run(line);
}

// The list says that piece 72 is worn. One change then empties the place and the next puts 71
// there. After the login +7 has to show, the level of 71, and not the +8 of the piece from the
// list.
TEST_F(Program, OlderEquipmentIsStillOnAfterALogin) {
  run(
      {"play login",
       "server sends GS2U_EquipmentList(m_equipList [(m_equipmentID 71, m_cfgID 5010101, m_level 7), "
       "(m_equipmentID 72, m_cfgID 5010101, m_level 8)], m_equipIDList [72])",
       "server sends GS2U_ChangePlayerEquip(m_equipIndex 0)",
       "server sends GS2U_ChangePlayerEquip(m_equipIndex 0, m_equipmentID 71)"});
  comeBack();
  run(
      {"server sends GS2U_openFunction(m_funcID 53)", "press Bag", "press Older equipment",
       "expect text +7"});
}

// A title changes the battle value only while it is worn. The value is read after the login and
// before the title's page opens, so it has to come from what the servers remember.
TEST_F(Program, AWornTitleIsWornAndCountsAfterALogin) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60", "press GuidePanel/Btn_Next", "server sends gain([[1140001, 1]])", "press Bag",
       "press The ground lord's title", "press Use", "press Titles", "press Put on", "log out",
       "type mira into Account", "press Enter", "press Dawn Harbour", "press Mira",
       "expect text Battle value \"6771\"", "press Titles", "press Take off"});
}

// Three sources give equipment: a dungeon, a boss and a purchase. Putting on the best has to
// choose across all of them, which is why the weapon and the helmet have different names.
TEST_F(Program, DungeonsBossesAndTheMarketHaveWhatAPlaceLacks) {
  game.run("play first");
  game.handOver();
  run(
      {"level 60",
       "press GuidePanel/Btn_Next",
       "press Dungeons",
       "press Elite dungeons",
       "press Challenge",
       "win",
       "press Leave",
       "press Boss hunt",
       "press Enter",
       "win",
       "press Market",
       "press Armour",
       "press Market/List/19/Btn_Buy",
       "press buyPreviewPanel/Btn_Buy",
       "press Hero",
       "press Equipment",
       "press Wear the best",
       "expect text [Weapon Yew",
       "expect text [Off hand Hawk",
       "expect text [Helmet Hawk"});
}

// The story can be played to its end however its fights are ended. A lost one is fought again.
struct WholeStory : Program, testing::WithParamInterface<std::string_view> {
  // For "lose" the fight is entered twice, lost and then won, so enter has to work again from
  // where leave has led. The other two ways go through it once and end it by their own command,
  // which is the parameter itself.
  void fight(std::initializer_list<std::string_view> enter, std::initializer_list<std::string_view> leave) {
    if (GetParam() == "lose") {
      run(enter);
      run({"lose"});
      run(leave);
    }
    run(enter);
    run({GetParam() == "lose" ? "win" : GetParam()});
    run(leave);
  }
};
// Follows the story from its first task to its last by the words that a player reads. Each step
// begins where the one before has ended, so a change in one chapter shows up as a failure in the
// next.
TEST_P(WholeStory, IsPlayedToItsEnd) {
  game.run("play first");
  game.handOver();
  game.traces = false;
  run({"the harbour", "next"});
  fight({"first steps", "ok"}, {"leave"});
  run(
      {"wolves",
       "mail",
       "take all",
       "back",
       "use",
       "summon",
       "back",
       "back",
       "bears",
       "grown up",
       "take",
       "back",
       "while you rest",
       "back",
       "among friends",
       "press Guilds/0/Btn_Join",
       "back",
       "the thieves",
       "next",
       "their captain",
       "call the guard"});
  fight({"the den", "ok"}, {"leave", "back"});
  run({"goblins march", "berries", "feed", "back"});
  fight({"king of", "ok"}, {"leave"});
  // The story waits for an hour of the day here. The test checks that this is said and then jumps
  // to the next chapter, which it does again before the giant.
  run({"supper", "expect text He has time after six", "task story 113"});
  fight({"up the tower", "challenge"}, {"leave", "back"});
  fight({"a place in the arena", "press Rivals/0/Btn_Challenge"}, {"wait 10", "back"});
  run({"what the nets", "take it"});
  fight({"the wolf king", "ok"}, {"leave", "back"});
  run(
      {"a gift", "press 0/Btn_Give", "back", "the drowned abbey", "wait until 12:00", "in front of",
       "press Into the arena", "win", "leave", "the light", "expect text He is awake from nine",
       "task story 117", "level 60"});
  fight({"the giant", "ok"}, {"leave"});
  run({"the morning after", "a feast", "mail", "the harbour master", "expect text Your story is told"});
}
// The prefix is left empty on purpose. The same story runs three times: won by command, decided by
// waiting a minute, and lost before it is won.
INSTANTIATE_TEST_SUITE_P(, WholeStory, testing::Values("win", "wait 60", "lose"));

// At level 15 the thief's story can't go on. The player has to read which level it waits for and
// be led to something else meanwhile; at 20 the next chapter appears by itself.
TEST_F(Program, AStoryThatWaitsSaysForWhat) {
  game.run("play first");
  game.handOver();
  run(
      {"level 15", "task story 118", "press All tasks", "press Go", "press Call the guard",
       "expect text The story goes on at level 20", "press Go", "expect text This week", "level 20",
       "expect text The den"});
}

// The list holds ten bounties and the answers that five of them ask for, so two rounds make the
// twenty of a day. After that none is offered until midnight has passed.
TEST_F(Program, ADayHasTwentyBountiesAndTheNextOneNewOnes) {
  game.run("play first");
  game.handOver();
  for (int i = 0; i < 2; ++i)
    run(
        {"a thief", "bring him to the guard", "lost cats", "rats in", "a pie for", "it was the wind",
         "mushrooms", "the fiddler", "go home", "crabs in", "iron for", "keep the anchor", "herbs from",
         "a quarrel", "it is yours"});
  run({"expect no text Back at the gate", "wait until 00:01", "expect text Back at the gate"});
}

// The feast ends at half past six with treats still lying there. A minute later the player finds
// them in the mail, though they have left the camp long before.
TEST_F(Program, TreatsThatNobodyFetchedComeByMail) {
  game.run("play first");
  game.handOver();
  run(
      {"wait until 18:00", "level 20", "guild", "owls", "back", "guild's feast", "to the camp", "drink",
       "press Drinks/0/Btn_Drink", "back", "wait until 18:31", "mail", "expect text You have left this"});
}

// A rule with nothing behind the colon takes the usual answer away. The request still goes out,
// and the player is told that nobody can do that, instead of waiting without an end.
TEST_F(Program, WhatNobodyAnswersIsRefused) {
  game.run("play login");
  game.handOver();
  game.run("on U2GS_equipTitle:");
  game.run("press Titles");
  game.run("server sends GS2U_SendPlayerTitleInfo(m_title_list [(m_titleID 7010)])");
  game.run("press Put on");
  game.run("expect sent U2GS_equipTitle()");
  game.run("expect text Nobody here knows how to do that yet.");

  // A lost connection could leave requests open. Right after it, opening a page may not tell that
  // the game is waiting.
  game.run("lose connection");
  told();
  game.run("press Ranking");
  EXPECT_EQ(told().find("the game waits"), std::string::npos) << "it is told at once what it has missed";
}

// The failed expectation lists the fields of the real request. The token is named there, so that
// one sees it was sent, but its value is replaced by a word.
TEST_F(Program, NoSecretIsEverShown) {
  game.run("type ada into Account");
  game.run("press Enter");
  EXPECT_NE(
      failureOf("expect sent U2LS_Login(m_accessToken \"x\")").find("m_accessToken (hidden)"),
      std::string::npos);
}

}  // namespace
