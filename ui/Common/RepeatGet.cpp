/*
 * Asks before an item is used whose mount, wing, pet, title or the like the player owns already,
 * and shows what it will turn into. ShowRepeatGetWindow finds the kind by the item's use type,
 * checks ownership and reads the replacement from that kind's table; trophies take their own path
 * through askAboutTrophy. Both end in ask, whose confirm button sends the use message.
 */
#include "host/Items.h"
#include "host/Texts.h"
#include "manager/AchievementManager.h"
#include "manager/DataManager.h"
#include "manager/DragonGodPanelManager.h"
#include "manager/GetItemShowManager.h"
#include "manager/ItemBagBaseClass.h"
#include "manager/MountManagerNew.h"
#include "manager/PetManager.h"
#include "manager/WingManager.h"
#include "ui/1V1KingPanel/King1V1TrophyDevelopManager.h"
#include "ui/ColorWrap/CW.h"
#include "ui/Common/CommonNotice.h"
#include "ui/Common/GotItems.h"
#include "ui/HolyPanel/HolyManager.h"

namespace CommonNotice {
namespace {

// A title counts as owned only if its TimeLimit is 0 and its achievement state isn't 0, so one
// with a limit can be used again without a question.
bool ownsTitle(int64_t id) {
  return DataManager::Get("titleData", "TimeLimit", id) == Value(0) &&
         AchievementManager::QueryAchiState(id) != 0;
}

// Items that activate something, and the column that tells what a second one turns into.
struct Kind {
  // Matched against the item's use type; owns then gets the item's first use parameter.
  int64_t useType;
  bool (*owns)(int64_t id);
  std::string_view table, column;
  // Completes the row's key: parameter 5 with "_0" reads row "5_0", and without an ending row "5".
  std::string_view keyEnd = {};
};
// The trophy is missing from kinds because what it gives depends on both stage and grade, which
// one table and column can't tell.
constexpr int64_t title = 18, trophy = 79;
constexpr Kind kinds[] = {
    {37, [](int64_t id) { return MountManagerNew::mounts.isOwned(id); }, "MountStarNewData", "NeedItem",
     "_0"},
    {38, [](int64_t id) { return WingManager::wings.isOwned(id); }, "WingStarNewData", "NeedItem", "_0"},
    {39, [](int64_t id) { return PetManager::pets.isOwned(id); }, "PetStarData", "NeedItem", "_0"},
    {40, DragonGodPanelManager::bGodActivedByCfgId, "DragonBaseNewData", "Recount"},
    {41, DragonGodPanelManager::bGodActivedByCfgId, "DragonBaseNewData", "Recount"},
    {42, DragonGodPanelManager::bGodActivedByCfgId, "DragonBaseNewData", "Recount"},
    {43, HolyManager::GetTargetHolyActive, "HallowsStarNewData", "NeedItem", "_0"},
    {title, ownsTitle, "titleData", "Recount"},
};

// Cancelling has no action of its own and sends nothing. On confirming, the callbacks are set
// before the message goes out, so they are in place when the answer comes.
void ask(std::string content, ConfirmShowInfo::Items gives, std::string count, int64_t id, Callback<> leave,
         Callback<> back) {
  Confirm({.m_title = "提示",
           .m_content = std::move(content),
           .m_itemId = std::move(gives),
           .m_itemCount = std::move(count),
           .m_btns = {{"取消"}, {"确定", [=] {
                                   GetItemShowManager::SetCallback(leave, back);
                                   ItemBagBaseClass::SendUseItemMessage(id, 1);
                                 }}}});
}

// What the trophy's stage and grade that the item would give again turn into.
List<ItemCellData> trophyGives(int64_t cup, int64_t stage, int64_t grade,
                               const King1V1TrophyDevelopManager::Cup& has) {
  List<ItemCellData> gives;
  // Rows are keyed by cup and step, such as "2_3" for step 3 of cup 2, and each pair in "Return"
  // is an item id and an amount.
  auto add = [&](std::string_view table, int64_t step) {
    for (const Value& pair : DataManager::Get(table, "Return", str(cup, "_", step)).list())
      gives.push_back({.m_itemId = pair.list()[0].whole(), .m_itemNum = pair.list()[1].whole()});
  };
  // Stage and grade are judged apart. If the player has stage 3 and grade 2, an item of stage 2
  // and grade 4 gives back only what the stage is worth.
  if (stage <= has.m_stage) add("LMatch1v1CupData", stage);
  if (grade <= has.m_chara) add("LMatch1v1CupGradeUpData", grade);
  return gives;
}

bool askAboutTrophy(int64_t id, int64_t itemId, Callback<> leave, Callback<> back) {
  namespace Trophy = King1V1TrophyDevelopManager;
  using namespace ScriptCallHost;
  int64_t cup = GetItemOrder(itemId), grade = GetItemDetailedType2(itemId),
          stage = GetItemDetailedType3(itemId);
  auto has = Trophy::GetCupInfoIndex(cup);
  if (!Trophy::CheckIsShowRepeatWindow(itemId)) {
    // Set on each use that needs no question: true only if the player has this cup at a lower
    // grade and the item is of stage 1.
    Trophy::SetIsShowActivePanel(has && has->m_chara < grade && stage == 1);
    return false;
  }
  if (!has) return false;
  // The name tells what the player has, not what the item would give; the grade's word is text 50
  // + m_chara, so 52 for a grade of 2.
  std::string name = GetStringWithParams(Trophy::GetStr(3), Trophy::GetStr(50 + has->m_chara),
                                         Trophy::CupName(cup), has->m_stage);
  int64_t quality = GetItemPinzhi(Trophy::GetLMatch1v1CupGradeUpShowID(cup, has->m_chara));
  ask(String("Hjsx_text6", CW::WPZ(quality, name)), trophyGives(cup, stage, grade, *has), "", id, leave,
      back);
  return true;
}

}  // namespace

// id goes into the use message, while itemId is for looking things up. After true the confirm
// button does the using, so the caller mustn't; after false nothing has been sent.
bool ShowRepeatGetWindow(int64_t id, int64_t itemId, Callback<> leave, Callback<> back) {
  int64_t useType = ScriptCallHost::GetItemUseType(itemId), param = ScriptCallHost::GetItemUseParam1(itemId);
  if (useType == trophy) return askAboutTrophy(id, itemId, leave, back);
  auto kind = std::ranges::find(kinds, useType, &Kind::useType);
  if (kind == std::end(kinds) || !kind->owns(param)) return false;

  Value gives = DataManager::Get(kind->table, kind->column, str(param, kind->keyEnd));
  // A missing or empty replacement asks nothing, even though the thing is owned.
  if (gives.empty() || gives.list().empty()) return false;
  // A title's column is a single flat pair, the others hold a list of pairs, of which the first is
  // shown. The title's pair starts with a currency type, so type 3 becomes item 1003.
  const auto& pair = useType == title ? gives.list() : gives.list()[0].list();
  int64_t item = useType == title ? pair[0].whole() + 1000 : pair[0].whole();
  ask(ScriptCallHost::GetStringWithParams("由于你已经激活{0}，使用该物品将获得以下道具",
                                          GetIconSprite::GetItemName(itemId)),
      item, str(pair[1].whole()), id, leave, back);
  return true;
}

}  // namespace CommonNotice
