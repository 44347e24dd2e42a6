/*
 * Shows how a battle went: the score ranking with its rewards, what the player and the guild did,
 * and the bosses with their killers. Show copies the result into result_, from which the controls
 * draw. The ai of the current map decides buttons and wording: the battlefield offers leaving or
 * staying, a story map leaves by its one button, and elsewhere that button just closes. During a
 * fight Show also registers a callback that opens the result again, which stay() takes back.
 */
#include "config/MapAi.h"
#include "core/timeText.h"
#include "features/arenas/battlefield/BattlefieldManagerPrivate.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/MonsterInfo.h"
#include "screens/PanelScript.h"
#include "shared/activities/WorldServer.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/MonsterInfo.h"
#include "shared/dungeons/showsAgain.h"
#include "shared/gains/Gains.h"
#include "shared/player/Me.h"
#include "shared/screens/ItemCells.h"

namespace layer {

using namespace BattlefieldManager;
using ScriptCallHost::phrase;

namespace {

// How a battle went. Opens at its end, at the end of the battle that teaches the battlefield, or when the
// player asks for it in the city.
class Panel final : public PanelScript {
  using Boss = msg::GS2U_BattlefieldMapResult::BossResultList;

  // The buttons come in two sets that exclude each other: Btn_Exit, Btn_Cancel and Btn_Quit in the
  // battlefield, Btn_OK anywhere else.
  Controls controls() override {
    return {
        {"Title", label("Yongheng_NewDesc44")},
        {"Btn_Exit", label("Yongheng_NewDesc46"), showsWhile(isHere), press(&Panel::leaveMap)},
        {"Btn_Cancel", label("Yongheng_NewDesc45"), showsWhile(isHere), press(&Panel::stay)},
        {"Btn_Quit", showsWhile(isHere), press(&Panel::stay)},
        {"Btn_OK", says([] { return phrase(isLesson() ? "Yongheng_NewDesc46" : "Yongheng_NewDesc47"); }),
         showsWhile([] { return !isHere(); }), press(&Panel::leaveOrStay)},

        {"Score/Title", label("AutoExport1715")},
        {"Score/Ranks", copies(
                            "Score/Ranks/Rank", [this] { return winnings().m_ranks; }, &Panel::drawRank)},
        {"Score/None", label("AutoExport1714"),
         showsWhile([this] { return rewards().empty() && winnings().m_ranks.empty(); })},
        {"Score/Caption", label("AutoExport1713"), showsWhile([this] { return !rewards().empty(); })},
        {"Score/Items", itemCells([this] { return rewards(); })},

        {"Own/Title",
         says([] { return phrase(isFight() ? "BattlefieldMessage_Desc9" : "BattlefieldMessage_Desc10"); })},
        {"Own/Player", says([this] {
           return phrase(
               isFight() ? "BattlefieldMessage_Desc1" : "BattlefieldMessage_Desc5", result_.m_killNum,
               result_.m_collectionNum, result_.m_bossNum, result_.m_guildRewardNum);
         })},
        {"Own/NoGuild", label("BattleFieldResultPanel_NoGuild"),
         showsWhile([] { return !PlayerInfo::isInGuild(); })},
        {"Own/Guild", showsWhile(PlayerInfo::isInGuild), says([this] {
           return phrase(
               isHere() ? "BattlefieldMessage_Desc2" : "BattlefieldMessage_Desc6", result_.m_guildKillNum,
               result_.m_guildCollectionNum, result_.m_guildBossNum);
         })},
        {"Own/Next", showsWhile([] { return openTime() > 0; }), says(&Panel::nextOpeningText)},

        {"Bosses", copies(
                       "Bosses/Boss", [this] { return bosses(); }, &Panel::drawBoss)},
    };
  }
  void enable() override {
    constexpr int64_t fromChain = 100;
    keep(covering(scene(), fromChain, "BattleFieldPanel|BattlefieldMainPanel|GuidePanel|GuideSpacePanel"));
  }

  // These ask for the map at the moment of the call, so texts and buttons depend on where the
  // player is now, not on where the result came from.
  static bool isHere() { return DungeonManager::map().ai == MapAi::battlefield; }
  static bool isLesson() { return DungeonManager::map().ai == MapAi::storyMap; }
  static bool isFight() { return isHere() || isLesson(); }

  // Escape does the same as Btn_OK. In the battlefield it means staying, so the key does not take
  // the player out of the fight.
  bool onEscKeyDown() override {
    leaveOrStay();
    return true;
  }
  void leaveOrStay() { isLesson() ? leaveMap() : stay(); }
  void stay() {
    // Replaces the callback that Show registered with an empty one, as the player has finished
    // with this result.
    showsAgain({});
    Close();
  }
  // Closes first, then gives goOn two callbacks: one leaves the map, the other opens this panel
  // again. The second holds its own copy of the result, because it may run when this panel is
  // gone.
  void leaveMap() {
    Close();
    DungeonManager::goOn(
        [] { DungeonManager::enterOrLeaveMap(); },
        [result = result_] { BattlefieldResultPanel.Open(result); });
  }

  const msg::GS2U_BattlefieldMapResult::Score_result& winnings() const { return result_.m_score_result; }

  // Items come first, then currencies.
  static Gains cells(const auto& items, const auto& coins) {
    Gains all;
    for (const auto& item : items) gained::add(all, item);
    for (const auto& coin : coins) gained::add(all, coin);
    return all;
  }
  // Equipment follows the items and currencies. Score/None and Score/Caption also ask whether this
  // list is empty.
  Gains rewards() const {
    Gains all = cells(winnings().m_item_list, winnings().m_coin_list);
    for (const auto& piece : winnings().m_eq_list) gained::add(all, piece);
    return all;
  }

  // With the world server open, server S1 and guild Wolves give S1<Wolves>. Otherwise the guild
  // follows a fixed prefix. An empty guild name is replaced by a text in both cases.
  static std::string guildText(std::string_view server, std::string_view guild) {
    if (WorldServerManager::isOpenWorldServer() && !server.empty())
      return str(server, guild.empty() ? phrase("ManorWar_MainDesc11") : str("<", guild, ">"));
    return guild.empty() ? phrase("ManorWar_MainDesc11") : str(phrase("AutoExport275"), guild);
  }
  void drawRank(Node row, const msg::BattlefieldRanked& ranked) {
    row.child("Rank").setText(ranked.m_rank);
    row.child("Name").setText(ranked.m_name);
    row.child("Guild").setText(guildText(ranked.m_serverName, ranked.m_guild_name));
    row.child("Value").setText(ranked.m_value);
  }

  std::string nextOpeningText() const {
    // Used while openTime() is above 0; an unknown time of 0 would give a negative rest and count
    // as today.
    const double left = double(openTime()) - timer::time();
    // At 22:00 midnight is 7200 seconds away: an opening in 3600 seconds is today, one in 79200
    // seconds is later. The phrase must tell them apart, since the time shown has only hours and
    // minutes.
    const bool isToday = left <= double(timer::secondsToMidnight());
    const std::string_view today = isHere() ? "BattlefieldMessage_Desc4" : "BattlefieldMessage_Desc8";
    const std::string_view later = isHere() ? "BattlefieldMessage_Desc3" : "BattlefieldMessage_Desc7";
    return phrase(isToday ? today : later, dateText("hh:mm", double(openTime())));
  }

  List<Boss> bosses() const {
    // A copy, so that dropping bosses leaves result_ whole for reopening.
    List<Boss> known = result_.m_bossResultList;
    // Bosses without a row in the monster table are left out, so drawBoss gets only ids that the
    // table knows.
    erase_if(known, [](const Boss& boss) { return !MonsterBaseData.Get(boss.m_monsterDataID); });
    return known;
  }
  void drawBoss(Node row, const Boss& boss) {
    // A player id of 0 means that nobody killed the boss. The killer's texts are filled in even
    // then, but their node is hidden.
    const bool isDead = boss.m_playerID != 0;
    row.child("Title").setText(phrase("魔神击杀者"));
    row.child("Name").setText(MonsterInfo::nameOf(boss.m_monsterDataID));
    row.child("Nobody").setActive(!isDead);
    row.child("Nobody").setText(phrase("无击杀者，请下次努力！"));
    row.child("Killer").setActive(isDead);
    row.child("Killer/Name").setText(boss.m_playerName);
    row.child("Killer/Guild").setText(guildText(boss.m_serverName, boss.m_guildName));
    showItemCells(row.child("Items"), cells(boss.m_itemList, boss.m_coinList));
  }

  // Copied from the message, as the panel redraws from it and passes it on when leaving.
  msg::GS2U_BattlefieldMapResult result_;

 public:
  void Show(const msg::GS2U_BattlefieldMapResult& result) {
    result_ = result;
    // A result that is opened in the city is not registered, so closing it there is enough.
    if (isFight()) showsAgain([result] { BattlefieldResultPanel.Open(result); });
  }
};

}  // namespace

SCREEN(BattlefieldResultPanel, Panel)

}  // namespace layer
