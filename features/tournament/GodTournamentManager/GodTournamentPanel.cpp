/*
 * Draws the main screen of the tournament: one kind at a time, with the final in the middle and a
 * page for each of the two groups beside it. The panel asks the server for the bracket, keeps the
 * answer in one Shown and redraws; both pages hold a reference to that Shown and read it whenever
 * they draw. Turning to another kind only changes wanted_ and sends a request, so the picture
 * changes when the answer arrives. Shown also works out when the player can enter or watch, and
 * where red points belong.
 */
#include "core/timeText.h"
#include "core/timer.h"
#include "features/tournament/GodBattlefieldManager/GodBattlefieldManager.h"
#include "features/tournament/GodTournamentManager/GodTournamentManagerPrivate.h"
#include "host/Texts.h"
#include "schema/SeatManager.h"
#include "screens/PanelScript.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Heads.h"
#include "shared/screens/RankPage.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace GodTournamentManager;
using ScriptCallHost::phrase;

namespace GodTournamentManager {

void showPortrait(Node place, const msg::GodFighter& fighter) {
  CommonUI::createPlayerHead(
      place, {.headId = fighter.m_head_id,
              .frameId = fighter.m_head_frame,
              .career = fighter.m_career,
              .scale = 0.7});
}
// While the match isn't over the badge is hidden, so the value of won doesn't matter then.
void showResult(Node badge, bool isOver, bool won) {
  badge.setActive(isOver);
  badge.setSprite(won ? "Atlas84/84_oth_win" : "Atlas84/84_oth_lose");
  badge.child("Text").setText(phrase(won ? "DWZD_Text16" : "DWZD_Text17"));
}

}  // namespace GodTournamentManager

namespace {

int64_t myId() { return PlayerInfo::me().id; }

constexpr int64_t rankingTab = Bracket::extra + 1;  // the last tab of a group, after those of its rounds

// What the pages of both groups need from their screen.
struct Shown {
  // Replaced as a whole with each accepted answer. It is about the kind on show, which may differ
  // from own.kind.
  Bracket bracket;
  OwnMatch own;          // the player's match, from the last answer that told of all kinds
  int64_t opensAt = 0;   // the time from which on the player can enter
  Callback<> asksAgain;  // asks the server anew for the kind on show

  bool isOpen() const { return double(opensAt) <= timer::time(); }
  bool isInFinal() const {
    const auto& last = bracket.finalMatch;
    return stage() >= finalAhead && last && hasPlayer(*last, myId()) && !isOver(*last);
  }
  // The kind in which the player still fights; 0: none.
  int64_t ownKind() const {
    // Either sign is enough: the stage, or a decided final in the bracket on show. The result 0
    // takes the red points off the list of kinds.
    const bool isPast =
        stage() >= tournamentOver || (bracket.isDrawn && bracket.finalMatch && isOver(*bracket.finalMatch));
    return isPast ? 0 : own.kind;
  }
  // The group in which the player still has matches to fight; 0: none.
  int64_t ownGroup() const {
    const auto& last = bracket.finalMatch;
    // A finalist keeps their group here, because isLate would otherwise drop it from finalAhead
    // on. Without a known final the group is returned whatever the stage.
    if (!last || isInFinal()) return own.group;
    const bool isLate = isOver(*last) || stage() >= finalAhead;
    return isOpen() && !isLate ? own.group : 0;
  }
  // A round counts as ahead only while both of its matches are undecided. A round that isn't known
  // has no matches and fails the size test.
  bool hasMatchAhead(int64_t group, int64_t round) const {
    const auto& matches = bracket.round(group, round);
    return stage() >= round1Ahead && group == ownGroup() && matches.size() == 2 && !isOver(matches[0]) &&
           !isOver(matches[1]);
  }
  // ownGroup is a group of the player's own kind, so the bracket of another kind gets no red
  // points. On the ranking tab the point stands for the final, and goes to the group from which
  // the finalist came.
  bool isRed(int64_t group, int64_t tab) const {
    if (bracket.kind != own.kind) return false;
    return tab == rankingTab ? isInFinal() && bracket.groupOf(myId()) == group : hasMatchAhead(group, tab);
  }
  bool mayFight() const {
    if (isInFinal()) return true;
    for (int64_t round = 1; ownGroup() && round < Bracket::extra; ++round)
      if (hasMatchAhead(ownGroup(), round)) return true;
    return false;
  }
  // Players can't watch their own match, nor one of others while isFighting holds for them.
  bool canWatch(const msg::GodMatch& match) const {
    return !isOver(match) && !hasPlayer(match, myId()) && !bracket.isFighting(myId());
  }
};

constexpr std::string_view ofOthers = "#FFECBFFF";
std::string coloured(const msg::GodFighter& player) {
  return Markup::withColour(
      player.m_player_id == myId() ? "#F57B1AFF" : ofOthers, nameOf(player.m_name, player.m_server_name));
}
// Without a player the guild is emptied and the head hidden, so that a slot drawn before keeps
// nothing of its former player.
void drawPlayer(
    Node slot, LookupResult<msg::GodFighter> player, const std::string& nobody = phrase("DWZD_Text15")) {
  slot.child("Name").setText(player ? coloured(*player) : nobody);
  slot.child("Guild").setText(player ? guildLine(player->m_guild_name) : "");
  slot.child("Head").setActive(bool(player));
  if (player) showPortrait(slot.child("Head"), *player);
}

void drawFinalist(Node slot, LookupResult<msg::GodFighter> player) {
  drawPlayer(slot, player, Markup::withColour(ofOthers, phrase("DWZD_Text15")));
}

// A match opens only from the main city; elsewhere the player just gets a notice. A fighter that
// the bracket doesn't know is passed on as an empty one, whose side the opened screen hides.
void openMatch(const Bracket& bracket, const msg::GodMatch& match) {
  if (!DungeonManager::isMainCity()) return say("DWZD_Text20");
  WatchableMatchPanel.Open(
      {match, {bracket.player(match.m_player1).orEmpty(), bracket.player(match.m_player2).orEmpty()}});
}

// Counts down to a match, then says that it is being fought, and at last that it is over.
struct StateTexts {
  std::string fought = phrase("DWZD_Text13"), over = phrase("DWZD_Text14");
};
// The old countdown is stopped first, or it would write over the new text. A match that is over
// ignores the clock. Otherwise, a start of 1000 at time 940 counts down 60 seconds and then shows
// texts.fought; from 1000 on that text appears at once. A start of 0 would read as being fought
// too, which is why GroupPage hides the text in that case.
void showStart(Node text, double start, bool isOver, const StateTexts& texts = {}) {
  text.stopCountDown();
  const double left = start - timer::time();
  // Holds copies of the node and the text, because the countdown calls it after showStart has
  // returned.
  auto fought = [text, says = texts.fought] { text.setText(says); };
  if (isOver) text.setText(texts.over);
  else if (left > 0) text.countDown(phrase("DWZD_Text12"), left, Node::Timer::hours, fought);
  else fought();
}

class GroupPage final : public Page {
  Controls controls() override {
    return {
        {"Title", says([this] { return phrase(group_ == 1 ? "DWZD_Text9" : "DWZD_Text10"); })},
        {"Round", showsWhile([this] { return tab_ != rankingTab; })},
        {"Round/Start", says([this] {
           // matches() is never empty, so its first entry can be read without a check. Its start
           // time stands for the whole round.
           return matches()[0].m_start_time
                      ? phrase("DWZD_Text11", timer::timeToMinute(double(matches()[0].m_start_time)))
                      : "";
         })},
        {"Round/State", showsWhile([this] { return matches()[0].m_start_time != 0; }),
         Trait{
             .draw =
                 [this](Node text) {
                   showStart(text, double(matches()[0].m_start_time), isOver(matches()));
                 }}},
        {"Round/Match", hidden()},
        {"Round/Matches", copies("Round/Match", &GroupPage::matches, &GroupPage::drawMatch)},
        {"Ranking", showsWhile([this] { return tab_ == rankingTab; })},
        {"Ranking/None", label("DWZD_Text6"), showsWhile([this] { return ranked().empty(); })},
        {"Ranking/Player", hidden()},
        {"Ranking/Players", copies("Ranking/Player", &GroupPage::ranked, &GroupPage::drawRanked)},
    };
  }
  void awake() override {
    // The number of a tab is its round and also the end of its text key: tab 2 shows round 2 under
    // DWZD_Text2. The tab of the extra round appears only if the bracket has matches for it.
    for (int64_t tab = 1; tab <= rankingTab; ++tab)
      tabs_.addTab(
          {.name = phrase(str("DWZD_Text", tab)),
           .turned =
               [this, tab](bool on) {
                 if (on) choose(tab);
               },
           .shows = [this,
                     tab] { return tab != Bracket::extra || !shown_.bracket.round(group_, tab).empty(); },
           .redPoint = [this, tab] { return shown_.isRed(group_, tab); }});
    tabs_.switchTo(tab_);
  }
  void choose(int64_t tab) {
    // Nothing happens if the tab is already the current one. So awake and turnToOpenRound, which
    // call switchTo with the value of tab_, cause no further request to the server.
    if (std::exchange(tab_, tab) == tab) return;
    shown_.asksAgain();
    redraw();
  }

  Bracket::Matches matches() const {  // two empty ones as long as the round isn't known
    const auto& known = shown_.bracket.round(group_, tab_);
    return known.empty() ? Bracket::Matches(2) : known;
  }
  void drawMatch(Node card, const msg::GodMatch& match) {
    const Bracket& bracket = shown_.bracket;
    // A match that began with nobody on either side. In a drawn bracket it counts as ended: both
    // slots get the badge and the points of a loser, and it can't be watched.
    const bool isMissed = !match.m_player1 && !match.m_player2 && hasBegun(match);
    const bool isEnded = bracket.isDrawn && match.m_start_time && (isOver(match) || isMissed);
    for (auto [place, id] : {std::pair("First", match.m_player1), std::pair("Second", match.m_player2)}) {
      const Node slot = card.child(place);
      // The id is tested first, because an empty side has id 0 and would equal the m_winner of a
      // match without a winner.
      const bool won = id && match.m_winner == id;
      drawPlayer(slot, bracket.player(id));
      showResult(slot.child("Result"), isEnded, won);
      slot.child("Points").setText(isEnded ? pointsLine(won) : "");
    }
    const Node button = card.child("Btn_Watch");
    button.setActive(
        !isMissed && shown_.canWatch(match) && bracket.player(match.m_player1) &&
        bracket.player(match.m_player2));
    button.setText(phrase("DWZD_Text21"));
    // The match is copied, since the press comes after the reference has ended. The fighters are
    // looked up at the press, from the bracket of that moment.
    button.onPress(whileHere([this, match] { openMatch(shown_.bracket, match); }));
  }
  static std::string pointsLine(bool won) {
    const Points gives = points();
    return phrase("DWZD_Text18", won ? Markup::inGreen(gives.won) : Markup::inRed(gives.lost));
  }

  List<msg::GodFighter> ranked() const { return shown_.bracket.ranked(group_); }
  void drawRanked(Node row, const msg::GodFighter& player, int64_t index) const {
    showPlace(row, index + 1, "Atlas84/84_img_PaiMing00");
    drawPlayer(row, &player);
    row.child("Points").setText(phrase("DWZD_Text18", player.m_score));
    // There can be fewer results than badges. With two results, Result1 and Result2 are shown and
    // the later badges hidden; the size test also keeps results[i] within range.
    const List<bool> results = shown_.bracket.results(player);
    for (int64_t i = 0; i < Bracket::extra; ++i)
      showResult(row.child(str("Result", i + 1)), i < results.size(), i < results.size() && results[i]);
  }

  const int64_t group_;
  const Shown& shown_;
  int64_t tab_ = 1;
  TabStrip tabs_{*this, "Tabs"};

 public:
  GroupPage(Page& owner, std::string_view path, int64_t group, const Shown& shown)
      : Page(owner, path), group_(group), shown_(shown) {}

  // Call it once the new bracket is in Shown, and redraw afterwards. If openRound gives 0, the
  // ranking is shown.
  void turnToOpenRound() {
    const int64_t round = shown_.bracket.openRound(group_);
    tab_ = round ? round : rankingTab;
    tabs_.switchTo(tab_);
  }
};

class Panel final : public PanelScript {
  Controls controls() override {
    return {
        {"Background", sprite("bg_ChengShen/bg_ChengShen")},
        {"Center", showsWhile([this] { return bracket().kind != 0; })},
        {"Center/Kind", says([this] { return nameOfKind(bracket().kind); })},
        {"Center/Icon",
         sprite([this] { return "Atlas84/" + GodSystemData.Get(bracket().kind).orEmpty().LabelIcon; })},
        {"Center/Lord", Trait{.draw = [this](Node image) { showLordTitle(image, bracket().kind); }}},
        {"Center/Label", label("DWZD_Text7")},
        {"Center/Tip", label("DWZD_Text45")},
        {"Center/Champion",
         Trait{
             .draw =
                 [this](Node slot) {
                   const auto& last = bracket().finalMatch;
                   drawFinalist(slot, last ? bracket().player(last->m_winner) : nullptr);
                 }},
         press(askChampions)},
        {"Center/Finalist1",
         Trait{.draw = [this](Node slot) { drawFinalist(slot, bracket().finalists()[0]); }}},
        {"Center/Finalist2",
         Trait{.draw = [this](Node slot) { drawFinalist(slot, bracket().finalists()[1]); }}},
        {"Center/Btn_Watch", label("DWZD_Text21"),
         showsWhile([this] { return bracket().finalMatch && shown_.canWatch(*bracket().finalMatch); }),
         press([this] { openMatch(bracket(), *bracket().finalMatch); })},
        {"Center/Final", showsWhile(&Panel::isFinalNear),
         Trait{.draw = [this](Node text) { drawFinal(text); }}},

        {"Btn_Help", press([] { CommonNotice::showHelp("DWZD_Text44"); })},
        {"Opens", showsWhile([this] { return bracket().kind && !shown_.isOpen(); }), says(&Panel::untilOpen)},
        {"Btn_Enter", label("DWZD_Text8"), showsWhile([this] { return bracket().kind && shown_.isOpen(); }),
         redPoint([this] { return !isWaiting() && shown_.mayFight(); }), press(&Panel::goIn)},

        {"Btn_Before", showsWhile([this] { return neighbour(-1) != 0; }),
         says([this] { return nameOfKind(neighbour(-1)); }), press([this] { turnTo(neighbour(-1)); })},
        {"Btn_Next", showsWhile([this] { return neighbour(1) != 0; }),
         says([this] { return nameOfKind(neighbour(1)); }), press([this] { turnTo(neighbour(1)); })},
        {"Btn_Kinds", label("BecomeGodFightPanel_Kinds"), redPoint([this] {
           // Leads players back to their own kind: the point shows only while another kind is on
           // screen and theirs isn't finished.
           return stage() >= round1Ahead && shown_.ownKind() && shown_.ownKind() != bracket().kind;
         }),
         press([this] { setListShown(!lists_); })},
        {"Kinds", showsWhile([this] { return lists_; }), press([this] { setListShown(false); })},
        {"Kinds/Kind", hidden()},
        {"Kinds/List", copies("Kinds/Kind", kinds, &Panel::drawKind)},
    };
  }
  void awake() override {
    // Reads wanted_ at the time of the call, so the pages ask for the kind chosen last and not for
    // the one set in awake.
    shown_.asksAgain = whileHere([this] { askForBracket(wanted_); });
    wanted_ = ownKind();
    // A chosen kind that isn't in the list is replaced by the first one. An empty list leaves it
    // as it is.
    if (const auto all = kinds(); !all.empty() && !contains(all, wanted_)) wanted_ = all[0];
  }
  void enable() override {
    on(&Panel::GS2U_GetGodFightInfoRet);
    on(stageChanged, [this] { askForBracket(wanted_); });
    askForBracket();  // about all kinds: the player may be in another one since yesterday
  }
  // Asks again after 180 calls, so that results also come in while the stage stays the same. Other
  // requests don't reset the count.
  void secondUpdate() override {
    constexpr int64_t pause = 180;
    if (++sinceAsked_ >= pause) {
      sinceAsked_ = 0;
      askForBracket(wanted_);
    }
    if (std::exchange(isOpen_, shown_.isOpen()) != isOpen_) redraw();
    else if (!isOpen_) child("Opens").setText(untilOpen());
  }

  const Bracket& bracket() const { return shown_.bracket; }

  // Shows the kind that the answer is about, unless the player has chosen another one since they asked.
  void GS2U_GetGodFightInfoRet(const msg::GS2U_GetGodFightInfoRet& reply) {
    // Type 0 means an answer about all kinds, which is used at any time. If the player asks for
    // kind 1 and then turns to kind 2, the answer for 1 is dropped while the one for 2 is still to
    // come. With no such request under way, the panel follows the answer instead.
    if (reply.m_type && reply.m_type != wanted_) {
      if (isUnderWay(msg::U2GS_GetGodFightInfo{wanted_})) return;
      wanted_ = reply.m_type;
    }
    // Only an answer about all kinds may change own: one about a single kind would lose the match
    // of a player who fights in another.
    if (!reply.m_type) shown_.own = matchOf(myId(), reply.m_rounds);
    shown_.bracket = Bracket(reply, wanted_);
    shown_.opensAt = reply.m_next_start;
    isOpen_ = shown_.isOpen();
    left_.turnOn(true);
    right_.turnOn(true);
    // True at first and after turnTo, so a newly chosen kind starts at its open round. Later
    // refreshes leave the tabs as the player set them. The pages read the new bracket here, so it
    // has to be stored before.
    if (std::exchange(choosesRounds_, false)) {
      left_.turnToOpenRound();
      right_.turnToOpenRound();
    }
    redraw();
  }

  int64_t neighbour(int64_t step) const {
    const auto all = kinds();
    // With three kinds, the one at place 2 and a step of 1 give 3, which is out of range, so the
    // result is 0. A kind that isn't in the list would get place 3, and a step of -1 would lead to
    // a real entry; contains prevents that.
    const int64_t place = std::ranges::find(all, bracket().kind) - all.begin() + step;
    return contains(all, bracket().kind) && 0 <= place && place < all.size() ? all[place] : 0;
  }
  void turnTo(int64_t kind) {
    // Set before the request, so that the answer matches it. Until then the old bracket stays on
    // show, and neighbour still counts from it.
    wanted_ = kind;
    choosesRounds_ = true;
    askForBracket(kind);
  }
  void setListShown(bool shows) {
    lists_ = shows;
    redraw();
  }
  void drawKind(Node item, int64_t kind) {
    item.setText(nameOfKind(kind));
    item.setRedPoint(stage() >= round1Ahead && shown_.ownKind() == kind);
    item.onPress(whileHere([this, kind] {
      setListShown(false);
      turnTo(kind);
    }));
  }

  // True from the end of the third round on.
  bool isFinalNear() const {
    const auto& third = bracket().round(1, Bracket::extra - 1);
    // With a third round that starts at 1000 and a fight time of 300, this becomes true just after
    // 1300. The first match of group 1 stands for both groups.
    return bracket().isDrawn && !third.empty() &&
           double(third[0].m_start_time + TournamentTimes::fromSetup().fight) < timer::time();
  }
  void drawFinal(Node text) const {
    const auto& last = bracket().finalMatch;
    const double start = bracket().finalStart();
    // Before the start it counts down in any case. After it, the final is over if it has a result,
    // or if opensAt lies in the future again; otherwise it is being fought.
    showStart(
        text, start, start <= timer::time() && (!shown_.isOpen() || (last && isOver(*last))),
        {Markup::inGreen(phrase("DWZD_Text13")), Markup::inRed(phrase("DWZD_Text14"))});
  }

  std::string untilOpen() const {
    constexpr double day = 24 * 60 * 60;
    // From 86400 seconds on, the rest is given in days and hours: 90000 takes that form, 3600 the
    // plain countdown.
    const double left = double(shown_.opensAt) - timer::time();
    return phrase("DWZD_Text47") + (left >= day ? timer::daysAndHours(left) : timer::countdownText(left));
  }
  static bool isWaiting() { return DungeonManager::map().id == waitingMap; }
  static void goIn() {
    if (isWaiting()) say("DWZD_Text43");
    else GodTournamentManager::enter();
  }

  Shown shown_;
  int64_t wanted_ = 0, sinceAsked_ = 0;
  bool choosesRounds_ = true, lists_ = false, isOpen_ = false;
  // Declared after shown_, since both pages are built with a reference to it.
  GroupPage left_{*this, "Left", 1, shown_}, right_{*this, "Right", 2, shown_};
};

}  // namespace

SCREEN(GodTournamentPanel, Panel)

}  // namespace layer
