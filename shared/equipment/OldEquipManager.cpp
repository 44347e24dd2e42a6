/*
 * Connects the worn and loose bags of old equipment to the shared screen for such pairs, as a tab
 * of the player's panel. Using an item, opening the tab and jumping to it all lead to the same
 * pair of bags.
 */
#include "shared/equipment/OldEquipManager.h"

#include "config/ItemCodes.h"
#include "shared/bag/ItemUse.h"
#include "shared/equipment/WornAndLoose.h"
#include "shared/player/PlayerInfoManager.h"
#include "shared/ways/JumpTarget.h"

namespace layer::OldEquipManager {
namespace {

constexpr int64_t tabOfSacred = 5;
// Serves twice: as the setup of the screen and as the mover for a used item, so whyNotWear applies
// to both.
const WornAndLoose bags{
    .worn = BagType::OE2, .loose = BagType::OE1, .isTab = true, .whyNot = EquipManager::whyNotWear};
const Screen<WornAndLoose> OldEquipPanel{
    .path = WornAndLoose::screen,
    .name = "OldEquipPanel",
    .chain = UISceneChainDef::Undefined + 1,
    .layer = 1};

const ItemUse pieces{{.itemType = ItemType::oldEquipment, .wear = [](int64_t uid) { bags.move(uid); }}};

// Red as soon as one loose piece beats what is worn.
const HostedTab tab{
    PlayerInfoManager::panel,
    tabOfSacred,
    {.name = "OldEquipPanel_Title",
     .show = [] { OldEquipPanel.Open(bags); },
     .hide = [] { OldEquipPanel.Close(); },
     .functionId = gate.functionId,
     .redPoint =
         [] {
           return std::ranges::any_of(ItemBagBaseClass::itemsIn(BagType::OE1), [](auto& piece) {
             return beatsWorn(piece.m_cfg_id);
           });
         }}};
// Both functions lead to this tab, and the way back is passed on.
const JumpTarget jump{
    {gate.functionId, 341}, [](const Jumped& to) { PlayerInfoManager::Open(tabOfSacred, to.back); }};

}  // namespace
}  // namespace layer::OldEquipManager
