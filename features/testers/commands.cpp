/*
 * Builds three lists of buttons for the testers' panel and carries out what a pressed one stands
 * for. The buttons are rows of constant tables; a row's position becomes the id of its entry, and
 * the press function reads the same table at that id. A row holds either a finished line for the
 * server or a function, which sends commands, often built from the tester's count, or calls the
 * client's own managers. The wedding list goes on past its table with keepsakes, whose ids are
 * shifted by the table's length.
 */
#include "core/message.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/couples/wedding/LoveTaskManager.h"
#include "features/guild/camp/GuildCampManager.h"
#include "features/login/AntiAddictionManager.h"
#include "features/testers/TesterLine.h"
#include "features/testers/testers.h"
#include "host/GameSceneManager.h"
#include "host/PlayerPrefs.h"
#include "host/Texts.h"
#include "host/Weddings.h"
#include "schema/AlbumManager.h"
#include "schema/DungeonManager.h"
#include "schema/KeepsakeManager.h"
#include "schema/LadderManager.h"
#include "shared/careers/CareerStageManager/CareerStageManager.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"

namespace layer::testers {
namespace {

using ScriptCallHost::phrase;

// A button that sends a line to the server, or runs a function.
struct Command {
  std::string_view text;
  std::string_view line = {};
  // Wins over line when set. It is a plain pointer, so a row can't carry captured state, and fixed
  // arguments come in as template parameters.
  void (*run)(const TesterInput& pressed) = nullptr;
};

// The first row gets id 0, since the size is read before the entry is added.
List<Entry> listed(std::span<const Command> commands) {
  List<Entry> entries;
  for (const Command& command : commands) entries.push_back({phrase(command.text), entries.size()});
  return entries;
}
void press(const Command& command, const TesterInput& pressed) {
  if (command.run) command.run(pressed);
  else TesterLine::send(command.line);
}

// ---- weddings ----

// Does what the server's answer does when a step of the love task is finished.
template <int64_t step>
void finishLoveTask(const TesterInput&) {
  constexpr int64_t finished = 2;
  // The handler is called directly, so the step doesn't wait for an answer from the server.
  LoveTaskManager::GS2U_SubmitLoveTaskRet({.m_type = finished, .m_step = step});
}

constexpr Command ofWeddings[] = {
    {"加友度50", "#addLoveAll 50"},
    {"加友度100", "#addLoveAll 100"},
    {"加友度500", "#addLoveAll 500"},
    {"加友度1000", "#addLoveAll 1000"},
    {"加友度5000", "#addLoveAll 5000"},
    {"减友度50", "#decLoveAll 50"},
    {"减友度100", "#decLoveAll 100"},
    {"减友度500", "#decLoveAll 500"},
    {"减友度1000", "#decLoveAll 1000"},
    {"减友度5000", "#decLoveAll 5000"},
    {"定亲状态", "#makeFriend 1"},
    {"成亲状态", "#makeFriend 2"},
    {"离婚", "#wb "},
    {"开始低级典礼", "#startLow"},
    {"开始高级典礼", "#startHigh"},
    {"单独拜堂", "#startAlone"},
    {"信物ALL", "#r 0"},
    {"开始典礼", "#startMarry"},
    {"定3生1", {}, finishLoveTask<1>},
    {"定3生2", {}, finishLoveTask<2>},
    {"定3生3", {}, finishLoveTask<3>},
};

// ---- all kinds of commands ----

// Sends a command with this amount, multiplied by the count that the tester has chosen.
template <const char* command, int64_t amount>
void addAmount(const TesterInput& pressed) {
  // With a count of 3, surrpoint gets 300. The product for exp fits into 64 bits up to a count of
  // 92233.
  TesterLine::command(command, amount * pressed.count);
}
template <int64_t itemId>
void getThousands(const TesterInput& pressed) {
  TesterLine::command("getitem", itemId, 1000 * pressed.count);
}
// Named arrays, because a string literal can't be a template argument of type const char*.
constexpr char exp[] = "exp", surrpoint[] = "surrpoint", addStamina[] = "addStamina",
               addFightValue[] = "addFightValue";

void addSearchPoints(const TesterInput& pressed) {
  TesterLine::command("addSearchValue", 10 * pressed.count);
  // Shows the amount asked for, 20 for a count of 2, without waiting for the server's answer.
  say("探索值{0}", 10 * pressed.count);
}
void openAllFunctions(const TesterInput&) {
  TesterLine::command("openAllFunc");
  say("开启所有功能");
}
void openDungeons(const TesterInput&) {
  for (int64_t dungeon : {118310, 424101, 506106, 616204, 1510048}) TesterLine::command("dungeonTo", dungeon);
}
void openVip(const TesterInput&) {
  TesterLine::send("#vip 1000000000");
  TesterLine::send("#vip_ac 100");
}

// Gets twenty of each wish card, and raises each card by three stars.
void prepareWishes(const TesterInput&) {
  List<int64_t> cards;
  for (int64_t first : {1320101, 1320201})
    for (int64_t card = first; card < first + 6; ++card) cards.push_back(card);
  for (int64_t card : cards) TesterLine::command("getitem", card, 20);
  // The message names just the card, so three stars take three equal messages, 36 for the twelve
  // cards; star merely counts them.
  for (int64_t card : cards)
    for (int star = 1; star <= 3; ++star) send(msg::U2GS_CardAddStar{.m_card_id = card}, each);
}
void prepareEngagement(const TesterInput&) {
  for (int64_t item :
       {102001060, 102001056, 102001055, 102001057, 102001058, 102001059, 102001049, 102001050, 102001051,
        102001052, 102001073, 102001072})
    TesterLine::command("getitem", item, 999, 0);
}

// Opens the story at that chapter. False: the player hasn't reached it yet.
bool openChapter(int64_t chapter) {
  const auto& order = DungeonBaseNewData.Get(ServerValueManager::info().storyReached).orEmpty().Oder;
  // Without a row or a value there is no chapter to compare with: nothing opens, and true keeps
  // the callers from showing their notice.
  if (order.empty()) return true;
  // With the story at chapter 18, chapter 19 is refused; at 19 it opens.
  if (chapter > order[0]) return false;
  DungeonWays::openMainStory(chapter);
  return true;
}
void openEasy(const TesterInput&) { openChapter(1); }
void openHard(const TesterInput&) {
  if (!openChapter(19)) say("未开启困难难度");
}
void openNightmare(const TesterInput&) {
  if (!openChapter(34)) say("未开启噩梦难度");
}

void finishCareerTask(const TesterInput&) {
  const auto tasks = CareerStageManager::tasksLeft();
  // Completes the task with the lowest number, one for a press. The check comes first because
  // min_element of an empty range gives its end, which must not be read.
  if (!tasks.empty()) TesterLine::command("completetask", *std::ranges::min_element(tasks));
}

void liftStarLimit(const TesterInput&) {
  DungeonManager::liftStarLimit();
  say("取消副本三星通关限制");
}

void addBuff(const TesterInput& pressed) {
  if (auto buff = pressed.number()) GameSceneManager::AddClientBuff(PlayerInfo::me().id, *buff);
}

// Turns the chat's filter of forbidden words off and on again. On the device the key is 1 while it is off.
constexpr std::string_view uncheckedWordsKey = "UnCheckChatInfo", checkOff = "关闭聊天铭感词";
void switchWordFilter(const TesterInput& pressed) {
  // The stored value is still the old one here: 0 means that the filter is on, so this press turns
  // it off.
  const bool off = PlayerPrefs::GetInt(uncheckedWordsKey) == 0;
  // Stored as 1 or 0, so that commands() can choose the right text when the list is made again.
  PlayerPrefs::SetInt(uncheckedWordsKey, off);
  ChatManager::turnOffWordFilter(off);
  // The button names what the next press will do, not the present state.
  pressed.button.setText(phrase(off ? "启用聊天铭感词" : checkOff));
}

void setAge(const TesterInput& pressed) {
  if (auto age = pressed.number()) AntiAddictionManager::setAge(*age);
  else say("在输入框中输入目标年龄");
}

// Plays the scene in which the boss of that weekday comes to the guild's feast.
template <int64_t weekday>
void showBoss(const TesterInput&) {
  const auto& boss = DinnerBossBaseData.Get(weekday).orEmpty().Boss;
  // Needs the second value of the first group; a missing row or a shorter group shows nothing.
  if (!boss.empty() && boss[0].size() > 1) GuildCampManager::showBirth(boss[0][1]);
}

void askForLadder(const TesterInput& pressed) {
  // A count of 1 sends one request, a count of 3 sends six.
  const int64_t times = pressed.count == 1 ? 1 : 2 * pressed.count;
  for (int64_t i = 0; i < times; ++i) send(msg::U2GS_GetKing1v1UI{}, quietly);
}

// Rows may be moved or inserted freely, since ids are taken from the positions and the word
// filter's row is found by its text.
constexpr Command ofAllKinds[] = {
    {"God", "#god"},
    {"Vip 12 12", "#vip 12 999"},
    {"生成GM奖励", "#addRewardsData"},
    {"开启所有功能", {}, openAllFunctions},
    {"探索值×", {}, addSearchPoints},
    {"经验 99999999999999 * ", {}, addAmount<exp, 99999999999999>},
    {"臣服点 100 * ", {}, addAmount<surrpoint, 100>},
    {"精力值 100 * ", {}, addAmount<addStamina, 100>},
    {"解锁副本", {}, openDungeons},
    {"比武值", {}, addAmount<addFightValue, 100>},
    {"装备精炼石1000", {}, getThousands<102001002>},
    {"装备洗炼石1000", {}, getThousands<102001003>},
    {"进阶丹1000", {}, getThousands<102001006>},
    {"剧情简单副本", {}, openEasy},
    {"剧情困难副本", {}, openHard},
    {"剧情噩梦副本", {}, openNightmare},
    {"清除营CD", "#clearcampcd"},
    {"许愿准备", {}, prepareWishes},
    {"开通VIP", {}, openVip},
    {"订婚准备", {}, prepareEngagement},
    {"完成一次转职任务", {}, finishCareerTask},
    {"取消副本三星通关限制", {}, liftStarLimit},
    {"客户端加Buff", {}, addBuff},
    {checkOff, {}, switchWordFilter},
    {"设置年龄", {}, setAge},
    {"篝火4分钟", "#bb_open 20 180 240"},
    {"篝火快速Boss", "#bb_open 20 180 480"},
    {"篝火默认", "#bb_open 60 600 900"},
    {"Boss1", {}, showBoss<1>},
    {"Boss2", {}, showBoss<2>},
    {"Boss3", {}, showBoss<3>},
    {"Boss4", {}, showBoss<4>},
    {"Boss5", {}, showBoss<5>},
    {"Boss6", {}, showBoss<6>},
    {"Boss7", {}, showBoss<7>},
    {"请求王者1V1活动", {}, askForLadder},
};

// ---- recharges ----

constexpr Command ofRecharges[] = {
    {"周卡", "#recharge1 180 10744 WEEKY_CARD 181211"},
    {"终身卡", "#recharge1 2880 10744 FOREVER_CARD 181213"},
    {"充值6元", "#recharge1 60 10744 tt 181201"},
    {"充值30元", "#recharge1 300 10744  tt 181202"},
    {"充值68元", "#recharge1 680 10744  tt 181203"},
    {"充值128元", "#recharge1 1280 10744  tt 181204"},
    {"充值328元", "#recharge1 3280 10744  tt 181205"},
    {"充值648元", "#recharge1 6480 10744  tt 181206"},
    {"天天直购3元", "#recharge1 30 10744 DIRECT_BUY1 181208"},
    {"天天直购6元", "#recharge1 60 10744 DIRECT_BUY2 181209"},
    {"天天直购12元", "#recharge1 120 10744 DIRECT_BUY3 181210"},
    {"特权订阅", "#recharge1 120 10744 SUBSCRIBE_MONTH 181218"},
};

}  // namespace

// The fixed buttons, and behind them one for each keepsake.
List<Entry> weddings() {
  List<Entry> entries = listed(ofWeddings);
  // Keepsake IDs must not be negative, or their entries would fall among the fixed buttons.
  for (const auto& keepsake : LoveTokenBaseData.rows())
    entries.push_back({keepsake.Name, std::ssize(ofWeddings) + keepsake.ID});
  return entries;
}
void pressWedding(const Entry& entry, const TesterInput& pressed) {
  // The table has 21 rows, so ids 0 to 20 are fixed buttons, and id 24 is keepsake 3, sent as r
  // with 3.
  constexpr int64_t fixed = std::ssize(ofWeddings);
  if (entry.id < fixed) press(ofWeddings[entry.id], pressed);
  else TesterLine::command("r", entry.id - fixed);
}

List<Entry> commands() {
  List<Entry> entries = listed(ofAllKinds);
  // Matches the row by its phrased text, since that is what listed() stored. Just this copy
  // changes; the id stays, so the press still reaches switchWordFilter.
  if (PlayerPrefs::GetInt(uncheckedWordsKey))
    for (Entry& entry : entries)
      if (entry.text == phrase(checkOff)) entry.text = phrase("开启聊天铭感词");
  return entries;
}
// The id is an index into the table, so the entry has to come from commands().
void pressCommand(const Entry& entry, const TesterInput& pressed) { press(ofAllKinds[entry.id], pressed); }

List<Entry> recharges() { return listed(ofRecharges); }
void pressRecharge(const Entry& entry, const TesterInput& pressed) { press(ofRecharges[entry.id], pressed); }

}  // namespace layer::testers
