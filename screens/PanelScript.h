#pragma once
#include "core/Module.h"
#include "screens/Page.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"

namespace layer {

// A screen: a class in its own file that tells what stands on it and what happens there.
//
//   class Panel final : public PanelScript {
//     Controls controls() override {
//       return {
//           {"Btn_Quit", press(&Panel::Close)},
//           {"Goods/Btn_Buy", label("shop_buy"), press(&Panel::buy), showsWhile(&Panel::canBuy)},
//       };
//     }
//    public:
//     void Show(int64_t shopId) { shop_ = shopId; }   // what the card's Open(shopId) hands over
//   };
//   SCREEN(ShopManager::ShopScreen, Panel)
//
// It is drawn after each enable() and each Show(); a screen that is handed something isn't drawn before. While
// it shows, it is drawn anew when a red dot or a tab comes or goes, in the next frame after the server has told
// anything, and with each minute. On a new day enable() runs again as well: what it asks there is asked anew. Rows draw
// what is so now, and start nothing again that goes on.
class PanelScript : public Page, public SceneScript {
 public:
  ~PanelScript();

  // For whoever leaves it, and others with it.
  static const std::vector<PanelScript*>& showing();  // the latest last
  static int64_t latestNumber();                      // of the one that was made last
  int64_t number() const { return number_; }
  UIScene scene() const { return scene_; }
  bool mayCover() const;  // what opens: not what stands beside the main menu or a fight, or behind a screen

  void Show(const Callback<>& back) { comesBackTo(back); }  // of a card that hands over nothing else

 protected:
  PanelScript();
  virtual void start() {}
  virtual void update(double) {}
  virtual void lateUpdate() {}
  virtual void secondUpdate() {}
  virtual void lookAgain() {}  // a few times a second while it shows: for answers that change without a word
  virtual void destroy() {}
  // The back key. Without a use of its own it presses what leads out of the screen, else it leads back.
  virtual bool onEscKeyDown() { return false; }  // true: it was used

  void Close();
  void Hide();
  // For a screen that the player was sent to: Back() closes it and then, once, opens what they came from.
  void comesBackTo(Callback<> back) { back_ = std::move(back); }
  void Back();
  // For sending the player elsewhere: this screen hides, and comes back as it was left (screens/detours.h). Should
  // it have to open anew, then as it was opened last.
  WayBack wayBack() override;

  // Calls that end with the screen, and wait for the player to come back from a detour.
  template <class F>
  void after(double seconds, F call, std::string_view tag = {}) {
    scene_.delayCall(seconds, onceBack(mine(call)), tag);
  }
  template <class F>
  void nextFrame(F call, std::string_view tag = {}) {
    scene_.postCall(1, onceBack(mine(call)), tag);
  }
  void cancel(std::string_view tag) { scene_.cancelCall(tag); }

 private:
  friend struct Opening;
  friend Callback<> wayBackFrom(std::string_view screen);
  friend std::unique_ptr<SceneScript> makeSceneScript(std::string_view, UIScene);

  void open(const struct PanelClass& panelClass, UIScene scene);
  void takeOpening(const Opening& opening);
  bool run(SceneStep step, double dt) noexcept final;
  void startShowing();
  bool goBack();  // to where the player came from, or out of the screen whose tab this is
  Callback<> onceBack(Callback<> call);

  const int64_t number_;
  UIScene scene_;
  double sinceLook_ = 0;
  bool redrawsSoon_ = false;   // in the next frame
  bool isDatedOften_ = false;  // the same, once it has rested
  double rests_ = 0;
  bool isAway_ = false;  // on a detour
  bool isCovered_ = false;
  std::vector<Callback<>> missed_;     // calls that were due meanwhile
  std::vector<Subscription> follows_;  // while it shows
  Callback<> back_;
  Opening opened_;
  const struct PanelClass* class_ = nullptr;
};

// A class of screens by module path. The lists of modules may name it.
struct PanelClass {
  Module module;
  std::string_view modulePath;
  std::unique_ptr<PanelScript> (*make)();
  const std::type_info& given;
  void (*show)(PanelScript&, const void* given);
  bool takes;
  const PanelClass* next;

  template <class Panel, class Given>
  static PanelClass of(const Screen<Given>& card) {
    constexpr bool takes = !std::same_as<Given, NoArgument>;
    auto show = [](PanelScript& panel, const void* given) {
      if constexpr (takes) static_cast<Panel&>(panel).Show(*static_cast<const Given*>(given));
    };
    return {card.path, [] { return std::unique_ptr<PanelScript>(new Panel()); }, typeid(Given), show, takes};
  }

 private:
  PanelClass(
      std::string_view path, decltype(make) make, const std::type_info& given, decltype(show) show,
      bool takes);
};

std::vector<const PanelClass*> panelClasses();  // of all screens

#define SCREEN(card, Class)                                   \
  namespace {                                                 \
  const PanelClass Class##Made = PanelClass::of<Class>(card); \
  }

}  // namespace layer
