#include "shared/screens/CurrencyBarGroup.h"

#include "host/Texts.h"
#include "screens/Screen.h"
#include "shared/bag/ItemBagBaseClass/ItemBagBaseClass.h"
#include "shared/items/GetItemWayManger.h"
#include "shared/player/Currencies.h"
#include "shared/player/PlayerEvents.h"
#include "shared/tips/Tips.h"

namespace {

struct Currency {
  std::string_view node;
  int64_t type;
  std::string_view event;
};
constexpr Currency currencies[] = {
    {"ComUI_currencyBar_coin", CurrencyType::money, PlayerInfo::moneyChanged},
    {"ComUI_currencyBar_Zuan", CurrencyType::gold, PlayerInfo::goldChanged},
    {"ComUI_currencyBar_bangZuan", CurrencyType::goldBind, PlayerInfo::goldBindChanged},
};
constexpr std::string_view itemNodes[] = {"ComUI_currencyBar_RawImg", "ComUI_currencyBar_RawImg2"};

}  // namespace

Controls CurrencyBarGroup::controls() {
  Controls controls;
  for (const auto& [node, type, event] : currencies) {
    int64_t itemId = CurrencyType::asItem(type);
    controls.push_back({str(node, "/Text"), says([type] { return PlayerInfo::getCoinCountByTypes(type); })});
    controls.push_back({str(node, "/addBtn"), press([=, this] { ShowGet(itemId); })});
    controls.push_back({str(node, "/icon"), Trait{[itemId](Node icon) { Tips::reg(icon, itemId); }}});
  }
  for (int64_t i = 0; i < std::ssize(slots_); ++i) {
    auto itemId = [this, i] { return slots_[i].itemId; };
    std::string node(itemNodes[i]);
    controls.push_back({node, showsWhile([=] { return itemId() != 0; })});
    controls.push_back({node + "/Text", says([=] {
                          return ScriptCallHost::GetNumberString(ItemBagBaseClass::GetItemCount(itemId()));
                        })});
    controls.push_back({node + "/icon", itemIcon(itemId)});
    controls.push_back({node + "/addBtn", press([=, this] { ShowGet(itemId()); })});
  }
  return controls;
}

void CurrencyBarGroup::enable() {
  for (const auto& currency : currencies) redrawsOn(currency.event);
  redrawsOn(ItemBagBaseClass::itemsChanged);  // also when all currencies are told anew
  for (Slot& slot : slots_) follow(slot);
}
void CurrencyBarGroup::disable() {
  for (Slot& slot : slots_) slot.changes.end();
}

void CurrencyBarGroup::setSlot(int64_t index, int64_t itemId, std::string_view event) {
  Slot& slot = slots_[index];
  slot = {.itemId = itemId, .event = std::string(event)};
  if (itemId) Tips::reg(child(str(itemNodes[index], "/icon")), itemId);
  if (!isShown()) return;
  follow(slot);
  redraw();
}

void CurrencyBarGroup::follow(Slot& slot) {
  if (slot.itemId) slot.changes = iochandler::subscribe(slot.event, [this] { redraw(); });
}

void CurrencyBarGroup::writeCount(int64_t index, std::optional<int64_t> count) {
  int64_t shown = count ? *count : ItemBagBaseClass::GetItemCount(slots_[index].itemId);
  child(str(itemNodes[index], "/Text")).setText(ScriptCallHost::GetNumberString(shown));
}

void CurrencyBarGroup::ShowGet(int64_t itemId) {
  const WayBack way = wayBack();
  GetItemWayManger::show(CurrencyType::asItem(itemId), way.leave, way.back);
}
