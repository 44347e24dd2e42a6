/*
 * Answers questions about items and global settings from the data tables, and hands out item
 * cells. The getters of single columns go through fact(). GetItem lists each cell it makes,
 * ReleaseItem takes it off the list, and itemCells() tells how many are left.
 */
#include "headless/Items.h"
#include "core/ModuleState.h"
#include "headless/Widgets.h"
#include "host/ScriptCallHost.h"
#include "schema/Host.h"

namespace {

struct State {
  std::vector<Node> cells;  // handed out and not given back yet
};
ModuleState<State> state;

// One column of the item's row, or what is empty.
template <class T>
T fact(int64_t itemId, T ItemRow::*column) {
  // An unknown id gives an empty text or 0, the same as a row with an empty column; ExistItem()
  // tells the two apart.
  auto row = ItemData.Get(itemId);
  return row ? (*row).*column : T();
}

}  // namespace

int64_t headless::itemCells() { return std::ssize(state->cells); }

namespace ScriptCallHost {

bool ExistItem(int64_t itemId) { return bool(ItemData.Get(itemId)); }
std::string GetItemName(int64_t itemId) { return fact(itemId, &ItemRow::Name); }
std::string GetItemSDesc(int64_t itemId) { return fact(itemId, &ItemRow::SDesc); }
std::string GetItemIconTexture(int64_t itemId) { return fact(itemId, &ItemRow::IconPath); }
int64_t GetItemPinzhi(int64_t itemId) { return fact(itemId, &ItemRow::Character); }
int64_t GetItemType(int64_t itemId) { return fact(itemId, &ItemRow::ItemType); }
int64_t GetItemDetailedType(int64_t itemId) { return fact(itemId, &ItemRow::DetailedType); }
int64_t GetItemDetailedType2(int64_t itemId) { return fact(itemId, &ItemRow::DetailedType2); }
int64_t GetItemDetailedType3(int64_t itemId) { return fact(itemId, &ItemRow::DetailedType3); }
int64_t GetItemUseType(int64_t itemId) { return fact(itemId, &ItemRow::UseType); }
int64_t GetItemUseParam1(int64_t itemId) { return fact(itemId, &ItemRow::UseParam1); }
int64_t GetItemUseParam2(int64_t itemId) { return fact(itemId, &ItemRow::UseParam2); }
int64_t GetItemUseParam3(int64_t itemId) { return fact(itemId, &ItemRow::UseParam3); }
int64_t GetItemOrder(int64_t itemId) { return fact(itemId, &ItemRow::Order); }
int64_t GetItemBagType(int64_t itemId) { return fact(itemId, &ItemRow::BagType); }
int64_t GetItemMaxBuyLimit(int64_t itemId) { return fact(itemId, &ItemRow::MaxBuyLimit); }

Node SyncLoadUIPrefab(std::string_view prefab, Node parent) {
  // Keeps what follows the last slash: "UI/Bag/Cell" makes "Cell". Without a slash rfind gives
  // npos, and npos + 1 is 0, so the whole name stays.
  return headless::make(prefab.substr(prefab.rfind('/') + 1), parent);
}
void AddUIEmotion(Node parent, int64_t emotionId) { parent.setSprite(str("emotion ", emotionId)); }

Node GetItem(Node parent) {
  Node cell = headless::make("UIItem", parent);
  state->cells.push_back(cell);
  return cell;
}
void ReleaseItem(Node cell) {
  // std::erase tells how many entries went, so a cell that isn't listed, or was released before,
  // isn't destroyed.
  if (std::erase(state->cells, cell)) cell.destroy();
}
void ReleaseAllItemChild(Node parent) {
  for (Node child : parent.children()) ReleaseItem(child);
}

int64_t GetGlobalSetupParam(std::string_view key, int64_t fallback) {
  auto row = globalSetupData.Get(key);
  // The fallback is for a missing key only: a Param of 0 is returned as 0.
  return row ? row->Param : fallback;
}
std::string GetGlobalSetupTextParam(std::string_view key) {
  auto row = globalSetupTextData.Get(key);
  return row ? row->Param : "";
}
const List<List<int64_t>>& GetGlobalSetupTextParam2(std::string_view key) {
  // Static because the function returns a reference, which must outlive the call when the key is
  // missing.
  static const List<List<int64_t>> none{};
  auto row = globalSetupTextData.Get(key);
  return row ? row->Param2 : none;
}

}  // namespace ScriptCallHost
