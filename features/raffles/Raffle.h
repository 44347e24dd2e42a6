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

// A raffle, in which all players of the server buy draws for a while. Each draw wins a prize of a ring, which
// waits in a store until the player takes it. At the end one of the buyers wins a big prize. There are two
// raffles: prizeRaffle and luckyRaffle.
class Raffle {
 public:
  struct Kind {
    Gate gate;
    std::string_view button, newsButton;  // buttons in the main menu: the entrance, and one that tells news
    // The texts of its dialogs have the keys `texts` + number, in the order of Text, from `firstText` on.
    std::string_view texts;
    int64_t firstText;
    std::string_view marks;  // the end of the keys of its day marks
    // The name of the question before paying, which players can switch off for the day.
    std::string_view priceQuestion;
    bool remembersSkip;  // the device remembers setSkips() for each wheel
    const Screen<Callback<>>& panel;
    const Screen<Raffle*>&store, &winners;
    std::vector<std::string_view> dialogs;  // the screens that open over its own
    void (*request)(const Raffle&);         // asks the server for all that its screen shows
    void (*requestWins)(const Raffle&);     // asks who has won big prizes
    // Whether a draw went well. If not, the player reads why.
    bool (*succeeded)(const Raffle&, const msg::GS2U_rouletteDrawResult&);
    bool (*rewardWaits)() = nullptr;  // for a raffle that has rewards besides the drawn prizes
    int64_t modelPurpose = 0;         // the ModelPurpose with which the big prize's model shows; 0: none
  };
  explicit Raffle(const Kind& kind, std::source_location at = std::source_location::current());
  Raffle(const Raffle&) = delete;

  static constexpr std::string_view changed = "CloudChanged";
  static constexpr int64_t places = 14;  // of the ring

  // ---- how it stands ----

  const msg::CloudInfo& info() const { return state_->info; }
  const msg::CloudShopInfo& shop() const { return info().m_shop_info; }
  // Its entrance doesn't show: there is no raffle, the time of its wheel is over, or the first recharge's
  // reward wasn't taken yet.
  bool isHidden() const;
  // limited: each player can buy only a certain number of draws; open: any number.
  enum Phase : int64_t { none, ahead, limited, open, over };
  Phase phase() const;
  bool isOver() const;        // its time has ended, or the big prize was drawn ahead of that
  bool isLimited() const;     // draws are limited for each player; also true before the raffle begins
  int64_t drawsLeft() const;  // how many more the player can buy while they are limited
  // The same after the last request, which brought `draws`: the server may not have counted them yet.
  int64_t drawsLeftAfter(int64_t draws) const;
  double chance() const;          // how likely the player is to win the big prize: 0 to 1
  ItemCellData bigPrize() const;  // without an item when there is none
  const List<msg::RouletteReward>& ring() const { return state_->ring; }
  const TurnPrice& price() const { return state_->price; }  // of one draw
  const msg::RouletteRecord& wheel() const { return state_->wheel; }
  const List<msg::CloudPrize>& store() const { return state_->store; }
  const msg::CloudBuys& buys() const { return state_->buys; }  // the latest first; so are wins()
  const msg::CloudWins& wins() const { return state_->wins; }
  enum Text { winnersTitle, winner, storeTitle, takeAll, leaveTitle, leaveQuestion, leaves, takes, tookAll };
  std::string text(Text which, std::initializer_list<Piece> arguments = {}) const;

  // ---- what the player does ----

  void Open(Callback<> back = {});
  void draw(int64_t times, const WayBack& way);
  void takePrize(const msg::CloudPrize& prize) const;
  void takeAllPrizes() const;
  bool skips() const { return state_->skips; }  // drawn prizes show at once, without the frame's run
  void setSkips(bool on);

  // What the player hasn't seen yet today: 1 the sale has begun, 2 draws are no longer limited, 3 the raffle
  // is over; 0: no news.
  int64_t news() const;
  bool isNew() const;  // the player hasn't opened its screen today
  List<MainMenuEntry::Button> newsButtons();
  void markOpenUnlessHidden() const;  // the function counts as open once its entrance can show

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
    WayBack way = {};       // back to where the player drew last
    int64_t hadBought = 0;  // how many draws they had bought before that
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
// The cell of a prize; an empty one for equipment of other careers.
ItemCellData prizeCell(
    int64_t kind, int64_t id, int64_t count, int64_t bind, int64_t quality, int64_t star, int64_t career = 0);

}  // namespace layer
