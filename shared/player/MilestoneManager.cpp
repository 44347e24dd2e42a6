/*
 * Keeps the server's list of milestones for the account and works out from it and the table what
 * is activated, bought, sold out and gained. Activating and buying only send a request: the list
 * changes when GS2U_actionHintData replaces it, after which the view is told. The other two
 * handlers just show how a request went. The menu button, the screens and callers outside the
 * layer share the same queries.
 */
#include "shared/player/MilestoneManager.h"

#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/lookUp.h"
#include "core/message.h"
#include "core/str.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/MilestoneManager.h"
#include "shared/attributes/PropertiesManager.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/gains/GotItems.h"
#include "shared/items/ItemWayManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"

namespace layer {
namespace MilestoneManager {
namespace {

struct State {
  List<msg::Milestone> data_list;
};
AccountState<State> state;

constexpr int64_t noDiamondsError = 144008, noCoinsError = 144007;

// Null when the server hasn't listed the milestone. The result points into data_list, so it must
// not be kept past the next GS2U_actionHintData, which replaces the list.
const msg::Milestone* find(int64_t id) { return lookUp(state->data_list, id, &msg::Milestone::m_dataID); }

const MainMenuEntry entry{
    {.name = "ActionBtn",
     .shows = [] { return !state->data_list.empty(); },
     .red = [] { return waitsForActivation(currentMilestone()); },
     .press = [] { MilestonesPanel.Open(); },
     .textKey = "OPEN_DEVE"}};

void GS2U_actionHintData(const msg::GS2U_actionHintData& all) {
  state->data_list = all.m_data_list;
  view.tell(&View::milestonesChanged);
}

void GS2U_activePlayerAttrResult(const msg::GS2U_activePlayerAttrResult& reply) {
  if (reply.m_result == 0) CommonNotice::floatText(ScriptCallHost::GetStringByName("Activatesucc"));
  else refused(reply.m_result);
}

// A lack of currency closes the goods panel and shows the ways to get that currency, while other
// errors leave the panel open. On success, the row with the bought number tells which item and
// count to show.
void GS2U_buyActionItemResult(const msg::GS2U_buyActionItemResult& reply) {
  if (reply.m_result != 0 && reply.m_result != noDiamondsError && reply.m_result != noCoinsError) {
    refused(reply.m_result);
    return;
  }
  MilestoneGoodsPanel.Close();
  if (reply.m_result == noDiamondsError) ItemWayManager::show(CurrencyItem::boundDiamonds);
  else if (reply.m_result == noCoinsError) ItemWayManager::show(CurrencyItem::coins);
  else
    for (const auto& [number, item, count] : rowsOf<3>(ActionHintData.Get(reply.m_dataID)->BuyItem))
      if (number == reply.m_buyNumber) CommonNotice::showGained({{.m_itemId = item, .m_itemNum = count}});
}

const Handlers handlers{GS2U_actionHintData, GS2U_activePlayerAttrResult, GS2U_buyActionItemResult};

}  // namespace

int64_t currentMilestone() {
  int64_t listed = state->data_list.size();
  // Ids that the server hasn't listed are skipped. When all are activated, the id equal to the
  // length of the list is taken as the last, which relies on ids that run from 1 without gaps:
  // with three listed and activated, the result is 3. An empty list gives 0.
  for (int64_t id : ActionHintData.keys())
    if (auto milestone = find(id); milestone && (!milestone->m_isActive || id == listed)) return id;
  return 0;
}

int64_t activatedMilestones() { return std::ranges::count(state->data_list, 1, &msg::Milestone::m_isActive); }

int64_t nextMilestone() {
  // A level equal to the row's isn't passed yet: with rows at 50 and 100, level 50 gives the first
  // and 51 the second. This relies on rows in rising order of level.
  for (const auto& row : ActionHintData.rows())
    if (row.Level >= PlayerInfo::me().level) return row.ID;
  return 1;
}
bool hasWaitingMilestone() {
  return std::ranges::any_of(state->data_list, [reached = nextMilestone()](const auto& milestone) {
    return milestone.m_dataID <= reached && !milestone.m_isActive;
  });
}

static void showMilestone(int64_t id, Node parent) {  // its picture
  const Node cell = Prefabs::loadOnce(parent, str(id), "UI/Prefabs/CommonUI/Fail_Prefabs");
  cell.setTexture(ActionHintData.Get(id).orEmpty().Picture);
  cell.setActive(true);
  cell.onPress([] {});  // taps go no further
}

bool waitsForActivation(int64_t id) {
  auto milestone = find(id);
  return milestone && !milestone->m_isActive;
}

bool isBought(int64_t id, int64_t goods) {
  auto milestone = find(id);
  return milestone && contains(milestone->m_buyItem_list, goods);
}

// An unlisted milestone counts as one with nothing bought, so all its goods are left.
int64_t goodsLeft(int64_t id) {
  auto milestone = find(id);
  return ActionHintData.Get(id)->BuyItem.size() - (milestone ? milestone->m_buyItem_list.size() : 0);
}

bool isSoldOut(int64_t id) { return find(id) && goodsLeft(id) <= 0; }

std::vector<int64_t> soldOutMilestones() {
  std::vector<int64_t> ids;
  // Ids that the table lacks are passed over before isSoldOut() can read their row.
  for (const auto& milestone : state->data_list)
    if (ActionHintData.Get(milestone.m_dataID) && isSoldOut(milestone.m_dataID))
      ids.push_back(milestone.m_dataID);
  std::ranges::reverse(ids);
  return ids;
}

List<List<int64_t>> activeBonus() {
  const int64_t activated = activatedMilestones();
  List<List<int64_t>> bonus;
  using namespace PropertiesManager;
  // The number of activated milestones serves as the last id to add, which relies on their being
  // activated in order from 1: with two activated, rows 1 and 2 are summed. A property that none
  // of them names is left out rather than listed as 0.
  for (int64_t property : {hitPoints, attack, defence}) {
    std::optional<int64_t> sum;
    for (int64_t id = 1; id <= activated; ++id)
      for (const auto& [attribute, value] : rowsOf<2>(ActionHintData.Get(id)->Attribute))
        if (attribute == property) sum = sum.value_or(0) + value;
    if (sum) bonus.push_back({property, *sum});
  }
  return bonus;
}

std::string bonusText(const List<List<int64_t>>& bonus) {
  std::string text;
  // Properties count from 1 but their text keys from 0, so property 1 is named by AttributeName0.
  for (const auto& [property, value] : rowsOf<2>(bonus))
    text += str("   ", ScriptCallHost::GetStringByName(str("AttributeName", property - 1)), " : ", value);
  return text;
}

void activateMilestone(int64_t id) { send(msg::U2GS_activePlayerAttr{.m_dataID = id}); }

void buyMilestoneGoods(int64_t id, int64_t goods) {
  send(msg::U2GS_buyActionItem{.m_dataID = id, .m_buyNumber = goods});
}

}  // namespace MilestoneManager

namespace CommonUI {  // where others look for them
using MilestoneManager::hasWaitingMilestone, MilestoneManager::currentMilestone,
    MilestoneManager::nextMilestone, MilestoneManager::activatedMilestones, MilestoneManager::showMilestone;
}

namespace ActionHintInfoManager = MilestoneManager;  // its name outside the layer
MODULE("manager/ActionHintInfoManager", ActionHintInfoManager)
MODULE(
    "manager/CommonUI", CommonUI, knownAs("ActionHint", hasWaitingMilestone),
    knownAs("ActionHint_ActiveID", currentMilestone), knownAs("ActionHint_index", nextMilestone),
    knownAs("ActionHint_jihouID", activatedMilestones), knownAs("ActionHintPrefabs", showMilestone))

}  // namespace layer
