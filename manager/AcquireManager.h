#pragma once
#include <array>
#include <optional>

#include "Config/Table.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "schema/AcquireManager.h"

// The hub of the dungeons that give resources.
namespace AcquireManager {

enum Tab : int64_t {
  pet = 1,
  mount,
  wing,
  treasury,
  holy,
  dragon,
  elite,
  secret,
  demonicHunting,
  demonSquare,
  seaOfAbyss
};

// The argument is for the tab's own screen: at the demon square 1 buys runs, 2 entry passes.
inline void OpenAcquireMainPanel(int64_t /*tab*/ = pet, Callback<> /*back*/ = {}, int64_t /*argument*/ = 0) {
  notBuilt();
}
inline void setShowPoint(int64_t /*tab*/, bool /*red*/) { notBuilt(); }
inline bool showPoint(int64_t /*tab*/) { return notBuilt(); }

// Of one tab at a time, also while the hub is closed.
inline void SetCurrIndex(int64_t /*tab*/) { notBuilt(); }
inline Found<msg::ExtendDungeonGroup> group() { return notBuilt(); }  // nothing before the server told of it
inline int64_t GetCurrIndexDungeonId() { return notBuilt(); }  // the difficulty that is chosen, or the first
inline int64_t GetMaxBuyCount() { return notBuilt(); }         // the VIP function that tells it, or 0
inline std::optional<std::array<int64_t, 2>> GetSweepTicketCfg() {  // the ticket, and how many for each run
  notBuilt();
  return {};
}
inline std::string GetDiffName(int64_t /*difficulty*/) { return notBuilt(); }
inline void EnterDungeonMapMsg(int64_t /*dungeonId*/) { notBuilt(); }

// What the next run costs after so many were bought: 1 of the tab, 2 of the arena, 5 of the bone yard.
struct RunPrice {
  int64_t itemId = 0, amount = 0;
};
inline RunPrice GetCostCoinId(int64_t /*bought*/, int64_t /*kind*/) { return notBuilt(); }

// From which VIP level on all runs can be swept at once: the button shows, and it works.
struct SweepLimit {
  int64_t shows = 99, works = 99;
};
inline SweepLimit GetOneKeyKillLimitinfo(int64_t /*kind*/) { return notBuilt(); }  // 1 the arena

struct OneKeyKillRecord {
  int64_t m_type = 1;  // as the prices above
  int64_t m_dungeonID = 0;
  std::string m_name = {};
  int64_t m_curCount = 0, m_remainTime = 0;  // runs left today, and those that can still be bought
  std::array<int64_t, 2> m_cleanItem = {};   // the ticket, and how many for each run
  int64_t m_callBossNum = 0;                 // for all runs
  RunPrice m_callBossCost = {};
  Callback<> m_leave = {}, m_back = {};
};
inline void OneKeyKillBtnClick(const OneKeyKillRecord&) { notBuilt(); }

}  // namespace AcquireManager
