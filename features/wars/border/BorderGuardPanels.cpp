/*
 * Shows where the bosses of the borders stand, what one is worth and how to get there. The map and
 * the detail screen both ask the server with askGuards, and its reply rebuilds their lists and
 * restarts BossReturn; when that runs out, lookAgain asks once more. A press on the map passes a
 * server and a boss id to the detail screen, which tells the model screen behind it through the
 * bossChosen event. Bosses that guardOf can't place are kept off the map and refused by choose.
 */
#include <limits>

#include "config/columns.h"
#include "core/lookUp.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/wars/border/BorderInvasionMainPanel.h"
#include "host/Texts.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Safe.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/models/Models.h"
#include "shared/screens/Backdrop.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/TabStrip.h"
#include "shared/screens/scrollToFirst.h"

namespace layer {

using namespace BorderInvasionManager;
using ScriptCallHost::phrase;

namespace {

using Boss = msg::BorderGuards::Info_list;
using Kill = msg::GS2U_BorderWarBossKillMsgRet::Kill_msg;

constexpr std::string_view bossChosen = "BorderGuardRefreshBoss";

std::optional<Guard> guardOf(int64_t boss) {  // no value: it has no place on the map
  for (const Guard& guard : guards())
    if (guard.boss == boss) return guard;
  return {};
}

// When the guard bosses come the next time. Screens set it whenever the server has told of the bosses.
class BossReturn {
 public:
  void setNextReturn() {
    constexpr int64_t aDay = 24 * 60 * 60;
    const int64_t now = timer::timeOfDay();
    const auto today = hours(battles);
    at_ = 0;
    if (today.empty()) return;
    // The bosses come guardDelay after a battle's start, so a battle that has begun still counts
    // until then. With starts at 36000 and 72000, a delay of 300 and a clock at 40000, the return
    // is 72300 - 40000 = 32300 seconds off.
    const auto next =
        lookUpIf(today, [now](const OpenWindow::Hours& battle) { return battle.start + guardDelay() > now; });
    // After the day's last return the first battle of the next day is taken: at 73000 that makes
    // 36000 + 86400 + 300 - 73000 = 49700 seconds.
    const int64_t comes = next ? next->start : today[0].start + aDay;
    at_ = timer::time() + double(comes + guardDelay() - now);
    // An infinite time keeps isOver and takeEnd false, so neither a countdown nor a new request
    // follows if the season ends first.
    if (!season().holds(at_)) at_ = never;
  }
  bool isOver() const { return at_ <= timer::time(); }
  bool takeEnd() {  // true once, two seconds late: the server needs a moment to bring the bosses
    constexpr double grace = 2;
    // Swapping in 0 returns the old, nonzero time as true and blocks a second request until
    // setNextReturn sets a new time.
    return at_ && at_ + grace <= timer::time() && std::exchange(at_, 0);
  }
  std::string returnText(const Boss& boss) const {
    // A living boss has no return time during a battle; outside one, the countdown shows for it as
    // well.
    if (isOver() || at_ == never || (boss.m_is_alive == 1 && isBattle())) return {};
    return phrase("BJRQText161") + Markup::inRed(timer::hoursMinutesSeconds(at_ - timer::time()));
  }

 private:
  static bool isBattle() {
    const auto battle = turnAt(timer::timeOfDay(), hours(battles));
    return battle && battle->open();
  }
  static constexpr double never = std::numeric_limits<double>::infinity();  // in this season
  double at_ = 0;
};

// The borders of all servers, and where their bosses stand.
class MapPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", press(&MapPanel::Close)},
        {"Title", label("BJRQText156")},
        {"Text_Tip", label("BJRQText160")},
        {"Map", Trait{.draw = [this](Node map) { drawMap(map); }}},
        {"Map/Guards", live(copies("Map/Guard", &MapPanel::bosses, &MapPanel::drawBoss))},
        {"Servers", arrows()},
    };
  }
  // The resting place of the map, to which drawMap adds its offset; adding to the current place
  // instead would move the map further at each redraw.
  void awake() override { place_ = child("Map").position(); }
  void enable() override {
    // The handler is set before the question is sent, so that it is there for the reply.
    on(&MapPanel::GS2U_ServerBossSummaryInfoRet);
    askGuards();
  }
  void lookAgain() override {
    if (return_.takeEnd()) askGuards();
  }

  void GS2U_ServerBossSummaryInfoRet(const msg::GS2U_ServerBossSummaryInfoRet& all) {
    if (all.m_info_list.empty()) {
      print("无边境守卫信息");
      return Close();
    }
    servers_ = all.m_info_list;
    std::ranges::stable_sort(servers_, {}, &msg::BorderGuards::m_relation);
    return_.setNextReturn();
    // The tabs are rebuilt from the sorted reply, and the choice is found again by server id,
    // since its position may have changed.
    tabs_.clear();
    for (const auto& server : servers_)
      tabs_.addTab(
          {.name = Markup::safe(server.m_serverName) + relationText(server.m_relation),
           .turned = [this, id = server.m_server_id](bool on) {
             if (!on) return;
             chosen_ = id;
             redraw();
           }});
    const auto chosen = std::ranges::find(servers_, chosen_, &msg::BorderGuards::m_server_id);
    // Tabs count from 1: a server at index 2 is on tab 3, and an unknown one falls back to tab 1.
    tabs_.switchTo(chosen == servers_.end() ? 1 : chosen - servers_.begin() + 1);
  }

  void drawMap(Node map) const {
    // MiniMap holds the picture, and may tell how far it is moved: "picture|x|y|...".
    const auto parts = split(std::string_view(MapsettingData.Get(borderMapId).orEmpty().MiniMap), "|");
    map.setSprite(parts[0]);
    map.setNativeSize();
    // With four parts, as in "map|10|-20|0", the picture moves by 10 and -20 from its resting
    // place; otherwise its position isn't touched.
    if (parts.size() == 4)
      map.setPosition({place_.x + double(toWhole(parts[1])), place_.y + double(toWhole(parts[2])), place_.z});
  }

  // Needs a current tab: with 0 the index would be -1, which is why bosses checks first.
  const msg::BorderGuards& server() const { return servers_[tabs_.currentTab() - 1]; }
  List<Boss> bosses() const {
    List<Boss> all;
    if (tabs_.currentTab())
      for (const Boss& boss : server().m_info_list)
        if (guardOf(boss.m_boss_id)) all.push_back(boss);
    return all;
  }
  void drawBoss(Node marker, const Boss& boss) {
    constexpr double scale = 1.897;
    const Guard guard = guardOf(boss.m_boss_id).value();
    // Ground x and z become the marker's x and y: a boss at 100, 50 is drawn at 189.7, 94.85.
    marker.setPosition({guard.x * scale, guard.z * scale, 0});
    marker.child("Name").setText(MonsterInfo::nameOf(boss.m_boss_id));
    marker.child("Time").setText(return_.returnText(boss));
    marker.onPress(whileHere([this, shown = ChosenGuard{server().m_server_id, boss.m_boss_id}] {
      Close();
      BorderGuardDetailPanel.Open(shown);
    }));
  }

  Vector3 place_;
  List<msg::BorderGuards> servers_;
  int64_t chosen_ = 0;
  BossReturn return_;
  TabStrip tabs_{*this, "Servers"};

 public:
  void Show(int64_t server) { chosen_ = server; }
};

// The model of one boss, behind the screen that describes it.
class ModelPanel final : public PanelScript, public VisitListener {
  Controls controls() override { return {{"Picture", sprite("bg15/bg15")}}; }
  void enable() override {
    on(bossChosen, [this](const Value& boss) { show(boss.whole()); });
  }
  void gone() override { releaseModel(); }
  void releaseModel() {
    // Emptying model_ in the same step keeps a later call from releasing the same model twice.
    if (model_) scene().releasePattern(std::exchange(model_, {}));
  }

  void show(int64_t boss) {
    const auto monster = MonsterBaseData.Get(boss);
    const auto guard = guardOf(boss);
    // Leaves the present model standing if the new boss has no model or no place.
    if (!monster || !monster->Model || !guard) return;
    releaseModel();
    const auto& shown = BorderBattleBaseData.Get(borderMapId).orEmpty().MONSTERSHOW;
    for (const auto& [place, x, y, turn, size] : rowsOf<5>(shown)) {
      if (place != guard->place) continue;
      // The size is in percent: a ModelScal of 2 with size 150 gives a scale of 3.
      const double scale = monster->ModelScal * double(size) / 100;
      model_ = scene().createPattern({.configId = monster->Model, .scale = scale}, child("Model"));
      if (!model_) return;
      model_.setPosition({double(x), double(y), 0});
      return model_.setRotation({0, double(turn), 0});
    }
  }

  Node model_;
};

// The bosses of one border: which are alive, what they are worth, who has defeated them, and the way there.
class DetailPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Btn_Quit", quits([this] {
           Close();
           BorderGuardMapPanel.Open(shown_.server);
         })},
        {"Title", label("BJRQText162")},
        {"Bosses", arrows(),
         live(copies(
             "Boss", [this] { return server_.m_info_list; }, &DetailPanel::drawBoss))},

        {"Facts", showsWhile([this] { return !server_.m_info_list.empty(); })},
        {"Facts/Name", says([this] {
           return phrase("BJRQText206", MonsterInfo::nameOf(shown_.boss), guardLevel(place()));
         })},
        {"Facts/Server", says([this] { return phrase("BJRQText166") + Markup::safe(server_.m_serverName); })},
        {"Facts/Score", says([this] { return phrase("BJRQText167") + guardScore(shown_.boss); })},
        {"Facts/Curse", says([this] { return str(phrase("BJRQText168"), guardCurse(shown_.boss)); })},
        {"Facts/Times", says([] { return phrase("BJRQText169") + Markup::inRed(guardTimes()); })},
        {"Facts/Text_Awards", label("BJRQText170")},
        {"Facts/Awards", itemCells(rewards, [this] { return wayBack(); })},
        {"Facts/Btn_Records",
         press([this] { send(msg::U2GS_BorderWarBossKillMsgReq{shown_.server, shown_.boss}); })},
        {"Facts/Btn_Records/Text", label("BJRQText171")},
        {"Facts/Btn_Go", press(&DetailPanel::go)},
        {"Facts/Btn_Go/Text", label("BJRQText172")},

        {"Records", showsWhile([this] { return showsKills_; })},
        {"Records/Btn_Close", quits([this] {
           showsKills_ = false;
           redraw();
         })},
        {"Records/List", arrows("Records/Up", "Records/Down"),
         copies(
             "Records/Record", [this] { return kills_; }, drawKill)},
    };
  }
  void enable() override {
    on(&DetailPanel::GS2U_ServerBossSummaryInfoRet);
    on(&DetailPanel::GS2U_BorderWarBossKillMsgRet);
    keep(opened(BorderGuardModelPanel));
    // Sent after the model screen is opened, as that one hears the event from its enable on.
    eventHub::emit(bossChosen, shown_.boss);
  }
  void lookAgain() override {
    if (return_.takeEnd()) askGuards();
  }

  void GS2U_ServerBossSummaryInfoRet(const msg::GS2U_ServerBossSummaryInfoRet& all) {
    const auto found = lookUp(all.m_info_list, shown_.server, &msg::BorderGuards::m_server_id);
    if (!found) return print(str("server id is wrong !ID:", shown_.server));
    // Show empties server_, so an empty old list marks the first reply for this visit.
    const bool isFirst = std::exchange(server_, *found).m_info_list.empty();
    auto& bosses = server_.m_info_list;
    std::ranges::stable_sort(bosses, {}, &Boss::m_boss_id);
    return_.setNextReturn();
    // A boss that isn't among this server's gives way to the one with the lowest id.
    if (!bosses.empty() && !std::ranges::count(bosses, shown_.boss, &Boss::m_boss_id))
      shown_.boss = bosses[0].m_boss_id;
    choose(shown_.boss);
    if (isFirst)  // later the player may be reading further on
      scrollToFirst(
          child("Bosses"), bosses, [this](const Boss& boss) { return boss.m_boss_id == shown_.boss; });
  }
  void choose(int64_t boss) {
    if (!guardOf(boss)) return print(str("posData is nil!!monsterId:", boss));
    // The records belong to the boss shown before, so they close on a change; choosing the same
    // boss leaves them open.
    if (std::exchange(shown_.boss, boss) != boss) showsKills_ = false;
    eventHub::emit(bossChosen, boss);
    redraw();
  }
  int64_t place() const { return guardOf(shown_.boss).value_or(Guard()).place; }

  void drawBoss(Node row, const Boss& boss) {
    const int64_t id = boss.m_boss_id;
    row.child("Chosen").setActive(id == shown_.boss);
    row.child("Icon").setTexture("Textures/png/itemicon/" + MonsterBaseData.Get(id).orEmpty().Icon);
    // Once the return time has passed, the sign is hidden even before the server's reply brings
    // fresh data.
    row.child("Fallen").setActive(!return_.isOver() && boss.m_is_alive != 1);
    row.child("Fallen").setText(phrase("BJRQText165"));
    row.child("Name").setText(MonsterInfo::nameOf(id));
    row.child("Score").setText(phrase("BJRQText163", guardScore(id)));
    row.child("Time").setText(return_.returnText(boss));
    row.onPress(whileHere([this, id] { choose(id); }));
  }

  static List<ItemCellData> rewards() { return shownRewards(seasonNumber(), &BorderRewardShowRow::OutShow); }

  void GS2U_BorderWarBossKillMsgRet(const msg::GS2U_BorderWarBossKillMsgRet& reply) {
    const msg::U2GS_BorderWarBossKillMsgReq wanted{shown_.server, shown_.boss};
    // A reply about a boss the player has since left is dropped, or its kills would appear under
    // another's name.
    if (asked<msg::U2GS_BorderWarBossKillMsgReq>() != wanted) return;
    kills_ = reply.m_kill_msg;
    // Newest first, so that scrolling to 0 shows the latest kill.
    std::ranges::stable_sort(kills_, std::greater(), &Kill::m_timestamp);
    showsKills_ = true;
    redraw();
    child("Records/List").scrollTo(0);
  }
  static void drawKill(Node row, const Kill& kill, int64_t index) {
    row.setSprite(index % 2 ? "Atlas994/00_box_liebiao01" : "Atlas994/00_bg_di");
    row.child("Time").setText(timer::dashedDateToSecond(double(kill.m_timestamp)));
    row.child("Text").setText(kill.m_text);
  }

  void go() {
    const auto guard = guardOf(shown_.boss);
    const WayBack way = wayBack();
    const auto move = [&] {
      way.leave();  // before the walk, as that may show a question
      if (!guard || !walkTo(shown_.server, guard->x, guard->z)) way.back();
    };
    DungeonManager::goOn(move, way.back);
  }

  ChosenGuard shown_;
  msg::BorderGuards server_;
  BossReturn return_;
  List<Kill> kills_;
  bool showsKills_ = false;

 public:
  void Show(const ChosenGuard& shown) {
    shown_ = shown;
    // Hides the facts until the reply arrives and makes that reply scroll the list to the chosen
    // boss.
    server_ = {};
    showsKills_ = false;
    askGuards();
    eventHub::emit(bossChosen, shown.boss);
  }
};

}  // namespace

SCREEN(BorderGuardMapPanel, MapPanel)
SCREEN(BorderGuardModelPanel, ModelPanel)
SCREEN(BorderGuardDetailPanel, DetailPanel)

}  // namespace layer
