/*
 * Decides which buffs the player may see and in what order, and opens the panel that lists them.
 * listedBuffs() drops what isListed() rejects and sorts the rest by rank(). The count builds on
 * it, and openScreen() uses that count to show a text in place of an empty panel.
 */
#include "shared/player/BuffShowManager.h"

#include "core/HandlerList.h"
#include "core/Module.h"
#include "schema/BuffShowManager.h"
#include "shared/notices/say.h"

namespace layer {
namespace BuffShowManager {
namespace {

// Buffs that show only from an amount of holy armor on, or from a share of the most that the player can have
// (in 1/10000).
enum Effect { fromArmor = 10, fromArmorShare = 11 };

bool isListed(const Buff& buff) {
  auto row = BuffBaseData.Get(buff.m_buffId);
  return row && row->canBeenVisable == 1 && mayShow(buff.m_buffId);
}

// Swaps 1 and 2 and leaves other kinds as they are: kinds 0, 1, 2, 3 rank 0, 2, 1, 3. The row must
// exist, so isListed() has to filter first.
int64_t rank(const Buff& buff) {
  const int64_t kind = BuffBaseData.Get(buff.m_buffId)->ShowPara;
  if (kind == untilFightEnds) return 1;  // ahead of those that last
  return kind == lasts ? 2 : kind;
}

LiveBuffs buffsWithIds(const Value& ids) {
  // Bare ids carry no remaining time, so each buff gets -1, and every call of the result gives the
  // same list.
  std::vector<Buff> buffs;
  for (const Value& id : ids.list())
    buffs.push_back({.m_buffId = id.whole(), .m_lifeTime = -1, .m_instanceID = id.whole()});
  return [buffs] { return buffs; };
}

}  // namespace

void openScreen(const Value& buffs, Node anchor, Node arrow, int64_t kind) {
  const LiveBuffs source = kind == 1 ? buffsWithIds(buffs) : buffs.as<LiveBuffs>();
  if (!listedBuffCount(source())) return say("BuffShowPanel_None");
  BuffShowPanel.Open({source, anchor, arrow});
}

bool mayShow(int64_t buffId) {
  if (!callFeature("HolyArmorManager.StarUpFuncIsOpen").truth()) return true;
  const auto& effect = BuffBaseData.Get(buffId)->EffectType;
  if (effect.size() < 2) return true;
  int64_t armor = callFeature("HolyArmorManager.HolyArmorValue").whole();
  if (effect[0] == fromArmor) return effect[1] <= armor;
  // Multiplying both sides avoids a division that would round: with a maximum of 2000 and a share
  // of 2500, an armor of 500 is just enough.
  if (effect[0] == fromArmorShare)
    return armor * 10000 >= effect[1] * callFeature("HolyArmorManager.GetCurHolyArmorMaxValue").whole();
  return true;
}

std::vector<Buff> listedBuffs(std::vector<Buff> buffs) {
  std::erase_if(buffs, [](const Buff& buff) { return !guarded([&] { return isListed(buff); }); });
  std::ranges::stable_sort(buffs, {}, rank);
  return buffs;
}

int64_t listedBuffCount(const std::vector<Buff>& buffs) { return std::ssize(listedBuffs(buffs)); }

namespace byName {
static int64_t ReTurnBuffListNum(const Value& buffs) { return listedBuffCount(buffs.as<LiveBuffs>()()); }
}  // namespace byName

}  // namespace BuffShowManager

MODULE(
    "manager/BuffShowManager", BuffShowManager, knownAs("OpenMainPanel", openScreen),
    byName::ReTurnBuffListNum)

}  // namespace layer
