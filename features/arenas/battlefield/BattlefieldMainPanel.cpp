/*
 * Leads the player onto the battlefield with a panel that lists the maps and details the chosen
 * one, and a notice that tells the opening hours. The maps, the player's rank and the map they are
 * bound to come from the manager's maps(), and the changed event makes the panel draw them again.
 * The start button runs startOn, which checks the player and then asks the server, shows the
 * notice or calls enter directly. The server's reply and the notice's go button end in enter as
 * well, where the guild's quota is checked before goTo sends the request.
 */
#include "config/MapAi.h"
#include "config/nameOfMap.h"
#include "core/lookUp.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/arenas/battlefield/BattlefieldManagerPrivate.h"
#include "features/arenas/rewardedItem.h"
#include "features/guild/GuildManager.h"
#include "features/guild/bonfire/GuildBonfire.h"
#include "features/shops/Shops.h"
#include "host/Texts.h"
#include "host/VFXManager.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "screens/VisitListener.h"
#include "shared/activities/Schedule.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/Currencies.h"
#include "shared/player/Me.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CommonUI/CurrencyBars.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/SharedScreens.h"
#include "shared/ways/FindWayManager.h"

namespace layer {

using namespace BattlefieldManager;
using ScriptCallHost::phrase;

namespace {

constexpr double day = 24 * 60 * 60;
constexpr int64_t battlefieldCoin = 5;  // a currency

const RealmsBattlefieldRow& rulesOf(int64_t mapId) { return RealmsBattlefieldData.Get(mapId).orEmpty(); }
std::string openingHours() { return CommonUI::scheduleText(gate.functionId, true); }

// The ranks of the arena that may enter a map. Some maps are only for the best, or only for the others.
struct Places {
  // The defaults admit everyone, including players without a rank, for whom rank() gives 99999.
  int64_t best = 0, last = INT64_MAX;
  bool includes(int64_t rank) const { return best <= rank && rank <= last; }
};
// Reads only the first row of ArenaRanking and takes a missing or short one as no limit. A row of
// 1 and 500 admits rank 500 and refuses 501.
Places placesOf(int64_t mapId) {
  const auto& ranks = rulesOf(mapId).ArenaRanking;
  if (ranks.empty() || ranks[0].size() < 2) return {};
  return {ranks[0][0], ranks[0][1]};
}

// The maps of the battlefield, and the way onto the chosen one.
class MainPanel final : public PanelScript, public VisitListener {
  using Map = msg::GS2U_BattlefieldPanelInfo::MapInfoList;

  // The wait for the opening is shown in three ways. Above a day it is whole days, so 200000
  // seconds read as 2; up to and including a day it is a running countdown; at zero or below
  // neither appears. The key of the award text ends in the last digit of the map id plus one,
  // capped at 4: an id ending in 0 gives 1, in 2 gives 3 and in 7 gives 4.
  Controls controls() override {
    return {
        {"Background", sprite("zhanchang001/zhanchang001")},
        {"Btn_Quit", quits(&MainPanel::leaveScreen)},
        {"Bar", CommonUI::topMoneyBar(
                    [this] { return wayBack(); }, {battlefieldCoin, CurrencyType::diamonds,
                                                   CurrencyType::boundDiamonds, CurrencyType::coins})},
        {"Title", label("Yongheng_NewDesc44")},
        {"Desc", label("BattleField_NewDesc4")},
        {"Hours", says([] { return phrase("AutoExport695") + openingHours(); })},
        {"Opens", says([] {
           return secondsToGo() > 0 ? phrase("BattleFieldTime", " ") : phrase("Battlefield_Desc8");
         })},
        {"Opens/Days", showsWhile([] { return secondsToGo() > day; }),
         says([] { return phrase("AutoExport851", math::floor(secondsToGo() / day)); })},
        {"Opens/Time", showsWhile([] { return 0 < secondsToGo() && secondsToGo() <= day; }),
         countsDown("{0}:{1}:{2}", secondsToGo, Node::Timer::hours, &MainPanel::redraw)},
        {"Btn_Help", label("BattlefieldMainPanel_Help"),
         press([] { CommonNotice::showHelpText(phrase("BattleFieldAnnounce_Desc", openingHours())); })},
        {"Btn_Rank", label("Yongheng_NewDesc22"), press([] { BattlefieldRankPanel.Open(); })},
        {"Btn_Task", label("AutoExport994"), redPoint([] { return rewardWaits(); }),
         press([] { BattlefieldTaskPanel.Open(); })},
        {"Btn_Shop", label("BattlefieldMainPanel_Shop"), press(&MainPanel::goToShop)},
        {"Btn_Guild", label("BattleField_NewDesc8"), showsWhile([] { return !PlayerInfo::isInGuild(); }),
         press(&MainPanel::goToGuilds)},

        {"Rank",
         says([] { return phrase("BattleFieldJinjiRank", hasRank() ? str(rank()) : phrase("8000名以后")); })},
        {"Maps", copies(
                     "Maps/Map", [] { return maps().m_mapInfoList; }, &MainPanel::drawMap)},

        {"Map", showsWhile([this] { return chosen_ != 0; })},
        {"Map/Name", says([this] { return nameOfMap(chosen_); })},
        {"Map/Guild", showsWhile(PlayerInfo::isInGuild), says([this] { return quotaText(); })},
        {"Map/Rewards", itemCells([this] { return rewards(); })},
        {"Map/AwardDesc", says([this] {
           return phrase(str("Battlefield_AwardDesc", std::min<int64_t>(chosen_ % 10 + 1, 4)));
         })},
        {"Map/Condition", says([this] {
           const auto& rules = rulesOf(chosen_);
           return phrase("BattleField_NewDesc1") +
                  (rules.ArenaRanking.empty() ? phrase("Battlefield_Desc31") : rules.LimitDesc);
         })},
        {"Map/Mode", says([this] {
           return phrase("BattleField_NewDesc2") +
                  (isHostile(chosen_) ? Markup::withColour("#FF0000FF", phrase("Yongheng_NewDesc1"))
                                      : Markup::withColour("#32FF32FF", phrase("Yongheng_NewDesc2")));
         })},
        {"Map/Btn_Info", label("BattlefieldMainPanel_Last"),
         press([this] { send(msg::U2GS_BattlefieldGetResult{chosen_}); })},
        {"Map/Btn_Start", label("BattleField_NewDesc7"), press([this] { startOn(chosen_); })},
    };
  }
  void enable() override {
    on(changed, [this] {
      // quota() returns an empty Map for an id that is not in the list, so an id of 0 means that
      // the chosen map is no longer offered.
      const bool isOffered = quota(chosen_).m_mapDataID;
      // exchange stores the new binding and returns the old one, so this is true once per change.
      // It stands first so that bound_ is updated even when the map is gone. In all other cases
      // the player's own choice outlives the message.
      if (std::exchange(bound_, boundMap()) != boundMap() || !isOffered) chooseBest();
      redraw();
    });
    // The guild button and the quota text depend on membership, which can change without any news
    // of the battlefield.
    redrawsOn(GuildManager::changed);
    on(&MainPanel::GS2U_BattlefieldResult);
  }
  void gone() override {
    dropArrow();
    FindWayManager::stopGuiding();
  }

  void leaveScreen() {
    if (arrow_) FindWayManager::clear();
    Back();
  }
  void goToShop() { ShopManager::openShopFrom(ShopManager::battlefieldShop, wayBack()); }
  void goToGuilds() {
    // Copied before leaving, because the guild screen still needs the callback afterwards.
    const WayBack way = wayBack();
    way.leave();
    GuildManager::openGuildOrList(way.back);
  }

  // ---- the maps ----

  static bool hasRank() { return maps().m_arenaRanking > 0; }
  static int64_t rank() { return hasRank() ? maps().m_arenaRanking : 99999; }
  static int64_t boundMap() { return maps().m_enterMapDataID; }
  static bool isHostile(int64_t mapId) { return MapsettingData.Get(mapId).orEmpty().PkType == 1; }

  // Returns the first map whose range holds the player's rank, or 0 if none does. The manager
  // sorts the list by id, so the lowest id wins where ranges overlap.
  static int64_t recommendedMap() {
    for (const Map& map : maps().m_mapInfoList)
      if (placesOf(map.m_mapDataID).includes(rank())) return map.m_mapDataID;
    return 0;
  }
  static Map quota(int64_t mapId) {
    const auto& all = maps().m_mapInfoList;
    const auto map = lookUp(all, mapId, &Map::m_mapDataID);
    return map ? *map : Map();
  }
  std::string quotaText() const {
    const Map map = quota(chosen_);
    // A limit of zero or less means no limit, and enter() reads it the same way.
    if (map.m_num <= 0) return phrase("BattleField_GuildLimit1", phrase("NoLimit_Desc1"));
    return phrase("Battlefield_Desc13", map.m_numGuild, map.m_num);
  }

  void drawMap(Node row, const Map& map, int64_t index) {
    // The pictures follow the row's place in the sorted list and not the map id, so a map added in
    // between shifts the pictures of those after it.
    const int64_t id = map.m_mapDataID, picture = index + 2;
    row.setSprite(str("Atlas51/51_bb_zhangchang_", picture));
    row.child("Title").setSprite(str("Atlas51/51_fn_", picture));
    row.child("Name").setText(nameOfMap(id));
    row.child("Desc").setText(rulesOf(id).LimitDesc);
    row.child("Members").setText(phrase("BattleFieldMemberNumber", map.m_numGuild));
    row.child("Recommended").setActive(id == recommendedMap());
    row.child("Recommended").setText(phrase("BattleField_NewDesc6"));
    row.child("Bound").setActive(id == boundMap());
    row.child("Bound").setText(phrase("BattleField_NewDesc5"));
    row.child("Chosen").setActive(id == chosen_);
    row.onPress([this, id] { choose(id); });
  }
  // A choice by hand ends the guide that pointed at the start button. Without an arrow the way
  // finding is left as it is.
  void choose(int64_t mapId) {
    chosen_ = mapId;
    if (arrow_) {
      dropArrow();
      FindWayManager::clear();
    }
    redraw();
  }

  List<ItemCellData> rewards() const {
    using CommonUI::RewardRows;
    constexpr int64_t most = 4;
    const auto& rules = rulesOf(chosen_);
    List<ItemCellData> cells;
    auto add = [&](const List<List<int64_t>>& rows, RewardRows kind) {
      for (const auto& reward : CommonUI::rewardsOfTier(rules.OrderReward, rows, kind, MapAi::battlefield))
        if (cells.size() < most) cells.push_back({.m_itemId = rewardedItem(reward.itemId)});
    };
    // Equipment goes first because both calls share the four cells: three pieces leave room for
    // one item, four or more for none.
    add(rules.ShowEquip, RewardRows::equipment);
    add(rules.ShowItemNew, RewardRows::items);
    return cells;
  }

  // ---- the way in ----

  static bool mayEnterOrSays(int64_t mapId) {
    const Places places = placesOf(mapId);
    // A binding of 0 means none. Being bound to this very map does not replace the test of the
    // rank.
    if (boundMap() && boundMap() != mapId) say("Battlefield_Boss_Text01");
    else if (!places.includes(rank())) say("Battlefield_Boss_Text02", places.best, places.last);
    else return true;
    return false;
  }
  // Once the checks pass, a player without a guild is asked to join one before a hostile map.
  // While the battlefield is open the server is asked first, and GS2U_BattlefieldResult goes on
  // from its reply. While it is closed, 301 seconds to go bring the notice, whereas 300 or less,
  // or an opening time already past, lead straight to enter.
  void startOn(int64_t mapId) {
    constexpr double soon = 300;
    // Each of these tells the player why it refuses, and the first refusal stops the rest, so
    // there is one message at most.
    if (!DungeonManager::canEnterMapOrSays(mapId) || GuildBonfire::campForbidsAndSays() ||
        !mayEnterOrSays(mapId))
      return;
    if (isHostile(mapId) && !PlayerInfo::isInGuild()) return askToJoin();
    if (!isClosed()) send(msg::U2GS_BattlefieldResult{mapId});
    else if (secondsToGo() > soon) announce(mapId);
    else enter(mapId);
  }
  void GS2U_BattlefieldResult(const msg::GS2U_BattlefieldResult& reply) {
    // The map id is taken from the request, so a reply for which no request is found is dropped.
    const auto request = asked<msg::U2GS_BattlefieldResult>();
    if (!request) return;
    // With m_isFinish set the notice comes in between, but its go button still leads to enter.
    reply.m_isFinish ? announce(request->m_mapDataID) : enter(request->m_mapDataID);
  }
  void announce(int64_t mapId) {
    BattlefieldNoticePanel.Open(whileHere([this, mapId] { enter(mapId); }));
  }
  void enter(int64_t mapId) {
    // Checked again because the rank or the binding may have changed since startOn, while the
    // server was asked or the notice stood open.
    if (!mayEnterOrSays(mapId)) return;
    const Map map = quota(mapId);
    // With a limit of 20, the 20th member makes it full; with a limit of 0 it never is.
    const bool isFull = map.m_num > 0 && map.m_numGuild >= map.m_num;
    // The map that the player is bound to may have kept their place, even if it is full.
    if (isFull && boundMap() != mapId) return say("BattleField_GuildLimit2");
    // Only a player without a binding who enters an open battlefield gets the question below.
    if (boundMap() || isClosed()) return goTo(mapId);
    std::string question = phrase("Battlefield_Desc1", nameOfMap(mapId));
    if (map.m_num > 0) question += "\n\n" + phrase("BattleField_GuildLimit1", map.m_num);
    // The answer captures the map id alone, so it needs nothing of this panel when it comes.
    CommonNotice::askInTurn(question, [mapId] { goTo(mapId); });
  }
  void askToJoin() {
    CommonNotice::confirm(
        {.title = phrase("Demon_BaseDesc8"),
         .content = phrase("SJBOSSNEWDesc16"),
         .buttons = {
             {.text = phrase("CANCEL"), .image = "Atlas00/H00_btn_da01"},
             {.text = phrase("RW3210081"), .press = whileHere([this](bool) { goToGuilds(); })}}});
  }

  void dropArrow() {
    // arrow_ is emptied before the removal, so a second call, such as gone() after choose(), finds
    // nothing to remove.
    if (Node arrow = std::exchange(arrow_, {})) VFXManager::RemoveImmediate(arrow);
  }

  // Each later candidate overrules the ones before it and 0 is passed over, so the order of the
  // list is the order of precedence. With the recommended map 2, the bound map 3 and none asked
  // for, the choice is 3; a map asked for would beat both.
  void chooseBest() {
    const auto& all = maps().m_mapInfoList;
    chosen_ = all.empty() ? 0 : all[0].m_mapDataID;
    for (int64_t better : {recommendedMap(), boundMap(), wanted_})
      if (better) chosen_ = better;
  }

  int64_t chosen_ = 0;
  int64_t wanted_ = 0;  // the map that the caller asked for
  int64_t bound_ = 0;   // the map that the player was bound to at the last message
  Node arrow_;          // points at the start button, while a guide leads the player here

 public:
  // wanted_ has to be set before chooseBest() reads it, and bound_ is what the next changed event
  // compares with. A second call while the arrow is there adds no other one.
  void Show(const BattlefieldVisit& offer) {
    if (offer.back) comesBackTo(offer.back);
    wanted_ = offer.mapId;
    bound_ = boundMap();
    chooseBest();
    if (!arrow_) arrow_ = FindWayManager::addGuideArrow(scene(), child("Map/Btn_Start"));
  }
};

// Tells the hours to a player who comes too early or has nothing left to do today.
class NoticePanel final : public PanelScript, public QuickTapGuard {
  // Btn_Go copies go_ before Close(), so the call afterwards does not rely on the fields of this
  // panel. Btn_Quit closes without calling it.
  Controls controls() override {
    return {
        {"Title", label("Yongheng_NewDesc5")},
        {"Picture1", label("Yongheng_NewDesc3")},
        {"Picture2", label("Yongheng_NewDesc4")},
        {"Text", says([] { return phrase("BattleFieldAnnounce_Desc", openingHours()); })},
        {"Opens", says([] {
           return secondsToGo() > 0 ? phrase("BattleFieldTime", " ") : phrase("Battlefield_Desc8");
         })},
        {"Opens/Time", showsWhile([] { return secondsToGo() > 0; }),
         countsDown("{0}:{1}:{2}", secondsToGo, Node::Timer::hours, &NoticePanel::redraw)},
        {"Btn_Quit", label("Yongheng_NewDesc7"), press(&NoticePanel::Close)},
        {"Btn_Go", label("Yongheng_NewDesc6"), press([this] {
           const Callback<> go = go_;
           Close();
           go();
         })},
    };
  }

  // MainPanel passes a call of enter() for the map in question, so the player can go on in spite
  // of the notice.
  Callback<> go_;

 public:
  void Show(const Callback<>& go) { go_ = go; }
};

}  // namespace

SCREEN(BattlefieldMainPanel, MainPanel)
SCREEN(BattlefieldNoticePanel, NoticePanel)

}  // namespace layer
