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

// The engine of everything that grows like mounts, pets and wings. A feature is a GrowthKind: its tables, its
// requests and what else differs. Red dots, attributes and lists are worked out when asked.

// The steps by which something grows, one request each. Those from `spirit` on belong to the companion spirit.
// clang-format off
enum class GrowthStep { level, breaks, star, awaken, soul, element, grade, reincarnate, bond,
                        spirit, pill, place, skill, wear, wearBest, gear, gearBreak, forge, forgePlace };
// clang-format on

class Growth;

// A request with its answer, both under the server's names:
//   asks<mounts, GrowthStep::star, msg::U2GS_MountNewAddStar, msg::GS2U_MountNewAddStarRet>()
struct GrowthRequest {
  GrowthStep step;
  bool (*ask)(const msg::GrowthAsk&);  // false while the last one waits for its answer
  Handlers answer;
};
template <Growth& growth, GrowthStep step, class Ask, class Answer>
GrowthRequest asks();
template <Growth& growth, class... News>
Handlers tells();

// Event: the stars of a pet, a mount or wings have risen; with its id.
inline constexpr std::string_view starRaised = "OnGuardStarChange";

// The pages of their screen and the tabs on two of them, as jumps and items number them.
enum GrowthPage : int64_t { recordsPage = 1, spiritPage, flightPage };
enum GrowthTab : int64_t { levelTab = 1, starTab, awakeningTab, soulTab, lastStepTab };
enum SpiritTab : int64_t { feedingTab = 1, gearTab, skillsTab, forgeTab };

// Where the screen of its records opens; 0 leaves what the player looked at last.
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

  int64_t functionId, awakenId, soulId;  // what opens it and these steps
  Gate lastStep = {};                    // opens the step on the last tab: its elements, or else its grades
  struct Lock {
    int64_t page, tab, functionId;  // tab 0: any
  };
  std::vector<Lock> locks = {};  // further pages and tabs that are locked with a function
  int64_t firstBond;             // the attribute that stands for the bond of rarity 0
  std::string_view button;       // the name of its button on the main menu
  std::string_view badges;       // the path of the pictures of rarities, without their letters
  TabbedScreen& panel;           // the screen whose first tabs show the records and the spirit
  const Screen<GrowthVisit>& records;
  const Screen<int64_t>& companion;            // the spirit's screen, opened at a tab
  std::string_view skillMark, forgeMark = {};  // the day marks of places that a VIP level opens
  std::string_view changed;                    // the event on which red dots and screens ask again
  std::string_view unknown;                    // logged ahead of an id that isn't listed
  std::string_view spiritRisen;                // told when the spirit rose
  WhatGrows showcase;                          // by which showcases and Growable know it
  Pattern::Kind figure;
  std::string_view clip = "show_1";            // the animation of its model in showcases
  bool speaks = false;                         // the model also speaks in showcases
  List<std::string_view> starSkills;           // the texts of the skills that a new star raises
  bool hasSpeed = false;                       // stars also raise its speed
  std::string_view placeOpened;                // told when its spirit has a new place for a skill
  int64_t itemType, pieceType, givers, cards;  // items, and ways to use them, as a Growable tells them
  int64_t reward;
  PushedKind::PushType push;
  // At what makes the player stronger: the group that is asked at once, and for each step its row of the table
  // FastStronger (shared/guides/StrengthHint.h).
  struct {
    int64_t group, level, star, awaken, soul, spirit, pills;
  } hints;
  const Screen<Sections>* preview = nullptr;         // of one that the player doesn't own
  std::string_view awakened = "觉醒成功！";          // told when one has awakened
  bool collectedOnce = false;                        // only a record's first news count for the collection
  bool (*isListed)(const GrowthBaseRow&) = nullptr;  // all are, if it isn't told
  // The texts of the button that begins to use it, and ends that.
  std::string_view goes = "GrowthPanel_Battle", stays = "GrowthPanel_Rest";
  void (*fight)(const msg::GrowthAsk&);  // into battle with type 0, out of it with 1
  Story story;                           // may begin when the player gets one
  void (*owned)() = nullptr;             // called when the player gets one
  bool (*alsoRed)() = nullptr;           // further reasons for a red dot on its button on the main menu
  Handlers news;                         // what the server tells unasked
  std::vector<GrowthRequest> requests;
};

// What the server told of them, and the player asked for.
struct GrowthState {
  std::optional<List<GrowthRecord>> all;
  std::map<int64_t, int64_t> places;  // in the list, by id
  int64_t chosen = 0;
  std::map<int64_t, int64_t> bonds;   // levels of the bonds, by rarity
  std::map<int64_t, int64_t> forged;  // who gives the skill, by place of the forge
  struct {
    int64_t id = 0;
    Callback<> back = {};
  } wish;  // a record whose screen opens once the player owns it
  struct Asked {
    msg::GrowthAsk request = {};
    int64_t exp = 0;  // the experience that the food of the request gives
  };
  std::map<GrowthStep, Asked> asked;  // the last request for each step
  bool hasRisen = false;              // the last news has raised something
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
  void emitChanged() const;  // whoever shows red dots of it asks again
  // Its screen at that record, page and tab; 0 leaves the choice to it. What isn't open yet is refused, and said so.
  void open(int64_t id = 0, int64_t page = 0, int64_t tab = 0, Callback<> back = {}) const;

  // All that there are, owned or not, in the order of the table.
  const List<GrowthRecord>& all() const;
  LookupResult<GrowthRecord> find(int64_t id) const;
  bool isOwned(int64_t id) const;
  bool isMaxStar(int64_t id) const;
  List<int64_t> listed() const;                  // those that players see, as screens list them
  int64_t firstOwned() const;                    // in that order; 0 without one
  bool isOpen(int64_t page, int64_t tab) const;  // else it is said why not
  int64_t rarity(const GrowthRecord& record) const { return kind.grades ? record.m_grade : record.m_ssr; }
  std::string badge(const GrowthRecord& record) const;    // the sprite of its rarity
  std::string picture(const GrowthRecord& record) const;  // its head, a texture
  int64_t lookId(const GrowthRecord& record) const;       // whose model it has
  int64_t countStars(int64_t rarity) const;               // of those that the player owns
  double progress(const GrowthRecord& record) const;      // towards having it, up to 1
  int64_t speed(const GrowthRecord& record) const;
  List<SkillOffer> starSkills(const GrowthRecord& record) const;
  SkillOffer awakenedSkill(const GrowthRecord& record) const;      // what its awakening gives
  SkillOffer nextAwakenedSkill(const GrowthRecord& record) const;  // and once it changes

  // What the server tells.
  void takeNews(const msg::GrowthNews& news);
  void takeNews(const msg::SpiritNews& news);
  void takeNews(const msg::SkillPlaceNews& news);
  void takeNews(const msg::GrowthBondNews& news);
  void takeNews(const msg::GearPlaceNews& news);
  void takeNews(const msg::GearNews& news);
  void takeNews(const msg::ForgeNews& news);
  void setInBattle(int64_t id);  // 0: none is in battle
  void takeAnswer(GrowthStep step, const msg::GrowthAnswer& answer);

  // The steps of a record, whoever owns it. Without a star yet, the first one activates it.
  Raise nextRaise(GrowthStep step, const GrowthRecord& record) const;
  // Of its elements, 1 to 6. The first leads to the next four, and these to the last.
  Raise nextElement(const GrowthRecord& record, int64_t type) const;
  bool canGrade(const GrowthRecord& record) const;
  // A bond stands for a rarity, and rises while enough of that are owned.
  List<int64_t> bonds() const;
  Raise nextBond(int64_t bond) const;
  bool hasRedPoint(GrowthStep step, const GrowthRecord& record) const;
  bool hasRedPoint(const GrowthRecord& record) const;
  bool hasRedPoint() const;                                      // of any of them
  bool sendRequest(GrowthStep step, const msg::GrowthAsk& ask);  // false: it didn't go out
  // Asks for the next one, with the food that it takes, some of which may just have been bought.
  bool raise(GrowthStep step, int64_t id, const Cost& bought = {});
  // Offers the food that a level lacks, and feeds it then. False: it lacks none.
  bool offerFood(GrowthStep step, int64_t id, const WayBack& way);
  void activate(int64_t id, Callback<> back);  // its screens open on it once the player owns it
  // Levels and breaks through by itself: up.turn(true), for the record that a screen shows.
  AutoRaise up, upSpirit;
  AccountState<bool> buysMissingFood,
      buysSpiritFood;  // whether a press also buys the food that is missing
  void choose(int64_t id);

  // What a record adds by its level and breaks, by its stars, its awakening and its soul, and by all
  // together.
  PropertyList attributes(GrowthStep step, const GrowthRecord& record) const;
  PropertyList attributes(const GrowthRecord& record) const;
  int64_t battleValue(const GrowthRecord& record) const;      // 0 for one that isn't owned
  int64_t baseValue(int64_t id) const;                        // before anything has been raised
  int64_t valueOf(int64_t id, bool isGrown) const;            // of one that nobody has yet
  Sections totals() const;                                    // what all that the player owns make
  PropertyList soulExtras(const GrowthRecord& record) const;  // shown beside what its soul adds
  PropertyList bondAttributes(
      int64_t bondId,
      double value) const;  // a share, in 1/10000, of what one rarity adds

  // Skills for the places of the spirit, in the order of the screens.
  List<SkillOffer> skillOffers() const;
  bool skillsAreRed() const;
  void markSkillsSeen() const;  // a place that a VIP level opens is no news until tomorrow
  // The forge puts what awakening gives into places of its own.
  static constexpr int64_t forgeCount = 5;
  bool isForgeOpen(int64_t place) const;
  bool canOpenForge(int64_t place) const;
  SkillOffer forgedSkill(int64_t place) const;
  bool isForged(int64_t skill) const;
  List<Cost> forgeCost() const;
  bool forgeIsRed() const;
  void markForgeSeen();      // nor is what may be forged, until the next login
  bool spiritIsRed() const;  // of all that belongs to the spirit

 private:
  GrowthState& state() const;  // with the list made from the tables
  void celebrateNew(const GrowthRecord& record);
  bool updateSkillPlace(msg::SkillPlaceEntry entry);  // true: the place has just opened
  void updateSkillsOf(int64_t owner);
  template <class Each>
  void starSkills(const GrowthRecord& record, Each each) const;
  template <class Each>
  void skillOffers(Each each) const;
  bool canOpenAnyPlace() const;  // to be opened, for skills or in the forge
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
