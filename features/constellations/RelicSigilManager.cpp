/*
 * Describes to the shared item cells how a relic sigil is marked, with its rank and the number to
 * be used up, and names the materials, item types and event of its feeding. Both are objects at
 * namespace scope, set up without a call from here.
 */
#include "features/constellations/RelicSigilManager.h"

#include "config/ItemType.h"
#include "features/deepholies/DeepHolyManager.h"
#include "host/Items.h"
#include "shared/bag/FedBy.h"
#include "shared/cells/ItemDisplay/CellFamily.h"

namespace layer::RelicSigilManager {

const CellFamily cells{
    {.itemType = ItemType::relicSigil,
     .marks =
         [](const CellFamily::Piece& piece) {
           // A rank on the item itself goes before the one from GetItemOrder.
           const int64_t rank = piece.item.m_rank.value_or(ScriptCallHost::GetItemOrder(piece.id()));
           Node grade = piece.marks.child("Grade");
           grade.setScale(ItemDisplay::scaleOf(piece.cell));
           grade.setText(rankName(rank));
           Node usesUp = piece.marks.child("ConsumeNum");
           // Hidden at 0, so that a cell which uses nothing up shows no number.
           usesUp.setActive(piece.item.m_consume > 0);
           usesUp.setText(piece.item.m_consume);
         },
     .stars = CellFamily::noStars,
     .overlay = {"Node_RelicSigilEquip", "UI/Prefabs/RelicSigilPanel/ItemClassPrefab_RelicSigilEquip", 3},
     .shinesByStars = false}};

static const FedBy food{
    {.materials = {239, 240},
     .itemTypes = {ItemType::relicSigil},
     .events = {{DeepHolyManager::foodChanged, 569}}}};

}  // namespace layer::RelicSigilManager
