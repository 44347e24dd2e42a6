/*
 * Runs the main screen of couples as a frame with a menu and a news ticker, over which one of two
 * page screens is open. MainPanel::choosePage picks the page by couple().m_state, when the screen
 * is enabled and again on events, and gone() closes both. The pages share HomePanel, which adds
 * the common buttons and leaves it to each page whether a button leads on. Pages don't call the
 * frame: they emit closeMainPanel, which it listens for.
 */
#include "schema/CoupleMainPanel.h"
#include "core/timeText.h"
#include "features/couples/CoupleManager.h"
#include "features/couples/fights/CoupleFightManager.h"
#include "features/couples/keepsakes/KeepsakeManager.h"
#include "features/couples/trial/CoupleTrialManager.h"
#include "features/couples/wedding/WeddingManager.h"
#include "features/people/SocialManager.h"
#include "host/Texts.h"
#include "schema/RedPoint.h"
#include "screens/PanelScript.h"
#include "screens/VisitListener.h"
#include "screens/tabs.h"
#include "shared/cells/Markup.h"
#include "shared/cells/Prefabs/Colours.h"
#include "shared/cells/Safe.h"
#include "shared/cells/TablesByName.h"
#include "shared/equipment/RedPoint/RedPoint.h"
#include "shared/guides/GuideManager.h"
#include "shared/models/ModelManager.h"
#include "shared/notices/say.h"
#include "shared/player/Me.h"
#include "shared/player/PlayerEvents.h"
#include "shared/player/ServerValue.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/Sex.h"
#include "shared/screens/Effect.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace CoupleManager;
using ScriptCallHost::phrase;

// The main screen of couples, and its two pages: one for players who have a partner, and another for those
// who look for one. Each page is a screen of its own.
namespace {

const Screen<> singlePage{.path = "Couple/CP_Single", .chain = 1001},
    couplePage{.path = "Couple/CP_Couples", .chain = 1001};

constexpr ServerValue stepOfTheCouple{valueOfPlayer, 101};  // the next one, from 1; 6: all five are done

// The buttons that both pages have: the couple's trial and keepsakes. Those of dates and fights stay hidden.
class HomePanel : public PanelScript {
 protected:
  // Whether a button leads on. If not, the player reads why; lockedText is the key of a text for that.
  virtual bool isOpenOrSays(int64_t functionId, std::string_view lockedText) = 0;

  // Each page calls this at the end of its own controls().
  void addFeatures(Controls& controls) {
    auto feature = [&](std::string_view name, Gate gate, std::string_view locked, Callback<> open) {
      return Control(str("Top/", name), press([=, this] {
                       // The check comes first, so a refused press leaves the main screen open.
                       // Otherwise that screen is told to close before the new one opens.
                       if (!isOpenOrSays(gate.functionId, locked)) return;
                       eventHub::emit(CoupleManager::closeMainPanel);
                       open();
                     }));
    };
    // A path may stand here more than once: the later entry gives the same node another trait,
    // such as the red point of "Top/Rings" or hidden() for "Top/Fight".
    controls.insert(
        controls.end(), {feature(
                             "Trial", CoupleTrialManager::gate, "Jiehun_no11",
                             [] { CoupleTrialManager::openTrial(wayHome()); }),
                         {"Top/Trial/Text", label("Couple_Trial")},
                         {"Top/Date", hidden(), press([] { goToPalace(Dating); })},
                         feature(
                             "Rings", KeepsakeManager::gate, "Jiehun_no12",
                             [] { KeepsakeManager::openScreen(1, 0, wayHome()); }),
                         {"Top/Rings/Text", label("Couple_Rings")},
                         {"Top/Rings", redPoint(RedPoint::keepsakesAreRed)},
                         feature(
                             "Fight", CoupleFightManager::gate, "Jiehun_no11",
                             [] { CoupleFightManager::openScreen(wayHome()); }),
                         {"Top/Fight", hidden()}});
  }
  // A page that overrides enable() has to call this one, or it isn't redrawn when keepsakes
  // change.
  void enable() override { redrawsOn(KeepsakeManager::changed); }
};

// The page for players without a partner. It has a button for each entry of `guides`, numbered
// from 1 as in the prefab's "Step1", and each opens the guide of that number.
class SinglePanel final : public HomePanel {
  Controls controls() override {
    constexpr int64_t namedSteps = 5;  // the steps whose names are among the texts "Jiehun_no..."
    Controls all{
        {"Btn_Sex", label("Couple_ChangeSex"), press([] { ChangeSexPanel.Open(); }),
         showsWhile(&SinglePanel::canChangeSex)},
        {"Btn_Help", press([] { CommonNotice::showHelp("Jiehun_guize"); })},
    };
    for (int64_t step = 1; step <= std::ssize(guides); ++step) {
      const std::string button = str("Step", step);
      all.push_back({button, press([=] { openGuide(step); })});
      // Step 1 reads "Jiehun_no18" and step 5 "Jiehun_no22"; a later step gets the fixed text
      // instead.
      all.push_back({button + "/Text", label(step <= namedSteps ? str("Jiehun_no", 17 + step) : "伴侣情缘")});
    }
    all.push_back({"Step2", redPoint(proposalWaits)});
    addFeatures(all);
    return all;
  }
  void enable() override {
    HomePanel::enable();
    redrawsOn(redDotsChanged, RedPoint::waitingChanged);
    // Plays at the button of step 6 until disable() ends it.
    effect_.play("Prefabs/VFX/UI/HD/UI_xianlushilian2", child("Step6"));
  }
  void disable() override { effect_.end(); }
  // The reason is the text of lockedText, with the level at which the function opens filled in.
  bool isOpenOrSays(int64_t functionId, std::string_view lockedText) override {
    if (!GuideManager::isLocked(functionId)) return true;
    say(lockedText, TablesByName::openingLevel(functionId));
    return false;
  }

  static bool canChangeSex() {  // the button only shows if some module builds its screen
    // Searched once, at the first call, and kept from then on, as showsWhile may ask often.
    static const bool isThere = std::ranges::any_of(
        panelClasses(), [](const PanelClass* panel) { return panel->modulePath == ChangeSexPanel.path; });
    return isThere;
  }
  static constexpr Screen<> ChangeSexPanel{
      .path = "ui/PlayerPanel/ChangeSexPanel", .chain = 151, .layer = 1, .later = true};
  Effect effect_;
};

// The page for couples: both partners with name, title and model, and the row of steps. What it
// shows of the partner comes from partner_, which is filled by the answer to the request in
// enable(); how far the steps are comes from stepOfTheCouple.
class CouplePanel final : public HomePanel {
  static constexpr struct Step {
    std::string_view name;
    PalacePlace place;
    int64_t guide;
  } steps[] = {
      {"LOVEMain_DESC4", LoveFountain, 3},
      {"LOVEMain_DESC5", RoseGarden, 3},
      {"LOVEMain_DESC6", IslandOfLove, 3},
      {"LOVEMain_DESC179", Wedding, 4},
      {"LOVEMain_DESC93", Wedding, 5}};
  static int64_t step() { return stepOfTheCouple(); }

  Controls controls() override {
    Controls all;
    for (int64_t side : {Sex::man, Sex::woman}) {
      const std::string root = side == Sex::man ? "Groom/" : "Bride/";
      all.push_back({root + "Title", says([=, this] { return title(side); })});
      all.push_back({root + "Name", says([=, this] { return name(side); })});
    }
    // The row shows up to step 5 and is hidden at 6. The effect marks the child whose name is the
    // number of the next step; below 1 there is none to mark, so it ends.
    all.push_back(
        {"Steps", live(showsWhile([] { return step() <= std::ssize(steps); })),
         Trait{.draw = [this](Node list) {
           if (step() < 1) effect_.end();
           else effect_.keep("Prefabs/VFX/UI/HD/UI_xianlushilian1", list.child(str(step())));
         }}});
    // Step 1 gives 0, step 3 gives 2/4 = 0.5 and step 5 gives 1. The clamp is for values outside
    // the row: 0 would give -0.25, and 6 would give 1.25.
    all.push_back({"Steps/Bar", live(at([] {
                     return std::clamp(double(step() - 1) / double(std::ssize(steps) - 1), 0.0, 1.0);
                   }))});
    for (int64_t i = 1; i <= std::ssize(steps); ++i) {
      // The button's function keeps this reference after controls() has returned, which works
      // because `steps` is static.
      const Step& target = steps[i - 1];
      const std::string button = str("Steps/", i);
      all.push_back({button, press([&target, i] {
                       // Only the step that is next leads to its place in the palace; earlier and
                       // later ones open a guide.
                       if (i == step()) goToPalace(target.place);
                       else openGuide(target.guide);
                     })});
      all.push_back({button + "/Text", label(target.name)});
      // At step 3, steps 1 and 2 are marked as done.
      all.push_back({button + "/Done", live(showsWhile([i] { return i < step(); }))});
    }
    addFeatures(all);
    return all;
  }
  void enable() override {
    HomePanel::enable();
    // The handlers are registered before the request goes out, so that the answer finds them.
    on(&CouplePanel::GS2U_GetWeddingParnterLookInfoRet);
    on(&CouplePanel::GS2U_CareerInfoList);
    send(msg::U2GS_GetWeddingParnterLookInfo{});
    showMe();
    showPartner();  // as they looked last, until the answer comes
  }
  void disable() override {
    effect_.end();
    // An empty career releases the model without making a new one.
    for (int64_t side : {Sex::man, Sex::woman}) showModel(side, {});
  }
  bool isOpenOrSays(int64_t functionId, std::string_view) override {
    // Couples may look at the trial even while it is locked.
    const bool isTrial = functionId == CoupleTrialManager::gate.functionId;
    // showWhyLocked returns true for a locked function and tells the player why itself, so the
    // text key isn't needed here.
    return isTrial || !GuideManager::showWhyLocked(functionId);
  }

  // The player stands on the side of their sex, and the partner on the other one, whatever theirs is.
  static int64_t mySide() { return PlayerInfo::me().sex == Sex::woman ? Sex::woman : Sex::man; }
  // Both names stay empty until the partner is known, the player's own too, so the pair appears
  // together.
  std::string name(int64_t side) const {
    if (!partner_) return {};
    return Prefabs::inNameColour(Markup::safe(side == mySide() ? PlayerInfo::me().name : partner_->m_name));
  }
  std::string title(int64_t side) const {
    if (!partner_) return {};
    const bool isEngaged = couple().m_state == engaged;
    const auto key = side == Sex::man ? (isEngaged ? "LOVEMain_DESC65" : "LOVEMain_DESC174")
                                      : (isEngaged ? "LOVEMain_DESC66" : "LOVEMain_DESC175");
    // A title is worded with the name of the other side: the groom's names the bride.
    return phrase(key, name(Sex::other(side)));
  }

  // The model is built here at once, while names and titles read partner_ when redraw() runs.
  void GS2U_GetWeddingParnterLookInfoRet(const msg::GS2U_GetWeddingParnterLookInfoRet& look) {
    partner_ = look;
    showPartner();
    redraw();
  }
  void GS2U_CareerInfoList(const msg::GS2U_CareerInfoList&) { showMe(); }
  void showMe() { showModel(mySide(), PlayerInfo::me().career, PlayerInfo::me().sex); }
  void showPartner() {
    // The side is always opposite the player's, but the model gets the partner's real sex: for two
    // women, the partner stands at "Groom" as a woman.
    if (partner_) showModel(Sex::other(mySide()), partner_->m_career, SocialManager::partnersSex());
  }
  // The old model is released before a new one is made, so repeated calls don't pile up models on
  // a side. `side` is also the index into models_ and has to be 0 or 1.
  void showModel(int64_t side, int64_t career, int64_t sex = 0) {
    constexpr double scale = 0.4;
    Node& model = models_[side];
    if (model) scene().releasePattern(model);
    model = career ? ModelManager::createCoupleModel(
                         scene(), child(side == Sex::man ? "Groom" : "Bride"), career, scale, true, sex)
                   : Node();
  }

  // Empty until the first answer. disable() leaves it as it is, so the next enable() can draw the
  // partner at once.
  std::optional<msg::GS2U_GetWeddingParnterLookInfoRet> partner_;
  Node models_[2];
  Effect effect_;
};

// Kept outside the panel, so that a reopened screen goes on with the next wedding and not with the
// first.
AccountState<int64_t> nextNews;  // the place in bookedWeddings() of the one that the ticker tells of next

// The frame around the pages, with the menu, the countdown to the opening, and the ticker of
// booked weddings.
class MainPanel final : public PanelScript, public VisitListener {
  Controls controls() override {
    // The check runs at the press, not when the controls are built, so a button begins to work as
    // soon as the feature opens.
    auto opened = [this](std::string_view closedText, Callback<> open) {
      return press([=] {
        if (isOpen()) open();
        else say(closedText);
      });
    };
    return {
        {"Btn_Quit", press(&MainPanel::Back)},
        {"Document", hidden(), press([] { openWayToMarriage(); })},
        {"Document/Text", label("LOVEMain_DESC1")},
        {"Weddings", opened("Jiehun_no2", [] { openWeddings(); })},
        {"Weddings/Text", label("LOVEMain_DESC16")},
        {"Weddings/Time", live(says(nextWeddingText))},
        {"Ranks", hidden(), press([] { openRanks(); })},
        {"Ranks/Text", label("LOVEMain_DESC24")},
        {"Invitations", opened("Jiehun_no3", [] { ReceivedInvitationsPanel.Open({}); })},
        {"Invitations/Text", label("LOVEMain_DESC33")},
        {"Mine", opened("Jiehun_no4", [] { openOwnWedding(); }),
         redPoint([] { return ownWeddingIsRed() || invitationsAreRed(); })},
        {"Mine/Text", label("LOVEMain_DESC49")},
        {"Tasks", hidden(), press([] { openCoupleTasks(); })},
        {"Tasks/Text", label("LOVEMain_DESC54")},
        {"Opening", live(says([]() -> std::string {
           if (isOpen()) return {};
           return phrase("Jiehun_no1", openingDay() - ServerValueManager::info().serverDaysOpen);
         }))},
    };
  }
  void awake() override {
    // Both pages get this screen as their host before enable() opens one of them.
    for (const auto& page : {singlePage, couplePage}) tabs::setHost(page.name, CoupleMainPanel.name);
  }
  void enable() override {
    on(CoupleManager::leaveMainPanel, &MainPanel::Back);
    on(CoupleManager::closeMainPanel, &MainPanel::Close);
    for (auto event : {redDotsChanged, PlayerInfo::weddingChanged}) on(event, &MainPanel::choosePage);
    choosePage();
    askWeddings();
    // Tells the first news at once instead of a second later. seconds_ goes back to 0 only in
    // gone(), so enabling again during the same visit adds no extra tick.
    if (!seconds_) secondUpdate();
  }
  void gone() override {
    seconds_ = 0;
    for (const auto& page : {singlePage, couplePage}) page.Close();
  }

  void choosePage() {  // also runs while the screen shows: the player may have found or lost a partner
    // Any state other than 0 counts as a couple, being engaged included.
    const bool isCouple = couple().m_state;
    (isCouple ? singlePage : couplePage).Close();
    const Screen<>& page = isCouple ? couplePage : singlePage;
    // The events behind this call come often; a page that is already open is left alone.
    if (!page.isOpen()) page.Open();
    redraw();
  }

  // News is told at seconds 0, 5, 10 and so on. While the ticker is hidden it tries every second,
  // so a newly booked wedding doesn't wait for the pause to end.
  void secondUpdate() override {
    constexpr int64_t pause = 5;
    if (seconds_++ % pause == 0 || !child("News").isActiveSelf()) tellNews();
  }
  void tellNews() {
    const auto& weddings = bookedWeddings();
    child("News").setActive(!weddings.empty());
    if (weddings.empty()) return;
    // The list may have become shorter since the last turn. With three weddings the places run 0,
    // 1, 2 and then 0 again.
    if (*nextNews >= weddings.size()) *nextNews = 0;
    const msg::BookedWedding& wedding = weddings[(*nextNews)++];
    Node text = child("News/Text");
    // safe() is applied to the bare name, inside the colouring, so that the colour's own markup
    // stays in force.
    text.setText(phrase(
        "{0} 和 {1} 将在 {2} 举行 {3}", Markup::inSexColour(Sex::man, Markup::safe(wedding.m_bridegroomName)),
        Markup::inSexColour(Sex::woman, Markup::safe(wedding.m_bridegName)),
        dateText(phrase("MM月DD日 hh时mm分"), double(wedding.m_orTime)),
        Markup::inColourOf(
            wedding.m_type == royal ? 3 : 2, str("[", WeddingManager::weddingName(wedding.m_type), "]"))));
    // With one wedding the same line comes back each time, so it stays in place; only a changing
    // text is animated.
    if (weddings.size() > 1) text.play({});
    else text.setPosition({});
  }

  int64_t seconds_ = 0;
};

}  // namespace

// The pages are opened as screens of their own, so each needs its class registered beside that of
// the frame.
SCREEN(CoupleManager::CoupleMainPanel, MainPanel)
SCREEN(singlePage, SinglePanel)
SCREEN(couplePage, CouplePanel)

}  // namespace layer
