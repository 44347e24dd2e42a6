#include "features/shops/Requirements.h"

#include "core/Module.h"
#include "features/achievements/TitleManager.h"
#include "features/careers/UpCareerManager.h"
#include "features/companions/MountManagerNew.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "features/deepholies/HolyManager.h"
#include "features/dungeons/FBManager.h"
#include "features/gods/DragonGodPanelManager.h"
#include "features/gods/GodWeaponManager.h"
#include "features/guides/GuideManager.h"
#include "features/guild/GuildManager.h"
#include "features/player/PlayerInfo.h"
#include "features/player/VariantDataSetInfo.h"
#include "features/player/VipManager.h"
#include "features/trials/tower/DragonTowerManager.h"
#include "features/wars/border/BorderInvasionManager.h"
#include "features/ways/UIJumpManager.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/GuideManager.h"
#include "schema/HolyManager.h"
#include "schema/Host.h"
#include "schema/MountManagerNew.h"
#include "schema/PetManager.h"
#include "schema/RingFights.h"
#include "schema/WingManager.h"
#include "shared/buying/FunctionGates.h"
#include "shared/notices/say.h"

using ScriptCallHost::String;

namespace ShopManager {
namespace {

struct Kind {
  bool (*isMet)(int64_t value, int64_t second);
  std::string (*text)(int64_t value, int64_t second) = nullptr;
  void (*lead)(int64_t value, const WayBack& way) = nullptr;  // to where it can be met
  bool always = false;                                        // the text shows also once it is met
  std::string_view button = "NextTask_Text";                  // that leads there
};

template <int64_t jump, int64_t page = 0, int64_t tab = 0>
void jumps(int64_t, const WayBack& way) {
  UIJumpManager::Jump(jump, way.leave, way.back, page, tab);
}
template <int64_t functionId, void (*open)(int64_t, const Callback<>&)>
void opens(int64_t id, const WayBack& way) {
  if (!CommonNotice::bFunctionOpen(functionId)) return;
  way.leave();
  open(id, way.back);
}
void openGods(int64_t id, const WayBack& way) {
  switch (DragonGodPanelManager::typeOf(id)) {
    case MAIN_HERO: return jumps<60, 1, 1>(id, way);
    case LUE_HERO: return jumps<63, 2, 1>(id, way);
    case MIDIAN_HERO: return jumps<66, 3, 1>(id, way);
    case DRAGON_EQUIP: return jumps<68, 4, 1>(id, way);
  }
}

template <auto& table>
std::string owns(int64_t id, int64_t) {
  auto row = table.Get(id);
  return row ? String("AutoExport1090", row->Name) : "";
}
bool isCareer(int64_t career) { return !career || career == PlayerInfo::me().career; }

template <int64_t activity>
bool tookPart(int64_t times, int64_t) {
  return timesTaken(activity) >= times;
}
template <int64_t activity>
std::string takesPart(int64_t times, int64_t) {
  constexpr std::string_view names[] = {"JumpWay_Desc139", "JumpWay_Desc36",  "JumpWay_Name132",
                                        "JumpWay_Desc137", "JumpWay_Desc138", "JumpWay_Desc136",
                                        "JumpWay_Desc108", "JumpWay_Desc140", "JumpWay_Desc96"};
  constexpr int64_t duels = 22;
  return String(
      "AutoExport1703", String(names[activity - 19]), activity == duels ? str(' ', times) : str(times));
}

using A = int64_t;
// clang-format off
const Kind kinds[] = {
    {[](A, A) { return true; }},
    {[](A level, A) { return PlayerInfo::getLevel() >= level; }, [](A level, A) { return String("ShopDescDJ", level); }},
    {[](A vip, A) { return VipManager::GetVipLv() >= vip; }, [](A vip, A) { return String("ShopDescVIP", vip); },
     jumps<120, 1>, false, "Wing_text32"},
    {[](A, A rank) { const A best = VariantDataSetInfo::info().ArenaHistroyMax; return best && best <= rank; },
     [](A, A rank) { return String("ShopDescSW", rank); }, jumps<132>},
    {[](A floor, A) { return floor < DragonTowerManager::GetCurrentDungeonIndex(); },
     [](A floor, A) { return String("ShopDescZJ", floor); }, jumps<133>},
    {[](A level, A) { return GuildManager::GetGuildLevel() >= level; },
     [](A level, A) { return String("ShopDescBH", level); }, jumps<29, 1>},
    {[](A grade, A) { return FBManager::Shop_maxOffice() >= grade; },
     [](A grade, A) { return String("ShopDescBW", String(Fight1V1BaseData.Get(grade).orEmpty().Name)); }, jumps<137>},
    {[](A level, A) { return UpCareerManager::UpCareerLv() >= level; },
     [](A level, A) { return String("ShopDescSB", ScriptCallHost::GetNumberString(level)); },
     [](A, const WayBack& way) { UpCareerManager::OpenUpCareerMainEnterPanel(way.back, way.leave); }},
    {[](A level, A) { return TitleManager::GetLevel() >= level; },
     [](A level, A) { return 1 <= level && level <= 3 ? String("BloodStoneBuy_Desc1", String(str("ManorName", level))) : ""; },
     jumps<45>},
    {[](A level, A) { return WingManager::wings.spirit.level() >= level; },
     [](A level, A) { return String("Shop_Buy_Text1", level); }, jumps<6, 2, 1>},
    {[](A level, A) { return MountManagerNew::mounts.spirit.level() >= level; },
     [](A level, A) { return String("Shop_Buy_Text2", level); }, jumps<14, 2, 1>},
    {[](A level, A) { return PetManager::pets.spirit.level() >= level; },
     [](A level, A) { return String("Shop_Buy_Text3", level); }, jumps<21, 2, 1>},
    {[](A god, A) { return DragonGodPanelManager::bGodActivedByCfgId(god); }, owns<DragonBaseNewData>, openGods},
    {[](A function, A career) { return !GuideManager::IsLock(function) && isCareer(career); },
     [](A function, A) { auto row = OpenactionData.Get(function); return row ? String("AutoExport1271", row->Name) : ""; },
     [](A function, const WayBack&) { if (CommonNotice::bFunctionOpen(function)) say("ShopDescZY1"); }},
    {[](A level, A) { return VariantDataSetInfo::info().worldLevel >= level; },
     [](A level, A) { return String("AutoExport1479", level); }},
    {[](A mount, A) { return MountManagerNew::mounts.isOwned(mount); }, owns<MountBaseNewData>,
     opens<82, [](A id, const Callback<>& back) { MountManagerNew::OpenMainPanel(id, 0, 0, back); }>},
    {[](A pet, A) { return PetManager::pets.isOwned(pet); }, owns<PetBaseData>,
     opens<48, [](A id, const Callback<>& back) { PetManager::OpenMainPanel(id, 0, 0, back); }>},
    {[](A wings, A) { return WingManager::wings.isOwned(wings); }, owns<WingBaseNewData>,
     opens<103, [](A id, const Callback<>& back) { WingManager::OpenMainPanel(id, 0, 0, back); }>},
    {[](A relic, A) { return HolyManager::CheckTargetHolyAlreadyGet(relic); }, owns<HallowsBaseNewData>,
     opens<157, [](A id, const Callback<>& back) { HolyManager::JumpToPanelByCfgId(id, 0, back); }>},
    {tookPart<19>, takesPart<19>, nullptr, true}, {tookPart<20>, takesPart<20>, nullptr, true},
    {tookPart<21>, takesPart<21>, nullptr, true}, {tookPart<22>, takesPart<22>, nullptr, true},
    {tookPart<23>, takesPart<23>, nullptr, true}, {tookPart<24>, takesPart<24>, nullptr, true},
    {tookPart<25>, takesPart<25>, nullptr, true}, {tookPart<26>, takesPart<26>, nullptr, true},
    {tookPart<27>, takesPart<27>, nullptr, true},
    {[](A weapon, A career) { return isCareer(career) && GodWeaponManager::WeaponIsActive(weapon); },
     [](A weapon, A) { return String("Sb_text107", GodWeaponData.Get(weapon).orEmpty().Name); }, nullptr, true},
    {[](A level, A career) { return isCareer(career) && GodWeaponManager::GetWeaponSoulCurrLv() >= level; },
     [](A level, A) { return String("Sb_text108", level); }, nullptr, true},
    {[](A season, A) { return BorderInvasionManager::TheSeason() == season; },
     [](A season, A) { return String("BJRQText201", season); }, nullptr, true},
    {[](A rank, A) { return PlayerInfo::me().military_rank >= rank; },
     [](A rank, A) { return String("Shop_Limit31", BorderInvasionManager::GetMilitaryRankName(rank)); }, nullptr, true},
    {[](A law, A) { return callFeature("HolyVeinsManager.GetTotalLawOfElement").whole() >= law; },
     [](A law, A) { return String("Shop_Limit32", law); }},
};
// clang-format on
const Kind never{[](A, A) { return false; }};

const Kind& kindOf(const ShopConditionRow& condition) {
  return condition.Type >= 0 && condition.Type < std::ssize(kinds) ? kinds[condition.Type] : never;
}

}  // namespace

Requirement requirementOf(const ShopConditionRow& condition) {
  if (!isCareer(condition.Career)) return {false, String("ShopDescZY1"), "ShopDescZY2"};
  const Kind& kind = kindOf(condition);
  const bool isMet = kind.isMet(condition.Param, condition.Param2);
  Requirement requirement{.isMet = isMet};
  if (kind.text && (!isMet || kind.always)) requirement.text = kind.text(condition.Param, condition.Param2);
  if (isMet) return requirement;
  requirement.leads = kind.lead;
  requirement.button = kind.lead ? kind.button : "Daily_Signed_Login_Award_Cannot";
  return requirement;
}

void leadTo(const ShopConditionRow& condition, const WayBack& way) {
  if (auto lead = kindOf(condition).lead) lead(condition.Param, way);
}

}  // namespace ShopManager
