/*
 * Asks before an item is used that would activate something the player already has, and shows what
 * it turns into instead. ShowRepeatGetWindow() returns true if it has put the question and false
 * if there was nothing to ask. Most items are looked up by use type in `kinds`; a trophy has a
 * stage and a grade to compare, so askAboutTrophy() handles it. Both ways end in ask(), which
 * sends the use once the player agrees.
 */
#include "features/achievements/AchievementManager.h"
#include "features/bag/ItemBagBaseClass.h"
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/deepholies/HolyManager.h"
#include "features/gods/DragonGodPanelManager.h"
#include "features/ladder/King1V1TrophyDevelopManager.h"
#include "features/player/PlayerInfo.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/AchievementManager.h"
#include "schema/DragonGodPanelManager.h"
#include "schema/HolyManager.h"
#include "schema/King1V1TrophyDevelopManager.h"
#include "schema/MountManagerNew.h"
#include "schema/PetManager.h"
#include "schema/WingManager.h"
#include "shared/cells/CW.h"
#include "shared/gains/GetItemShowManager.h"
#include "shared/gains/GotItems.h"
#include "shared/notices/CommonNotice.h"

namespace CommonNotice {
namespace {

using Amounts = List<List<int64_t>>;  // of items

// The table is a template argument, so each table yields a plain function that fits Kind::gives.
// The amounts come from the row with second key 0.
template <auto& stars>
Amounts ofNewStar(int64_t id) {
  return stars.Get(key(id, 0)).orEmpty().NeedItem;
}
Amounts ofGod(int64_t id) { return DragonBaseNewData.Get(id).orEmpty().Recount; }

bool ownsTitle(int64_t id) {
  auto row = titleData.Get(id);
  // A title with a time limit doesn't count as owned, so its item is used without a question.
  return row && row->TimeLimit == 0 && AchievementManager::QueryAchiState(id) != 0;
}
Amounts ofTitle(int64_t id) {  // one currency
  // Get() isn't checked here: ownsTitle() must have found the row first, as ShowRepeatGetWindow()
  // ensures by calling `owns` before `gives`. A Recount of {3, 500} becomes 500 of the item that
  // stands for currency 3.
  const auto& amount = titleData.Get(id)->Recount;
  return amount.empty() ? Amounts() : Amounts{{CurrencyType::asItem(amount[0]), amount[1]}};
}

// Items that activate something, and what a second one turns into: the first of its amounts.
struct Kind {
  int64_t useType;
  bool (*owns)(int64_t id);
  Amounts (*gives)(int64_t id);
};
constexpr Kind kinds[] = {
    {37, [](int64_t id) { return MountManagerNew::mounts.isOwned(id); }, ofNewStar<MountStarNewData>},
    {38, [](int64_t id) { return WingManager::wings.isOwned(id); }, ofNewStar<WingStarNewData>},
    {39, [](int64_t id) { return PetManager::pets.isOwned(id); }, ofNewStar<PetStarData>},
    {40, DragonGodPanelManager::bGodActivedByCfgId, ofGod},
    {41, DragonGodPanelManager::bGodActivedByCfgId, ofGod},
    {42, DragonGodPanelManager::bGodActivedByCfgId, ofGod},
    {43, HolyManager::GetTargetHolyActive, ofNewStar<HallowsStarNewData>},
    {18, ownsTitle, ofTitle},
};
constexpr int64_t trophy = 79;

// The first button has no action, so after a refusal nothing is sent and neither `leave` nor
// `back` is handed on.
void ask(
    std::string content, ConfirmShowInfo::Items gives, std::string count, int64_t id, Callback<> leave,
    Callback<> back) {
  Confirm(
      {.m_title = "提示",
       .m_content = std::move(content),
       .m_itemId = std::move(gives),
       .m_itemCount = std::move(count),
       .m_btns = {{"取消"}, {"确定", [=] {
                               // Set before the message goes out, so that the callbacks are in
                               // place when the gains arrive.
                               GetItemShowManager::SetCallback(leave, back);
                               ItemBagBaseClass::SendUseItemMessage(id, 1);
                             }}}});
}

// What the trophy's stage and grade that the item would give again turn into.
List<ItemCellData> trophyGives(
    int64_t cup, int64_t stage, int64_t grade, const King1V1TrophyDevelopManager::Cup& has) {
  List<ItemCellData> gives;
  auto add = [&](const Amounts& amounts) {
    for (const auto& amount : amounts) gives.push_back({.m_itemId = amount[0], .m_itemNum = amount[1]});
  };
  // Stage and grade are judged apart. If the player has stage 3 and grade 2, an item of stage 3
  // and grade 4 returns the amounts for the stage but none for the grade.
  if (stage <= has.m_stage) add(LMatch1v1CupData.Get(key(cup, stage)).orEmpty().Return);
  if (grade <= has.m_chara) add(LMatch1v1CupGradeUpData.Get(key(cup, grade)).orEmpty().Return);
  return gives;
}

bool askAboutTrophy(int64_t id, int64_t itemId, Callback<> leave, Callback<> back) {
  namespace Trophy = King1V1TrophyDevelopManager;
  using namespace ScriptCallHost;
  int64_t cup = GetItemOrder(itemId), grade = GetItemDetailedType2(itemId),
          stage = GetItemDetailedType3(itemId);
  auto has = Trophy::GetCupInfoIndex(cup);
  if (!Trophy::CheckIsShowRepeatWindow(itemId)) {
    // Set on each use that needs no question, to false as well as true, so that no value from an
    // earlier item remains. It is true if the cup is owned at a lower grade and the item is of
    // stage 1.
    Trophy::SetIsShowActivePanel(has && has->m_chara < grade && stage == 1);
    return false;
  }
  // Everything below reads the cup's record, so without one there is no question.
  if (!has) return false;
  std::string name = GetStringWithParams(
      Trophy::GetStr(3), Trophy::GetStr(50 + has->m_chara), Trophy::CupName(cup), has->m_stage);
  int64_t quality = GetItemPinzhi(Trophy::GetLMatch1v1CupGradeUpShowID(cup, has->m_chara));
  // A trophy can return several things, so it passes a list of cells that hold their own numbers
  // and leaves the count text empty.
  ask(String("Hjsx_text6", CW::WPZ(quality, name)), trophyGives(cup, stage, grade, *has), "", id, leave,
      back);
  return true;
}

}  // namespace

bool ShowRepeatGetWindow(int64_t id, int64_t itemId, Callback<> leave, Callback<> back) {
  int64_t useType = ScriptCallHost::GetItemUseType(itemId), param = ScriptCallHost::GetItemUseParam1(itemId);
  if (useType == trophy) return askAboutTrophy(id, itemId, leave, back);
  auto kind = std::ranges::find(kinds, useType, &Kind::useType);
  // An unknown use type ends the test before `kind` is dereferenced, as `kind` then points past
  // the table.
  if (kind == std::end(kinds) || !kind->owns(param)) return false;

  const Amounts gives = kind->gives(param);
  // Guards gives[0] below. An owned thing that turns into nothing is not worth a question.
  if (gives.empty()) return false;
  // Of the amounts {{501, 20}, {502, 5}} the dialog names item 501 with "20" and leaves out the
  // second.
  ask(ScriptCallHost::GetStringWithParams(
          "由于你已经激活{0}，使用该物品将获得以下道具", GetIconSprite::GetItemName(itemId)),
      gives[0][0], str(gives[0][1]), id, leave, back);
  return true;
}

}  // namespace CommonNotice
