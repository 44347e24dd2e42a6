#pragma once
#include <map>
#include <optional>

#include "config/Table.h"
#include "core/ModuleState.h"
#include "core/message.h"
#include "features/promotions/ActivityKind.h"
#include "schema/DungeonManager.h"
#include "schema/LayeredActivity.h"
#include "screens/Screen.h"
#include "shared/dungeons/RunEnd.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/ServerValue.h"

namespace layer {

// What the server told of one, and how far the player is in it.
struct LayeredState {
  std::map<int64_t, msg::ActivityBaseRecord> activities;
  std::string name;  // of the one told last
  List<msg::LayeredDrop> drops;
  bool buysAtOnce = false;  // the player doesn't want to be asked again before an entry is bought
  msg::LayeredAsk entered;
  std::optional<msg::LayerInfo> layer;
  std::map<int64_t, msg::LayerBoss> bosses;
  bool atGate = false, wasReady = false;
};

// A promotion that is fought layer by layer: keys lead deeper, death leads back. A feature is a Kind of it:
//
//   LayeredActivity sea{{.type = 111, .name = "TheSeaOfDemons", .news = tellsLayered<sea, msg::GS2U_...>(), ...}};
class LayeredActivity {
 public:
  struct Kind {
    int64_t type = 0;  // among the promotions
    int64_t mapAi = 0;
    int64_t functionId = 0, switchId = 0;  // besides those of all promotions
    std::string_view name = {};            // of its button; the names of its screens begin with it
    std::string_view dialogue = {};        // the screen that leads deeper
    std::string_view texts = {};           // their keys end with a number
    // The text for a player on its map while the server tells of no such activity.
    std::string_view unknown = {};
    ServerValue entries = {}, enteredAt = {};  // of today, and the last one's time
    std::optional<int64_t> npc = {};           // who stands at the gate to the next layer
    void (*teleport)() = nullptr;              // moves players of a high VIP level to the gate
    void (*askDrops)(const msg::LayeredAsk&) = nullptr;
    void (*buy)(const msg::LayeredAsk&) = nullptr;
    void (*enter)(const msg::LayeredAsk&) = nullptr;
    uint16_t nextLayer = 0;  // the record that tells of it
    Handlers news;
  };
  explicit LayeredActivity(Kind kind);
  LayeredActivity(const LayeredActivity&) = delete;

  const Kind kind;
  // Event: the server has told something new.
  static constexpr std::string_view changed = "LayeredActivityChanged";
  // Its texts, by the numbers that their keys end with.
  enum Text : int64_t {
    freeEntries = 1,
    stillFree,
    asksToBuy,
    isOver,
    noneFree,
    player,
    nowOn,
    keysHeld,
    fallsBack,
    advice,
    goesDeeper,
    keysNeeded,
    gateAsks = 15,
    gateCounts,
    gateCosts,
    goesOn,
    lacksKeys,
    timeLeft,
    experience,
    notOpen
  };
  std::string text(Text number, std::initializer_list<Piece> arguments = {}) const;

  bool isUnlocked() const;
  LookupResult<msg::ActivityBaseRecord> find(int64_t id) const;  // that runs, or is about to
  const std::string& activityName() const { return state_->name; }
  void openScreen(int64_t id, Callback<> back = {});
  WayBack way(int64_t id);  // from its main screen elsewhere, and back if it still runs by then

  // Today's hours: the one that runs, else the next one.
  struct Hours {
    enum { waiting, open, over } state = waiting;
    int64_t gone = 0, left = 0;  // seconds; of one that waits, until it starts
  };
  Hours hours(const msg::ActivityBaseRecord& activity) const;
  int64_t entriesLeft(const msg::ActivityBaseRecord& activity) const;  // that are free; may be below 0
  void askDrops(const msg::ActivityBaseRecord& activity) const;
  const List<msg::LayeredDrop>& drops() const { return state_->drops; }
  void openDrops();        // a screen that lists all drops
  void enter(int64_t id);  // or says why not, and offers an entry
  void buyEntry(int64_t id);

  // In its map.
  void openBesideFight();
  LookupResult<msg::LayerInfo> layer() const { return state_->layer ? &*state_->layer : nullptr; }
  LookupResult<msg::ActivityBaseRecord> enteredActivity()
      const;  // the one that runs, if the game was started anew there
  struct Keys {
    int64_t item = 0, needed = 0, held = 0;
    bool enough() const { return held >= needed; }
  };
  Keys keys() const;  // for the next layer
  const std::map<int64_t, msg::LayerBoss>& bosses() const { return state_->bosses; }
  void goToNextLayer();  // to the gate; who stands there is asked
  void setAtGate(bool there) { state_->atGate = there; }
  bool hasJustGotEnoughKeys();  // true once, when the player has enough keys for the first time
  void openGateDialogue();

  void hear(const msg::GS2U_sendActivityBaseListEx& list);
  void hear(const msg::LayeredDrops& reply);
  void hear(const msg::LayeredBought& reply);
  void hear(const msg::LayerInfo& layer);
  void hear(const msg::LayerExp& update);
  void hear(const msg::LayerBosses& update);
  void hear(const msg::LayeredEnd& end);

 private:
  void buyWithoutItems(  // for money instead
      const msg::ActivityBaseRecord& activity, const Cost& cost, const Callback<>& buy);

  AccountState<LayeredState> state_;
  const ActivityKind notInHub_;
  const MainMenuEntry entry_;
};

// The records of a kind, under the server's names.
template <class Ask>
void sendsLayered(const msg::LayeredAsk& ask) {
  send(Ask{ask});
}
template <class Ask, LayeredActivity& activity>
void buysLayered(const msg::LayeredAsk& ask) {
  send(Ask{ask}, until([] { return activity.kind.entries(); }));
}
template <LayeredActivity& activity, class... News>
Handlers tellsLayered() {
  return {
      +[](const msg::GS2U_sendActivityBaseListEx& list) { activity.hear(list); },
      +[](const News& news) { activity.hear(news); }...};
}

// Its screens.
struct LayeredVisit {
  LayeredActivity* activity = nullptr;
  int64_t id = 0;
  Callback<> back = {};
};
inline const Screen<LayeredVisit> LayeredMainPanel{
    .path = "ui/LayeredActivity/LayeredMainPanel", .chain = 200, .layer = 1};
inline const Screen<LayeredActivity*> LayeredDropPanel{
    .path = "ui/LayeredActivity/LayeredDropPanel", .chain = 200, .layer = 2};
inline const Screen<RunEnd> LayeredResultPanel{
    .path = "ui/LayeredActivity/LayeredEndResultPanel", .chain = 200, .layer = 2};
// Beside the main screen.
inline const Screen<LayeredActivity*> LayeredProgressPanel{
    .path = "ui/LayeredActivity/LayeredBattlePanel", .chain = 100, .later = true};
inline const Screen<LayeredActivity*> LayeredGatePanel{
    .path = "ui/LayeredActivity/LayeredBattleUIPanel", .chain = 91, .later = true};

}  // namespace layer
