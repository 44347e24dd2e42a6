/*
 * Shows the gems in an artifact's slots and lets the player put one in, take it out or feed loose
 * gems to it. A tap sets slot_ and leads to the detail of a gem or, for an empty slot, to the list
 * for inlay; feeding starts from the detail. chosen_ holds the loose gems marked in the list, and
 * progress() works out from them what the bar and the level would become. confirm() turns them
 * into a request, and goOnFeeding() picks the next gem once a feeding is through.
 */
#include "core/textAndNumbers.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/teams_base.h"
#include "shared/artifacts/ArtifactGemManager.h"
#include "shared/artifacts/ArtifactPages.h"
#include "shared/attributes/GemTypes.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/cells/Markup.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"

namespace layer {

using ScriptCallHost::phrase;
using Gem = msg::EquipmentRecord::GemList;

namespace {

constexpr int64_t highestLevel = 50;
// The experience that a gem of this level needs for the next one.
int64_t capOf(int64_t item, int64_t level) {
  // Callers take a result of 0 or less to mean that there is no next level to fill.
  return math::product(teams_baseData.Get(level).orEmpty().GemCons, ScriptCallHost::GetItemUseParam2(item));
}

}  // namespace

Controls ArtifactGemPage::controls() {
  auto in = [this](auto... modes) { return [=, this] { return ((mode_ == modes) || ...); }; };
  auto name = [this] {
    const int64_t item = gem().m_itemDataID;
    return item ? ItemDisplay::itemName(item) : phrase("可以装配{0}宝石", GemTypes::gemName(type()));
  };
  auto text = [this] {
    const Gem held = gem();
    return held.m_itemDataID ? gemText(type(), held.m_itemDataID, held.m_level) : std::string();
  };
  return {
      {"Slots",
       copies(
           "GemSlot", [this] { return artifact().m_gemList; }, &ArtifactGemPage::drawSlot),
       showsWhile(in(overview, detail))},
      {"Hint", label("ArtifactPanel_GemHint"), showsWhile(in(overview))},
      {"Gem", showsWhile(in(detail, inlay, feed))},
      {"Gem/Icon", itemIcon([this] { return gem().m_itemDataID; })},
      {"Gem/Name", says(name)},
      {"Gem/Text", says(text)},
      {"Gem/Exp", showsWhile(in(detail, feed)), filled([this] {
         const Progress now = progress();
         return now.cap > 0 ? std::clamp(double(now.exp) / double(now.cap), 0., 1.) : 0.;
       })},
      {"Gem/Exp/Text", says([this] {
         const Progress now = progress();
         if (now.cap <= 0) return std::string("0");
         const std::string exp = str("Exp:", now.exp, "/", now.cap);
         // Green marks a preview: the chosen gems would change the experience or the level that
         // the gem has now.
         return now.exp == gem().m_exp && now.level == gem().m_level ? exp : Markup::inGreen(exp);
       })},
      {"Gem/Level", showsWhile(in(detail, feed)), says([this] {
         const Progress now = progress();
         if (now.cap <= 0) return std::string();
         const std::string level = str(phrase("Level"), ":", now.level);
         return now.level > gem().m_level ? Markup::inGreen(level) : level;
       })},
      {"Gem/Btn_Remove", press(&ArtifactGemPage::remove), showsWhile(in(detail))},
      {"Gem/Btn_Remove/Text", label("ArtifactPanel_TakeOut")},
      {"Gem/Btn_Feed", press([this] { chooseAnew(feed, "没有更多宝石!"); }), showsWhile(in(detail))},
      {"Gem/Btn_Feed/Text", label("ArtifactPanel_Feed")},
      {"Select", showsWhile(in(inlay, feed))},
      {"Select/Gems", copies("LooseGem", &ArtifactGemPage::gems, &ArtifactGemPage::drawGem)},
      {"Select/Btn_Confirm", press(&ArtifactGemPage::confirm)},
      {"Select/Btn_Confirm/Text",
       says([this] { return phrase(mode_ == feed ? "ArtifactPanel_Feed" : "ArtifactPanel_PutIn"); })},
      {"Select/Btn_Cancel", quits([this] { show(id_); })},
      {"Select/Btn_Cancel/Text", label("CANCEL")},
  };
}

// slot_ and spared_ stay as they were; tap() sets the one and chooseAnew() clears the other before
// they matter again.
void ArtifactGemPage::renew() {
  mode_ = overview;
  chosen_.clear();
}
Gem ArtifactGemPage::gem() const {
  const auto& all = artifact().m_gemList;
  // A slot beyond the list gives an empty Gem, whose m_itemDataID of 0 is read as "no gem"
  // throughout the page.
  return slot_ < all.size() ? all[slot_] : Gem();
}

// While feeding, this adds the experience of the chosen gems and climbs level by level. With 30 at
// level 4, caps of 100 and then 150, and 200 fed: 230 passes 100, which leaves 130 at level 5, and
// the bar shows 130/150.
ArtifactGemPage::Progress ArtifactGemPage::progress() const {
  const Gem held = gem();
  Progress now{held.m_level, held.m_exp, capOf(held.m_itemDataID, held.m_level)};
  if (mode_ != feed || chosen_.empty()) return now;
  for (int64_t id : chosen_) now.exp = math::sum(now.exp, ArtifactGemManager::expOf(id));
  while (now.level < highestLevel) {
    const int64_t cap = capOf(held.m_itemDataID, now.level);
    // A cap of 0 or less must end the loop here, since subtracting it would raise the level
    // without using up experience.
    if (cap <= 0 || now.exp < cap) {
      now.cap = cap;
      break;
    }
    now.exp -= cap;
    ++now.level;
  }
  return now;
}

void ArtifactGemPage::drawSlot(Node cell, const Gem& gem, int64_t slot) {
  const int64_t type = gemTypeOf(artifact(), slot), item = gem.m_itemDataID;
  const bool isKnown = bool(ArtifactConfData.Get(key(artifact().m_cfgID, artifact().m_character)));
  // A slot that takes no gem is hidden, but if the artifact has no row in the table the cell
  // stays, to say that the data is missing.
  cell.setActive(item || type || !isKnown);
  cell.child("Icon").setActive(item != 0);
  cell.child("Icon").setItemIcon(item);
  ItemDisplay::colourFrame(cell.child("Frame"), item ? ScriptCallHost::GetItemPinzhi(item) : -1);
  cell.child("Name").setText(
      item      ? ItemDisplay::itemName(item)
      : isKnown ? GemTypes::gemName(type)
                : phrase("没有读取到数据"));
  cell.child("Level").setText(item ? phrase("Equip_Text34", gem.m_level) : "");
  cell.child("Text").setText(item ? gemText(type, item, gem.m_level) : "");
  cell.child("Strength").setText(item ? phrase("Equip_Text4", ScriptCallHost::GetItemUseParam2(item)) : "");
  cell.onPress(whileHere([=, this] { tap(slot); }));
}
void ArtifactGemPage::tap(int64_t slot) {
  // Type 0 is a slot that takes no gem, or one past the third.
  if (!gemTypeOf(artifact(), slot)) return;
  slot_ = slot;
  // gem() reads slot_, so slot_ has to be set before this.
  mode_ = gem().m_itemDataID ? detail : overview;
  if (mode_ == overview) chooseAnew(inlay, "没有宝石可以镶嵌");
  else redraw();
}

// The loose gems that fit the chosen slot, or all while gems are fed. Gems with
// several attributes come first.
List<msg::EquipmentRecord> ArtifactGemPage::gems() const {
  auto typeOf = [](const msg::EquipmentRecord& gem) {
    return ScriptCallHost::GetItemDetailedType(gem.m_cfgID);
  };
  List<msg::EquipmentRecord> fitting;
  for (const auto& gem : ArtifactGemManager::allGems())
    if (mode_ == feed || typeOf(gem) == type()) fitting.push_back(gem);
  // Sorts by ascending pairs. Types 3, 12 and 10 get the first keys 0, -12 and -10 and so come as
  // 12, 10, 3; within one key the lower quality comes first. This order also decides which gem
  // choose() marks by itself.
  std::ranges::stable_sort(fitting, {}, [&](const msg::EquipmentRecord& gem) {
    constexpr int64_t several = 10;  // types from 10 on have several attributes
    const int64_t type = typeOf(gem);
    return std::pair(type >= several ? -type : 0, ScriptCallHost::GetItemPinzhi(gem.m_cfgID));
  });
  return fitting;
}
void ArtifactGemPage::chooseAnew(Mode mode, std::string_view none) {
  // A new choice forgets which gems the player unmarked. goOnFeeding() calls choose() directly in
  // order to keep them.
  spared_.clear();
  choose(mode, none);
}
void ArtifactGemPage::choose(Mode mode, std::string_view none) {
  // gems() filters by mode_, so the new mode must be set before the list is made. It is put back
  // if the list is empty.
  const Mode before = std::exchange(mode_, mode);
  chosen_.clear();
  if (const auto fitting = gems(); !fitting.empty()) {
    // The first gem is marked in advance, unless the player has unmarked it during this round of
    // feeding.
    if (const int64_t first = fitting[0].m_equipmentID; !spared_.contains(first)) chosen_ = {first};
  } else {
    mode_ = before;
    say(none);
  }
  redraw();
}
void ArtifactGemPage::drawGem(Node row, const msg::EquipmentRecord& gem) {
  const int64_t id = gem.m_equipmentID, item = gem.m_cfgID;
  row.child("Icon").setItemIcon(item);
  row.child("Name").setText(ItemDisplay::itemName(item));
  row.child("Level").setText(phrase("Equip_Text34", gem.m_level));
  row.child("Strength").setText(phrase("Equip_Text4", ScriptCallHost::GetItemUseParam2(item)));
  row.child("Chosen").setActive(chosen_.contains(id));
  row.onPress(whileHere([=, this] {
    // An inlay takes one gem, so a press replaces the choice. While feeding, a press marks or
    // unmarks the gem, and spared_ remembers those that were unmarked.
    if (mode_ == inlay) chosen_ = {id};
    else if (chosen_.insert(id).second) spared_.erase(id);
    else chosen_.erase(id), spared_.insert(id);
    redraw();
  }));
}

void ArtifactGemPage::remove() {
  constexpr int64_t bagOfGems = 13;
  // A gem that is taken out becomes a loose one, so there must be a free cell for it. The request
  // names gem 0 to empty the slot.
  if (ArtifactGemManager::allGems().size() >= ItemBags::unlockedCells(bagOfGems)) return say("bag_full");
  send(msg::U2GS_ChangeArtiGem{.m_artiEquipmentID = id_, .m_gemIndex = slot_, .m_gemEquipmentID = 0});
}
void ArtifactGemPage::confirm() {
  // Gems may have left the stock since they were marked. They must go before the loop below, which
  // reads the record of each one.
  std::erase_if(chosen_, [](int64_t id) { return !ArtifactGemManager::findGem(id); });
  if (chosen_.empty()) return say("请选择宝石");
  if (mode_ == feed && gem().m_level >= highestLevel) return say("RaisePage_Full");
  if (mode_ == inlay) {
    if (send(msg::U2GS_ChangeArtiGem{
            .m_artiEquipmentID = id_, .m_gemIndex = slot_, .m_gemEquipmentID = *chosen_.begin()}))
      show(id_);
    return;
  }
  constexpr int64_t precious = 3;  // the quality from which on the player is asked before a gem is used up
  msg::U2GS_GemAddExp request{.m_equipmentID = id_, .m_gemIndex = slot_};
  bool asks = false;
  for (int64_t id : chosen_) {
    request.m_equipmentIDList.push_back(id);
    // One gem of quality 3 or above is enough: qualities 1, 2 and 3 ask, 1 and 2 are sent at once.
    asks |= ScriptCallHost::GetItemPinzhi(ArtifactGemManager::findGem(id)->m_cfgID) >= precious;
  }
  // Brings the marks back if the request comes to nothing, but not over a choice that the player
  // has made since. It needs its own copy, because chosen_ is cleared before sending.
  auto stay = whileHere([this, chosen = chosen_] {
    if (mode_ == feed && chosen_.empty()) chosen_ = chosen;
    redraw();
  });
  auto feeds = whileHere([this, request, stay] {
    // Cleared before sending, so that a second press finds nothing chosen instead of sending the
    // same gems again, and goOnFeeding() can tell a new choice from the old one.
    chosen_.clear();
    send(request, {.otherwise = stay});
    redraw();
  });
  if (asks) CommonNotice::askInTurn(phrase("所选宝石中有高级宝石，是否继续?"), feeds);
  else feeds();
}
void ArtifactGemPage::goOnFeeding() {
  if (mode_ != feed || !chosen_.empty()) return redraw();  // the player has chosen other gems meanwhile
  // The mode to fall back to when no loose gems are left. Feeding lists all of them, so choose()
  // finds at least one here and its empty message isn't used.
  mode_ = detail;
  if (!ArtifactGemManager::allGems().empty()) choose(feed, {});
  else redraw();
}

}  // namespace layer
