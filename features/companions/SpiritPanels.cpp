/*
 * Builds one screen for companion spirits and uses it for mounts, pets and wings, which differ in
 * the Growth object that they pass in. The screen owns a tab strip and the pages that it turns to;
 * these hold a reference to the same Growth, read it while drawing and send the player's wishes
 * through it as requests. When the kind's `changed` event comes, the screen redraws. What the
 * pages keep themselves is small: the chosen place for equipment and the places locked in the
 * forge.
 */
#include "core/lookUp.h"
#include "core/timer.h"
#include "features/companions/MountGrowthManager.h"
#include "features/companions/PetManager.h"
#include "features/companions/WingManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "screens/restingButtons.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/cells/ItemDisplay/ItemDisplay.h"
#include "shared/growth/drawSkill.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/screens/GrowthLight.h"
#include "shared/screens/ItemCells.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"
#include "shared/synthesis/SynthesisManager/SynthesisManager.h"
#include "shared/tips/Tips.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

using enum GrowthStep;

// The spirit's level, and the pills that it eats.
class LevelPage final : public Page {
 public:
  LevelPage(Page& owner, Growth& growth) : Page(owner, "Feeding"), growth_(growth) {}

 private:
  Controls controls() override {
    // A kind may have fewer than three pills: type 0 to 3 is not checked by number, but a type for
    // which pill() gives 0 hides its node.
    auto exists = [this](int64_t type) {
      return showsWhile([this, type] { return growth_.spirit.pill(type) != 0; });
    };
    return {{"LevelPage"}, {"Pill1", exists(1)}, {"Pill2", exists(2)}, {"Pill3", exists(3)}};
  }
  void awake() override {
    // The four stand on the page side by side, so they are turned on together and not one at a
    // time like tabs.
    for (RaisePage* page : {&level_, &pill1_, &pill2_, &pill3_}) page->turnOn(true);
  }

  // The spirit belongs to the whole kind and not to one mount or pet, so the id passed along is 0.
  // The lambdas capture what the reference names, the spirit inside growth_, and are called after
  // this function has returned; with a local copy in its place they would dangle. The local name
  // also hides the enumerator, hence GrowthStep::spirit in full.
  RaisePage::Definition levelWay() {
    Spirit& spirit = growth_.spirit;
    return {
        .button = "GrowthPanel_LevelUp",
        .next = [&] { return spirit.nextRaise(); },
        .ask = [this] { growth_.raise(GrowthStep::spirit, 0); },
        .repeats = &growth_.upSpirit,
        .adds = [&](int64_t level) { return spirit.attributes(level); },
        .buys = &growth_.buysSpiritFood,
        .buysFood = [this](const WayBack& way) { return growth_.offerFood(GrowthStep::spirit, 0, way); }};
  }
  RaisePage::Definition pillWay(int64_t type) {  // one press eats as many pills as the spirit may have
    return {
        .button = "SpiritPanel_Eat",
        .next = [this, type] { return growth_.spirit.nextPill(type); },
        .ask =
            [this, type](const Raise& next) {
              // The smaller of what the spirit may still eat and what the player holds: at 3 of 10
              // with 4 pills in the bag, min(7, 4) sends 4. The pill must be the first of the
              // costs.
              int64_t count = std::min(next.most - next.level, next.costs[0].held());
              growth_.sendRequest(pill, {.m_index = type, .m_num = count});
            }};
  }

  // Must stay above the raise pages: members are initialised in this order, and levelWay already
  // reads growth_ while level_ is being built.
  Growth& growth_;
  RaisePage level_{*this, "LevelPage", levelWay()};
  RaisePage pill1_{*this, "Pill1", pillWay(1)}, pill2_{*this, "Pill2", pillWay(2)},
      pill3_{*this, "Pill3", pillWay(3)};
};

// The spirit's equipment: six places, one of them chosen, and the pieces that it doesn't wear.
class GearPage final : public Page {
 public:
  GearPage(Page& owner, Growth& growth) : Page(owner, "Gear"), growth_(growth) {}

 private:
  SpiritGear& gear() const { return growth_.gear; }
  // Page and BreakPage share the chosen place and exclude each other: both need a piece worn
  // there, and isBreakDue picks between them. With an empty place neither shows.
  Controls controls() override {
    return {
        {"Places", copies(
                       "Place", [] { return List<int64_t>{1, 2, 3, 4, 5, 6}; }, &GearPage::drawPlace)},
        {"Store", copies(
                      "Piece", [this] { return gear().stored(); }, &GearPage::drawPiece)},
        {"Score", says([this] { return gear().score(); })},
        {"Levels", says([this] { return gear().levels(); })},
        {"Btn_Best", press([this] { growth_.sendRequest(wearBest, {}); }),
         redPoint([this] { return gear().betterWaits(); })},
        {"Btn_Best/Text", label("SpiritPanel_WearBest")},
        {"Btn_Compose", label("SyntheticMainPanel_Title"), press(&GearPage::compose),
         showsWhile([] { return SynthesisManager::gate.isOpen(); }),
         redPoint([this] { return SynthesisManager::redRecipe(recipes, kindOfRecipes()).has_value(); })},
        {"Page", showsWhile([this] { return gear().wornAt(chosen_) && !gear().isBreakDue(chosen_); })},
        {"BreakPage", showsWhile([this] { return gear().wornAt(chosen_) && gear().isBreakDue(chosen_); })},
    };
  }
  void awake() override {
    // Both are on for good; the showsWhile conditions in controls decide which of them is seen.
    page_.turnOn(true);
    break_.turnOn(true);
  }
  // The red point of Btn_Compose depends on the state of the synthesis, which can change without a
  // change in growth.
  void enable() override { redrawsOn(SynthesisManager::dotsChanged); }

  // Whatever is neither a mount nor a pet gets 3, which among the spirits here means the wings.
  int64_t kindOfRecipes() const {
    const WhatGrows kind = growth_.kind.number;
    return kind == WhatGrows::Mount ? 1 : kind == WhatGrows::Pet ? 2 : 3;
  }
  void compose() {  // opens the synthesis at a piece that can be made now, or else at this kind of equipment
    // The dots are brought up to date first, so that redRecipe judges by the present items. The
    // way back is taken before this screen is left, and handed to the synthesis for the return.
    SynthesisManager::updateDotsNow();
    const auto recipe = SynthesisManager::redRecipe(recipes, kindOfRecipes());
    const WayBack way = wayBack();
    way.leave();
    SynthesisManager::openScreen(
        0, recipe.value_or(SynthesisManager::RecipePath{recipes, kindOfRecipes()}), way.back);
  }
  // Strengthening and breaking differ in the button and the step alone. The lambdas read chosen_
  // when they run, so one raise page serves all six places.
  RaisePage::Definition way(std::string button, GrowthStep step) const {
    return {
        .button = std::move(button),
        .next = [this] { return gear().nextRaise(chosen_); },
        .ask =
            [this, step] {
              // This needs a piece in the chosen place, which holds because both pages are hidden
              // without one.
              growth_.sendRequest(step, {.m_uid = gear().wornAt(chosen_)->m_uid, .m_pos = chosen_});
            }};
  }
  void drawPlace(Node cell, int64_t place) {
    // An empty place gets icon 0 and no level. Otherwise the level is the one that the next raise
    // starts from, so a piece at 7 reads "+7".
    auto piece = gear().wornAt(place);
    cell.child("Icon").setItemIcon(piece ? piece->m_cfg_id : 0);
    cell.child("Level").setText(piece ? str("+", gear().nextRaise(place).level) : "");
    cell.child("Chosen").setActive(place == chosen_);
    cell.setRedPoint(gear().nextRaise(place).can());
    cell.onPress(whileHere([this, place] {
      chosen_ = place;
      redraw();
    }));
  }
  void drawPiece(Node row, const SpiritGear::Piece& piece) {
    row.child("Icon").setItemIcon(piece.m_cfg_id);
    row.child("Name").setText(ItemDisplay::itemName(piece.m_cfg_id));
    row.child("Score").setText(piece.m_score);
    Tips::reg(row.child("Icon"), {.m_itemId = piece.m_cfg_id, .m_id = piece.m_uid, .m_score = piece.m_score});
    row.child("Btn_Wear/Text").setText(phrase("SpiritPanel_Wear"));
    onPressOnceRead(row.child("Btn_Wear"), str(piece.m_uid), whileHere([this, piece] { putOn(piece); }));
  }
  void putOn(const SpiritGear::Piece& piece) {
    // The spirit's level is checked first, then the player's level for that part, and the first
    // that falls short is told. Reaching the limit is enough: with a limit of 30, level 29 is
    // refused and 30 passes. The request names no place, just the piece.
    if (growth_.spirit.level() < piece.m_lvLimit) say("GrowthPanel_NeedsSpirit", piece.m_lvLimit);
    else if (PlayerInfo::me().level < gear().levelFor(piece.m_part))
      say("GrowthPanel_NeedsPlayerLevel", gear().levelFor(piece.m_part));
    else growth_.sendRequest(wear, {.m_uid = piece.m_uid});
  }

  static constexpr int64_t recipes = 5;  // the synthesis screen's page of this equipment
  Growth& growth_;
  // Declared before kept_, which is built with it; 1 is the first place.
  int64_t chosen_ = 1;
  KeptChoice kept_{*this, "Gear/Places", chosen_};
  RaisePage page_{*this, "Page", way("SpiritPanel_Strengthen", GrowthStep::gear)};
  RaisePage break_{*this, "BreakPage", way("GrowthPanel_Break", gearBreak)};
};

// The spirit's places for skills, and the skills that all mounts (pets, wings) can put there.
class SkillPage final : public Page {
 public:
  SkillPage(Page& owner, Growth& growth) : Page(owner, "Skills"), growth_(growth) {}

 private:
  Controls controls() override {
    return {
        {"Places", copies(
                       "Place", [this] { return growth_.slots.all(); }, &SkillPage::drawPlace)},
        {"Offers", copies(
                       "Offer", [this] { return growth_.skillOffers(); }, &SkillPage::drawOffer)},
    };
  }
  void drawPlace(Node cell, const SkillSlot& slot) {
    // The press handler below captures this reference and a copy of the slot, and so doesn't hold
    // on to the page.
    Growth& growth = growth_;
    const int64_t position = slot.m_pos;
    auto offers = growth.skillOffers();
    // A slot is matched to its skill through the offers: the one that is held and whose owner and
    // index lead back to this position. If none does, an empty offer is drawn.
    auto held = lookUpIf(offers, [&](const SkillOffer& offer) {
      return offer.isHeld && growth.slots.positionOf(offer.owner, offer.index) == position;
    });
    cell.setActive(growth.slots.isShown(position));
    drawSkill(cell, held ? *held : SkillOffer());
    cell.child("Opens").setText(slot.m_isOpen ? "" : growth.slots.whenOpens(position));
    const Node cooldown = cell.child("Cooldown");
    // Ready at 1000 with the clock at 940 leaves 60, and the countdown starts; at 1000 or later
    // the node is hidden. It is set in both cases, as the cell may still show an earlier cooldown.
    const double left = double(slot.readyAt) - timer::time();
    cooldown.setActive(left > 0);
    if (left > 0)
      cooldown.countDown("{0}:{1}", left, Node::Timer::minutes, [cooldown] { cooldown.setActive(false); });
    // The dot is kept for places that open by VIP and can be opened now; other places get none,
    // even if a press would open them.
    cell.setRedPoint(growth.slots.opensAtVip(position) && growth.slots.canOpen(position));
    // A closed place is opened if the spirit's level allows it, or else the player reads when it
    // opens. A place with a skill sends that skill with m_type 1, which drawOffer leaves unset
    // when it fills a place. An open, empty place does nothing.
    cell.onPress([&growth, slot] {
      if (!slot.m_isOpen) {
        if (growth.slots.canOpen(slot.m_pos, growth.spirit.level()))
          growth.sendRequest(place, {.m_pos = slot.m_pos});
        else sayIsClosed(growth.slots.whenOpens(slot.m_pos));
      } else if (slot.owner)
        growth.sendRequest(
            skill, {.m_id = slot.owner,
                    .m_type = 1,
                    .m_pos = slot.m_pos,
                    .m_index = slot.m_skill_idx,
                    .m_skill_id = slot.m_skillId});
    });
  }
  void drawOffer(Node row, const SkillOffer& offer) {
    Growth& growth = growth_;
    drawSkill(row, offer);
    row.child("Held").setActive(offer.isHeld);
    row.child("Grey").setActive(!offer.isOwned);
    row.onPress([&growth, offer] {
      // Places count from 1, so 0 means that none is free. The refusals go from the skill itself
      // to the places: not owned or already held, no free place, and last the type. Kinds with
      // grades, such as pets, skip the check for type.
      const int64_t free = growth.slots.firstFree();
      if (!offer.isOwned || offer.isHeld)
        return say(offer.isHeld ? "SpiritPanel_Held" : "SpiritPanel_NotOwned");
      if (!free) return say("SpiritPanel_NoPlace");
      if (!growth.kind.grades && !growth.slots.takes(slotTypeOf(offer.type, offer.skill)))
        return say("SpiritPanel_SameType");
      growth.sendRequest(
          skill, {.m_id = offer.owner, .m_pos = free, .m_index = offer.index, .m_skill_id = offer.skill});
    });
  }

  Growth& growth_;
};

// The forge puts some of the skills that awakening gives into its places, by chance. Places that the player
// has locked keep their skill.
class ForgePage final : public Page {
 public:
  ForgePage(Page& owner, Growth& growth) : Page(owner, "Forge"), growth_(growth) {}

 private:
  Controls controls() override {
    // The places are listed by number here, while the loops below run to Growth::forgeCount, so
    // the two must be kept in step.
    Growth& growth = growth_;
    return {
        {"Places", copies(
                       "Place", [] { return List<int64_t>{1, 2, 3, 4, 5}; }, &ForgePage::drawPlace)},
        {"Offers", copies(
                       "Offer", &ForgePage::owned,
                       [&growth](Node row, const GrowthRecord& record) {
                         const SkillOffer offer = growth.awakenedSkill(record);
                         drawSkill(row, offer, growth.nextAwakenedSkill(record));
                         row.child("Held").setActive(growth.isForged(offer.skill));
                       })},
        {"Cost", costs([&growth] { return growth.forgeCost(); })},
        {"Btn_Forge", press(&ForgePage::askToForge), restsOnceChanged([&growth] {
           std::string skills;  // the button rests once they change, so that nobody forges over new ones
           // The space keeps the ids apart: without it, skills 1 and 23 would give the same text
           // as 12 and 3, and a change between them would go unnoticed.
           for (int64_t place = 1; place <= Growth::forgeCount; ++place)
             skills += str(growth.forgedSkill(place).skill, ' ');
           return skills;
         })},
        {"Btn_Forge/Text", label("SpiritPanel_Forge")},
    };
  }
  void askToForge() {
    Growth& growth = growth_;
    // Forging needs at least one place that is open and not locked. With places 1 and 2 open and
    // both locked, the player is told so and the cost is not even looked at.
    bool isFree = false;
    for (int64_t place = 1; place <= Growth::forgeCount; ++place)
      isFree = isFree || (growth.isForgeOpen(place) && !contains(locked_, place));
    if (!isFree) say("SpiritPanel_NoPlace");
    else if (hasAllOrShows(growth.forgeCost(), "Shouhu13", wayBack()))
      growth.sendRequest(forge, {.m_lock_index = locked_});
  }
  // A record alone doesn't mean that the player has the mount, so m_isHave is checked too, and
  // those without an awakened skill are left out.
  List<GrowthRecord> owned() const {
    List<GrowthRecord> all;
    for (const GrowthRecord& record : growth_.all())
      if (record.m_isHave && growth_.awakenedSkill(record).skill) all.push_back(record);
    return all;
  }
  void drawPlace(Node cell, int64_t place) {
    Growth& growth = growth_;
    const bool isOpen = growth.isForgeOpen(place), isLocked = contains(locked_, place);
    // This needs forgePlaces to be set, and the forge's tab is added just for such kinds. A place
    // without a row falls back to an empty one.
    const auto& row = growth.kind.forgePlaces->Get(place).orEmpty();
    drawSkill(cell, growth.forgedSkill(place));
    cell.child("Opens").setText(isOpen ? "" : phrase("SpiritPanel_ForgeOpens", row.NeedLv, row.VIPLv));
    cell.child("Lock").setActive(isLocked);
    cell.setRedPoint(growth.canOpenForge(place));
    // The first case that fits wins: a locked place is unlocked, an open one is locked, and one
    // that can be opened is asked for. Locking sends nothing by itself; the server gets the list
    // with the next forging.
    cell.onPress(whileHere([=, this, &growth] {
      if (isLocked) locked_.erase(std::ranges::find(locked_, place));
      else if (isOpen) locked_.push_back(place);
      else if (growth.canOpenForge(place)) growth.sendRequest(forgePlace, {.m_index = place});
      else say("SpiritPanel_ForgeOpens", row.NeedLv, row.VIPLv);
      redraw();
    }));
  }

  Growth& growth_;
  List<int64_t> locked_;
  KeptChoice kept_{*this, "Forge/Places", locked_};
};

// The screen of a companion spirit.
class SpiritPanel : public PanelScript {
 protected:
  explicit SpiritPanel(Growth& growth) : growth_(growth) {}

 private:
  Controls controls() override {
    return {{"BattleValue", says([this] { return growth_.spirit.battleValue(); })}};
  }
  void awake() override {
    const GrowthKind& kind = growth_.kind;
    // The flag is ignored because markSeen asks the pages themselves which of them is shown.
    auto seen = [this](bool) { markSeen(); };
    tabs_.addTab({.name = phrase("GrowthPanel_Level"), .turned = seen, .page = &level_, .redPoint = [this] {
                    return growth_.spirit.hasRedPoint();
                  }});
    tabs_.addTab(
        {.name = phrase("SpiritPanel_Gear"),
         .turned = seen,
         .page = &gear_,
         .functionId = kind.gear.functionId,
         .redPoint = [this] { return growth_.gear.hasRedPoint(); }});
    tabs_.addTab({.name = phrase("GrowthPanel_Skills"), .turned = seen, .page = &skills_, .redPoint = [this] {
                    return growth_.skillsAreRed();
                  }});
    // The forge comes last, so leaving it out doesn't shift the numbers of the other tabs, which
    // callers pass to Show.
    if (kind.forgePlaces)
      tabs_.addTab({.name = phrase("SpiritPanel_Forge"), .turned = seen, .page = &forge_, .redPoint = [this] {
                      return growth_.forgeIsRed();
                    }});
  }
  void enable() override {
    on(growth_.kind.changed, [this] {
      markSeen();
      redraw();
    });
    markSeen();  // also runs at midnight, when red dots come back
  }
  void markSeen() {  // takes away red dots that only last until the player has seen the page
    // A page that isn't shown keeps its dots, since the player hasn't looked at it yet.
    if (skills_.isShown()) growth_.markSkillsSeen();
    if (forge_.isShown()) growth_.markForgeSeen();
  }

  // Stays above the pages, which take it in their constructors; the level page reads from it at
  // once.
  Growth& growth_;
  GrowthLight light_{*this, "BattleValue"};
  TabStrip tabs_{*this, "Tabs"};
  LevelPage level_{*this, growth_};
  GearPage gear_{*this, growth_};
  SkillPage skills_{*this, growth_};
  ForgePage forge_{*this, growth_};

 public:
  // 0 keeps the present tab, and 1 is the lowest: Show(3) turns to 3, Show(0) stays at 2 if that
  // was open, and with no current tab it turns to 1.
  void Show(int64_t tab) { tabs_.switchTo(std::max<int64_t>(tab ? tab : tabs_.currentTab(), 1)); }
};

// The base class can't be built by itself, so each kind has a small type that hands over its
// Growth. Behaviour that differs between kinds belongs in that object's table and not here.
struct MountSpirit final : SpiritPanel {
  MountSpirit() : SpiritPanel(MountGrowthManager::mounts) {}
};
struct PetSpirit final : SpiritPanel {
  PetSpirit() : SpiritPanel(PetManager::pets) {}
};
struct WingSpirit final : SpiritPanel {
  WingSpirit() : SpiritPanel(WingManager::wings) {}
};

}  // namespace

// Ties each script to the screen that the `companion` field of its kind refers to, as the tables
// of mounts and pets show.
SCREEN(MountGrowthManager::MountSpiritPanel, MountSpirit)
SCREEN(PetManager::PetSpiritPanel, PetSpirit)
SCREEN(WingManager::WingSpiritPanel, WingSpirit)

}  // namespace layer
