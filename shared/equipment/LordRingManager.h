#pragma once
#include <optional>
#include <string_view>

#include "config/Table.h"
#include "config/UISceneChainDef.h"
#include "schema/ItemBagBaseClass.h"
#include "shared/screens/PieceTips.h"

// The lord's rings, worn at four places.
namespace layer::LordRingManager {

// Events
inline constexpr std::string_view ringChanged = "LordRingOp";

using msg::BagItemRecord;

inline const Screen<> LordRingPanel{
    .path = "ui/PlayerEquip/LordRingPanel", .chain = UISceneChainDef::MailSceneChain + 1, .layer = 1};
inline const Screen<PieceTips> LordRingTips{
    .path = PieceTips::screen, .name = "LordRingTips", .chain = UISceneChainDef::TipsChain, .layer = 3};
void ShowTips(int64_t uid);  // of a ring that the player holds, with what can be done to it

inline constexpr int64_t places = 4;

void sort(List<BagItemRecord>& rings);  // the best first
List<BagItemRecord> GetItems();         // those that are worn, in that order
bool IsOn(int64_t uid);
Found<BagItemRecord> GetEquipRingItemDataByType(int64_t place);

// Of a ring's item; for other items nothing, and 0.
std::optional<int64_t> pieceScore(int64_t ringId);
int64_t GetBattleValue(int64_t ringId);
int64_t GetRingPart(int64_t ringId);
int64_t GetRingCharacter(int64_t ringId);
int64_t GetRingStar(int64_t ringId);
bool CanEquipOn(int64_t ringId, bool saysWhyNot = false);

enum Op : int64_t { wear, takeOff };
void Send_U2GS_LordRingOpReq(int64_t uid, Op op);
void Wear(int64_t uid);  // or says why not

}  // namespace layer::LordRingManager
