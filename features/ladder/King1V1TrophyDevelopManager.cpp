#include "features/ladder/King1V1TrophyDevelopManager.h"

#include "features/growth/GrownKind.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/cells/CW.h"

namespace King1V1TrophyDevelopManager {
namespace {

std::string name(int64_t cup) { return nameOf({.cup = cup}); }

// An item gives a trophy at a stage and a grade. What the player's own has reached turns into something else.
std::optional<GrownKind::Again> again(int64_t itemId) {
  const Trophy item = ofItem(itemId);
  const auto has = owned(item.cup);
  if (!has || (item.grade > has->m_chara && (item.stage > has->m_stage || item.stage == 1))) return {};

  const Trophy own = trophy(item.cup);
  const auto shown = LMatch1v1CupGradeUpData.Get(key(own.cup, own.grade));
  const int64_t quality = ScriptCallHost::GetItemPinzhi(shown.orEmpty().ShowID);
  GrownKind::Again again{.asks = ScriptCallHost::String("Hjsx_text6", CW::WPZ(quality, nameOf(own)))};
  if (item.stage <= own.stage)
    addGoods(again.gives, LMatch1v1CupData.Get(key(item.cup, item.stage)).orEmpty().Return);
  if (item.grade <= own.grade)
    addGoods(again.gives, LMatch1v1CupGradeUpData.Get(key(item.cup, item.grade)).orEmpty().Return);
  return again;
}

const GrownKind trophies{
    {.number = ArrivedPanelEnum::Trophy, .name = name, .givers = {79}, .again = again, .rewards = {8}}};

}  // namespace
}  // namespace King1V1TrophyDevelopManager
