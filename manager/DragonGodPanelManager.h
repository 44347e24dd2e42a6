#pragma once
#include <cstdint>

#include "core/notBuilt.h"
#include "host/Callback.h"
#include "manager/GetIconSprite.h"
#include "manager/PropertyList.h"
#include "schema/DragonGodPanelManager.h"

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

inline bool bGodActivedByCfgId(int64_t /*id*/) { return notBuilt(); }
inline int64_t typeOf(int64_t /*id*/) { return notBuilt(); }           // 0 of one that no kind lists
inline bool BDragonCanOpenShow(int64_t /*id*/) { return notBuilt(); }  // the player may see it
inline int64_t getBattleGodID() { return notBuilt(); }

inline PropertyList GetDragonBaseAttribute(int64_t /*attributeId*/) { return notBuilt(); }
inline int64_t GetDragonTotleStar_MAIN_HERO() { return notBuilt(); }
inline int64_t GetDragonTotleStar_LUE_HERO() { return notBuilt(); }

inline bool BHadRedOfTypeEnum(int64_t /*type*/, DragonGodFuncRedEnum) { return notBuilt(); }
inline int64_t BHadRedCfgIdOfTypeEnum(int64_t /*type*/, DragonGodFuncRedEnum) { return notBuilt(); }  // whose
inline void changed() { notBuilt(); }  // whoever shows red dots of the gods asks again

// Cards and weapons that are used from the bag.
inline void UseActivationCard(const ItemCellData& /*card*/, Callback<> /*leave*/ = {}) { notBuilt(); }
inline void CheckDragonGodWeaponUseJump(const ItemCellData& /*weapon*/, Callback<> /*leave*/ = {}) {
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
