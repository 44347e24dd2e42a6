/*
 * Runs the main screen of the dart event: choosing a scene, throwing, and claiming the score. Most
 * controls read DartManager's state again at a redraw; the panel itself keeps what has to lag
 * behind that state, such as the shown phase_ and the best_ rings. A throw goes out through
 * throwDart(), the changed scores come back through renew(), and the ring through
 * GS2U_peltDartsResult(), with flies_ marking the time in between. lookAtScene() rebuilds the
 * target from the ring stored on the device whenever the screen or the scene changes.
 */
#include "core/ModuleState.h"
#include "core/print.h"
#include "core/textAndNumbers.h"
#include "core/timeText.h"
#include "features/activities/darts/DartManager.h"
#include "features/recharge/RechargeManager/RechargeManager.h"
#include "features/shops/Shops.h"
#include "features/vip/VipScreenManager.h"
#include "host/PlayerPrefs.h"
#include "host/SFXManager.h"
#include "host/Texts.h"
#include "host/Tweens.h"
#include "screens/PanelScript.h"
#include "screens/RowCells.h"
#include "screens/newDay.h"
#include "shared/growth/Growth/Cost.h"
#include "shared/notices/CommonNotice.h"
#include "shared/notices/say.h"
#include "shared/notices/unlessChanged.h"
#include "shared/screens/CommonUI/Cells.h"
#include "shared/screens/CurrencyBarGroup.h"
#include "shared/screens/Effect.h"
#include "shared/screens/SharedScreens.h"

namespace layer {

using namespace DartManager;
using ScriptCallHost::phrase;

namespace {

// The angle at which the last dart sits in the target of each scene. It is invented here: the server only
// tells the ring.
struct Angles {
  // In degrees, at index scene - 1. These starting values serve a dart whose ring was stored
  // earlier, until a throw at that scene draws a new angle from -75 to 75.
  int64_t of[scenes] = {30, -20, 60, -70};
};
ModuleState<Angles> angles;

List<int64_t> allScenes() { return {1, 2, 3, 4}; }
// One entry for each scene, in the order of allScenes(). celebrate() relies on that order to find
// the slot of a scene.
List<int64_t> bestRings() {
  List<int64_t> rings;
  for (int64_t scene : allScenes()) rings.push_back(playedOn(scene).orEmpty().m_ring);
  return rings;
}

std::string date(int64_t time) { return dateText("Y.MM.DD-hh:mm:ss", double(time)); }

class Panel final : public PanelScript {
  Controls controls() override {
    // Gives a condition, not a result: the scene's state is worked out again each time the
    // condition is asked, so the buttons follow the server's latest data.
    auto offers = [](SceneState::Button button) { return [=] { return sceneState().button == button; }; };
    return {
        {"Title", label("AutoExport1444")},
        {"Btn_Quit", press(&Panel::Back)},
        {"Btn_Help", press([] { CommonNotice::showHelp("FeiBiao_text2"); })},
        {"Period",
         says([] { return phrase("FeiBiao_text42", date(event().m_startTime), date(event().m_endTime)); })},
        {"ShopPeriod", says([] { return phrase("FeiBiao_text43", date(event().m_showEndTime)); })},
        {"Showcase", copies(
                         "Shown", dailyPrizes,
                         [this](Node cell, const DailyPrize& shown) {
                           clearCells(cell.child("Icon"));
                           CommonUI::showItemWithLargeTip(
                               cell.child("Icon"), {.m_itemId = shown.item}, wayBack());
                           cell.child("Mark").setActive(shown.isMarked);
                           cell.child("Text").setText(shown.text);
                         })},

        {"Scenes", copies("Scene", allScenes, &Panel::drawScene)},
        {"SceneTitle", says([] { return str(sceneName(currentScene()), " LV", sceneState().level); })},
        {"Target", copies(
                       "Ring", [] { return ringWorths(currentScene()); }, drawRing)},
        {"Dart", showsWhile([this] { return sticks_; })},
        {"Best", showsWhile(&Panel::isPlayed)},
        {"Best/Ring", says([] { return playedOn(currentScene()).orEmpty().m_ring; })},
        {"Flying", colored(Color::rgb(255, 240, 200)), hidden()},
        {"Invitation", showsWhile([this] { return !isPlayed(); })},
        {"Invitation/Picture", showsWhile(offers(SceneState::accept))},
        {"Invitation/Text", says([] { return sceneState().invitation; })},

        {"Action", showsWhile([this] { return phase_ == flying; })},
        {"Action/Status", says([] { return sceneState().status; })},
        {"Action/Cost", showsWhile(offers(SceneState::fling))},
        {"Action/Cost/Icon",
         Trait{
             .draw =
                 [](Node icon) {
                   // nextThrow() leaves the currency at 0 when darts pay for the throw. There is
                   // no currency item to draw then, so a fixed picture stands in.
                   if (const int64_t currency = sceneState().next.currency) icon.setItemIcon(currency);
                   else icon.setTexture("Textures/png/itemicon/90999");
                 }}},
        {"Action/Cost/Text", says(cost)},
        {"Action/Btn_Accept", label("领取"), showsWhile(offers(SceneState::accept)),
         press(&Panel::acceptInvitation)},
        {"Action/Btn_Throw", label("开始"), showsWhile(offers(SceneState::fling)), press(&Panel::throwDart)},
        {"Action/Btn_Go", label("前往"), showsWhile(offers(SceneState::go)), press(&Panel::goToSource)},
        {"Closed", showsWhile([this] { return phase_ != flying; })},
        {"Closed/When", Trait{.draw = [this](Node text) { showClosingTime(text); }}},
        {"Closed/What",
         says([this] { return phrase(phase_ == over ? "FeiBiao_text38" : "FeiBiao_text36"); })},

        {"Btn_Levels", label("FeiBiao_text15"), press([] { DartLevelsPanel.Open(currentScene()); })},
        {"Btn_Thanks", label("FeiBiao_text4"), redPoint(isRebateRed), showsWhile([] {
           // In seconds: 86400 + 3600. A rebate needs a yesterday, so an event that is shorter
           // than this hides the button even if it has tiers.
           constexpr int64_t aDayAndAnHour = 90000;
           return event().m_endTime - event().m_startTime >= aDayAndAnHour && !event().m_return_list.empty();
         }),
         press([] {
           if (event().m_curDay < firstRebateDay) CommonNotice::showPopup(phrase("FeiBiao_text46"));
           else DartRebatePanel.Open();
         })},
        {"Points", says([] { return standing().m_cur_point; })},
        {"Btn_Shop", label("DartPanel_Shop"), press([] { DartShopPanel.Open(); })},
        {"Score/Base", says(pointsOfToday)},
        {"Score/Scenes",
         copies(
             "Score/Scene", [this] { return best_; }, [](Node slot, int64_t ring) { slot.setText(ring); })},
        {"Score/Total", says([] { return standing().m_max_point; })},
        {"Claimed", says([] { return phrase("FeiBiao_text44", standing().m_get_point, unclaimed()); })},
        {"Btn_Claim", label("DartPanel_Claim"), redPoint(isScoreRed), press(&Panel::claim)},
    };
  }

  void awake() override {
    shine_.play("Prefabs/VFX/UI/HD/UI_feibiao_deng", child("Btn_Shop"));
    on(&Panel::GS2U_activeDartsResult);
    on(&Panel::GS2U_peltDartsResult);
    on(&Panel::GS2U_getDartsPointResult);
  }
  // When isNewDay() or isCovered() holds, phase_ and a running countdown stay as they were. best_
  // has to be filled before lookAtScene(), whose redraw draws the row of scores from it.
  void enable() override {
    on(changed, &Panel::renew);
    if (!isNewDay() && !isCovered()) comeIn();
    best_ = bestRings();
    lookAtScene();
  }
  // Dropping closesAt_ makes showClosingTime() work out a new closing time at its next drawing.
  void comeIn() {
    phase_ = phase();
    closesAt_.reset();
  }
  // The comparison rests on the order of Phase. From flying (0) to closedToday (1) the screen
  // redraws; when a new day turns 1 back into 0, it returns early and goes on showing 1.
  void secondUpdate() override {  // once the stand has closed, it stays closed until the screen opens anew
    if (phase() <= phase_) return;
    phase_ = phase();
    redraw();
  }
  // sticks_ is cleared here as well, and enable() puts the dart back through lookAtScene().
  void disable() override {
    clearTarget();
    risen_.end();
    chosen_.end();
  }
  void destroy() override { shine_.end(); }

  // The scenes
  void drawScene(Node button, int64_t scene) {
    button.child("Name").setText(sceneName(scene));
    button.child("Ring").setText(playedOn(scene).orEmpty().m_ring);
    button.child("Chosen").setActive(scene == currentScene());
    button.setRedPoint(isRed(scene));
    button.onPress(whileHere([=, this] {
      // exchange() stores the new scene and hands back the old one, so the effect plays just for a
      // real change. The target is rebuilt even after a press on the scene already chosen.
      if (std::exchange(currentScene(), scene) != scene)
        chosen_.show(button, "Prefabs/VFX/UI/HD/UI_feibiaoxuanzhe");
      lookAtScene();
    }));
  }
  static void drawRing(Node ring, int64_t value, int64_t place) {
    // Indexed by scene - 1, so currentScene() must lie between 1 and 4. Every second ring takes
    // the scene's colour; the others keep the one they have.
    constexpr Color colours[scenes] = {
        Color::rgb(26, 125, 31), Color::rgb(28, 152, 220), Color::rgb(147, 34, 224), Color::rgb(207, 26, 4)};
    ring.setText(value);
    if (place % 2) ring.setColor(colours[currentScene() - 1]);
  }
  static SceneState sceneState() { return sceneStateAt(currentScene()); }
  // For money the amount is enough, as the icon shows the currency. For darts the number held
  // follows; it belongs to this scene alone, since each scene's record has its own m_times.
  static std::string cost() {
    const Throw next = sceneState().next;
    if (next.kind == Throw::money) return str(next.count);
    const int64_t held = playedOn(currentScene()).orEmpty().m_times;
    return phrase("{0}（{1}）", next.count, str(phrase("HasAmount"), held));
  }
  // sceneStateAt() fills the invitation text in two cases: a level waits to be accepted, or the
  // scene has no level yet. So a scene with a level also counts as not played while an invitation
  // to it is open.
  bool isPlayed() const { return sceneState().invitation.empty(); }
  // The order matters: clearTarget() resets sticks_, stickDart() may set it again, and redraw()
  // then shows or hides the dart by it.
  void lookAtScene() {  // shows it with the last dart in its target
    clearTarget();
    if (isPlayed()) stickDart(PlayerPrefs::GetInt(ringKey(currentScene())));
    redraw();
  }
  void clearTarget() {  // its effects would play again once it shows anew
    sticks_ = false;
    record_.end();
    hit_.end();
  }

  // The dart sits the nearer to the centre the better its ring is.
  void stickDart(int64_t ring) {
    const auto rings = ringWorths(currentScene());
    const auto hit = std::ranges::find(rings, ring);
    // A stored ring may be missing from the present worths, for instance when a new level has
    // changed them. The target then stays empty.
    sticks_ = hit != rings.end();
    if (!sticks_) return print(str("没有找到该环数", ring));
    // Counts the rings that lie further in. Of five rings, the outermost (index 0) gives 25 * 4 =
    // 100, and the best (index 4) gives 0, the centre.
    child("Dart/Picture").setPosition({.y = 25.0 * double(rings.end() - hit - 1)});
    // The picture is shifted inside Dart, and Dart itself is turned. So the angle moves the
    // picture around the centre without changing its distance.
    child("Dart").setRotation({.z = double(angles->of[currentScene() - 1])});
  }

  // A throw. The server tells the new scores before it tells which ring the dart hits. So the screen holds
  // them back for a second.
  void throwDart() {
    // The scene is fixed at the press. A question about money may stand open for a while, and the
    // throw must still go to the scene it was asked for.
    const int64_t scene = currentScene();
    const Throw next = nextThrow(scene);
    auto go = whileHere([this, scene] {
      if (phase() != flying) return redraw();  // the stand has closed while a question stood open
      if (!send(msg::U2GS_peltDarts{dartEventId, scene})) return;  // the last throw isn't answered yet
      // Both callbacks clear flies_. If it stayed set, renew() would go on delaying the best rings
      // at later changes.
      const auto lands = whileHere([this] { flies_ = false; });
      message::follow(msg::GS2U_peltDartsResult::id, {lands, lands});
      // Has to be read before the new scores arrive: when the ring is told, playedOn() may already
      // hold the new best, and no throw would look like a record.
      before_ = playedOn(scene).orEmpty().m_ring;
      flies_ = true;
    });
    // A throw with darts needs no question and goes at once; one for money passes through pay()
    // first.
    if (next.kind != Throw::money) return go();
    // Handed over as a function, so that the price can be asked again and compared with the one
    // the player agreed to. It may change meanwhile, for instance when darts arrive and replace
    // the money.
    auto price = [scene] { return nextThrow(scene); };
    pay({next.currency, next.count}, "", unlessChanged(price, go), wayBack());
  }
  void renew() {
    // Read off the label before redraw() overwrites it: this is the number the player still sees,
    // from which the total runs up.
    const int64_t total = toWhole(child("Score/Total").text());
    auto score = [this] { best_ = bestRings(); };
    if (!flies_) score();
    // The change may have brought an invitation, which takes the dart's place on the screen.
    if (!isPlayed()) clearTarget();
    redraw();
    if (!flies_) return;
    // Comes after redraw(), which has just written the final total into the same label.
    ScriptCallHost::RunNumber(child("Score/Total"), total, standing().m_max_point);
    after(1, [=, this] {
      score();
      redraw();
    });
  }
  // The ring is stored under the scene of the reply, not the one on the screen. If the player has
  // moved on meanwhile, the dart shows there when they return.
  void GS2U_peltDartsResult(const msg::GS2U_peltDartsResult& reply) {
    if (refused(reply.m_result)) return;
    PlayerPrefs::SetInt(ringKey(reply.m_type), reply.m_ring);
    const bool isSeen = reply.m_type == currentScene();
    // With a best ring of 8 before the throw, an 8 gives the plain notice and a 9 celebrates. The
    // notice also appears when another scene is on the screen.
    if (before_ >= reply.m_ring) say("FeiBiao_text34", reply.m_ring);
    else if (isSeen) celebrate(reply.m_ring);
    if (!isSeen) return;
    // Must come before stickDart(), which reads the angle.
    angles->of[currentScene() - 1] = math::random(-75, 75);
    stickDart(reply.m_ring);
    // Makes the dart visible, as its control depends on sticks_, before the effect plays on its
    // picture.
    redraw();
    if (!sticks_) return;
    hit_.play("Prefabs/VFX/UI/HD/UI_feibiao", child("Dart/Picture"));
    SFXManager::Play2DSound("Sounds/speech/ui_feibiao1");
  }
  void celebrate(int64_t ring) {  // the new best ring flies to its place among the scores
    record_.play("Prefabs/VFX/UI/HD/UI_feibiao1", child("Best"));
    SFXManager::Play2DSound("Sounds/speech/ui_feibiao2");
    const Node flying = child("Flying");
    flying.setText(ring);
    // Set for each flight, since the one before has left the label at the row of scores.
    flying.setPosition(child("Best").position());
    flying.setActive(true);
    ScriptCallHost::ScaleTo(flying, 1, 0.5, 1);
    ScriptCallHost::FlyTo(flying, child("Score/Scenes").children().at(currentScene() - 1), 1);
    constexpr std::string_view lands = "DartPanel_Lands";
    // Without this, a record 0.4 seconds after another would lose its label early: the first timer
    // would hide it 0.6 seconds into the second flight.
    cancel(lands);  // the next one may follow at once
    after(1, [=] { flying.setActive(false); }, lands);
  }

  // Levels and the score
  void acceptInvitation() {
    // Looked up again at the press, as the invitation may be gone since the button was drawn. It
    // is the highest one, the same that sceneStateAt() offers.
    const auto invitation = invitationTo(currentScene());
    if (!invitation) return print("哎呀，还没拿到邀请函");
    send(msg::U2GS_activeDarts{
        .m_id = dartEventId, .m_type = invitation->m_type, .m_level = invitation->m_level});
  }
  void GS2U_activeDartsResult(const msg::GS2U_activeDartsResult& reply) {
    if (refused(reply.m_result)) return;
    // The rings are drawn from the outermost inwards, so the last child is the best ring.
    const auto rings = child("Target").children();
    if (!rings.empty()) risen_.play("Prefabs/VFX/UI/HD/UI_feibiaoshengji1", rings.back());
    SFXManager::Play2DSound("Sounds/speech/ui_feibiao3");
    constexpr int64_t byLevel = 5;
    // Looks for the entry whose m_param1 is the level just reached; its m_param2 is the number
    // told in the notice. The first match decides, and a 0 there gives no notice.
    for (const auto& way : rulesOf(reply.m_type).m_obtain_list) {
      if (way.m_type != byLevel || way.m_param1 != reply.m_level) continue;
      if (way.m_param2 > 0) say("FeiBiao_text49", way.m_param2, sceneName(reply.m_type));
      break;
    }
  }
  void goToSource() {  // leads to where the player gets levels and darts for this scene
    // The values are scene numbers: 2, 3 and 4. Scene 1 falls to the default and merely leaves
    // this screen. The choice doesn't look at the goal types that whatItNeeds() reads.
    enum { byVip = 2, bySpending, byRecharge };
    constexpr int64_t shop = 1;
    const WayBack way = wayBack();
    switch (currentScene()) {
      case byVip: RechargeManager::openVip(way); break;
      case bySpending: ShopManager::openShopFrom(shop, way); break;
      case byRecharge: VipScreenManager::openRechargeFrom(way); break;
      default: Back();
    }
  }
  static int64_t unclaimed() { return standing().m_max_point - standing().m_get_point; }
  void claim() {
    // Kept for the reply's message. By then standing() may count these points as claimed, and
    // unclaimed() would give 0.
    claims_ = unclaimed();
    if (claims_ <= 0) say("FeiBiao_text3");
    else send(msg::U2GS_getDartsPoint{dartEventId});
  }
  void GS2U_getDartsPointResult(const msg::GS2U_getDartsPointResult& reply) {
    if (!refused(reply.m_result)) say("FeiBiao_text47", claims_);
  }

  void showClosingTime(Node text) {
    if (phase_ == closedToday) return text.setText(phrase("FeiBiao_text35"));
    // Fixed at the first drawing, so that later redraws don't push it back. If the shop's end is 2
    // seconds away or already past, the screen still stays for 5 seconds.
    if (!closesAt_) closesAt_ = std::max(timer::time() + 5, double(event().m_showEndTime));
    const double left = std::max(0.0, *closesAt_ - timer::time());
    text.countDown(
        str(phrase("FeiBiao_text37"), " {0}:{1}:{2}"), left, Node::Timer::hours, whileHere(&Panel::Back));
  }

  CurrencyBarGroup bar_{*this, "ComUI_currencyBarGroup"};
  Phase phase_ = flying;            // that the screen shows
  std::optional<double> closesAt_;  // when the screen closes by itself, once the event is over
  bool sticks_ = false;             // a dart is in the target
  bool flies_ = false;              // a dart is thrown, and the server hasn't told yet what it hits
  int64_t before_ = 0;              // the scene's best ring before that throw
  List<int64_t> best_;              // the best rings, as the row of scores shows them
  int64_t claims_ = 0;              // the points that the player is claiming
  // shine_ runs until destroy(); the other three end when the screen is disabled, and record_ and
  // hit_ also whenever the target is cleared.
  Effect shine_, record_, hit_, risen_;
  Effects chosen_;

 public:
  // Takes the phase anew for each opening, also when enable() has left the old one in place.
  void Show(const Callback<>& back) {
    comesBackTo(back);
    comeIn();
  }
};

}  // namespace

SCREEN(DartManager::DartPanel, Panel)

}  // namespace layer
