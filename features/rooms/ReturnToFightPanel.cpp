#include "schema/ReturnToFightPanel.h"

#include "core/ModuleState.h"
#include "core/message.h"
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

// The fight that goes on without the player, by its map's AI code, until they go back or give it up.
AccountState<int64_t> left;

void ask() { ReturnToFightPanel.Open(*left); }

// Who can't be asked yet, or decides later, finds a button in the city.
const MainMenuEntry entry{
    {.name = "ReEnterBtn",
     .area = MainMenuEntry::push,
     .shows = [] { return *left != 0 && DungeonManager::isMainCity(); },
     .press = ask,
     .textKey = "ReEnterComfirm_Entry"}};

void GS2U_UnfinishBattle(const msg::GS2U_UnfinishBattle& news) {
  *left = news.m_mapAi;
  if (DungeonManager::isMainCity() && MainMenuManager::MainScreenPanel.isOpen()) ask();
}
const Handlers handlers{GS2U_UnfinishBattle};

class AskPanel final : public PanelScript, public QuickTapGuard {
  Controls controls() override {
    return {
        {"Text", says([this] { return phrase(told().unfinished); })},
        {"Btn_Sure", label("SURE"), press([this] { deal(back); })},
        {"Btn_Cancel", quits(&AskPanel::cancel),
         says([this] { return phrase(told().canWait.empty() ? "CANCEL" : told().canWait); })},
    };
  }

  FightRoom::Definition told() const {
    const FightRoom* room = FightRoom::of(mapAi_);
    return room ? room->definition
                : FightRoom::Definition{.unfinished = "ReEnterComfirm_Text", .canWait = "CANCEL"};
  }
  enum Deal : int64_t { givenUp = 1, back };
  void deal(Deal deal) {
    if (*left == mapAi_) *left = 0;
    const msg::U2GS_DealUnfinishBattle request{deal, mapAi_};
    if (deal == givenUp) send(request);
    else
      send(
          request, Awaited{.reply = msg::GS2U_RequestEnterMapResult::id, .quietly = true},
          {.otherwise = [mapAi = mapAi_] {
            if (!*left && DungeonManager::map().ai != mapAi) *left = mapAi;
          }});
    Close();
  }
  void cancel() {
    if (!told().canWait.empty()) return Close();
    CommonNotice::askToConfirm(
        phrase("KF_Text30"), whileHere(unlessChanged([this] { return mapAi_; }, [this] { deal(givenUp); })));
  }

  int64_t mapAi_ = 0;

 public:
  void Show(int64_t mapAi) { mapAi_ = mapAi; }
};

}  // namespace

SCREEN(ReturnToFightPanel, AskPanel)

}  // namespace layer
