#pragma once
#include <map>
#include <optional>
#include <string>

#include "config/Table.h"
#include "schema/EquipBagBaseScript.h"
#include "schema/EquipMessage.h"
#include "schema/ItemBagBaseClass.h"

using msg::EquipmentRecord;

// The older line of equipment: pieces that the player and the battle heroes wear, or that lie in soul links.
// A piece's place is the detailed type of its item, 1 the weapon to 8; 5 is the body. Its position is one
// less. What a call finds holds until the next record of the server: between calls keep ids.
namespace EquipBagBaseScript {

inline constexpr std::string_view changed = "ioc_onequipchange";

inline constexpr int64_t player = -1;  // as a wearer; the heroes count from 0

Found<EquipmentRecord> GetEquipDataByEquipID(int64_t id);
const std::map<int64_t, EquipmentRecord>& GetEquipList();
List<EquipmentRecord> GetEquipDataByCfgid(int64_t itemId);
bool CheckHaveEquipByCfgid(int64_t itemId);
int64_t positionOf(const EquipmentRecord& piece);

// What is worn: by the player, or by any wearer.
List<EquipmentRecord> GetOnEquips();
std::map<int64_t, EquipmentRecord> GetOnEquipsKeyData();  // by place
Found<EquipmentRecord> GetEquipDataByPostion(int64_t place);
std::map<int64_t, int64_t> GetFashionEquipCfgids();  // the items of weapon and body, by place
bool IsOnEquip(int64_t id);
const std::map<int64_t, List<int64_t>>& GetEquipmentIDList();                           // by wearer
std::map<int64_t, EquipmentRecord> GetEquipListBybattleIndex(int64_t wearer = player);  // by position
std::optional<int64_t> GetBattleIndexByEquipId(int64_t id);                             // who wears it
bool isEquipBody(int64_t id);                                                           // anybody does
std::string GetEquipActorName(int64_t id);  // the player's, for what they wear at the first five places
int64_t GetEquipSuitCount(int64_t id);      // how many pieces of its suit its wearer has on

// The soul links: ids in the order of their slots, 0 for an empty one.
const List<int64_t>& GetFetterEquipIds();
List<EquipmentRecord> GetFetterEquips();
bool isOnFetter(int64_t id);

// The worn piece to work on first.
int64_t GetFirstCanSt(int64_t leastQuality);  // 0: none
int64_t GetFirstCanStar();

// Spare pieces: neither worn by the player nor linked.
struct Bounds {
  int64_t quality = 6, level = 300, refining = 300;
};
List<EquipmentRecord> GetFreeEquipList(Bounds most = {}, const List<int64_t>& except = {});
// The same as they lie in the bag.
List<msg::BagItemRecord> GetFreeEquipBagDataList(Bounds most = {5}, const List<int64_t>& except = {});
List<msg::BagItemRecord> GetFreeEquipBagDataListBetter(
    Bounds least = {0, 0, 0}, const List<int64_t>& except = {});
bool isFresh(const EquipmentRecord& piece);  // never worked on
List<msg::BagItemRecord> GetNewEquipBagDataList(int64_t leastQuality = 0, const List<int64_t>& except = {});

// Pieces for a place that the player doesn't wear, and that lie in no soul link in the same form.
List<EquipmentRecord> unworn(int64_t place);
bool CheckEquipHave(int64_t place);
bool CheckEquipBetter(int64_t place, int64_t value);   // one of them is worth more
bool CheckTargetBetter(int64_t place, int64_t value);  // what is worn there is worth less, or nothing is

void DeleteById(int64_t id);

// From the server's messages.
void GS2U_EquipmentList(const msg::GS2U_EquipmentList& all);
void UpdateEquipmentById(const EquipmentRecord& piece);
void GS2U_ChangePlayerEquip(const msg::GS2U_ChangePlayerEquip& reply);
void GS2U_ChangeHeroEquip(const msg::GS2U_ChangeBattleHeroEquip& reply);
void FetterUpdate(const msg::GS2U_FetterEquipRemove& links);

}  // namespace EquipBagBaseScript
