#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "CommonClass/Screen.h"

// The buffs of a character, in a list that hangs below the control that was tapped.
namespace BuffShowManager {

struct Buff {
  int64_t m_buffId = 0;
  int64_t m_layoutNum = 0;   // layers
  int64_t m_lifeTime = 0;    // seconds left
  int64_t m_instanceID = 0;  // tells two of a kind apart
};
using Buffs = std::function<std::vector<Buff>()>;  // asked anew every second

struct BuffsShown {
  Buffs buffs = {};
  Node anchor = {}, arrow = {};
};
inline const Screen<BuffsShown> BuffShowPanel{.path = "ui/BuffShowPanel/BuffShowPanel", .chain = 102};
inline void OpenMainPanel(Buffs buffs, Node anchor, Node arrow = {}) {
  BuffShowPanel.Open({buffs, anchor, arrow});
}

std::vector<Buff> ReTurnBuffTable(std::vector<Buff> buffs);  // those that the player may see, in their order
int64_t ReTurnBuffListNum(const std::vector<Buff>& buffs);
bool IsShowBuffByFuncOpen(int64_t buffId);

}  // namespace BuffShowManager
