#pragma once
#include <cstdint>
#include <vector>

#include "core/Value.h"
#include "host/Buffs.h"
#include "screens/Screen.h"

// The buffs of a character, in a list that hangs below the control that was tapped.
namespace layer::BuffShowManager {

enum TimeShown : int64_t { lasts = 1, untilFightEnds };  // what a buff shows in place of its remaining time

struct BuffsShown {
  LiveBuffs buffs = {};  // called again every second
  Node anchor = {}, arrow = {};
};
inline const Screen<BuffsShown> BuffShowPanel{.path = "ui/BuffShowPanel/BuffShowPanel", .chain = 102};
// The host calls it with its own list, which stays current, or with kind 1 and a list of ids.
void openScreen(const Value& buffs, Node anchor, Node arrow = {}, int64_t kind = 0);

std::vector<Buff> listedBuffs(std::vector<Buff> buffs);  // those that the player may see, in their order
int64_t listedBuffCount(const std::vector<Buff>& buffs);
bool mayShow(int64_t buffId);

}  // namespace layer::BuffShowManager
