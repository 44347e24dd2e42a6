/*
 * Keeps the idling screen in step with the server: opening it sends a request for the gains, the
 * answer is stored and drawn, and a new request follows each minute while it stays open. Its
 * controls are declared once, and most of their texts are functions that read the stored answer or
 * ask other managers. An answer that says the idling has ended closes the screen. Buttons that
 * lead to other features hand over reopen() from IdleManager, which brings the player back to the
 * running screen or to the waiting reward.
 */
#include "config/columns.h"
#include "core/ModuleState.h"
#include "core/StoredCall.h"
#include "core/textAndNumbers.h"
#include "core/timer.h"
#include "features/guardians/GuardianManager.h"
#include "features/idle/IdleManager.h"
#include "features/idle/haul.h"
#include "features/settings/SettingsManager.h"
#include "features/vip/VipScreenManager.h"
#include "host/Hang.h"
#include "host/Items.h"
#include "host/Texts.h"
#include "schema/DungeonManager.h"
#include "schema/Skill.h"
#include "screens/PanelScript.h"
#include "screens/newDay.h"
#include "shared/bag/ItemBags/ItemBags.h"
#include "shared/bag/ItemBags/use.h"
#include "shared/cells/Markup.h"
#include "shared/dungeons/DungeonWays/DungeonWays.h"
#include "shared/dungeons/story/StoryDungeonManager.h"
#include "shared/notices/say.h"
#include "shared/player/CurrencyItem.h"
#include "shared/player/Me.h"
#include "shared/player/ServerValueManager.h"
#include "shared/player/Talents.h"
#include "shared/screens/SharedScreens.h"
#include "shared/screens/gates.h"
#include "shared/ways/UIJumpManager/UIJumpManager.h"

namespace layer {

using namespace IdleManager;
using ScriptCallHost::GetNumberString;
using ScriptCallHost::phrase;

namespace {

using Data = msg::GS2U_sendHangData;
// A copy apart from the one in IdleManager: clear() there leaves this one as it is. hasGains()
// reads the manager's copy, not this.
AccountState<Data> data;  // what the server sent last: the screen shows it until the next answer comes

std::string rateText(int64_t number) { return phrase("AutoExport140", GetNumberString(number)); }

// What makes the player gain more

std::string storyText() {
  // If no row is found for that dungeon, a fixed phrase stands in for its name.
  auto last = DungeonBaseNewData.Get(DungeonWays::lastWithAllStars());
  return phrase("AutoExport1570", last ? last->DungeonName : phrase("AutoExport1014"));
}

std::string guardText() {
  constexpr int64_t ofExperience = 1, skillSlot = 106, moreExperience = 301;
  // Without a guard of that type the skill slot isn't looked at, and 0 leads to the same text as
  // an empty slot.
  const int64_t skill = GuardianManager::hasGuardOfType(ofExperience) ? Talents::skillAt(skillSlot) : 0;
  if (!skill) return phrase("AutoExport137", phrase("AutoExport1014"));
  int64_t adds = 0;
  // If several rows name this attribute, the last one counts. If none does, adds stays 0 and the
  // text still gets its plus sign.
  for (const auto& [attribute, value] : rowsOf<2>(SkillBaseData.Get(skill).orEmpty().AttrPara))
    if (attribute == moreExperience) adds = value;
  return phrase("AutoExport137", "+" + ScriptCallHost::GetPercent(adds, 10000));
}

std::string potionText() { return phrase("AutoExport138", str("+", ItemBags::experienceAdded(), "%")); }

double subscriptionBonus() {
  return VipScreenManager::isSubscribed() ? VipScreenManager::furtherExperience() : 0;
}
// The bonus is a fraction: 0.2 becomes "+20%". It is rounded because a product such as 0.29 * 100
// falls just below 29 in floating point, and cutting it off would show 28.
std::string subscriptionText() {
  return phrase("AutoExport1620", str("+", std::llround(subscriptionBonus() * 100), "%"));
}

// Shows what the player's figure gains by itself, and what would make it gain more. Closes when that ends.
class ProgressPanel final : public PanelScript {
  // The rates fall back on the totals m_exp1 and m_coin1 while the current figures are 0. The
  // totals under Gains show 0 until isTold_ is set, so that an answer from an earlier opening
  // doesn't pass for the present one.
  Controls controls() override {
    return {
        {"Btn_Close", press(&ProgressPanel::Close)},
        {"Text_Headline", label("AutoExport132")},
        {"Text_Title", label("AutoExport133")},
        {"Text_Desc1", label("SysText72")},
        {"Text_Desc2", label("SysText73")},
        {"Text_Time", live(says(clockText))},
        {"Text_Left", says(leftText)},
        {"Btn_AddTime", press([] { addHours({closeScreen, reopen}); })},

        {"Text_Rate", label("AutoExport139")},
        {"Rate/Img_Exp", itemIcon(CurrencyItem::experience)},
        {"Rate/Text_Exp", says([] { return rateText(data->m_cur_exp ? data->m_cur_exp : data->m_exp1); })},
        {"Rate/Img_Coin", itemIcon(CurrencyItem::coins)},
        {"Rate/Text_Coin",
         says([] { return rateText(data->m_cur_coin ? data->m_cur_coin : data->m_coin1); })},
        {"Rate/Text_Equip", says([] { return equipmentText(*data, data->m_cur_eq_list.size()); })},

        {"Gains/Img_Exp", itemIcon(CurrencyItem::experience)},
        {"Gains/Text_Exp", says([this] { return GetNumberString(isTold_ ? data->m_exp1 : 0); })},
        {"Gains/Img_Coin", itemIcon(CurrencyItem::coins)},
        {"Gains/Text_Coin", says([this] { return GetNumberString(isTold_ ? data->m_coin1 : 0); })},
        {"Gains/Items", showsFound(haul)},
        {"Gains/Text_None", label("Hook_Desc12"), showsWhile([] { return haul().empty(); })},
        {"Gains/Btn_Get", label("AwardItem_Get"),
         sprite([] { return hasGains() ? "Atlas00/H00_btn_xiaoneil" : "Atlas00/H00_btn_xiaoneih"; }),
         press(collect)},

        {"Lines/Story", says(storyText)},
        {"Lines/Btn_Story", press([] { leaveTo([] { DungeonWays::openMainStory(0, reopen); }); })},
        {"Lines/Power",
         says([] { return phrase("Talisman_text17", Markup::inGreen(PlayerInfo::me().battleValue)); })},
        {"Lines/Btn_Power",
         showsWhile([] { return Gate{.functionId = 245, .switchId = 189}.isOpen() && findFunction(growth); }),
         press([] { leaveTo([] { callFeature(growth, {1, asValue(reopen)}); }); })},
        {"Lines/Guard", says(guardText)},
        {"Lines/Btn_Guard", press([] {
           // The gate is asked before leaveTo(), so this screen stays open if the player can't go
           // there yet.
           if (GuardianManager::gate.isOpenOrSays())
             leaveTo([] { GuardianManager::openGuardOfType(reopen); });
         })},
        {"Lines/Potion", live(says(potionText))},
        {"Lines/Btn_Potion", press([] { CommonNotice::DemonSquareUseExpBuffPanel.Open({}); })},
        {"Lines/Subscription", says(subscriptionText)},
        {"Lines/Btn_Subscription", showsWhile([] { return subscriptionBonus() == 0; }),
         press([] { UIJumpManager::jumpTo(toSubscription, {closeScreen, reopen}); })},

        {"Ranking/Text_Title", label("AutoExport1568")},
        {"Ranking/List", copies("Ranking/List/Row", best, drawRank)},

        {"Btn_Help", press([] { CommonNotice::showHelp("Hook_Desc13"); })},
        {"Btn_Settings", label("Xianmeng_team21"),
         press([] { leaveTo([] { SettingsManager::Open(idlePage, reopen); }); })},
        {"Btn_Minimise", label("AutoExport1567"), press(&ProgressPanel::Close)},
    };
  }
  static constexpr int64_t toSubscription = 234;  // for UIJumpManager
  static constexpr int64_t idlePage = 3;          // of the settings
  // Looked up by this name twice: Btn_Power shows only while findFunction() finds it, and the
  // press calls it.
  static constexpr std::string_view growth = "PowerGrowthManager.Open";

  static void closeScreen() { IdleProgressPanel.Close(); }
  // Closes first, then opens the destination. It takes a plain function pointer, so a lambda
  // passed here can't capture the panel that is being closed.
  static void leaveTo(void (*where)()) {
    closeScreen();
    where();
  }
  // openRewards() closes this screen once the server has sent the gains.
  static void collect() {
    if (hasGains()) openRewards();
    else say("AutoExport1569");
  }

  // A start of 0 or less gives 0 seconds, and so does one that lies ahead of the timer. 3725
  // seconds give 1, 2 and 5; hours don't wrap, so 90000 seconds give 25 hours.
  static std::string clockText() {
    const double start = double(data->m_onlineStart);
    const int64_t seconds = start > 0 ? std::max<int64_t>(math::floor(timer::time() - start), 0) : 0;
    return phrase("AutoExport134", seconds / 3600, seconds / 60 % 60, seconds % 60);
  }
  // Whole minutes only: 5459 seconds are 90 minutes, shown as 1 hour and 30 minutes. Less than a
  // minute shows as zero, as does a negative rest.
  static std::string leftText() {
    const int64_t minutes = std::max<int64_t>(ServerValueManager::info().offlineSecondsLeft, 0) / 60;
    return phrase(
        "{0}<size=20>时</size>{1}<size=20>分</size>", twoDigits(minutes / 60), twoDigits(minutes % 60));
  }

  // Works on copies, so resetting m_bind and sorting leave the stored answer untouched. Items with
  // a higher GetItemPinzhi come first, and equal ones keep their order.
  static Haul haul() {
    Haul all{.pieces = data->m_eq_list1};
    for (auto& piece : all.pieces) piece.m_bind = 0;
    for (const auto& item : data->m_item_list1) gained::add(all.items, item);
    std::ranges::stable_sort(all.items, std::greater(), [](const ItemCellData& item) {
      return ScriptCallHost::GetItemPinzhi(item.m_itemId);
    });
    return all;
  }

  using Rank = std::decay_t<decltype(Data().m_effect_list[0])>;
  // Takes the first rows in the order the server sent them, without sorting. The minimum keeps a
  // shorter list from being padded with blank rows: two stay two.
  static List<Rank> best() {
    constexpr int64_t shown = 4;
    List<Rank> best = data->m_effect_list;
    best.resize(std::min(best.size(), shown));
    return best;
  }
  // Ranks 1 to 3 get a picture, such as "Atlas03/03_oth_2", and others their number. Both parts
  // are set each time, so a row drawn again for another rank keeps nothing of the old one.
  static void drawRank(Node row, const Rank& rank) {
    const bool hasPicture = 1 <= rank.m_rank && rank.m_rank <= 3;
    row.child("Img_Rank").setActive(hasPicture);
    if (hasPicture) row.child("Img_Rank").setSprite(str("Atlas03/03_oth_", rank.m_rank));
    row.child("Text_Rank").setText(hasPicture ? std::string() : str(rank.m_rank));
    row.child("Text_Name").setText(Markup::inSexColour(rank.m_sex, rank.m_name));
    row.child("Text_Exp").setText(rateText(rank.m_exp_effect));
  }

  void awake() override { scene().setCanHide(false); }
  void enable() override {
    // Must be reset at each opening, as the stored answer may be from an earlier one.
    isTold_ = false;
    // showProgress() in IdleManager relies on this request and sends none of its own when it opens
    // the screen.
    send(msg::U2GS_getHangData{});
    // storyText() depends on the story progress, which is fetched only if no chapters are known
    // yet; StoryDungeonManager::changed then redraws the line.
    if (StoryDungeonManager::allChapters().empty()) send(msg::U2GS_GetMainCopyMapInfo{}, quietly);
    if (!isNewDay()) GameSceneManager::LoadAiHostScene(child("Img_View"), 1024, 512);
    on(&ProgressPanel::GS2U_sendHangData);
    for (auto event :
         {ItemBags::useAnswered, GuardianManager::changed, ItemBags::offlineTimeGained,
          StoryDungeonManager::changed})
      redrawsOn(event);
  }
  void disable() override { GameSceneManager::UnLoadAiHostScene(); }
  // The clock needs no request, since clockText() counts from the stored start.
  void secondUpdate() override {  // only the server knows how the gains grow
    constexpr int64_t pause = 60;
    if (++seconds_ % pause == 0) send(msg::U2GS_getHangData{}, quietly);
  }

  void GS2U_sendHangData(const Data& reply) {
    *data = reply;
    // Set before redraw(), because the totals under Gains read it.
    isTold_ = true;
    if (!reply.m_inHang) {
      say("Hook_Desc2");
      return Close();
    }
    redraw();
  }

  bool isTold_ = false;  // the server has answered since the screen was opened
  // enable() doesn't reset this, so after another opening of the same panel the first repeat may
  // come in less than a minute.
  int64_t seconds_ = 0;
};

}  // namespace

SCREEN(IdleProgressPanel, ProgressPanel)

}  // namespace layer
