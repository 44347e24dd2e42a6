/*
 * Shows the first waiting push and carries out the player's answer. The events named in enable()
 * lead to a redraw on the next frame, where findFirst() stores the push in push_ and the icon,
 * name and button text are then read from it. Those readers dereference push_ without a check, so
 * they rely on findFirst() having returned true.
 */
#include <memory>

#include "core/elsewhere.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemCellData.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/items/PushedKind.h"
#include "shared/screens/ItemCells.h"

namespace layer {
namespace {

using namespace PushItemManager;
using ScriptCallHost::phrase;

// Offers one item or reminder at a time. The screen stays open, and is empty while there is nothing to offer.
class Panel final : public PanelScript {
  Controls controls() override {
    const auto restsWithNext = restsOnceChanged([this] { return name(); });
    return {
        {"Push", showsWhile(&Panel::findFirst)},
        {"Push/Icon", showsWhile(&Panel::isItem), itemCells([this] { return item(); })},
        {"Push/Text_Name", says(&Panel::name)},
        {"Push/Btn_Use", press(&Panel::useIt), restsWithNext},
        {"Push/Btn_Use/Text", says(&Panel::verb)},
        {"Push/Btn_Close", quits([this] { finishPush(*push_); }), restsWithNext},
    };
  }
  void enable() override {
    auto redrawSoon = [this] {
      // Several events before the next frame cause a single redraw: the first sets waits_, the
      // others find it set.
      if (!std::exchange(waits_, true)) nextFrame(&Panel::redrawOnce);
    };
    for (auto event : {showFirst, ItemBags::itemsChanged, itemUsed, titleAnswered}) on(event, redrawSoon);
    // Left true from an earlier showing, waits_ would keep any further redraw from being
    // scheduled.
    waits_ = false;
  }
  void redrawOnce() {
    waits_ = false;
    redraw();
  }

  bool findFirst() {
    push_ = PushItemManager::isCovered() ? std::nullopt : firstPush();
    return push_.has_value();
  }
  // Titles, guardians and reminders carry no m_id, so they show no icon.
  bool isItem() const { return push_->item.m_id != 0; }
  List<ItemCellData> item() const {  // with its present count, as some may have been used by now
    const auto now = ItemBags::findStack(push_->item.m_id);
    return {ItemDisplay::cell(now ? *now : push_->item)};
  }
  std::string name() const {
    switch (push_->type) {
      case PushType::Guard: return phrase("PushItemPanel_Guardian");
      case PushType::Title: return phrase("PushItemPanel_Title");
      case PushType::OfflineTime: return phrase("PushItemPanel_HostTime");
      case PushType::FullBag: return phrase("PushItemPanel_BagClear");
      case PushType::MissedRewards: return phrase("PushItemPanel_GetBack");
      default: return ItemDisplay::itemName(push_->item.m_cfg_id);
    }
  }
  std::string verb() const {
    const PushedKind* kind = PushedKind::of(push_->type);
    return phrase(kind ? kind->definition.verb : "PushItemPanel_Go");
  }
  void useIt() {
    // A copy, since use() can set off events that replace push_ before finishPush() needs it.
    const Push push = *push_;
    // Shared, so that the callback can set it even after this method has returned. If it is set
    // once followPress() returns, the push stays first and can be pressed again.
    const auto isHeldBack = std::make_shared<bool>();  // true: the last item is still being used
    message::followPress([&] { use(push); }, {.otherwise = [=] { *isHeldBack = true; }});
    if (!*isHeldBack) finishPush(push);
  }

  std::optional<Push> push_;
  bool waits_ = false;
};

}  // namespace

SCREEN(PushItemPanel, Panel)

}  // namespace layer
