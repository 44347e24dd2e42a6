#pragma once
#include <span>

#include "schema/Growth.h"
#include "schema/SpiritGear.h"
#include "shared/attributes/PropertyList.h"
#include "shared/growth/Growable.h"
#include "shared/growth/Growth/AutoRaise.h"
#include "shared/growth/Growth/Raise.h"
#include "shared/growth/Growth/SkillSlots.h"
#include "shared/growth/Growth/Spirit.h"
#include "shared/growth/Growth/SpiritGear.h"
#include "shared/guides/Stories.h"
#include "shared/guides/StrengthHint.h"
#include "shared/items/PushedKind.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/screens/Sections.h"
#include "shared/screens/TabbedScreen.h"
#include "shared/screens/gates.h"

namespace layer {

// The common rules of mounts, pets and wings. Each of these features describes itself with a GrowthKind: its
// tables, its requests and what else differs. A GrowthRecord tells how far one pet, mount or pair of wings
// has grown. Red dots, attributes and lists are calculated when they are asked for.

// The steps of growth, with one request each. Those from `spirit` on belong to the companion spirit, which
// each of the three features has.
// clang-format off
enum class GrowthStep { level, breaks, star, awaken, soul, element, grade, reincarnate, bond,
                        spirit, pill, place, skill, wear, wearBest, gear, gearBreak, forge, forgePlace };
// clang-format on

class Growth;

// A request and its answer, under the names that the server has for them:
//   asks<mounts, GrowthStep::star, msg::U2GS_MountNewAddStar, msg::GS2U_MountNewAddStarRet>()
struct GrowthRequest {
  GrowthStep step;
  bool (*ask)(const msg::GrowthAsk&);  // sends it; false: it was held back
  Handlers answer;
};
template <Growth& growth, GrowthStep step, class Ask, class Answer>
GrowthRequest asks();
template <Growth& growth, class... News>
Handlers tells();

// Event: a pet, a mount or wings have a new star; with their id.
inline constexpr std::string_view starRaised = "OnGuardStarChange";

// The pages of their screen, and the tabs on the first two pages. Jumps and items use these numbers.
enum GrowthPage : int64_t { recordsPage = 1, spiritPage, flightPage };
enum GrowthTab : int64_t { levelTab = 1, starTab, awakeningTab, soulTab, lastStepTab };
enum SpiritTab : int64_t { feedingTab = 1, gearTab, skillsTab, forgeTab };

// At which record and tab the page recordsPage opens; 0: at what the player looked at last.
struct GrowthVisit {
  int64_t id = 0, tab = 0;
};

struct GrowthKind {
  Table<GrowthBaseRow, int64_t>& base;
  Table<GrowthLevelRow, int64_t>& levels;
  Table<GrowthBreakRow, int64_t>& breaks;
  Table<GrowthStarRow, std::string>& stars;
  Table<GrowthAwakenRow, std::string>& awakens;
  Table<GrowthSublimateRow, int64_t>& souls;
  Table<GrowthReincarnationRow, int64_t>& reincarnations;
  Table<GrowthExpItemRow, int64_t>& expItems;
  int64_t basicFood;  // the item among expItems that players buy when they lack food
  Table<GrowthBondRow, std::string>& bonds;
  Table<GrowthElementRow, std::string>* elements = nullptr;  // by rarity + 1 and type
  // If there are some, a record's grade counts as its rarity.
  Table<GrowthGradeRow, std::string>* grades = nullptr;
  SpiritKind spirit;
  GearKind gear;
  int64_t slots;  // places for skills
  Table<SkillPlaceRow, int64_t>& skillPlaces;
  Table<ForgePlaceRow, int64_t>* forgePlaces = nullptr;
  Table<ForgeCostRow, int64_t>* forgeCosts = nullptr;

  int64_t functionId, awakenId, soulId;  // the functions that open the feature, awakening and souls
  Gate lastStep = {};                    // for the step on the last tab: elements or grades
  struct Lock {
    int64_t page, tab, functionId;  // tab 0: the whole page
  };
  std::vector<Lock> locks = {};  // further pages and tabs that open with a function
  int64_t firstBond;             // the attribute of the bond for rarity 0; three more follow
  std::string_view button;       // the name of its button on the main menu
  std::string_view badges;       // the path of the pictures of rarities, without their letters
  TabbedScreen& panel;           // the screen whose first tabs show the records and the spirit
  const Screen<GrowthVisit>& records;
  const Screen<int64_t>& companion;  // the spirit's screen, opened at a tab
  // They keep the days on which the player last saw that a place can be opened for their VIP level.
  std::string_view skillMark, forgeMark = {};
  std::string_view changed;      // the event at which red dots and screens ask again
  std::string_view unknown;      // logged in front of an id that no table has
  std::string_view spiritRisen;  // the text for the player when the spirit reaches a new level
  WhatGrows number;              // its number for showcases and Growable
  Pattern::Kind figure;
  std::string_view clip = "show_1";            // the animation of its model in showcases
  bool speaks = false;                         // the model also speaks in showcases
  List<std::string_view> starSkills;           // the texts of the skills that a new star raises
  bool hasSpeed = false;                       // stars also raise its speed
  std::string_view placeOpened;                // the text when its spirit has a new place for a skill
  int64_t itemType, pieceType, givers, cards;  // for Growable: the types of its items, and their UseTypes
  int64_t reward;                              // for Growable::rewards
  PushedKind::PushType push;
  // The hints at what makes the player stronger (shared/guides/StrengthHint.h): their group, and for each
  // step the id of its hint.
  struct {
    int64_t group, level, star, awaken, soul, spirit, pills;
  } hints;
  const Screen<Sections>* preview = nullptr;  // shows one that the player doesn't own
  std::string_view awakened = "觉醒成功！";   // the text when one has awakened
  // Only the first news of a record counts for the collection.
  bool collectedOnce = false;
  bool (*isListed)(const GrowthBaseRow&) = nullptr;  // without it all rows are listed
  // The texts of the button that takes one into battle, and of the one that lets it rest.
  std::string_view fightKey = "GrowthPanel_Battle", restKey = "GrowthPanel_Rest";
  void (*fight)(const msg::GrowthAsk&);  // sends that request; m_type 0: into battle, 1: out of it
  Story story;                           // the story that may begin when the player gets one
  void (*onGained)() = nullptr;          // called when the player gets one
  bool (*alsoRed)() = nullptr;           // further reasons for a red dot on its button on the main menu
  Handlers news;                         // what the server tells unasked
  std::vector<GrowthRequest> requests;
};

// What the server has told of one of the three features, and what the player has asked for.
struct GrowthState {
  std::optional<List<GrowthRecord>> all;
  std::map<int64_t, int64_t> places;  // the position of each record in `all`, by its id
  int64_t chosen = 0;
  std::map<int64_t, int64_t> bonds;   // the number of a bond -> its level
  std::map<int64_t, int64_t> forged;  // place of the forge -> the record that gives its skill
  struct {
    int64_t id = 0;
    Callback<> back = {};
  } wish;  // the player has asked to unlock it: its screen opens once they own it
  struct Asked {
    msg::GrowthAsk request = {};
    int64_t exp = 0;  // the experience that the food of the request gives
  };
  std::map<GrowthStep, Asked> asked;  // the last request for each step
  bool hasRisen = false;              // the last news brought a new level
  bool hasSeenForge = false;
};

class Growth {
 public:
  explicit Growth(GrowthKind kind);
  Growth(const Growth&) = delete;

  const GrowthKind kind;
  Spirit spirit;
  SpiritGear gear;
  SkillSlots slots;

  void reg();
  void unreg();
  void emitChanged() const;  // raises the event `kind.changed`
  // Opens its screen at that record, page and tab; 0 leaves the choice to the screen. If the page or tab
  // isn't open yet, the player is told when it will be, and `back` runs.
  void open(int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {}) const;

  // All records, whether the player owns them or not, in the order of the table.
  const List<GrowthRecord>& all() const;
  LookupResult<GrowthRecord> find(int64_t id) const;
  bool isOwned(int64_t id) const;
  bool isMaxStar(int64_t id) const;
  // The ids of those that players see, in the order of the screens.
  List<int64_t> listed() const;
  int64_t firstOwned() const;                    // the first of these that the player owns; 0: none
  bool isOpen(int64_t page, int64_t tab) const;  // if not, the player is told why
  int64_t rarity(const GrowthRecord& record) const { return kind.grades ? record.m_grade : record.m_ssr; }
  std::string badge(const GrowthRecord& record) const;    // the sprite of its rarity
  std::string picture(const GrowthRecord& record) const;  // its head, a texture
  int64_t lookId(const GrowthRecord& record) const;       // the id of the record whose model it has
  int64_t countStars(int64_t rarity) const;               // of all that the player owns
  // The share of its pieces that the player has, up to 1.
  double progress(const GrowthRecord& record) const;
  int64_t speed(const GrowthRecord& record) const;
  List<SkillOffer> starSkills(const GrowthRecord& record) const;   // the skills that its present star gives
  SkillOffer awakenedSkill(const GrowthRecord& record) const;      // the skill that its awakening gives
  SkillOffer nextAwakenedSkill(const GrowthRecord& record) const;  // what that skill becomes next

  // These take what the server tells.
  void takeNews(const msg::GrowthNews& news);
  void takeNews(const msg::SpiritNews& news);
  void takeNews(const msg::SkillPlaceNews& news);
  void takeNews(const msg::GrowthBondNews& news);
  void takeNews(const msg::GearPlaceNews& news);
  void takeNews(const msg::GearNews& news);
  void takeNews(const msg::ForgeNews& news);
  void setInBattle(int64_t id);  // 0: none is in battle
  void takeAnswer(GrowthStep step, const msg::GrowthAnswer& answer);

  // The next step of a record. If the player doesn't own it, the step `star` unlocks it.
  Raise nextRaise(GrowthStep step, const GrowthRecord& record) const;
  // Awakens one of its elements, 1 to 6. The sixth comes last, the others in any order.
  Raise nextElement(const GrowthRecord& record, int64_t type) const;
  bool canGrade(const GrowthRecord& record) const;
  // Each rarity has a bond: bond 1 belongs to rarity 0. It can rise if the player owns enough of that rarity.
  List<int64_t> bonds() const;
  Raise nextBond(int64_t bond) const;
  bool hasRedPoint(GrowthStep step, const GrowthRecord& record) const;
  bool hasRedPoint(const GrowthRecord& record) const;
  bool hasRedPoint() const;                                      // of any of them
  bool sendRequest(GrowthStep step, const msg::GrowthAsk& ask);  // false: it didn't go out
  // Asks the server for the next step, with the food for it. `bought`: food that may not be in the bag yet.
  bool raise(GrowthStep step, int64_t id, const Cost& bought = {});
  // Offers to buy the food that is missing for the next level, and feeds it then. False if none is missing.
  bool offerFood(GrowthStep step, int64_t id, const WayBack& way);
  // Asks the server to unlock a record. Once the player owns it, its screen opens.
  void activate(int64_t id, Callback<> back);
  // `up` raises the chosen record again and again, by levels and breakthroughs; upSpirit raises the spirit.
  AutoRaise up, upSpirit;
  // Whether a press also buys the food that is missing.
  AccountState<bool> buysMissingFood, buysSpiritFood;
  void choose(int64_t id);  // the record that a screen shows

  // The attributes that a record adds by one step, and by all of them.
  PropertyList attributes(GrowthStep step, const GrowthRecord& record) const;
  PropertyList attributes(const GrowthRecord& record) const;
  int64_t battleValue(const GrowthRecord& record) const;  // 0 for one that isn't owned
  int64_t baseValue(int64_t id) const;                    // its battle value before any step
  // For previews: its battle value when new or fully grown.
  int64_t valueOf(int64_t id, bool isGrown) const;
  // The sums of all that the player owns, for a screen.
  Sections totals() const;
  PropertyList soulExtras(const GrowthRecord& record) const;  // shown beside the attributes of its soul
  // What the bond with that attribute adds: a share, in 1/10000, of what the player's records of its rarity
  // add by their levels.
  PropertyList bondAttributes(int64_t attributeId, double value) const;

  // The skills that records offer for the places of the spirit, in the order of the screens.
  List<SkillOffer> skillOffers() const;
  bool skillsAreRed() const;
  void markSkillsSeen() const;  // no red dot until tomorrow for a place that the VIP level can open
  // The forge has places of its own, for skills that records have from their awakening.
  static constexpr int64_t forgeCount = 5;
  bool isForgeOpen(int64_t place) const;
  bool canOpenForge(int64_t place) const;
  SkillOffer forgedSkill(int64_t place) const;
  bool isForged(int64_t skill) const;
  List<Cost> forgeCost() const;
  bool forgeIsRed() const;
  // No red dot for places until tomorrow, and for skills to forge until the next login.
  void markForgeSeen();
  bool spiritIsRed() const;  // anything that belongs to the spirit has a red dot

 private:
  GrowthState& state() const;  // fills `all` from the tables if that is still to be done
  void celebrateNew(const GrowthRecord& record);
  bool updateSkillPlace(msg::SkillPlaceEntry entry);  // true: the place has just opened
  void updateSkillsOf(int64_t owner);
  template <class Each>
  void starSkills(const GrowthRecord& record, Each each) const;
  template <class Each>
  void skillOffers(Each each) const;
  bool canOpenAnyPlace() const;  // for a skill, thanks to the player's VIP level
  bool canOpenAnyForge() const;
  bool canForge() const;
  int64_t countOf(int64_t rarity) const;
  void takeSpiritAnswer(GrowthStep step, const msg::GrowthAnswer& answer);
  GrowthRecord* findRecord(int64_t id) const;
  Raise nextFed(GrowthStep step, int64_t id) const;
  LookupResult<GrowthGradeRow> gradeOf(const GrowthRecord& record) const;
  void celebrateSkill(const GrowthRecord& record) const;

  mutable AccountState<GrowthState> state_;
  const MainMenuEntry entry_;
  const Growable grown_;
  const StrengthHint hint_;
  const PushedKind pushed_;
  const FeatureTab records_, companion_;
};
Growable::Definition growableOf(Growth& growth);
StrengthHint::Definition hintOf(const Growth& growth);
PushedKind::Definition pushedOf(const Growth& growth);

template <Growth& growth, GrowthStep step, class Ask, class Answer>
GrowthRequest asks() {
  return {step, [](const msg::GrowthAsk& ask) { return send(Ask{ask}); }, Handlers(+[](const Answer& answer) {
            growth.takeAnswer(step, answer);
          })};
}
template <Growth& growth, class... News>
Handlers tells() {
  return Handlers(+[](const News& news) { growth.takeNews(news); }...);
}

}  // namespace layer
