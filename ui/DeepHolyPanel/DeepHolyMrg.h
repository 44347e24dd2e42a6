#pragma once
#include <map>
#include <string>

#include "CommonClass/TipsButton.h"
#include "core/notBuilt.h"
#include "host/Callback.h"
#include "host/Texts.h"
#include "manager/Growth/Raise.h"
#include "schema/DeepHolyMrg.h"

// Deep-holy equipment: holies with five places each, whose pieces grow and are cast.
namespace DeepHolyMrg {

struct Holy {
  int64_t m_holy_id = 0, m_rank = 1, m_grade = 1, m_score = 0;
  bool isUnlocked = false;
  std::map<int64_t, msg::DeepHolyPlace> places = {};
};
struct Spot {  // a place, and the piece that is worn there
  msg::DeepHolyPlace place;
  const msg::DeepHolyPiece* piece = nullptr;
};
inline Holy GetDeepHolyData(int64_t /*holy*/) { return notBuilt(); }
inline Spot GetDeepHolyPosEquipData(int64_t /*holy*/, int64_t /*place*/) { return notBuilt(); }

inline Raise nextPiece(const Spot&) { return notBuilt(); }
inline Raise nextStage(const Holy&) { return notBuilt(); }
inline Raise nextDan(const Spot&) { return notBuilt(); }
inline Raise nextCast(const Spot&, int64_t /*locked*/ = 0) {
  return notBuilt();
}  // with so many lines locked

inline bool IsOpen() { return notBuilt(); }
inline bool GetMainMenuRedPoint() { return notBuilt(); }
inline std::string GetEquipRankNameStr(int64_t rank) {  // of anybody's pieces
  return ScriptCallHost::String(str("DeepHoly_Rank_", rank));
}
inline std::string GetEquipDataString(int64_t /*uid*/) { return notBuilt(); }  // what a chat link tells

enum PanelEnum : int64_t { Bag = 1, Fade, Cast };  // pages of the main screen
// 0 is the first holy and place that there are. Opened hears which holy shows.
inline void OpenMainPanel(int64_t /*holy*/ = 0, int64_t /*place*/ = 0, int64_t /*page*/ = Bag,
                          Callback<> /*back*/ = {}, Callback<int64_t> /*opened*/ = {}) {
  notBuilt();
}
inline void CloseMainPanel() { notBuilt(); }
inline void OpenDeepHolyUnlockPanel(int64_t /*holy*/) { notBuilt(); }
inline void OpenDeepHolyUpPanel(int64_t /*holy*/) { notBuilt(); }

// A piece of anybody's; a remote one counts nothing that the player wears and is compared with nothing.
inline void ShowTips(const msg::DeepHolyPiece&, const List<TipsButton>& /*buttons*/ = {},
                     bool /*compares*/ = true, bool /*isRemote*/ = false) {
  notBuilt();
}

}  // namespace DeepHolyMrg
