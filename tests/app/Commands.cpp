#include <filesystem>
#include <fstream>
#include <sstream>

#include "app/Commands.h"

namespace {

struct Program : testing::Test {
  std::string failureOf(std::string_view line) {
    try {
      game.run(line);
    } catch (const std::exception& failure) {
      return failure.what();
    }
    return "";
  }
  std::string told() {
    auto text = out.str();
    out.str("");
    return text;
  }

  std::ostringstream out;
  Commands game{out};
};

TEST_F(Program, TheServersAnswerWithWhatTheRequestsSaid) {
  game.run("type ada into Account");
  game.run("press Enter");
  game.run("expect sent U2LS_Login(m_platformAccount \"ada\")");
  game.run("on U2GS_RequestLogin: GS2U_LoginResult(m_info [(m_name {m_account}, m_level {m_identity})])");
  game.run("press Dawn Harbour");
  game.run("expect text [ada Level 7]");
  EXPECT_NE(
      failureOf("expect sent U2GS_RequestLogin(m_account \"eve\")").find("m_account \"ada\""),
      std::string::npos);
  game.run("server sends GS2U_SendTipMsg(m_msg \"{m_serverID} (here)\") GS2U_SendTipMsg(m_msg \"twice\")");
  EXPECT_NE(told().find("* 1 (here)\n* twice\n"), std::string::npos);
  EXPECT_NE(failureOf("expect sent U2LS_Login()"), "") << "each request is found once";
}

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
  const std::pair<const char*, const char*> cases[] = {
      {"pres Enter", "press"},
      {"press Login", "Enter"},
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

TEST_F(Program, APlayTellsWhereTheGameDiffersFromIt) {
  auto file = std::filesystem::temp_directory_path() / "differs.play";
  std::ofstream(file) << "# a visit\ntype ada\n  # long ago\n  into Account\nexpect text\n  Goodbye\nquit\n";
  const std::string failure = failureOf("play " + file.string());
  EXPECT_NE(failure.find("differs.play:5: expected text: Goodbye\nactual:\nLoginPanel\n"), std::string::npos)
      << failure;
  EXPECT_FALSE(game.quits);
  std::ofstream(file) << "play " << file.string() << "\n";
  EXPECT_NE(failureOf("play " + file.string()).find("plays itself"), std::string::npos);
  std::filesystem::remove(file);
}

TEST_F(Program, ItTellsWhatACommandDid) {
  game.explains = true;
  game.run("play login");
  told();
  game.run("wait 86400");
  EXPECT_TRUE(failureOf("press Nobody").starts_with("MainMenuPanelDy has no"))
      << "what lies over it is empty";
  game.run("server sends GS2U_SendTipMsg(m_msg \"<color=#ff0000>Run</color>\")");
  EXPECT_NE(told().find("* Run\n"), std::string::npos);
  game.run("press Feats");
  EXPECT_NE(told().find("nobody answers U2GS_"), std::string::npos);

  game.run("log out");
  EXPECT_NE(told().find("LoginPanel\n"), std::string::npos);
}

TEST_F(Program, AFightCanBeLeft) {
  game.run("play login");
  game.run("server sends GS2U_RequestEnterMapResult(m_mapDataID 2600001)");
  game.run("expect no text NewMainMenuPanel");
  game.run("press Leave");
  game.run("expect sent U2GS_RequestEnterMap(m_mapDataID 0)");
  game.run("expect text NewMainMenuPanel");
}

TEST_F(Program, NoSecretIsEverShown) {
  game.run("type ada into Account");
  game.run("press Enter");
  EXPECT_NE(
      failureOf("expect sent U2LS_Login(m_accessToken \"x\")").find("m_accessToken (hidden)"),
      std::string::npos);
}

}  // namespace
