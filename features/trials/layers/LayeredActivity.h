#pragma once
#include <map>
#include <optional>

#include "config/Table.h"
#include "core/ModuleState.h"
#include "core/QuestionMoment.h"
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

// What the server has told of a LayeredActivity, and where the player is in it.
struct LayeredState {
  std::map<int64_t, msg::ActivityBaseRecord> activities;  // by id
  std::string name;                                       // the name of the activity that came last
  List<msg::LayeredDrop> drops;
  bool buysAtOnce = false;  // the player doesn't want to be asked again before money pays for missing items
  msg::LayeredAsk entered;  // the activity that the player has entered last
  std::optional<msg::LayerInfo> layer;
  std::map<int64_t, msg::LayerBoss> bosses;
  // atGate: the player stands at the gate to the next layer. wasReady: since they entered, they have once had
  // enough keys for a gate.
  bool atGate = false, wasReady = false;
};

// A promotion that is fought layer by layer: keys lead deeper, death leads back. A feature is a Kind of it:
//
//   LayeredActivity sea{{.type = 111, .name = "TheSeaOfDemons", .news = tellsLayered<sea, msg::GS2U_...>(), ...}};
class LayeredActivity {
 public:
  struct Kind {
    int64_t type = 0;  // the type that the server gives this promotion
    int64_t mapAi = 0;
    int64_t functionId = 0, switchId = 0;  // its gate; that of all promotions has to be open, too
    std::string_view name = {};            // of its button; the names of its screens begin with it
    std::string_view dialogue = {};        // the screen that asks at the gate whether to go deeper
    std::string_view textPrefix = {};      // how the keys of its texts begin; a number follows (Text)
    // The text for a player on its map while the server tells of no such activity.
    std::string_view noActivityText = {};
    ServerValue entries = {}, enteredAt = {};  // entries used today less those bought; time of the last
    std::optional<int64_t> npc = {};           // who stands at the gate to the next layer
    void (*teleport)() = nullptr;              // moves players of a high VIP level to the gate
    void (*askDrops)(const msg::LayeredAsk&) = nullptr;
    void (*buy)(const msg::LayeredAsk&) = nullptr;
    void (*enter)(const msg::LayeredAsk&) = nullptr;
    uint16_t nextLayer = 0;  // the message by which the server says that the player is on the next layer
    Handlers news;
  };
  explicit LayeredActivity(Kind kind);
  LayeredActivity(const LayeredActivity&) = delete;

  const Kind kind;
  // Event: the server has told something new.
  static constexpr std::string_view changed = "LayeredActivityChanged";
  // Its texts, by the numbers at the end of their keys.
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
  LookupResult<msg::ActivityBaseRecord> find(int64_t id) const;  // nothing once the server lists it no more
  const std::string& activityName() const { return state_->name; }
  void openScreen(int64_t id, Callback<> back = {});
  WayBack way(int64_t id);  // leaves its main screen, and opens it again

  // An activity is open at some hours of the day. These are the current ones, else the next ones of today.
  struct Hours {
    enum { waiting, open, over } state = waiting;
    int64_t gone = 0, left = 0;  // seconds since they began and until they end; if waiting, until they begin
  };
  Hours hours(const msg::ActivityBaseRecord& activity) const;
  // The entries that the player has left today, free or bought. It may be below 0.
  int64_t entriesLeft(const msg::ActivityBaseRecord& activity) const;
  bool canEnter(const msg::ActivityBaseRecord& activity) const;  // it is open, and there is an entry left
  void askDrops(const msg::ActivityBaseRecord& activity) const;
  const List<msg::LayeredDrop>& drops() const { return state_->drops; }
  void openDrops();        // opens the screen that lists all drops
  void enter(int64_t id);  // if it isn't open, says so; without a free entry, offers to buy one
  void buyEntry(int64_t id);

  // On its map.
  void openBesideFight();
  LookupResult<msg::LayerInfo> layer() const { return state_->layer ? &*state_->layer : nullptr; }
  // The activity on whose map the player is. If the game was restarted there, it is the one that is open.
  LookupResult<msg::ActivityBaseRecord> enteredActivity() const;
  struct Keys {
    int64_t item = 0, needed = 0, held = 0;
    bool enough() const { return held >= needed; }
  };
  Keys keys() const;  // for the next layer
  const std::map<int64_t, msg::LayerBoss>& bosses() const { return state_->bosses; }
  void goToNextLayer();  // leads to the gate; a player who is there already is asked whether to go on
  void setAtGate(bool there) { state_->atGate = there; }
  bool noteEnoughKeys();  // true once in each visit, when the player first has enough keys
  void openGateDialogue();

  void hear(const msg::GS2U_sendActivityBaseListEx& list);
  void hear(const msg::LayeredDrops& reply);
  void hear(const msg::LayeredBought& reply);
  void hear(const msg::LayerInfo& layer);
  void hear(const msg::LayerExp& update);
  void hear(const msg::LayerBosses& update);
  void hear(const msg::LayeredEnd& end);

 private:
  // For a player who lacks the items that an entry costs: it can be bought for money instead.
  void buyWithoutItems(const msg::ActivityBaseRecord& activity, const Cost& cost, const Callback<>& buy);

  AccountState<LayeredState> state_;
  const ActivityKind notInHub_;
  const MainMenuEntry entry_;
};

// Each kind has messages of its own. These make the functions and handlers of a Kind out of their types.
template <class Ask>
void sendLayeredRequest(const msg::LayeredAsk& ask) {
  send(Ask{ask});
}
template <class Ask, LayeredActivity& activity>
void buyLayeredEntries(const msg::LayeredAsk& ask) {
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
// What the player is asked at the gate to the next layer.
struct GateQuestion {
  std::optional<int64_t> npc = {};                        // who asks
  std::string text = {}, keysHeld = {}, keysNeeded = {};  // three lines
  std::string yes = {};                                   // on the button that leads on
  Callback<> go = {};
  message::QuestionMoment asked = {};
};
inline const Screen<GateQuestion> LayeredDialoguePanel{
    .path = "ui/LayeredActivity/LayeredDialoguePanel", .chain = 1000, .later = true};
// Beside the fight.
inline const Screen<LayeredActivity*> LayeredProgressPanel{
    .path = "ui/LayeredActivity/LayeredBattlePanel", .chain = 100, .later = true};
inline const Screen<LayeredActivity*> LayeredGatePanel{
    .path = "ui/LayeredActivity/LayeredBattleUIPanel", .chain = 91, .later = true};

}  // namespace layer
