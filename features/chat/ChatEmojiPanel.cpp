/*
 * Offers the chat's emojis in groups, one tab for each, and hands the chosen one to the input as
 * text. Turning to a tab sets group_, and the list, the lock over it and the lock's text all
 * follow from that number when the page is redrawn. ServerValueManager tells which groups are
 * open. A locked group can be opened with an item, and the event emojisUnlocked then redraws the
 * page.
 */
#include "features/chat/ChatQuickInputPages.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "schema/GestureManager.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/Sections.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

const Screen<Sections> ChatEmojiItemPanel{
    .path = Sections::screen, .name = "EmojiPropsPanel", .chain = 2000, .layer = 2, .later = true};

void showAttributes() {
  // The lines and the battle value come from the same sum, so they agree; locked groups add
  // nothing to it.
  PropertyList all;
  for (const auto& group : ChatEmojiGroupData.rows())
    if (ServerValueManager::emojisAreOpen(group.ID)) all.add(EquipManager::asProperties(group.Atr));
  ChatEmojiItemPanel.Open(
      {.title = phrase("Overview"),
       .sections = {{.lines = Section::attributes(all, "+")}},
       .battleValue = str(BattleValueManager::battleValue(all))});
}

// Without a usable item the player is shown the ways to get one. Otherwise the player confirms
// first, and then one item of the first stack is used.
void openGroup(const ChatEmojiGroupRow& group, const WayBack& way) {
  auto held = ItemBags::usableStacks(group.Open);
  if (held.empty()) return ItemWayManager::show(group.Open, way);
  // The button copies the stack's m_id, because `held` is gone by the time it is pressed.
  CommonNotice::confirm(
      {.title = phrase("AutoExport894"),
       .content = phrase("AutoExport895"),
       .buttons = {
           {phrase("SURE"), [id = held[0].m_id](bool) { ItemBags::useStack(id, 1); }}, {phrase("CANCEL")}}});
}

class EmojiPanel final : public QuickInputPage {
  Controls controls() override {
    auto isLocked = [this] { return !ServerValueManager::emojisAreOpen(group_); };
    return {
        {"Emoji", copies("Face", &EmojiPanel::emojis, &EmojiPanel::drawEmoji)},
        {"Btn_Attributes", press(showAttributes), showsWhile([] {
           // Group 1 doesn't count here, so the button appears once some further group is open.
           return std::ranges::any_of(ChatEmojiGroupData.rows(), [](const auto& group) {
             return group.ID > 1 && ServerValueManager::emojisAreOpen(group.ID);
           });
         })},
        {"Btn_Attributes/Text", label("AutoExport893")},
        {"Locked", showsWhile(isLocked), press([] { say("AutoExport1048"); })},  // it lies over the emoji
        {"Locked/Text", says(&EmojiPanel::whatOpens)},
        {"Locked/Btn_Get", press([this] { openGroup(ChatEmojiGroupData.Get(group_).orEmpty(), wayBack()); })},
        {"Locked/Btn_Get/Text", label("AutoExport892")},
    };
  }
  void awake() override {
    for (const auto& group : ChatEmojiGroupData.rows())
      groups_.addTab(
          {.turned =
               [this, id = group.ID](bool on) {
                 // A tab that is turned off calls this too. Without the check it could put its own
                 // group in place of the new one.
                 if (!on) return;
                 group_ = id;
                 redraw();
               },
           .decorate =
               [view = group.View](Node tab) { ScriptCallHost::AddUIEmotion(tab.child("Icon"), view); }});
    const auto& ids = ChatEmojiGroupData.keys();
    // Tabs count from 1 and were added in the order of the table, so the group at index 2 of the
    // keys has tab 3. This relies on rows() and keys() having the same order.
    groups_.switchTo(std::ranges::find(ids, lastPart(emoji)) - ids.begin() + 1);
  }
  void enable() override { redrawsOn(ServerValueManager::emojisUnlocked); }

  List<int64_t> emojis() const {
    List<int64_t> all;
    for (const auto& face : ChatEmojiData.rows())
      if (face.Group == group_) all.push_back(face.ID);
    return all;
  }
  std::string whatOpens() const {
    const auto& group = ChatEmojiGroupData.Get(group_).orEmpty();
    std::string gains;
    // `gains` is empty only before the first attribute, which therefore gets no gap in front.
    for (const auto& line : Section::attributes(EquipManager::asProperties(group.Atr), "+"))
      gains += str(gains.empty() ? "" : "  ", line.text, line.value);
    return str(phrase(group.textID), "\n", phrase("AutoExport896", gains));
  }
  void drawEmoji(Node cell, int64_t id) {
    ScriptCallHost::AddUIEmotion(cell.child("Icon"), id);
    cell.onPress(whileHere([this, id] {
      // The lock is checked at the press, so the answer fits the state at that moment and not the
      // one at drawing. Emoji 12 is handed on as "[&12]".
      if (ServerValueManager::emojisAreOpen(group_)) pick({emoji, group_}, input_.emoji, str("[&", id, "]"));
      else say("AutoExport1048");
    }));
  }

  int64_t group_ = 1;
  TabStrip groups_{*this, "Groups", "Emoji"};
};

}  // namespace

SCREEN(ChatEmojiPanel, EmojiPanel)

}  // namespace layer
