/*
 * Shows one match with its two fighters and lets the player watch it once it has begun. The match
 * comes in through Show as a copy; after that, each bracket answer that contains the same fight id
 * replaces it and redraws the screen. If such an answer shows that the match is being fought, and
 * the setting on the device allows it, the screen closes after three seconds and the player is
 * taken to the match.
 */
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/tournament/GodTournamentManager/GodTournamentManagerPrivate.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/numberWords.h"
#include "shared/cells/Markup.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using namespace GodTournamentManager;
using ScriptCallHost::phrase;

namespace {

// A setting on the device: whether the player is taken to the match as soon as it begins. 0: yes, 1: no.
constexpr std::string_view autoWatch = "BecomeGodFight_LookFight";
// PlayerPrefs gives 0 for a key that was never stored, so this is on until the player turns it
// off.
bool watchesByItself() { return PlayerPrefs::GetInt(autoWatch) == 0; }

// A match that the player can watch. It can be opened before the match begins.
class Panel final : public PanelScript {
  Controls controls() override {
    auto side = [this](int64_t place) { return Trait{.draw = [=, this](Node node) { draw(node, place); }}; };
    // The countdown runs until three seconds after m_start_time: with a start of 1000 and a time
    // of 990 it begins at 13. Its end calls redraw, so that the conditions on hasBegun are tested
    // again.
    return {
        {"Btn_Quit", quits(&Panel::leaveScreen)},
        {"Title", label("DWZD_Text21")},
        {"Stage", says(&Panel::stageText)},
        {"First", side(0)},
        {"Second", side(1)},
        {"Time", showsWhile([this] { return !hasBegun(match()); }), colored(Color::rgb(240, 0, 0)),
         countsDown(
             "DWZD_Text12", [this] { return double(match().m_start_time) + 3 - timer::time(); },
             Node::Timer::hours, &Panel::redraw)},
        {"AutoWatch", label("DWZD_Text22"), showsWhile([this] { return !hasBegun(match()); }),
         onWhile(watchesByItself), toggles([](bool on) {
           PlayerPrefs::SetInt(autoWatch, on ? 0 : 1);
           PlayerPrefs::Save();
         })},
        {"Btn_Watch", label("DWZD_Text21"),
         showsWhile([this] { return hasBegun(match()) && !isOver(match()); }), press([this] {
           askForBracket(match().m_type);
           watch(match().m_fight_id);
         })},
        {"Over", label("DWZD_Text23"), showsWhile([this] { return isOver(match()); })},
    };
  }
  // Only listens and asks for nothing on opening. Until an answer comes, the screen shows what
  // Show was given.
  void enable() override { on(&Panel::GS2U_GetGodFightInfoRet); }

  const msg::GodMatch& match() const { return shown_.match; }
  std::string stageText() const {
    const std::string kind = nameOfKind(match().m_type);
    // The final is handled first, as its text names no group. A match of group 1 in round 2 gives
    // the kind, DWZD_Text9 and DWZD_Text24 with the numeral for 2.
    if (match().m_round >= Bracket::final) return str(kind, " ", phrase("DWZD_Text41"));
    const std::string group = phrase(match().m_group == 1 ? "DWZD_Text9" : "DWZD_Text10");
    const std::string stage = match().m_round == Bracket::extra
                                  ? phrase("DWZD_Text4")
                                  : phrase("DWZD_Text24", numberWords::chineseNumeral(match().m_round));
    return str(kind, " ", group, " ", stage);
  }
  void draw(Node node, int64_t place) const {
    const msg::GodFighter& fighter = shown_.fighters[place];
    node.setActive(fighter.m_player_id != 0);
    // Past this line the id isn't 0, so a match without a winner can't mark an empty side as the
    // winner below.
    if (!fighter.m_player_id) return;
    node.child("Name").setText(
        Markup::inSexColour(fighter.m_sex, nameOf(fighter.m_name, fighter.m_server_name)));
    node.child("Guild").setText(guildLine(fighter.m_guild_name));
    node.child("Value").setText(fighter.m_battle_value);
    showPortrait(node.child("Head"), fighter);
    showResult(node.child("Result"), isOver(match()), match().m_winner == fighter.m_player_id);
  }

  // Shows the latest of the match. Once it is being fought, the player is taken there, unless they have
  // turned that off.
  void GS2U_GetGodFightInfoRet(const msg::GS2U_GetGodFightInfoRet& all) {
    const auto found = lookUp(all.m_rounds, match().m_fight_id, &msg::GodMatch::m_fight_id);
    if (!found) return;
    shown_.match = *found;
    for (const auto& player : all.m_players) {
      if (player.m_player_id == found->m_player1) shown_.fighters[0] = player;
      if (player.m_player_id == found->m_player2) shown_.fighters[1] = player;
    }
    redraw();
    if (!isFought(found->m_round) || isOver(*found) || !watchesByItself()) return;
    constexpr double pause = 3;
    constexpr std::string_view tag = "BecomeGodLookFightPanel_AutoEnter";
    // Each further answer starts the wait anew, so only one entry is pending: with answers at 0
    // and 2 seconds, the player is taken in at 5.
    cancel(tag);
    after(
        pause,
        [this] {
          // Taken before Close, so that nothing is read from the screen once it has been closed.
          const int64_t id = match().m_fight_id;
          Close();
          watch(id);
        },
        tag);
  }
  void leaveScreen() {
    // Once the match has begun there is nothing left to wait for, so the screen closes without the
    // question.
    if (hasBegun(match())) return Close();
    CommonNotice::confirmOnceADay(
        "BecomeGodFight_LookFight_CloseTips",
        {.title = phrase("DWZD_Text25"),
         .content = phrase("DWZD_Text26"),
         .toggleText = phrase("DWZD_Text27"),
         .buttons = noOrYes("DWZD_Text28", "DWZD_Text29")},
        whileHere(&Panel::Close));
  }

  WatchableMatch shown_;

 public:
  void Show(const WatchableMatch& shown) { shown_ = shown; }
};

}  // namespace

SCREEN(WatchableMatchPanel, Panel)

}  // namespace layer
