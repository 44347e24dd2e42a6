/*
 * Puts the keepsake screen together, and the small one that presents a newly won ring. What is
 * shown hangs on the id of the chosen ring: the tabs, the cells, the kept choice and Show() set it
 * through choose(), and the controls and the three raise pages look the ring up by it whenever
 * they need it. Pressing a button only sends a request. The ring itself changes in the manager,
 * whose `changed` event comes back to arrange(), which picks the page to show and redraws.
 */
#include "core/message.h"
#include "features/couples/keepsakes/KeepsakeManager.h"
#include "host/Texts.h"
#include "screens/PanelScript.h"
#include "shared/items/ItemWayManager.h"
#include "shared/notices/PopupManager.h"
#include "shared/notices/say.h"
#include "shared/player/PlayerInfo/PlayerInfo.h"
#include "shared/screens/Effect.h"
#include "shared/screens/KeptChoice.h"
#include "shared/screens/RaisePage.h"
#include "shared/screens/TabStrip.h"

namespace layer {

using namespace KeepsakeManager;
using ScriptCallHost::phrase;

namespace {

// The rings of a tab, and the level, star and woken attributes of the one that is chosen.
class Panel final : public PanelScript {
  // An id of 0 means that no ring is chosen, as on an empty tab. That is why Btn_Active asks for
  // chosen_ as well as for a ring that the player lacks: otherwise it would offer to activate
  // nothing.
  Controls controls() override {
    auto has = [this] { return hasRing(chosen_); };
    return {
        {"Btn_Quit", press(&Panel::Back)},
        {"Rings", copies(
                      "Ring", [this] { return ringsOf(tabs_.currentTab()); }, &Panel::drawRing)},
        {"Name", says([this] { return row().Name; })},
        {"Btn_Active", showsWhile([=, this] { return chosen_ && !has(); }), press(&Panel::activate),
         redPoint([this] { return unlocking(row()).isMet; })},
        {"Progress", showsWhile([=, this] { return !has() && unlocking(row()).needed > 0; }),
         says([this] { return progressText(row()); })},
        {"Btn_Active/Text", label("KeepSake_Activate")},
        {"Btn_Soul", press(openSoul)},
        {"Btn_Soul/Text", label("KeepSake_Soul")},
        {"Partner", showsWhile([=] { return has() && PlayerInfo::partnerId(); }), says([this] {
           return phrase("KeepSake_Partner", chosen().m_partnerLevel, chosen().m_partnerStar);
         })},
        {"Woken", showsWhile(has), says([this] {
           return phrase("KeepSake_Woken", potentialBonus(chosen_, nextPotential(chosen()).level));
         })},
        {"Pages", showsWhile(has)},
    };
  }
  void awake() override {
    // Tabs are added in the order of their numbers, because ringsOf(tabs_.currentTab()) takes the
    // strip's number for the number in the data. They start at 1, since 0 stands for "no tab
    // named" in a visit.
    for (int64_t tab = 1; tab <= tabs; ++tab)
      tabs_.addTab(
          {.name = phrase(str("KeepSake_Tab", tab)),
           .turned =
               [this, tab](bool on) {
                 const auto rings = ringsOf(tab);
                 // Only the tab that turns on chooses. The one that turns off must not, or it
                 // could put back a ring of the tab just left.
                 if (on) choose(rings.empty() ? 0 : rings[0].ID);
               },
           .redPoint =
               [tab] {
                 const auto rings = ringsOf(tab);
                 return std::ranges::any_of(rings, KeepsakeManager::ringIsRed);
               }});
    // The order of the three calls below has to match KeepsakePage and the list in showPage(),
    // because a page is found by its number alone.
    auto grows = [this](std::string_view name, bool (*red)(const msg::Ring&), int64_t functionId = 0) {
      pages_.addTab(
          {.name = phrase(name),
           .turned = [this](bool) { showPage(); },
           .functionId = functionId,
           .redPoint = [=, this] { return red(chosen()); }});
    };
    grows("KeepSake_Level", levelIsRed);
    grows("KeepSake_Star", starIsRed);
    grows("KeepSake_Potential", potentialIsRed, wakingFunctionId);
    // arrange() and not just a redraw, since the change may be that the player now has the chosen
    // ring, and then its page has to appear.
    on(changed, &Panel::arrange);
  }
  void enable() override { on(&Panel::GS2U_RingAdd); }
  // Ends an effect that may still be playing, without waiting for the timer of GS2U_RingAdd.
  void disable() override { won_.end(); }

  // Both lookups fall back to an empty record, so id 0 or a ring that the player lacks needs no
  // check in the callers.
  LoveTokenBaseRow row() const { return LoveTokenBaseData.Get(chosen_).orEmpty(); }
  msg::Ring chosen() const { return ring(chosen_).orEmpty(); }
  void choose(int64_t ringId) {
    // Stops before the new ring is set, so that levelling begun for one ring doesn't go on
    // spending items on another. Choosing the same ring again leaves it running.
    if (ringId != chosen_) autoLevelling.turn(false);
    setAutoLevelledRing(ringId);
    chosen_ = ringId;
    arrange();
  }
  void arrange() {
    showPage();
    redraw();
  }
  void showPage() {  // a ring that the player doesn't have can't grow: no page shows
    // With 2 shown, the loop compares 1, 2 and 3 with it and turns on star_ alone. With 0 nothing
    // matches, as the count starts at 1, so all three turn off.
    const int64_t shown = hasRing(chosen_) ? pages_.currentTab() : 0;
    for (int64_t number = 0; RaisePage * page : {&level_, &star_, &potential_})
      page->turnOn(++number == shown);
  }
  void drawRing(Node cell, const LoveTokenBaseRow& ring) {
    const auto mine = KeepsakeManager::ring(ring.ID);
    cell.child("Icon").setSprite(ring.Icon);
    cell.child("Name").setText(ring.Name);
    cell.child("Level").setText(mine ? phrase("Seal_AtLevel", mine->m_level) : std::string());
    cell.child("Stars").setText(mine ? phrase("Seal_AtStar", mine->m_star) : std::string());
    cell.child("Chosen").setActive(ring.ID == chosen_);
    cell.setGrey(!mine);
    cell.setRedPoint(KeepsakeManager::ringIsRed(ring));
    // The id is copied, as `ring` is only a reference to a row that may be gone when the cell is
    // pressed.
    cell.onPress(whileHere([this, id = ring.ID] { choose(id); }));
  }
  static LoveTokenBaseRow firstOwned() {
    for (int64_t tab = 1; tab <= tabs; ++tab)
      for (const auto& ring : ringsOf(tab))
        if (hasRing(ring.ID)) return ring;
    return {};
  }

  // Shows an effect, and then the new ring on a screen of its own. When several come at once, nothing shows.
  void GS2U_RingAdd(const msg::GS2U_RingAdd& news) {
    constexpr double shines = 1.2;
    if (news.m_ringList.size() != 1) return;
    won_.play("Prefabs/VFX/UI/Fx_UI_shengjie_success", child("Name"));
    // The id is copied here because `news` is only lent to this handler, while the lambda runs
    // later.
    after(shines, [this, id = news.m_ringList[0].m_ringID] {
      won_.end();
      KeepsakeWonPanel.Open(id);
    });
  }
  // Also sends if `needed` is 0, since then only the server can judge. With 3 of 5 done, nothing
  // is sent: a condition such as {1, 7001} opens the ways to get item 7001, and other conditions
  // only give a message.
  void activate() {
    if (const auto progress = unlocking(row()); progress.isMet || !progress.needed) {
      send(msg::U2GS_RingActive{chosen_});
      return;
    }
    const auto& condition = row().Condition;
    constexpr int64_t item = 1;
    if (!condition.empty() && condition[0].size() >= 2 && condition[0][0] == item) {
      const WayBack way = wayBack();
      return ItemWayManager::show(condition[0][1], way);
    }
    say("KeepSake_NotYet");
  }

  // Builds what the three pages have in common; Request is the message that carries the ring's id.
  // The lambdas hold `this` and not a ring, so one definition, made once with the panel, serves
  // whichever ring is chosen later.
  template <class Request>
  RaisePage::Definition raiseDefinition(
      std::string_view button, Raise (*next)(const msg::Ring&), bool (*red)(const msg::Ring&)) {
    return {
        .button = std::string(button),
        .next = [this, next] { return next(chosen()); },
        .ask = [this](const Raise&) { send(Request{chosen_}); },
        .red = [this, red] { return red(chosen()); }};
  }
  RaisePage::Definition starDefinition() {
    auto way = this->raiseDefinition<msg::U2GS_RingStarUp>("KeepSake_RaiseStar", nextStar, starIsRed);
    way.adds = [this](int64_t star) { return attributesOfStar(chosen_, star); };
    return way;
  }
  RaisePage::Definition levelDefinition() {
    auto way = this->raiseDefinition<msg::U2GS_RingLevelUp>("KeepSake_RaiseLevel", nextLevel, levelIsRed);
    way.repeats = &autoLevelling;
    // Compares the ring with a copy one level higher. Star and woken attributes stay equal in
    // both, so the difference is what the level alone brings, such as level 7 against 8.
    way.brings = [this] {
      msg::Ring after = chosen();
      ++after.m_level;
      return RaisePage::Gain{attributesOf(chosen()), attributesOf(after)};
    };
    return way;
  }

  int64_t chosen_ = 0;
  Effect won_;
  TabStrip tabs_{*this, "Tabs"};
  // The callback takes a ring only if it is on the current tab, so that the choice and the cells
  // drawn stay together.
  KeptChoice kept_{*this, "Rings", chosen_, [this](int64_t id) {
                     const auto rings = ringsOf(tabs_.currentTab());
                     if (std::ranges::count(rings, id, &LoveTokenBaseRow::ID)) choose(id);
                   }};
  TabStrip pages_{*this, "Pages"};
  RaisePage level_{*this, "LevelPage", levelDefinition()};
  RaisePage star_{*this, "StarPage", starDefinition()};
  RaisePage potential_{
      *this, "PotentialPage",
      raiseDefinition<msg::U2GS_RingBaptize>("KeepSake_Wake", nextPotential, potentialIsRed)};

 public:
  void Show(const KeepsakeVisit& visit) {
    comesBackTo(visit.back);
    const auto mine = visit.tab ? LoveTokenBaseRow() : firstOwned();
    // The tab comes first, because turning it on chooses its first ring, and the choice below then
    // replaces that one. If the player has no ring and no tab is named, the empty row leads to tab
    // 1. If only a tab is named, `mine` stays empty and the tab's first ring remains chosen.
    tabs_.switchTo(visit.tab ? visit.tab : std::max<int64_t>(mine.LabelType, 1));
    if (const int64_t ring = visit.ring ? visit.ring : mine.ID) choose(ring);
    pages_.switchTo(visit.page);
  }
};

// Shows a ring that the player has just unlocked.
class WonPanel final : public PanelScript {
  Controls controls() override {
    return {
        {"Title", label("KeepSake_Won")},
        {"Icon", sprite([this] { return LoveTokenBaseData.Get(ringId_).orEmpty().Icon; })},
        {"Name", says([this] { return LoveTokenBaseData.Get(ringId_).orEmpty().Name; })},
        {"Btn_Quit", press(&WonPanel::Close)},
    };
  }
  void enable() override { PopupManager::makeOthersWaitBehind(scene()); }

  int64_t ringId_ = 0;

 public:
  void Show(int64_t ringId) { ringId_ = ringId; }
};

}  // namespace

SCREEN(KeepsakeManager::KeepsakePanel, Panel)
SCREEN(KeepsakeWonPanel, WonPanel)

}  // namespace layer
