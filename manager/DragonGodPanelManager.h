#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/Growth/Raise.h"
#include "manager/PropertyList.h"
#include "schema/DragonGodPanelManager.h"

namespace msg {
struct BagItemRecord;
}

// The kinds of dragon gods; scrolls and equipment count as gods too.
enum GodTypeEnum : int64_t { MAIN_HERO = 1, LUE_HERO, MIDIAN_HERO, DRAGON_EQUIP };

// What a red dot of theirs stands for.
enum class DragonGodFuncRedEnum : int64_t {
  AWAKE = 1,
  RANKUP,
  STARUP,
  SKILLEON,
  DRAGON_E,
  MD_AWAKEN,
  MD_DUIHUAN,
  MD_FENJIE,
  HolySkill = 11,
  HolyEquipActive,
  NewWeapon
};

namespace DragonGodPanelManager {

struct God : msg::DragonHeld {
  bool owned = false;  // else its pieces are being gathered
  bool hasPiece(int64_t /*position*/) const { return notBuilt(); }
};
inline Found<God> find(int64_t /*id*/) {
  return notBuilt();
}  // nothing until the server has told of its kind
inline Found<God> owned(int64_t /*id*/) { return notBuilt(); }

enum class Step { activate, level, star, awaken, reincarnate };
inline Raise next(Step, int64_t /*id*/) { return notBuilt(); }

inline bool bGodActivedByCfgId(int64_t /*id*/) { return notBuilt(); }
inline int64_t typeOf(int64_t /*id*/) { return notBuilt(); }           // 0 of one that no kind lists
inline bool BDragonCanOpenShow(int64_t /*id*/) { return notBuilt(); }  // the player may see it
inline int64_t getBattleGodID() { return notBuilt(); }

inline PropertyList GetDragonBaseAttribute(int64_t /*attributeId*/) { return notBuilt(); }
inline int64_t GetDragonTotleStar_MAIN_HERO() { return notBuilt(); }
inline int64_t GetDragonTotleStar_LUE_HERO() { return notBuilt(); }

inline bool red(DragonGodFuncRedEnum, int64_t /*id*/) { return notBuilt(); }
inline bool BHadRedOfTypeEnum(int64_t /*type*/, DragonGodFuncRedEnum) { return notBuilt(); }
inline int64_t BHadRedCfgIdOfTypeEnum(int64_t /*type*/, DragonGodFuncRedEnum) { return notBuilt(); }  // whose
inline void changed() { notBuilt(); }  // whoever shows red dots of the gods asks again

// Weapons and holy equipment of a god, which has eight places. So many of them teach it a skill.
inline bool CheckNewWeaponRedPoint(int64_t /*god*/) { return notBuilt(); }
inline Raise nextHoly(int64_t /*god*/, int64_t /*place*/) { return notBuilt(); }
inline Raise nextHolySkill(int64_t /*god*/, int64_t /*places*/) { return notBuilt(); }

// Cards and weapons that are used from the bag.
inline void UseActivationCard(const msg::BagItemRecord& /*card*/, Callback<> /*leave*/ = {}) { notBuilt(); }
inline void CheckDragonGodWeaponUseJump(const msg::BagItemRecord& /*weapon*/, Callback<> /*leave*/ = {}) {
  notBuilt();
}

inline void OpenDragonGodHeroPanel(int64_t /*type*/, int64_t /*tab*/ = 0, int64_t /*id*/ = 0,
                                   Callback<> /*back*/ = {}, bool /*raises*/ = false, int64_t /*extra*/ = 0,
                                   Callback<> /*opened*/ = {}) {
  notBuilt();
}
// Shows what the player has won: 1 a god, 3 its equipment.
inline void OpenDragonsCardPanel(int64_t /*id*/, int64_t /*kind*/ = 1, int64_t /*piece*/ = 0,
                                 int64_t /*count*/ = 0) {
  notBuilt();
}

}  // namespace DragonGodPanelManager
