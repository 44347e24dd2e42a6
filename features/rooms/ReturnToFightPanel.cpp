/*
 * Keeps the one fight that goes on without the player and asks whether they return to it. The
 * server's news fills unfinishedFight, which the menu button, the timer and the panel share. The
 * panel holds its own copy of the map code. Its sendDecision clears the shared one before the
 * request goes out, and a return that fails puts it back.
 */
#include "schema/ReturnToFightPanel.h"

#include "core/ModuleState.h"
#include "core/message.h"
#include "core/timer.h"
#include "features/rooms/FightRoom.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "screens/PanelScript.h"
#include "screens/QuickTapGuard.h"
#include "shared/dungeons/DungeonManager/DungeonManager.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/menu/MainMenuManager.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/unlessChanged.h"

namespace layer {

using ScriptCallHost::phrase;

namespace {

// The AI code of the map on which a fight goes on without the player; 0: they went back, or gave it up.
AccountState<int64_t> unfinishedFight;

void askWhetherToReturn() { ReturnToFightPanel.Open(*unfinishedFight); }

// A button in the main city, for players who couldn't be asked at once, or who have put it off.
const MainMenuEntry entry{
    {.name = "ReEnterBtn",
     .area = MainMenuEntry::strip,
     .shows = [] { return *unfinishedFight != 0 && DungeonManager::isMainCity(); },
     .press = askWhetherToReturn,
     .textKey = "ReEnterComfirm_Entry"}};

void GS2U_UnfinishBattle(const msg::GS2U_UnfinishBattle& news) {
  *unfinishedFight = news.m_mapAi;
  // Nobody tells when that fight is over.
  constexpr double hour = 3600;
  constexpr std::string_view end = "UnfinishedFightEnds";
  // The hour runs from the latest news; the timer of an earlier fight would clear the newer one
  // too soon.
  timer::cancelDelay(end);
  timer::delay(hour, [] { *unfinishedFight = 0; }, end);
  if (DungeonManager::isMainCity() && MainMenuManager::MainScreenPanel.isOpen()) askWhetherToReturn();
}
const Handlers handlers{GS2U_UnfinishBattle};

class ToFightPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Text", says([this] { return phrase(roomDefinition().unfinished); })},
        {"Btn_Sure", label("SURE"), press([this] { sendDecision(back); })},
        {"Btn_Cancel", quits(&ToFightPanel::cancel), says([this] {
           return phrase(roomDefinition().canWait.empty() ? "CANCEL" : roomDefinition().canWait);
         })},
    };
  }

  // A map without a FightRoom gets general texts. Their canWait isn't empty, so cancel merely
  // closes the panel.
  FightRoom::Definition roomDefinition() const {
    const FightRoom* room = FightRoom::of(mapAi_);
    return room ? room->definition
                : FightRoom::Definition{.unfinished = "ReEnterComfirm_Text", .canWait = "CANCEL"};
  }
  enum Deal : int64_t { givenUp = 1, back };
  void sendDecision(Deal deal) {
    // News of another fight may have come while the panel was open; that one stays on offer.
    if (*unfinishedFight == mapAi_) *unfinishedFight = 0;
    const msg::U2GS_DealUnfinishBattle request{deal, mapAi_};
    if (deal == givenUp) send(request);
    else
      send(
          request, Awaited{.reply = msg::GS2U_RequestEnterMapResult::id, .quietly = true},
          {.otherwise = [mapAi = mapAi_] {
            // Offers the fight again unless newer news has taken its place or the player is
            // already on that map. The map code is captured by value because the panel closes
            // without waiting for the answer.
            if (!*unfinishedFight && DungeonManager::map().ai != mapAi) *unfinishedFight = mapAi;
          }});
    Close();
  }
  void cancel() {
    // An empty canWait marks a fight that can't be put off, so cancelling gives it up, after a
    // confirmation. Otherwise unfinishedFight stays set and the menu button remains.
    if (!roomDefinition().canWait.empty()) return Close();
    CommonNotice::askToConfirm(
        phrase("KF_Text30"),
        whileHere(unlessChanged([this] { return mapAi_; }, [this] { sendDecision(givenUp); })));
  }

  int64_t mapAi_ = 0;

 public:
  void Show(int64_t mapAi) { mapAi_ = mapAi; }
};

}  // namespace

SCREEN(ReturnToFightPanel, ToFightPanel)

}  // namespace layer
