/*
 * Answers what a piece can be made into from its recipe and the bag, and sends the request to make
 * it. If the recipe's kind is 2, the server's reply stores the product, and useProduct() uses it
 * as soon as the bag holds it, called by the reply itself or by a later change of items. One
 * product is stored at a time, so a newer reply replaces one that is still awaited.
 */
#include "shared/synthesis/PieceSynthesisManager.h"

#include "core/EventHandler.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/items/PushItemManager/PushItemManager.h"
#include "shared/notices/say.h"
#include "shared/screens/SharedScreens.h"

namespace layer {
namespace PieceSynthesisManager {
namespace {

constexpr int64_t makeAndUse = 2;

struct Product {  // will be used as soon as it is in the bag, which may be after the server's answer
  int64_t itemId = 0;
  double until = 0;
};
AccountState<Product> product;

void useProduct() {
  // An itemId of 0 means that nothing is awaited. A product past its time stays stored but is
  // ignored: after a reply at second 100, one that arrives at 106 is left in the bag.
  if (!product->itemId || timer::time() > product->until) return;
  const auto made = ItemBags::largestStack(product->itemId);
  if (!made) return;
  *product = {};
  // The stored product is cleared before this, because using it changes the bag, which can lead
  // back into useProduct(). The amount is that of the whole stack: 4 old items and 1 new one open
  // the panel for 5.
  if (made->m_amount > 1) CommonNotice::BatchUseItemPanel.Open({.id = made->m_id});
  else ItemBags::useStack(made->m_id, 1);
}

void GS2U_quickSynthetic(const msg::GS2U_quickSynthetic& reply) {
  if (refused(reply.m_errorCode)) return;
  // Comes before the recipe is checked, so it happens for both kinds.
  eventHub::emit(PushItemManager::showFirst);
  auto recipe = DEquipKuaiJieHeChengData.Get(reply.m_itemID);
  if (!recipe || recipe->Type != makeAndUse || ScriptCallHost::GetItemUseType(recipe->Item) == 0) return;
  constexpr double patience = 5;
  *product = {recipe->Item, timer::time() + patience};
  // The item may have arrived before this reply, and then no further change of items would trigger
  // the use.
  useProduct();
}

const Handlers handlers{GS2U_quickSynthetic};
const EventHandler productArrival{ItemBags::itemsChanged, useProduct};

}  // namespace

bool canSynthesize(int64_t pieceId) {
  constexpr int64_t pieces = 72;
  return ScriptCallHost::GetItemUseType(pieceId) == pieces && DEquipKuaiJieHeChengData.Get(pieceId);
}
int64_t productsOfPieces(int64_t pieceId) {
  auto recipe = DEquipKuaiJieHeChengData.Get(pieceId);
  if (!recipe || recipe->Num <= 0) return 0;
  // Rounds down: 25 pieces at 10 each make 2. The check above keeps a Num of 0 from dividing.
  return ItemBags::countOf(pieceId, ScriptCallHost::GetItemBagType(pieceId)) / recipe->Num;
}
bool bagIsFullAndSays(int64_t pieceId) {
  const int64_t made = DEquipKuaiJieHeChengData.Get(pieceId).orEmpty().Item;
  // Without a recipe the Item is 0, and the player reads nothing.
  if (!made) return true;
  if (ItemBags::freeCells(ScriptCallHost::GetItemBagType(made)) > 0) return false;
  say("kuaijiehecheng006");
  return true;
}
int64_t synthesisKind(int64_t pieceId) {
  // A piece without a recipe, or with a Type below 1, counts as kind 1.
  return std::max<int64_t>(DEquipKuaiJieHeChengData.Get(pieceId).orEmpty().Type, 1);
}
std::string synthesisText(int64_t pieceId) {
  return ScriptCallHost::phrase(
      synthesisKind(pieceId) == makeAndUse ? "kuaijiehecheng007" : "kuaijiehecheng008");
}
void synthesize(int64_t pieceId, int64_t products) {
  int64_t pieces = DEquipKuaiJieHeChengData.Get(pieceId).orEmpty().Num;
  // The server is told the number of pieces, not of products: 3 products at 10 pieces send 30. The
  // caller compares that with what the player holds, as the panel's make() does.
  send(msg::U2GS_quickSynthetic{pieceId, math::product(products, pieces)});
}

}  // namespace PieceSynthesisManager

namespace BatchSynthesisItemManager = PieceSynthesisManager;  // its name outside the layer
// Callers by name use the quoted names, so these must stay when a C++ function is renamed.
MODULE(
    "manager/BatchSynthesisItemManager", BatchSynthesisItemManager, knownAs("bagIsFull", bagIsFullAndSays),
    knownAs("GetSynType", synthesisKind), knownAs("GetSynTypeStr", synthesisText))

}  // namespace layer
