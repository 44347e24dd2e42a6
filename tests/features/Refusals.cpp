#include "headless/HostAnnouncements.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "headless/ObservedChanges.h"
#include "headless/Screens.h"
#include "host/GameStates.h"
#include "screens/PanelScript.h"
#include "shared/notices/NoticeScreens.h"
#include "tests/Game.h"

// Every reply that can refuse something does so here. The player has to read the reason, once.

namespace {

// clang-format off
constexpr struct {
  std::string_view reply, reason;
} unread[] = {
    // A text of its own tells the reason.
    {"GS2U_MolingEqOneKeyOpRet",      "there is nothing better to wear, and that is what it says"},
    {"GS2U_ShoulingEqOneKeyOpRet",    "the same"},
    {"GS2U_YilingEqOneKeyOpRet",      "the same"},
    {"GS2U_TreaAddExp",               "testers read its name and number"},
    {"GS2U_TreaAddQuality",           "the same"},
    {"GS2U_RequestRoomInfoResult",    "the room is gone, which a dialog says"},
    {"GS2U_startEnterTeamMapResult",  "it tells of each member why they can't come"},
    {"GS2U_WeddingOrderApply",        "a dialog says that somebody else has taken the hour"},
    {"GS2U_ChangePlayerEquip",        "read twice: the store of the equipment tells it for the host, too"},
    {"GS2U_ChangeBattleHeroEquip",    "the same"},

    // The reply goes to the feature that has asked, and that one tells the reason.
    {"GS2U_MopUpCopyMapResult",         "by the kind of the dungeon, which only its table knows"},
    {"GS2U_buyDungeonFightCountResult", "the same"},
    {"GS2U_OrnamentSweepRet",           "the same"},
    {"GS2U_mergeFightCountResult",      "to the dungeon whose runs are merged"},
    {"GS2U_EqFadeRet",                  "to the assistant, while it smelts"},
    {"GS2U_GetShopDataInfoRet",         "the same; the assistant asks by itself"},
    {"GS2U_DungeonLoveRet",             "to whoever opens the screen; the menu asks by itself"},

    // The player sees that nothing has changed.
    {"GS2U_ChangePlayerFashion",   "the look stays"},
    {"GS2U_DailyTaskCompleteRet",  "the reward still waits"},
    {"GS2U_DragonSetBattleRet",    "the same dragon god fights"},
    {"GS2U_EquipAddLevel",         "the level stays"},
    {"GS2U_StrongerBuy",           "the offer stays"},
    {"GS2U_TeamLeaveRet",          "the team stays"},

    // It doesn't answer anything that the player did.
    {"GS2U_AFCreateRoomRet",         "nobody asks for it"},
    {"GS2U_ArtiDungeonBuy",          "nobody asks for it"},
    {"GS2U_PlayerBattleInfo",        "nobody asks for it"},
    {"LS2U_Return_ReLogin_Result",   "nobody asks for it"},
    {"GS2U_EnterMapResult",          "GS2U_RequestEnterMapResult has told it"},
    {"GS2U_getHelpDamageInfoRet",    "a list that is asked for every few seconds"},
    {"GS2U_helpSuccess",             "news"},
    {"GS2U_MountProperty",           "news"},
    {"GS2U_UseTeleporter",           "news of anybody"},
    {"GS2U_GuildApplyInviteIsAllow", "its result is somebody's answer: 0 no, 1 yes"},
    {"GS2U_King1v1SettleAccounts",   "its result is who won"},
};

// A refusal changes nothing but its message, except here.
constexpr struct {
  std::string_view reply, besides;
} changes[] = {
    // The refusal shows that something has changed: the server is asked for it again.
    {"GS2U_ElementTrialBuyCurseRet",      "sends U2GS_getDemonsRedPoint"},
    {"GS2U_GetGuildDungeonBoxResult",     "sends U2GS_GetGuildDungeonInfo"},
    {"GS2U_HelperMopUpRet",               "sends U2GS_GetArenaPlayerInfo, sends U2GS_DungeonBoneYardInfo, "
                                          "sends U2GS_ActiveExtendDungeonInfo"},
    {"GS2U_ManorDeclareWarRet",           "sends U2GS_GetManorInfo"},
    {"GS2U_RequestJoinGuildResult",       "sends U2GS_QueryGuildList"},
    {"GS2U_RequestTrystRet",              "sends U2GS_requestFriendInfo"},
    {"GS2U_invite_team_assistant_result", "sends U2GS_getTeamAssistant"},
    {"GS2U_respondHelpRet",               "sends U2GS_getHelpRequst"},

    // The gift can't be had any more: its screen closes.
    {"GS2U_Red_EnvelopeRet",     "closes GameRedPackage"},
    {"GS2U_feedBackOpenBox",     "closes BoxPanel"},
    {"GS2U_operatePacketResult", "closes RedPackPanel"},

    // The player reads something more.
    {"GS2U_WeddingOrderModify", "says You have no wedding that you could move."},  // otherwise the hours show
};
// clang-format on

const auto* find(const auto& rows, std::string_view reply) {
  const auto row = std::ranges::find_if(rows, [=](const auto& row) { return row.reply == reply; });
  return row == std::end(rows) ? nullptr : &*row;
}

constexpr int64_t code = 77;
constexpr std::string_view why = "The server says no";

bool isError(const Shape& shape, const Field& field) {
  static constexpr std::string_view names[] = {"m_err_code", "m_errorCode", "m_error_code", "m_errCode",
                                               "m_err",      "m_error",     "m_retcode",    "m_result"};
  static constexpr std::string_view successIsCode[] = {
      // in all other replies m_isSuc 1 is a success
      "GS2U_feedBackOpenBox", "GS2U_feedbackRewards", "GS2U_ExpandBagResult"};
  return field.kind < FieldKind::f32 &&
         (contains(names, field.name) || (field.name == "m_isSuc" && contains(successIsCode, shape.name)));
}
bool canRefuse(const RecordType& reply) {
  return std::ranges::any_of(
      reply.shape.fields, [&](const Field& field) { return isError(reply.shape, field); });
}

// Puts something into each list of a record: it would show if a refusal was taken for a good answer.
void fill(const Shape& shape, void* record, int64_t numbers) {
  for (const Field& field : shape.fields) {
    void* to = static_cast<char*>(record) + field.offset;
    if (field.kind < FieldKind::f32) *static_cast<int64_t*>(to) = numbers;
    if (field.kind == FieldKind::record) fill(*field.record, to, numbers);
    if (field.kind != FieldKind::list) continue;
    void* item = field.list->resize(to, 1);
    if (field.item->kind < FieldKind::f32) *static_cast<int64_t*>(item) = numbers;
    if (field.item->kind == FieldKind::record) fill(*field.item->record, item, numbers);
  }
}
std::string refusal(const RecordType& type, int64_t otherNumbers) {
  auto record = type.make();
  fill(type.shape, record.get(), otherNumbers);
  for (const Field& field : type.shape.fields)
    if (isError(type.shape, field))
      *reinterpret_cast<int64_t*>(static_cast<char*>(record.get()) + field.offset) = code;
  return encode(type.shape, record.get());
}

// The request that a reply answers: it has the same name without the ending, or awaits this reply.
const RecordType* requestOf(const RecordType& reply) {
  for (std::string_view ending : {"Ret", "Result", "Ack", ""})
    if (reply.name().ends_with(ending))
      if (auto request =
              findRecord(str("U2GS_", reply.name().substr(5, reply.name().size() - 5 - ending.size()))))
        return request;
  for (const RecordType* type : recordTypes())
    if (type->awaited.reply == reply.id) return type;
  return nullptr;
}

struct Refusals : InGame {
  struct Noticed {
    int64_t reasons = 0;       // how often the player reads why
    std::string besides = {};  // what else happens
  };
  std::map<std::string_view, Noticed> noticed;

  Refusals() : InGame(80, [] { table("ErrorMessage", str("ID\tErrorString\n", code, '\t', why)); }) {
    for (const RecordType* type : recordTypes())
      if ((type->name().starts_with("GS2U_") || type->name().starts_with("LS2U_")) && canRefuse(*type))
        noticed[type->name()];
  }

  Noticed refuse(const RecordType& reply, int64_t otherNumbers) {
    if (auto request = requestOf(reply))
      message::sendUntyped(
          {request, refusal(*request, otherNumbers)}, {.reply = reply.id, .quietly = true, .free = true});
    tick();
    headless::ChangeWatch watch;
    watch.newChanges();
    headless::net::receive(reply.id, refusal(reply, otherNumbers));
    tick();
    Noticed noticed{CommonNotice::PopupTextPanel.isOpen()};
    CommonNotice::PopupTextPanel.Close();
    const auto now = watch.newChanges();
    noticed.reasons += std::ranges::count(now.said, why);
    auto add = [&](std::string_view what, const std::vector<std::string>& all) {
      for (const auto& one : all)
        if (one != why)
          noticed.besides +=
              str(noticed.besides.empty() ? "" : ", ", what, " ", one.substr(0, one.find_first_of("(\n")));
    };
    add("says", now.said);
    add("sends", now.sent);
    add("shows", now.shown);
    add("closes", now.closed);
    return noticed;
  }
  void refuseThoseUnread() {
    for (bool listed : {false, true})  // the listed ones last, as they may open something
      for (auto& [reply, noticed] : noticed)
        for (int64_t otherNumbers : {0, 1})
          if (!noticed.reasons && listed == bool(find(unread, reply)))
            noticed = refuse(*findRecord(reply), otherNumbers);
    headless::closeScreens();
  }
};

TEST_F(Refusals, AreReadOnceAndChangeNothing) {
  refuseThoseUnread();
  for (const PanelClass* panel : panelClasses()) {  // some are heard by the screen that asked
    const std::string_view path = panel->modulePath;
    ScriptCallHost::TryOpenUIScene(path.substr(path.rfind('/') + 1), 100, path);
    tick();
    refuseThoseUnread();
  }
  GameStates::BackToLogin();
  tick(1);
  refuseThoseUnread();
  for (const auto& [reply, noticed] : noticed) {
    const bool isListed = find(unread, reply);
    EXPECT_EQ(noticed.reasons != 1, isListed) << reply << " is read " << noticed.reasons << " times"
                                              << (isListed ? ": take it out of the list" : "");
    const auto change = find(changes, reply);
    EXPECT_EQ(isListed ? "" : noticed.besides, isListed || !change ? "" : change->besides) << reply;
  }
  headless::log::clear();  // screens log errors here, as the server has told them nothing
}

TEST_F(Refusals, LetTheSameBePressedAgainAtOnce) {
  for (const RecordType* request : recordTypes()) {
    const RecordType* reply = findRecord(request->awaited.reply);
    if (!request->awaited.costs || !reply || !canRefuse(*reply)) continue;
    if (reply->shape.find("m_isSuc") && message::hasNoHandler(reply->id))
      continue;  // only its screen can tell a refusal from a good answer
    const message::PackedRecord press{request, refusal(*request, 1)};
    message::sendUntyped(press, quietly);
    headless::net::receive(reply->id, refusal(*reply, 1));
    EXPECT_TRUE(message::sendUntyped(press, quietly)) << request->name();
    tick(70);
  }
  headless::log::clear();
}

}  // namespace
