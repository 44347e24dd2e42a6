#include "features/ladder/King1V1TrophyDevelopManager.h"

#include "features/growth/GrownKind.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/King1V1TrophyDevelopManager.h"
#include "shared/cells/CW.h"

namespace King1V1TrophyDevelopManager {
namespace {

// An item gives a trophy at a stage and a grade. What the player's own has reached turns into something else.
std::optional<GrownKind::Again> again(int64_t itemId) {
  using namespace ScriptCallHost;
  const int64_t cup = GetItemOrder(itemId), grade = GetItemDetailedType2(itemId),
                stage = GetItemDetailedType3(itemId);
  const Cup* has = GetCupInfoIndex(cup);
  if (!CheckIsShowRepeatWindow(itemId)) {
    SetIsShowActivePanel(has && has->m_chara < grade && stage == 1);
    return {};
  }
  if (!has) return {};
  const std::string name =
      GetStringWithParams(GetStr(3), GetStr(50 + has->m_chara), CupName(cup), has->m_stage);
  const int64_t quality = GetItemPinzhi(GetLMatch1v1CupGradeUpShowID(cup, has->m_chara));
  GrownKind::Again again{.asks = String("Hjsx_text6", CW::WPZ(quality, name))};
  if (stage <= has->m_stage) addGoods(again.gives, LMatch1v1CupData.Get(key(cup, stage)).orEmpty().Return);
  if (grade <= has->m_chara)
    addGoods(again.gives, LMatch1v1CupGradeUpData.Get(key(cup, grade)).orEmpty().Return);
  return again;
}

const GrownKind trophies{
    {.number = ArrivedPanelEnum::Trophy, .name = CupName, .givers = {79}, .again = again, .rewards = {8}}};

}  // namespace
}  // namespace King1V1TrophyDevelopManager
