#include "shared/cells/Prefabs/Costs.h"

#include "core/str.h"
#include "features/player/PlayerInfo.h"
#include "schema/Prefabs.h"
#include "shared/cells/CW.h"

namespace Prefabs {

std::string formatNumberStr(int64_t number, int64_t from) {
  return number >= from ? str(number / 10000, "万") : str(number);
}

std::string getCostStr(int64_t needs, int64_t owns, bool withOwn, bool swapsColours) {
  bool isGreen = (needs <= owns) != (withOwn && swapsColours);
  return CW::W(isGreen ? "#03A90A" : "#C32E03", withOwn ? str(owns, "/", needs) : str(needs));
}
void formatCostStr(Node text, int64_t needs, int64_t owns, bool withOwn) {
  text.setText(getCostStr(needs, owns, withOwn));
}
void formatCostCoinStr(Node text, int64_t coinType, int64_t needs, bool withOwn) {
  formatCostStr(text, needs, PlayerInfo::getCoinCountByType(coinType), withOwn);
}

int64_t getHeroSyntCount(int64_t heroId) {
  auto rowOf = [&](int64_t star) { return HeroStarsData.Get(key(heroId, star)); };
  auto first = rowOf(0);
  int64_t pieces = 0;
  for (int64_t star = 0; first && star < first->StarIniti; ++star) {
    auto row = rowOf(star);
    if (!row) break;
    pieces += row->ItemNum;
  }
  return pieces;
}
int64_t getMountSyntCount(int64_t mountId) {
  auto row = MountStarData.Get(key(mountId, 0));
  return row ? row->NeedItem[0][1] : 0;
}

}  // namespace Prefabs
