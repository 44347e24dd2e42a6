/*
 * Shows how the season's war stands and leads to the screens that belong to it. The helpers work
 * out servers, bosses, buffs and events from war(), what the server told last, and the schedule
 * from the hours of the activities; they keep nothing between draws. The page remembers only
 * whether the battle button glows and which report is sliding, so that a redraw starts neither of
 * them again. An offer of an alliance begins in a row of the ranking, at drawAlly(), and passes a
 * question to the player before proposeAlliance() is called.
 */
#include "features/wars/border/BorderWarPage.h"

#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/rankings/RankingManager.h"
#include "features/shops/Shops.h"
#include "features/wars/WorldServerManager.h"
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "features/wars/border/BorderInvasionManagerPrivate.h"
#include "features/wars/storm/StormCityManager.h"
#include "host/Skills.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "schema/BuffShowManager.h"
#include "schema/MonsterInfo.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/notices/CommonNotice.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

using Server = msg::GS2U_border_war_info_ret::ServerInfo;

// An id that isn't on the list gives a result without a server. The callers turn it into an empty
// one with orEmpty() and can compare its fields without a further test.
LookupResult<Server> serverOf(int64_t id) {
  const auto& all = war().m_serverInfo;
  return lookUp(all, id, &Server::m_server_id);
}
const Server& homeServer() { return serverOf(StormCityManager::ownServer()).orEmpty(); }

// The servers by score. Those with the same score share a place.
List<Ranker> servers() {
  // A copy, since sorting must not change the order in war(), which other code reads too.
  auto all = war().m_serverInfo;
  std::ranges::stable_sort(all, std::greater(), &Server::m_score);
  List<Ranker> ranked;
  for (int64_t i = 0; i < all.size(); ++i) {
    // Scores of 90, 70, 70 and 50 give the places 1, 2, 2 and 4: a shared place is taken from the
    // row before, and the next lower score counts from its own position again.
    const bool isShared = i > 0 && all[i].m_score == all[i - 1].m_score;
    ranked.push_back(
        {.rank = isShared ? ranked.back().rank : i + 1,
         .name = all[i].m_server_name,
         .values = {shortNumber(all[i].m_score)},
         .amount = double(all[i].m_score),
         .serverId = all[i].m_server_id});
  }
  return ranked;
}

// Both sides must be without an ally: the other server has to take part in alliances and be free,
// and the player's own must have no partner either. Besides, mayAlly() must agree.
bool mayOfferAlliance(const Server& server) {
  const bool isFree = server.m_is_union == 1 && !server.m_union_server_id;
  return isFree && server.m_server_id != StormCityManager::ownServer() &&
         homeServer().m_union_server_id <= 0 && mayAlly();
}
void offerAlliance(const Server& server) {
  // Only the id goes into the answer's callback, as war() may hold another list by the time the
  // player answers.
  CommonNotice::confirm(
      {.title = phrase("SHJDText26"),
       .content = phrase("BJRQText51", Markup::safe(server.m_server_name)),
       .buttons = noOrYes("BJRQText52", "BJRQText53", [id = server.m_server_id] { proposeAlliance(id); })});
}

// Today's activities, each with its hours and whether it is to come, runs or is over. What runs now stands
// out, and so does the next one if nothing runs before it.
List<std::string> schedule() {
  // The lines come in this order and aren't sorted by their hours, so what stands out below also
  // depends on it.
  constexpr std::pair<Activity, std::string_view> activities[] = {
      {battles, "JumpWay_Desc368"}, {collecting, "JumpWay_Desc369"}, {treasureSnatch, "JumpWay_Desc370"}};
  const bool isSeason = season().holds(timer::time());
  const int64_t now = timer::timeOfDay();
  List<std::string> lines;
  bool standsOut = false;
  for (const auto& [activity, name] : activities)
    for (const auto& [start, end] : hours(activity)) {
      // Outside the season everything waits, whatever the hour. Within it, an activity from 36000
      // to 39600 waits at 35000 and runs at 37000; it still runs at exactly 39600, since only a
      // later time counts as over.
      const bool waits = !isSeason || now < start, isOver = !waits && now > end;
      std::string line =
          str(timer::clockText(double(start)), "~", timer::clockText(double(end)), "   ", phrase(name));
      // What runs is always coloured, what waits only if no line above it is. So with one over,
      // one running and one to come, only the second stands out; with all three to come, only the
      // first.
      if (!isOver && !(waits && standsOut)) {
        line = Markup::withColour("#FBAB12FF", line);
        standsOut = true;
      }
      lines.push_back(
          str(line, "   ",
              waits    ? phrase("AutoExport1498")
              : isOver ? Markup::inRed(phrase("AutoExport797"))
                       : Markup::inGreen(phrase("AutoExport1555"))));
    }
  return lines;
}

// Whether the bosses had come when the server made its last list of those that are alive. Only then has a
// boss fallen that isn't on the list.
bool haveBossesCome() {
  constexpr int64_t comeAfter = 600;  // not guardDelay(): here it is ten minutes, whatever the table says
  const auto battle = turnAt(timer::timeOfDay(), hours(battles));
  if (!battle || !season().holds(timer::time())) return false;
  // With the present time added to both sides, this asks whether the start plus 600 seconds is no
  // later than the time of the list. If the battle began 900 seconds ago, toStart is -900, and the
  // list may be at most 300 seconds old. Before the start the left side is above zero, so a list
  // that has already been told doesn't pass.
  return double(battle->toStart + comeAfter) <= warToldAt() - timer::time();
}
List<int64_t> guardBosses() { return {1310001, 1310002, 1310003, 1310004}; }
void drawGuard(Node cell, int64_t boss) {
  cell.child("Icon").setTexture("Textures/png/itemicon/" + MonsterBaseData.Get(boss).orEmpty().Icon);
  cell.child("Name").setText(MonsterInfo::nameOf(boss));
  const auto& score = BorderMonsterData.Get(key(boss, borderMapId)).orEmpty().Integral;
  const bool hasScore = !score.empty() && (score[0] == 1 || score[0] == 2);  // of points, or a share
  // Other kinds of score leave the text empty, as does a boss without a row for this map.
  cell.child("Score").setText(hasScore ? phrase("BJRQText27", guardScore(boss)) : "");
  // Missing from the list of the living isn't enough: before the bosses have come, each of them
  // would pass for fallen.
  cell.child("Fallen").setActive(haveBossesCome() && !contains(war().m_alive_boss, boss));
  cell.child("Fallen").setText(phrase("BJRQText28"));
}

// The buffs of the player's server. Only servers that may have an ally are given some.
List<int64_t> buffs() {
  constexpr int64_t most = 2;
  List<int64_t> all;
  if (homeServer().m_is_union == 1) all = homeServer().m_buffIDList;
  // Keeps the first two of a longer list. Only the copy is cut, not the list in war().
  if (all.size() > most) all.resize(most);
  return all;
}

void drawAlly(Node row, const Ranker& ranker) {
  const Server& server = serverOf(ranker.serverId).orEmpty();
  // The test for an id above zero keeps two unset ids from passing for an alliance.
  const bool isAlly =
      server.m_union_server_id > 0 && server.m_union_server_id == StormCityManager::ownServer();
  row.child("Ally").setText(isAlly ? phrase("BJRQText63") : "");
  row.child("Btn_Invite").setActive(mayOfferAlliance(server));
  // The lambda holds a copy of the server, though the name is a reference here, so the press still
  // works after war() has been replaced.
  row.child("Btn_Invite").onPress([server] { offerAlliance(server); });
}

}  // namespace

BorderWarPage::BorderWarPage(Page& owner, std::string_view path)
    : Page(owner, path), servers_{*this, "Servers", {.places = servers, .bars = true, .more = drawAlly}} {
  servers_.turnOn(true);
}

Controls BorderWarPage::controls() {
  return {
      {"Season", says([] { return phrase("KF_Text18", seasonNumber()); })},
      {"Dates", says(seasonDates)},
      {"Text_Tip", label("BJRQText21")},
      {"Title1", label("BJRQText20")},
      {"Title2", label("BJRQText26")},
      {"Title3", label("BJRQText29")},
      {"Title4", label("BJRQText16")},
      {"Title5", label("BJRQText22")},

      {"Btn_Reward", press([] { BorderInvasionRewardPanel.Open(); }), redPoint(dailyRewardWaits)},
      {"Btn_Reward/Text", label("BJRQText31")},
      {"Btn_Battle", press([] { WorldServerManager::panel.turnTo(WorldServerManager::stormCity); }),
       Trait{
           .draw =
               [this](Node button) {
                 const bool calls = isRunning(battles) || isRunning(collecting);
                 // Touches the effect only when the state changes; otherwise each redraw would
                 // show it anew.
                 if (std::exchange(calls_, calls) != calls)
                   effects_.show(
                       button, calls ? "Prefabs/VFX/UI/Fx_UI_startgame_button" : "",
                       BorderInvasionMainPanel.chain + 1);
               }}},
      {"Btn_Battle/Text", label("BJRQText34")},
      {"Btn_Invitations", showsWhile(mayAlly), press([] { BorderInvasionInvitePanel.Open(); }),
       redPoint(hasInvitations)},
      {"Btn_Invitations/Text", label("BJRQText57")},
      {"Btn_Guards", press([] { BorderGuardMapPanel.Open(0); })},
      {"Btn_Guards/Text", label("BJRQText156")},
      {"Btn_Shop", press([this] { ShopManager::openShopFrom(seasonShop, wayBack()); })},
      {"Btn_Shop/Text", label("BJRQText32")},
      {"Btn_Ranking", press([this] {
         // The way back is taken before the page is left, and is then handed to the ranking.
         const WayBack way = wayBack();
         way.leave();
         RankingManager::openRanking(RankingManager::contests, RankingManager::ofBorder, way.back);
       })},
      {"Btn_Ranking/Text", label("BJRQText33")},

      {"Schedule", copies("Time", schedule, [](Node row, const std::string& line) { row.setText(line); })},
      {"Guards", copies("Guard", guardBosses, drawGuard)},
      {"Report",
       copies(
           "Event", [] { return war().m_big_event; },
           [](Node row, const auto& event) {
             // The no-break spaces hold date, time and the start of the text together when a line
             // wraps.
             row.setText(
                 str(dateText("Y.MM.DD\u00A0hh:mm:ss\u00A0", double(event.m_timestamp)), event.m_text));
           }),
       Trait{.draw = [this](Node lines) { slideEvents(lines); }}},
      {"Buffs", copies(
                    "Buff", buffs,
                    [](Node row, int64_t buff) {
                      row.child("Icon").setTexture(
                          str("Textures/png/skill/", BuffBaseData.Get(buff).orEmpty().BUFF_ICON));
                      row.child("Text").setText(ScriptCallHost::GetBuffInfoString(buff));
                    })},
      {"Text_NoBuffs", label("BJRQText30"), showsWhile([] { return buffs().empty(); })},
      {"Servers/List", arrows()},
  };
}

// The lines of the report slide upwards through their window, and begin anew when the server tells others.
void BorderWarPage::slideEvents(Node lines) {
  const auto& events = war().m_big_event;
  // The same report goes on sliding through redraws. An empty one equals the initial risen_, so at
  // first nothing slides.
  if (events == risen_) return;
  risen_ = events;
  // The height read below is that of the lines just drawn, so they have to be laid out first.
  lines.layOut();
  const double secondsEach = 2;
  // The time grows with the report, so a long one doesn't rush by: four events take 2 * (4 + 1) =
  // 10 seconds.
  ScriptCallHost::Slide(
      lines, {0, -82, 0}, {0, lines.size().height + 150, 0}, secondsEach * double(events.size() + 1));
}

void BorderWarPage::disable() {
  effects_.end();
  // Without these two resets, the next visit would find nothing changed: the button would stay
  // without its glow and the same report wouldn't slide.
  calls_ = false;
  risen_ = {};
}

}  // namespace layer
