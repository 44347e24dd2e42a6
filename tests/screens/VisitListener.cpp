/*
 * Checks that visits to a screen begin and end in pairs, however it is opened, covered, hidden,
 * left or cut off by a map change. Each Room and its Corner own a Visit, which enable begins and
 * gone ends; counts adds them up by place. A screen may be enabled several times within one visit,
 * because one that was only covered or left for a while is still being visited. Three tests play a
 * fixed order of steps, and the last plays 2000 random ones.
 */
#include <map>
#include <random>

#include "core/ModuleState.h"
#include "core/eventHub.h"
#include "headless/GameStates.h"
#include "headless/Overlap.h"
#include "headless/PlayerView.h"
#include "headless/Screens.h"
#include "host/GameStates.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/leaveForGood.h"
#include "screens/tabs.h"
#include "shared/start/TimeManager.h"
#include "tests/LoggedIn.h"

// A house whose rooms count their visits, each for itself.
namespace {

struct Count {
  int64_t begun = 0, ended = 0;
  // The two differ only during a visit: begun 2 and ended 1 means that the second is going on.
  bool isIn() const { return begun != ended; }
};
// Shared by all visits and kept outside the screens, so that a newly built room is checked against
// the one before it.
std::map<std::string, Count, std::less<>> counts;

class Visit {
 public:
  explicit Visit(std::string_view place) : place_(place) {}
  bool begins() {  // false: the last visit goes on
    // The exchange marks the visit as running and returns what was there before, so a repeated
    // enable counts nothing.
    if (std::exchange(isIn_, true)) return false;
    EXPECT_FALSE(counts[place_].isIn()) << place_ << ": the last visit hasn't ended";
    ++counts[place_].begun;
    return true;
  }
  void ends() {
    // Fails as well when gone comes without an enable before it, since isIn_ is then still false.
    EXPECT_TRUE(std::exchange(isIn_, false)) << place_ << " ends twice";
    ++counts[place_].ended;
  }

 private:
  std::string place_;
  bool isIn_ = false;
};

// Has a visit of its own, counted as "KitchenPanel's corner" for the kitchen, so a page that is
// turned off while its room stays open has to end its visit too.
class Corner final : public Page, public VisitListener {
 public:
  Corner(Page& owner, std::string_view room) : Page(owner, "Corner"), visit_(str(room, "'s corner")) {}

 private:
  void enable() override { visit_.begins(); }
  void gone() override { visit_.ends(); }
  Visit visit_;
};

constexpr std::string_view tidied = "House_IsTidied", called = "House_CallsSomebody", dark = "House_IsDark";
// The curtain's 350 lies above the kitchen's 300, the cellar's 200 and the stove's 301, and below
// the clock's 400.
constexpr Screen<> kitchen{.path = "tests/KitchenPanel", .chain = 300},
    cellar{.path = "tests/CellarPanel", .chain = 200}, stove{.path = "tests/StovePanel", .chain = 301},
    clock{.path = "tests/ClockPanel", .chain = 400}, curtain{.path = "tests/CurtainPanel", .chain = 350};

Callback<> callsAway;  // runs when a room next shows

// The card is a template argument, so each room is a class of its own and comparing addresses
// picks out what only one of them does.
template <const Screen<>& card>
class Room : public PanelScript, public VisitListener {
  Controls controls() override { return {{"Btn_Quit", press(&Room::Back)}}; }
  void awake() override {
    // The inner exchange stores the opposite and returns the old value, so turnOn gets the new
    // one: the first event makes isTidy_ true and turns the corner on.
    on(tidied, [this] { corner_.turnOn(!std::exchange(isTidy_, !isTidy_)); });
    on(called, [this](const Value& from) {
      // The event reaches each room that listens, so each has to compare the name with its own.
      if (from.text() == card.name) Back();
    });
    on(dark, [this](const Value& place) {
      if (place.text() == card.name) Hide();
    });
    // This is why the random test leaves the clock out when it expects visits to be over on a new
    // map.
    if (&card == &clock) Visits::keepOnAllMaps(scene());
    if (&card == &kitchen) tabs::setHost(stove.name, kitchen.name);
  }
  void enable() override {
    if (&card == &curtain) keep(covering(scene(), 250, clock.name));
    // begins has to stand first: behind the comparison it would run for the kitchen alone, and the
    // other rooms would end visits that never began. The stove opens only with a new visit, not
    // when the kitchen is merely uncovered.
    if (visit_.begins() && &card == &kitchen) stove.Open();
    // Emptied before it runs, so that it happens once even if the call makes a room show again.
    // Mostly it is empty, and calling it then does nothing.
    std::exchange(callsAway, {})();
  }
  void gone() override {
    if (&card == &kitchen) stove.Close();
    visit_.ends();
  }
  Visit visit_{card.name};
  bool isTidy_ = false;
  Corner corner_{*this, card.name};
};
using Kitchen = Room<kitchen>;
using Cellar = Room<cellar>;
using Stove = Room<stove>;
using Clock = Room<clock>;
using Curtain = Room<curtain>;
SCREEN(kitchen, Kitchen)
SCREEN(cellar, Cellar)
SCREEN(stove, Stove)
SCREEN(clock, Clock)
SCREEN(curtain, Curtain)

constexpr const Screen<>* rooms[] = {&kitchen, &cellar, &stove, &clock, &curtain};

struct InTheHouse : LoggedIn {
  static constexpr int64_t garden = 2000001;

  InTheHouse() {
    counts.clear();
    table("Mapsetting", "ID MapAi\n2000000 999\n2000001 1");
    logIn();
  }
  static bool isIn(const Screen<>& room) { return counts[std::string(room.name)].isIn(); }
};

TEST_F(InTheHouse, AVisitEndsAlsoWhereItsFeatureHidesWhatIsCovered) {
  kitchen.Open();
  curtain.Open();
  EXPECT_TRUE(isIn(kitchen));
  // The curtain already covers the kitchen here, so this has to end the visit and also keep the
  // kitchen from returning when the curtain closes.
  kitchen.Hide();
  curtain.Close();
  EXPECT_FALSE(isOpen(kitchen.name));
  EXPECT_FALSE(isIn(kitchen));
  kitchen.Open();
  EXPECT_EQ(counts["KitchenPanel"].begun, 2);
}

TEST_F(InTheHouse, AVisitGoesOnWhereWhatWasCoveredLeadsElsewhere) {
  const WayBack way = leavingAll({[] {}, [] {}});
  kitchen.Open();
  curtain.Open();
  // Closing the curtain shows the kitchen again, and its enable leaves at once. The kitchen is
  // then closed but still visited, until way.back shows it.
  callsAway = way.leave;
  curtain.Close();
  EXPECT_FALSE(isOpen(kitchen.name));
  EXPECT_TRUE(isIn(kitchen));
  way.back();
  EXPECT_TRUE(isOpen(kitchen.name));
}

TEST_F(InTheHouse, AVisitGoesOnWhereItsFeatureShowsAgainWhatWasLeft) {
  kitchen.Open();
  leavingAll({[] {}, [] {}}).leave();
  ScriptCallHost::TryShowUIScene(kitchen.name);
  kitchen.Open();
  // Neither showing the kitchen by name nor opening it again starts a second visit, as the first
  // was only interrupted.
  EXPECT_EQ(counts["KitchenPanel"].begun, 1);
}

TEST_F(InTheHouse, EachVisitEndsOnceAndBeforeTheNextOneBegins) {
  for (uint32_t seed = 1; seed <= 2000; ++seed) {
    std::minstd_rand random(seed);
    // Gives 0 to count - 1: upTo(15) picks one of the cases 0 to 14, and upTo(2) is a coin toss.
    auto upTo = [&](size_t count) { return (random() >> 8) % count; };
    std::vector<WayBack> ways;
    std::string steps;
    int64_t map = city;
    bool loads = false;  // a map is loading: visits that the player had left end then
    auto step = [&](const std::string& what) { steps += what + "; "; };
    // Compares the ended counts with a copy taken before the step. Visits may begin in it, and
    // while a map loads they may also end.
    auto passes = [&](const std::string& what, const Callback<>& happens) {  // something that ends no visit
      step(what);
      const auto before = counts;
      happens();
      for (const auto& [place, count] : before)
        EXPECT_TRUE(loads || counts[place].ended == count.ended) << place;
    };
    // Stops at the first failure, so that the last entry in steps is the one that caused it.
    for (int64_t left = 25; left > 0 && !HasFailure(); --left) {
      const Screen<>& room = *rooms[upTo(std::size(rooms))];
      const std::string name(room.name);
      switch (upTo(15)) {
        // Four of the fifteen numbers open a room, so that the other steps often find some to act
        // on.
        case 0:
        case 1:
        case 2:
        case 3:
          step("open " + name);
          room.Open();
          EXPECT_TRUE(isIn(room));
          break;
        case 4:
          step("close " + name);
          room.Close();
          EXPECT_TRUE(loads || !isIn(room));
          break;
        case 5:
          step("hide " + name);
          eventHub::emit(dark, name);
          EXPECT_TRUE(loads || !isIn(room));
          break;
        case 6:
          step("call from " + name);
          eventHub::emit(called, name);
          break;
        case 7:
          step("corners come and go");
          eventHub::emit(tidied);
          break;
        case 8:
          // An ordinary frame ends no visit; the first one after a map change ends them all except
          // the clock's.
          if (!loads) {
            passes("a frame passes", [this] { tick(); });
            break;
          }
          step("the map has loaded");
          tick();
          loads = false;
          for (const Screen<>* one : rooms) EXPECT_FALSE(one != &clock && isIn(*one)) << one->name;
          break;
        case 9:
          if (curtain.isThere()) break;
          passes("the curtain falls", [] { curtain.Open(); });
          break;
        case 10:
          // An open room offers its own way back; for a closed one everything is left with two
          // empty actions.
          ways.push_back(room.isOpen() ? room.wayBack() : leavingAll({[] {}, [] {}}));
          passes("they leave " + name + " for a while", [&] {
            ways.back().leave();
            for (const Screen<>* one : rooms)
              EXPECT_FALSE(one->isOpen()) << one->name << " covers what opens";
          });
          break;
        case 14: {
          step("they leave for good");
          // Noted before they leave, because afterwards no room would tell that it had been open.
          std::vector<const Screen<>*> showed(std::begin(rooms), std::end(rooms));
          std::erase_if(showed, [](const Screen<>* one) { return !one->isOpen(); });
          leaveForGood(leavingAll({[] {}}).leave);
          for (const Screen<>* one : showed)
            EXPECT_TRUE(!one->isThere() && (loads || !isIn(*one))) << one->name;
          break;
        }
        case 11:
          if (ways.empty()) break;
          step("they come back");
          // The latest way is used first, so that journeys within journeys are undone in reverse
          // order.
          ways.back().back();
          ways.pop_back();
          break;
        case 12:
          passes("midnight", [] {
            AnyModuleState::renewDay();
            eventHub::emit(TimeManager::newDay);
          });
          break;
        case 13: {
          // A lost connection enters the same map again, and otherwise city and garden alternate.
          // Either way the map counts as loading until case 8 comes up.
          const bool isLost = upTo(2);
          step(isLost ? "the connection is lost" : "another map");
          if (isLost) headless::loseConnection();
          else map = map == city ? garden : city;
          receive(msg::GS2U_RequestEnterMapResult{.m_mapDataID = map});
          loads = true;
          break;
        }
      }
      // The reverse isn't asked for, since a covered or left room is closed while its visit goes
      // on.
      for (const Screen<>* one : rooms) EXPECT_TRUE(!isOpen(one->name) || isIn(*one)) << one->name;
    }
    ASSERT_FALSE(HasFailure()) << "order " << seed << ": " << steps;
    // The counts carry over to the next seed, so open visits have to end here or its first begins
    // would fail.
    for (const Screen<>* one : rooms) one->Close();
    tick();
  }
}

}  // namespace
