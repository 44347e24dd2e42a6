#include "core/recordText.h"
#include "features/chat/ChatManager/ChatManager.h"
#include "features/chat/ChatQuickInput.h"
#include "features/chat/Composer.h"
#include "features/chat/GestureManager.h"
#include "features/souls/RuneManager.h"
#include "features/souls/SoulManager.h"
#include "host/Items.h"
#include "host/Screens.h"
#include "host/Texts.h"
#include "host/Walking.h"
#include "schema/GestureManager.h"
#include "schema/Host.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/attributes/BattleValueManager.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/loadOnce.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/equipment/LordRingManager.h"
#include "shared/growth/Growth/SpiritGear.h"
#include "shared/items/ItemWayManager.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/player/ServerValueManager.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/Sections.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace ChatManager;
using msg::BagItemRecord;
using ScriptCallHost::phrase;

namespace {

// ---- the pages of the panel ----

// Each is a screen of its own, which shows inside of the panel's.
constexpr Screen<QuickInput> page(std::string_view path) { return {.path = path, .chain = 511, .layer = 2}; }
constexpr Screen<QuickInput> emojiPage = page("ui/Communication/Chat_QuickInputEmoji"),
                             itemsPage = page("ui/Communication/Chat_QuickInputItem"),
                             phrasesPage = page("ui/Communication/Chat_QuickInputMessage");

class PagePanel : public PanelScript {
 protected:
  enum Number : int64_t { emoji = 1, items, phrases };

  // The part of that page from which the player picked last; 1 if they picked from another page.
  static int64_t lastPart(Number page) { return inputPage().page == page ? inputPage().part : 1; }
  // Hands over what the player has chosen. The panel hides first, and its pages with it.
  template <class T>
  void pick(InputPage from, Callback<T> receiver, T choice) {
    inputPage() = from;
    eventHub::emit(ChatManager::quickInputHides);
    receiver(choice);
  }

  QuickInput input_;

 public:
  void Show(const QuickInput& input) { input_ = input; }
};

// ---- items that can be linked ----

struct Piece {
  ItemCellData cell;
  ChatLink link;
  bool isWorn = false;
};

Piece offeredPiece(const BagItemRecord& item, bool isWorn) {
  if (auto piece = EquipManager::pieceOf(item.m_id))
    return {
        ItemDisplay::cell(*piece),
        itemLink(
            piece->m_equid, piece->m_cfg_id, EquipManager::chatLink(piece->m_equid), piece->m_character,
            piece->m_star),
        isWorn};
  const int64_t ring = LordRingManager::ringQuality(item.m_cfg_id);
  return {
      ItemDisplay::cell(item),
      itemLink(
          item.m_id, item.m_cfg_id, normalizedText(BagItemRecord::shape, &item, "return "),
          ring ? std::optional(ring) : std::nullopt),
      isWorn};
}

// The rings that the player wears, the last one first, then the worn equipment, then what lies in the bag.
List<Piece> ringsAndEquipment() {
  List<Piece> all;
  for (const auto& ring : LordRingManager::wornRings()) all.insert(all.begin(), offeredPiece(ring, true));
  List<BagItemRecord> worn;
  for (const auto& place : EquipManager::onBody())
    if (auto item = EquipManager::heldItem(place.m_equid); place.m_equid && item) worn.push_back(*item);
  ItemBags::sortAsInBag(worn);
  for (const auto& item : worn) all.push_back(offeredPiece(item, true));
  for (const auto& item : ItemBags::equipmentInBag())
    all.push_back(offeredPiece(item, LordRingManager::isWorn(item.m_id)));
  return all;
}

template <WhatGrows kind>
List<Piece> gear() {
  List<SpiritGear::Piece> all = gearOf(kind).stored();
  for (const auto& worn : gearOf(kind).worn()) all.push_back(worn);
  std::ranges::sort(all, std::greater(), [](const SpiritGear::Piece& piece) {
    return std::tuple(piece.m_isEquipOn, piece.m_quality, piece.m_cfg_id);
  });
  List<Piece> offers;
  for (const auto& piece : all)
    offers.push_back(
        {{.m_itemId = piece.m_cfg_id, .m_id = piece.m_uid, .m_score = piece.m_score},
         itemLink(piece.m_uid, piece.m_cfg_id, normalizedText(msg::GearLinkShape, &piece, "return ")),
         piece.m_isEquipOn});
  return offers;
}
template <const SoulsOrRunes& seals>
List<Piece> sealsOf() {
  List<msg::Seal> all = seals.sorted();
  for (const auto& worn : seals.worn()) all.push_back(worn);
  std::ranges::sort(all, std::greater(), [](const msg::Seal& seal) {
    return std::tuple(seal.m_isEquipOn, ScriptCallHost::GetItemPinzhi(seal.m_cfg_id), seal.m_cfg_id);
  });
  List<Piece> offers;
  for (const auto& seal : all) {
    const msg::SealLink link{seal, seal.m_cfg_id};
    offers.push_back(
        {{.m_itemId = seal.m_cfg_id, .m_id = seal.m_uid, .m_level = seal.m_level},
         itemLink(seal.m_uid, seal.m_cfg_id, normalizedText(msg::SealLink::shape, &link, "return ")),
         seal.m_isEquipOn});
  }
  return offers;
}

List<Piece> storedItems() {
  List<BagItemRecord> items = ItemBags::itemsIn(BagType::BagStore);
  ItemBags::sortAsInBag(items);
  List<Piece> all;
  for (const auto& item : items) all.push_back(offeredPiece(item, false));
  return all;
}

class ItemsPanel final : public PagePanel {
  enum Bag : int64_t { equipment = 1, store = 3 };
  struct Kind {             // of equipment, each with a tab
    std::string_view name;  // a text's key
    List<Piece> (*all)();
  };
  static constexpr Kind kinds[] = {
      {"goods_load", ringsAndEquipment},
      {},
      {"AutoExport674", sealsOf<RuneManager::runes>},
      {"CurrencyText_SoulValue", sealsOf<SoulManager::souls>},
      {"AutoExport675", gear<WhatGrows::Pet>},
      {"AutoExport676", gear<WhatGrows::Mount>},
      {"AutoExport677", gear<WhatGrows::Wing>}};
  static constexpr int64_t ofStore = 0;  // in place of a kind, for what was picked from the store

  Controls controls() override {
    auto on = [this](Bag bag) { return [this, bag] { return bags_.currentTab() == bag; }; };
    return {
        {"Equipment", showsWhile(on(equipment))},
        {"Equipment/List", copies("Item", &ItemsPanel::equipmentOffered, &ItemsPanel::drawItem)},
        {"Store", showsWhile(on(store))},
        {"Store/List", copies("Item", storedItems, &ItemsPanel::drawItem)},
    };
  }
  void awake() override {
    // The prefab has places for tabs that have nothing to list, and so no name: they stay hidden.
    auto add = [this](TabStrip& tabs, std::string_view name) {
      tabs.addTab(
          {.name = name.empty() ? "" : phrase(name),
           .turned = [this](bool) { redraw(); },
           .shows = [name] { return !name.empty(); }});
    };
    for (auto name : {"goods_load", "", "TradeSaleChoose_BagType2"}) add(bags_, name);
    for (const Kind& kind : kinds) add(kinds_, kind.name);
    kinds_.switchTo(lastPart(items));
  }

  List<Piece> equipmentOffered() const {
    const int64_t tab = kinds_.currentTab();
    return tab ? kinds[tab - 1].all() : List<Piece>();
  }
  void drawItem(Node row, const Piece& piece) {
    row.child("Name").setText(ScriptCallHost::GetItemName(piece.cell.m_itemId));
    const Node place = row.child("Cell");
    ItemDisplay::showItem(place, piece.cell);
    if (piece.isWorn || place.hasChild("EquipOnBody")) {
      const Node worn = Prefabs::loadOnce(place, "EquipOnBody", "UI/Prefabs/Communication/EquipOnBody");
      worn.setActive(piece.isWorn);
      worn.setText(phrase("SQ_text28"));
      worn.setSiblingIndex(1000);  // in front of the cell
    }
    row.onPress(whileHere([this, link = piece.link] {
      pick({items, bags_.currentTab() == store ? ofStore : kinds_.currentTab()}, input_.item, link);
    }));
  }

  TabStrip bags_{*this, "Tabs"}, kinds_{*this, "Equipment/Tabs"};

 public:
  void Show(const QuickInput& input) {
    PagePanel::Show(input);
    bags_.switchTo(lastPart(items) == ofStore ? store : equipment);
  }
};

// ---- groups of emoji that an item unlocks, and the attributes that these give ----

const Screen<Sections> ChatEmojiItemPanel{
    .path = Sections::screen, .name = "EmojiPropsPanel", .chain = 2000, .layer = 2, .later = true};

void showAttributes() {
  PropertyList all;
  for (const auto& group : ChatEmojiGroupData.rows())
    if (ServerValueManager::emojisAreOpen(group.ID)) all.add(EquipManager::asProperties(group.Atr));
  ChatEmojiItemPanel.Open(
      {.title = phrase("Overview"),
       .sections = {{.lines = Section::attributes(all, "+")}},
       .battleValue = BattleValueManager::battleValue(all)});
}

void openGroup(const ChatEmojiGroupRow& group, const WayBack& way) {
  auto held = ItemBags::usableStacks(group.Open);
  if (held.empty()) return ItemWayManager::show(group.Open, way);
  CommonNotice::confirm(
      {.title = phrase("AutoExport894"),
       .content = phrase("AutoExport895"),
       .buttons = {
           {phrase("SURE"), [id = held[0].m_id](bool) { ItemBags::useStack(id, 1); }}, {phrase("CANCEL")}}});
}

class EmojiPanel final : public PagePanel {
  Controls controls() override {
    auto isLocked = [this] { return !ServerValueManager::emojisAreOpen(group_); };
    return {
        {"Emoji", copies("Face", &EmojiPanel::emojis, &EmojiPanel::drawEmoji)},
        {"Btn_Attributes", press(showAttributes), showsWhile([] {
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
                 if (!on) return;
                 group_ = id;
                 redraw();
               },
           .decorate =
               [view = group.View](Node tab) { ScriptCallHost::AddUIEmotion(tab.child("Icon"), view); }});
    const auto& ids = ChatEmojiGroupData.keys();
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
    for (const auto& line : Section::attributes(EquipManager::asProperties(group.Atr), "+"))
      gains += str(gains.empty() ? "" : "  ", line.text, line.value);
    return str(phrase(group.textID), "\n", phrase("AutoExport896", gains));
  }
  void drawEmoji(Node cell, int64_t id) {
    ScriptCallHost::AddUIEmotion(cell.child("Icon"), id);
    cell.onPress(whileHere([this, id] {
      if (ServerValueManager::emojisAreOpen(group_)) pick({emoji, group_}, input_.emoji, str("[&", id, "]"));
      else say("AutoExport1048");
    }));
  }

  int64_t group_ = 1;
  TabStrip groups_{*this, "Groups"};
};

// ---- phrases ----

struct Phrase {
  int64_t slot = 1;
  bool toAll = false;
};
const Screen<Phrase> ChatPhrasePanel{
    .path = "ui/Communication/Chat_EditQuickChatPanen", .chain = 520, .layer = 2};
constexpr std::string_view phraseEdited = "Chat_EditQuickChatPanen_Submit";

class PhrasePanel final : public PanelScript {
  static constexpr int64_t most = 20;

  Controls controls() override {
    return {
        {"Title", label("AutoExport953")},
        {"Input", typed([this] { redraw(); })},
        {"Placeholder", label("AutoExport630"), showsWhile([this] { return letters() == 0; })},
        {"Count", says([this] {
           const std::string count = str(letters());
           return phrase("AutoExport285", letters() > most ? Markup::inRed(count) : count, most);
         })},
        {"Btn_Sure", press(&PhrasePanel::confirm)},
        {"Btn_Sure/Text", label("SURE")},
        {"Btn_Quit", press(&PhrasePanel::Close)},
    };
  }
  std::string written() const {  // keeps a blank at the end, behind which the player may write on
    const Node input = child("Input");
    return input.text().empty() ? "" : input.textAsTyped();
  }
  int64_t letters() const { return Composer::lettersOf(written()); }
  void confirm() {
    if (letters() > most) return say("AutoExport287");
    setQuickPhrase(phrase_.slot, written(), phrase_.toAll);
    Close();
    eventHub::emit(phraseEdited, phrase_.slot);
  }

  Phrase phrase_;

 public:
  void Show(const Phrase& phrase) {
    phrase_ = phrase;
    child("Input").setText(quickPhrase(phrase.slot, phrase.toAll));
  }
};

// The player's last lines, then their phrases.
class PhrasesPanel final : public PagePanel {
  struct Line {
    std::string text;
    int64_t slot = 0;  // the phrase's number; 0: a line that the player wrote before
    std::string_view title = {};
  };

  Controls controls() override {
    return {{"List", copies("Phrase", &PhrasesPanel::lines, &PhrasesPanel::drawLine)}};
  }
  void enable() override { redrawsOn(phraseEdited); }

  List<Line> lines() const {
    List<Line> all;
    for (auto [i, title] : {std::pair(1, "AutoExport658"), {2, "ZhuanPan_MHSJ4"}})
      if (std::string text = writtenBefore(i, input_.toAll); !text.empty()) all.push_back({text, 0, title});
    for (int64_t slot = 1; slot <= ChatManager::phrases; ++slot)
      if (std::string text = quickPhrase(slot, input_.toAll); !text.empty()) all.push_back({text, slot});
    return all;
  }
  void drawLine(Node row, const Line& line) {
    row.child("Text").setText(safe(line.text));
    row.child("Title").setText(line.title.empty() ? "" : phrase(line.title));
    row.child("Btn_Edit").setActive(line.slot > 0);
    row.child("Btn_Edit/Text").setText(phrase("AutoExport953"));
    row.child("Btn_Edit").onPress([phrase = Phrase{line.slot, input_.toAll}] {
      ChatPhrasePanel.Open(phrase);
    });
    row.onPress(whileHere([this, text = line.text] { pick({phrases}, input_.phrase, text); }));
  }
};

// ---- the panel ----

class QuickInputPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    return {
        {"Background", press(&QuickInputPanel::Hide)},
        {"Btn_Place", press(&QuickInputPanel::pickPlace)},
        {"Btn_Place/Text", label("AutoExport634")},
        {"Btn_Actions", press([this] {
           Hide();
           GestureManager::GesturePanel.onLayer(isInRoom() ? aboveRoom : 0).Open();
         }),
         // Gestures aren't offered in a line for all: their screen would open beneath that one.
         showsWhile([this] { return !input_.toAll; })},
        {"Btn_Actions/Text", label("Chat_Actions")},
    };
  }
  void awake() override {
    add("AutoExport631", emojiPage);
    add("Synthetic1", itemsPage);
    add("AutoExport633", phrasesPage);
  }
  void add(std::string_view name, const Screen<QuickInput>& page) {
    tabs::setHost(page.name, ChatQuickInputPanel.name);
    tabs_.addTab({.name = phrase(name), .turned = [this, &page](bool on) {
                    if (on) page.Open(input_);
                    else page.Hide();
                  }});
  }
  void enable() override { on(ChatManager::quickInputHides, &QuickInputPanel::Hide); }
  void gone() override { tabs_.turnAllOff(); }

  void pickPlace() {
    const auto rule = MainMenuManager::mapRules();
    if (rule && !rule->SendPosition) return say("该地图不能发送坐标信息");
    const auto at = LocalPlayer::place();
    auto receiver = input_.place;
    Hide();
    receiver(placeLink(DungeonManager::map().id, at.x, at.z, DungeonManager::marks().borderServer));
  }

  QuickInput input_;
  TabStrip tabs_{*this, "Tabs"};

 public:
  void Show(const QuickInput& input) {
    input_ = input;
    tabs_.switchTo(input.page);
  }
};

}  // namespace

SCREEN(ChatQuickInputPanel, QuickInputPanel)
SCREEN(emojiPage, EmojiPanel)
SCREEN(itemsPage, ItemsPanel)
SCREEN(phrasesPage, PhrasesPanel)
SCREEN(ChatPhrasePanel, PhrasePanel)

}  // namespace layer
