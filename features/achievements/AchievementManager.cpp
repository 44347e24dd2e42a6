#include "features/achievements/AchievementManager.h"

#include "features/growth/GrownKind.h"
#include "features/player/PlayerInfo.h"
#include "host/Items.h"
#include "schema/AchievementManager.h"

namespace AchievementManager {
namespace {

// A title that lasts for ever turns into a currency when it comes again.
std::optional<GrownKind::Again> again(int64_t itemId) {
  const int64_t id = ScriptCallHost::GetItemUseParam1(itemId);
  auto row = titleData.Get(id);
  if (!row || row->TimeLimit || !QueryAchiState(id)) return {};
  GrownKind::Again again;
  if (!row->Recount.empty())
    again.gives = {{.m_itemId = CurrencyType::asItem(row->Recount[0]), .m_itemNum = row->Recount[1]}};
  return again;
}
const GrownKind titles{{.number = ArrivedPanelEnum::Title, .givers = {18}, .again = again}};

}  // namespace
}  // namespace AchievementManager
