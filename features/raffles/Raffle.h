#pragma once
#include <optional>
#include <string>

#include "core/ModuleState.h"
#include "features/wheels/TurnPrice.h"
#include "schema/Raffle.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"
#include "shared/menu/MainMenuEntry.h"
#include "shared/player/HearsServerValue.h"
#include "shared/screens/gates.h"

namespace layer {

// A shop in which the whole server buys draws for a while. Each draw wins a prize of a ring, which then waits in a
// store, and one of the buyers wins a big prize in the end. Two of these run side by side.
class Raffle {
 public:
  struct Kind {
    Gate gate;
    std::string_view button, call;  // on the main menu: its entrance, and what calls the player there
    std::string_view texts;         // of its dialogs: their keys start so and go on with numbers,
    int64_t firstText;              // from this one
    std::string_view marks;         // how its marks of the day end
    std::string_view asks;          // the mark of a question that the player may not want to hear again
    bool remembersSkip;             // on the device, for each wheel
    const Screen<Callback<>>& panel;
    const Screen<Raffle*>&store, &winners;
    std::vector<std::string_view> dialogs;  // all that open over its screen
    void (*request)(const Raffle&);         // all that its screen shows
    void (*requestWins)(const Raffle&);
    bool (*succeeded)(const Raffle&, const msg::GS2U_rouletteDrawResult&);  // and tells the player
    bool (*rewardWaits)() = nullptr;                                        // besides the prizes of draws
    int64_t platform = 0;  // of the big prize: what a model is shown for; 0 has none
  };
  explicit Raffle(const Kind& kind, std::source_location at = std::source_location::current());
  Raffle(const Raffle&) = delete;

  static constexpr std::string_view changed = "CloudChanged";
  static constexpr int64_t places = 14;  // of the ring

  // ---- how it stands ----

  const msg::CloudInfo& info() const { return state_->info; }
  const msg::CloudShopInfo& shop() const { return info().m_shop_info; }
  bool isHidden() const;  // its entrance, until the first recharge's first reward was taken
  enum Phase : int64_t { none, ahead, limited, open, over };
  Phase phase() const;
  bool isOver() const;        // its time has ended, or the big prize was drawn ahead of that
  bool isLimited() const;     // how much each player may draw, also before it begins
  int64_t drawsLeft() const;  // draws of the player, while they are limited
  int64_t drawsLeftAfter(
      int64_t draws) const;       // that the last request brought, whether they are counted yet or not
  double chance() const;          // of the big prize: 0 to 1
  ItemCellData bigPrize() const;  // without an item when there is none
  const List<msg::RouletteReward>& ring() const { return state_->ring; }
  const TurnPrice& price() const { return state_->price; }  // of one draw
  const msg::RouletteRecord& wheel() const { return state_->wheel; }
  const List<msg::CloudPrize>& store() const { return state_->store; }
  const msg::CloudBuys& buys() const { return state_->buys; }  // the latest first, as the wins
  const msg::CloudWins& wins() const { return state_->wins; }
  enum Text { winnersTitle, winner, storeTitle, takeAll, leaveTitle, leaveQuestion, leaves, takes, tookAll };
  std::string text(Text which, std::initializer_list<Piece> arguments = {}) const;

  // ---- what the player does ----

  void Open(Callback<> back = {});
  void draw(int64_t times, const WayBack& way);
  void takePrize(const msg::CloudPrize& prize) const;
  void takeAllPrizes() const;
  bool skips() const { return state_->skips; }  // the show of what was drawn
  void setSkips(bool on);

  // What has begun or ended since the player looked today: 1 the sale, 2 draws without a limit, 3 it is over.
  int64_t news() const;
  bool isNew() const;  // they haven't looked today
  List<MainMenuEntry::Button> newsButtons();
  void markOpenUnlessHidden() const;  // its entrance, as soon as it may

  // The screen that shows what was drawn.
  struct View {
    virtual void drawn(const List<msg::DrawnReward>& prizes) = 0;

   protected:
    ~View() = default;
  };
  ViewSlot<View> view;

  // ---- the server ----

  void hear(const msg::CloudInfo& info);
  void hear(const msg::CloudCounts& counts);
  void hear(const msg::CloudBuys& buys);
  void hear(const msg::CloudWins& wins);
  void markSettled();

  const Kind kind;

 private:
  friend struct RaffleAnswers;
  std::string mark(std::string_view name) const { return str(name, kind.marks); }
  std::string skipKey() const;
  struct State {
    msg::CloudInfo info;
    msg::RouletteRecord wheel;
    List<msg::RouletteReward> ring;
    TurnPrice price;
    List<msg::CloudPrize> store;
    msg::CloudBuys buys;
    msg::CloudWins wins;
    bool skips = false;
    WayBack way = {};       // from where they drew last
    int64_t hadBought = 0;  // before that
  };
  void setWheel(const msg::GS2U_sendRouletteInfo& wheels);
  void showDrawnPrizes(const msg::GS2U_rouletteDrawResult& result);
  void removeTakenPrizes(const msg::GS2U_getSingleTempItemResult& result);
  void setStore(const List<msg::CloudPrize>& prizes);
  void askStore() const;

  AccountState<State> state_;
  const MainMenuEntry entrance_, calls_;
  const HearsServerValue recharged_;
};

namespace PrizeKind {
enum : int64_t { equipment, item, currency };
}
// A prize as its cell; nothing for other careers' equipment.
ItemCellData prizeCell(
    int64_t kind, int64_t id, int64_t count, int64_t bind, int64_t quality, int64_t star, int64_t career = 0);

}  // namespace layer
