#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"

// Guardians. Each is of a type; the game shows one for each type: the player's, or else the first.
namespace GuardManager {

inline void SendGetGuardList() { notBuilt(); }

inline bool HaveActiveGuard(int64_t /*id*/) { return notBuilt(); }  // owned now
inline bool HaveGuardByType(int64_t /*type*/) { return notBuilt(); }
inline bool IsHadGuard(int64_t /*id*/) { return notBuilt(); }  // owned at any time
inline bool IsHadEreGuard() { return notBuilt(); }             // any, at any time

// The guardian that an item, or a guardian's own id, can activate now; 0 when there is none.
inline int64_t IsActivePush(int64_t /*itemOrGuard*/) { return notBuilt(); }
inline bool IsExpirePushByID(int64_t /*id*/) { return notBuilt(); }  // it ran out, and nothing renews it

// What the worn guardian of experience means for the demon square: 0 none, 2 to 5; and its share of
// experience.
inline int64_t GetDemonGuardEquipState() { return notBuilt(); }
inline double GetGuardExpAddition(int64_t /*id*/ = 0) { return notBuilt(); }

// Page 1 is the guardian, 2 its renewal, 4 what ran out, 5 awakening, 6 dragons.
inline void OpenGuardMainPanel(Callback<> /*back*/ = {}, int64_t /*id*/ = 0, int64_t /*page*/ = 0) {
  notBuilt();
}
inline void JumpPage(Callback<> /*back*/ = {}, int64_t /*type*/ = 0, int64_t /*page*/ = 0) { notBuilt(); }

}  // namespace GuardManager
