#pragma once
#include "core/Module.h"
#include "screens/Page.h"
#include "screens/Screen.h"
#include "screens/ViewSlot.h"

namespace layer {

// A screen: a class that tells in controls() what stands on it, and what happens there.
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
// It is drawn after each enable() and each Show(). If its card hands something over, it isn't drawn before
// Show() has run. While it shows, it is drawn again by itself: when the server has told anything, when the
// answer for a red dot changes, and each minute. When a new day begins, enable() runs again as well, so that
// the screen asks the server anew. Therefore each row draws what is true now, and starts nothing again that
// already goes on.
class PanelScript : public Page, public SceneScript {
 public:
  ~PanelScript();

  // The screens that show, the latest last.
  static const std::vector<PanelScript*>& showing();
  // Screens are numbered in the order in which they are made. This is the number of the latest.
  static int64_t latestNumber();
  int64_t number() const { return number_; }
  UIScene scene() const { return scene_; }
  // Whether the player is on this screen as on a place of its own: it has a way out, and doesn't just
  // accompany the main menu or a fight.
  bool isWindow() const;

  void Show(const Callback<>& back) { comesBackTo(back); }  // for a card that hands over only the way back

 protected:
  PanelScript();
  virtual void start() {}
  virtual void update(double) {}
  virtual void lateUpdate() {}
  virtual void secondUpdate() {}
  virtual void lookAgain() {}  // four times a second while it shows: for changes that nobody tells of
  virtual void destroy() {}
  // The back key. True: the screen has used it. Otherwise the button that leads out is pressed; without one,
  // the player is led back to where they came from.
  virtual bool onEscKeyDown() { return false; }

  void Close();
  void Hide();
  // For a screen to which another one has sent the player: Back() closes it, and then runs `back`, once.
  void comesBackTo(Callback<> back) { back_ = std::move(back); }
  void Back();
  // For sending the player elsewhere: this screen hides, and comes back as it was left (screens/detours.h).
  // If it has to open anew, it is handed the same as the last time.
  WayBack wayBack() override;

  // Calls that run later. They are dropped when the screen closes. While the player is on a detour, they
  // wait.
  template <class F>
  void after(double seconds, F call, std::string_view tag = {}) {
    scene_.delayCall(seconds, onceBack(asFunction(call)), tag);
  }
  template <class F>
  void nextFrame(F call, std::string_view tag = {}) {
    scene_.postCall(1, onceBack(asFunction(call)), tag);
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
  // Leads to where the player came from; for a tab, out of the screen that holds it. False: neither is known.
  bool goBack();
  Callback<> onceBack(Callback<> call);

  const int64_t number_;
  UIScene scene_;
  double sinceLook_ = 0;
  bool redrawsSoon_ = false;        // it is drawn in the next frame
  bool redrawsAfterPause_ = false;  // it is drawn once redrawPause_ has run out
  double redrawPause_ = 0;          // seconds until events that come often may draw it again
  bool isAway_ = false;             // the player is on a detour
  bool isCovered_ = false;
  std::vector<Callback<>> missed_;            // calls that were due while the player was on a detour
  std::vector<Subscription> redrawHandlers_;  // the events that draw it again
  Callback<> back_;
  Opening opened_;
  const struct PanelClass* class_ = nullptr;
};

// The class of a screen, found by the module path of its card. SCREEN(...) makes it known.
struct PanelClass {
  Module module;
  std::string_view modulePath;
  std::unique_ptr<PanelScript> (*make)();
  const std::type_info& given;  // the type of what the card hands over
  void (*show)(PanelScript&, const void* given);
  bool takesArgument;  // the card hands something over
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
      bool takesArgument);
};

std::vector<const PanelClass*> panelClasses();  // of all screens

#define SCREEN(card, Class)                                   \
  namespace {                                                 \
  const PanelClass Class##Made = PanelClass::of<Class>(card); \
  }

}  // namespace layer
