/*
 * Settings kept in PlayerPrefs decide which pieces of the bag may go, and piecesToSmelt applies
 * them to what smeltablePieces finds. smelt adds up the experience, sends the request and leaves
 * the sum with the caller's callback in `state`, where the answer or a timer picks them up.
 * Synthesis is tied in both ways: `materials` offers it the pieces of the bag, and isForSynthesis
 * reads its recipes to hold pieces back. The menu entry, the hint and the jump at the end lead to
 * the panel.
 */
#include <set>

#include "config/ItemType.h"
#include "core/Module.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/PlayerPrefs.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemKinds.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/guides/StrengthHint.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/ways/JumpTarget.h"

// Smelting: which pieces the player can spare, and the request for it.
namespace layer::EquipManager {
namespace {

constexpr std::string_view smeltTag = "EquipSmelting";
struct Smelting {
  int64_t exp = 0;  // the experience from the request that waits for its answer
  Callback<bool> then = {};
};
AccountState<Smelting> state;

void awaitSmelting(Smelting smelting) {  // without an answer, `then` hears false after 10 seconds
  constexpr double patience = 10;
  *state = std::move(smelting);
  // Every request uses the same tag, so the timer of an earlier one has to go first. Left running,
  // it would call the new callback with false before its own ten seconds are over.
  timer::cancelDelay(smeltTag);
  timer::delay(patience, [] { std::exchange(state->then, {})(false); }, smeltTag);
}
void GS2U_EqFadeRet(const msg::GS2U_EqFadeRet& reply) {
  timer::cancelDelay(smeltTag);
  // The state is emptied before the callback runs, so a callback that starts the next smelting
  // doesn't lose what that one has just stored.
  const auto smelted = std::exchange(*state, {});
  // smelt sends nothing worth 0, so 0 here means that no request waits and the answer is dropped.
  if (!smelted.exp) return;
  if (succeeded(reply.m_err_code)) say("AssistantPlay_Text030", smelted.exp);
  smelted.then(reply.m_err_code == 0);
}
const Handlers handlers{GS2U_EqFadeRet};

// By SmeltingSetting, from 1 on: pieces up to quality 3 are chosen, but none that recipes take.
constexpr int64_t defaultSettings[] = {0, 3, 0, 0, 1};
// The key ends with the player's id, so each character has settings of its own on the same device:
// setting 2 of player 77 is "EquipAlchemy_2_77".
std::string keyOf(int64_t setting) { return str("EquipAlchemy_", setting, '_', PlayerInfo::me().id); }

}  // namespace

// A number outside 1 to keepsForSynthesis gives 0, which also keeps the index inside
// defaultSettings. A new setting needs both a higher bound here and an entry there.
int64_t smeltingSetting(int64_t setting) {
  return setting < 1 || setting > keepsForSynthesis
             ? 0
             : PlayerPrefs::GetInt(keyOf(setting), defaultSettings[static_cast<size_t>(setting)]);
}
void setSmeltingSetting(int64_t setting, int64_t value) {
  PlayerPrefs::SetInt(keyOf(setting), value);
  PlayerPrefs::Save();
  // EquipPanel renews itself on this event, and so its red dot for smelting follows the new
  // setting.
  eventHub::emit(changed);
}

// Order 4 with a GetItemPinzhi of 3 gives (4 + 1) * (3 + 1) = 20. Because of the added ones, an
// item with 0 for both still brings 1, which leaves 0 free to mean that the item can't be smelted.
// Ornaments, from firstOrnament on, give 0.
int64_t smeltExp(int64_t itemId) {
  bool smelts = ScriptCallHost::GetItemType(itemId) == ItemType::lordRing ||
                (ScriptCallHost::GetItemType(itemId) == ItemType::equipment && partOf(itemId) >= 1 &&
                 partOf(itemId) < firstOrnament);
  return smelts ? (orderOf(itemId) + 1) * (ScriptCallHost::GetItemPinzhi(itemId) + 1) : 0;
}

bool holdsSmeltable(int64_t chestId) {
  const auto goods = allCosts(ItemData.Get(chestId).orEmpty().UseParam4);
  return std::ranges::any_of(goods, [](const Cost& good) { return smeltExp(good.item) > 0; });
}
// The lowest four bits hold the quality, or 0 for one above 4; the next eight hold the order and the next
// four the stars. For order and stars all bits set mean any.
int64_t smeltingCode() {
  constexpr int64_t bestThatGoes = 4;
  const int64_t quality = smeltingSetting(highestQuality), order = smeltingSetting(highestOrder),
                stars = smeltingSetting(highestStar);
  // With quality 3 and no limit for order and stars this is (15 << 12) + (255 << 4) + 3 = 61440 +
  // 4080 + 3 = 65523. A quality setting of 0 is sent as 1, because 0 already stands for a quality
  // above 4.
  return ((stars ? stars : 15) << 12) + ((order ? order : 255) << 4) +
         (quality > bestThatGoes ? 0 : std::max<int64_t>(quality, 1));
}

namespace {

const SynthesisManager::Materials materials{
    {.pages = {2, 3, 7},
     .all =
         [] {
           List<SynthesisManager::Piece> pieces;
           for (const BagItemRecord& item : ItemBags::itemsIn(BagType::BagNormal)) {
             auto piece = pieceOf(item.m_id);
             auto row = EquipBaseData.Get(item.m_cfg_id);
             // The bag also holds items that aren't equipment; they have no piece or no row and
             // are passed over.
             if (!piece || !row) continue;
             SynthesisManager::Piece offered{
                 .id = item.m_id,
                 .cfgId = item.m_cfg_id,
                 .score = pieceScore(*piece),
                 .bound = item.m_bind == 1};
             // Occupation and order come from the table by cfgId, but quality and stars belong to
             // the single piece, so two pieces with the same cfgId can differ in them.
             offered.traits.occupation = row->Occupation;
             offered.traits.kind = ScriptCallHost::GetItemUseParam2(item.m_cfg_id);
             offered.traits.order = row->Order;
             offered.traits.quality = piece->m_character;
             offered.traits.star = piece->m_star;
             pieces.push_back(offered);
           }
           return pieces;
         },
     .isBetter =
         [](const SynthesisManager::Recipe& recipe) {
           // Base scores are compared, at the grade that the recipe's path names. An empty place
           // counts as 0, so a product with any positive score is better there; a path without a
           // grade is never better.
           auto grade = SynthesisManager::gradeOf(recipe.pathInTable);
           auto worn = wornPiece(partOf(recipe.product));
           return grade && baseScore(recipe.product, grade->quality, grade->star) >
                               (worn ? baseScore(worn->m_cfg_id, worn->m_character, worn->m_star) : 0);
         }}};

struct Taken {  // the order, quality and stars of all pieces that recipes of equipment take
  std::set<std::array<int64_t, 3>> grades;
  bool read = false;
};
ModuleState<Taken> taken;
}  // namespace

bool isForSynthesis(int64_t order, int64_t quality, int64_t stars) {
  constexpr int64_t equipment = 2, highEquipment = 3;
  // The recipes are read on the first call only. `read` is set at once, so even an empty result
  // isn't gathered again.
  if (!std::exchange(taken->read, true))
    for (const auto& recipe : SynthesisManager::recipes())
      if (const int64_t page = recipe.path[SynthesisManager::pageLevel];
          page == equipment || page == highEquipment)
        for (const auto& material : recipe.materials)
          if (material.isPiece())
            taken->grades.insert({material.traits.order, material.traits.quality, material.traits.star});
  // Only an exact match counts: a recipe for order 5, quality 4 and 1 star doesn't hold back a
  // piece with 2 stars. Career and kind play no part.
  return taken->grades.contains({order, quality, stars});
}

List<BagItemRecord> smeltablePieces() {
  List<BagItemRecord> items = ItemBags::equipmentInBag();
  // A piece of equipment whose details aren't known can't be checked against the settings, so it
  // is left out. Items for which isEquip is false stay in without details.
  erase_if(items, [](const BagItemRecord& item) {
    return !smeltExp(item.m_cfg_id) || (isEquip(item.m_id) && !pieceOf(item.m_id));
  });
  return items;
}
List<int64_t> piecesToSmelt() {
  // For order and stars a setting of 0 means no limit, so the highest value takes its place.
  // Quality doesn't pass through here: 0 there lets only pieces of quality 0 go.
  auto limit = [](SmeltingSetting setting, int64_t most) {
    const int64_t set = smeltingSetting(setting);
    return set ? set : most;
  };
  const int64_t quality = smeltingSetting(highestQuality), order = limit(highestOrder, mostOrder),
                stars = limit(highestStar, mostStars);
  bool keeps = smeltingSetting(keepsForSynthesis) == 1;
  auto goes = [=](const msg::EquipPiece& piece) {
    int64_t itsOrder = orderOf(piece.m_cfg_id);
    if (piece.m_character > quality || itsOrder > order || piece.m_star > stars) return false;
    if (keeps && isForSynthesis(itsOrder, piece.m_character, piece.m_star)) return false;
    // Pieces for other careers go whatever their score. One for the player's own career goes only
    // if it doesn't beat the worn piece; an equal score isn't enough to stay.
    return !ItemDisplay::isForOwnCareer(piece.m_cfg_id) ||
           pieceScore(piece) <= wornScore(partOf(piece.m_cfg_id));
  };
  List<int64_t> uids;
  // An item without a piece is one that smeltablePieces let through because isEquip is false for
  // it. No setting applies to it, so it is chosen.
  for (const BagItemRecord& item : smeltablePieces())
    if (auto piece = pieceOf(item.m_id); !piece || goes(*piece)) uids.push_back(item.m_id);
  return uids;
}

void smelt(const List<int64_t>& uids, Callback<bool> then) {
  int64_t exp = 0;
  // Ids that are no longer held add nothing. If the sum stays 0 or the request can't be sent,
  // `then` hears false at once and no timer starts.
  for (int64_t uid : uids)
    if (auto item = heldItem(uid)) exp += smeltExp(item->m_cfg_id);
  if (exp && send(msg::U2GS_EqFade{.m_equids = uids})) awaitSmelting({exp, then});
  else then(false);
}

void openSmelting(Callback<> back) { EquipSmeltingPanel.Open(std::move(back)); }

namespace {

// The red dot and the hint below ask piecesToSmelt, so a changed setting can light or clear them
// while the bag stays the same.
const MainMenuEntry smelting{
    {.name = "EquipAlchemyBtn",
     .gate = {EquipFunction::smelting},
     .area = MainMenuEntry::bottom,
     .red = [] { return !piecesToSmelt().empty(); },
     .press = [] { openSmelting(); },
     .textKey = "EquipAlchemyPanel_Title"}};

const StrengthHint hint{
    {.group = 19, .functionId = EquipFunction::smelting, .causes = {{45, [] {
                                                                       return !piecesToSmelt().empty();
                                                                     }}}}};

const JumpTarget jump{{EquipFunction::smelting}, [](const JumpRequest& to) { openSmelting(to.back); }};

}  // namespace
}  // namespace layer::EquipManager
