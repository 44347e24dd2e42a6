#include "headless/Asked.h"
#include "headless/Log.h"
#include "headless/Networker.h"
#include "headless/Screens.h"
#include "host/GameStates.h"
#include "screens/PanelScript.h"
#include "shared/notices/NoticeScreens.h"
#include "tests/Game.h"

// Each answer that can refuse does so here, and the player reads why, once.

namespace {

// clang-format off
constexpr struct {
  std::string_view reply, reason;
} unread[] = {
    // Another text tells it.
    {"GS2U_MolingEqOneKeyOpRet",    "there is nothing better to wear, and that is what it says"},
    {"GS2U_ShoulingEqOneKeyOpRet",  "the same"},
    {"GS2U_YilingEqOneKeyOpRet",    "the same"},
    {"GS2U_TreaAddExp",             "testers read its name and number"},
    {"GS2U_TreaAddQuality",         "the same"},
    {"GS2U_RequestRoomInfoResult",  "the room is gone, which a dialog says"},
    {"GS2U_WeddingOrderApply",      "a dialog says that somebody else has taken the hour"},
    {"GS2U_ChangePlayerEquip",      "read twice: the store of the equipment tells it for the host, too"},
    {"GS2U_ChangeBattleHeroEquip",  "the same"},

    // It goes to whoever asked, and they tell it.
    {"GS2U_MopUpCopyMapResult",         "by the kind of the dungeon, which only its table knows"},
    {"GS2U_buyDungeonFightCountResult", "the same"},
    {"GS2U_OrnamentSweepRet",           "the same"},
    {"GS2U_mergeFightCountResult",      "to the dungeon whose runs are merged"},
    {"GS2U_EqFadeRet",                  "to the assistant, while it smelts"},
    {"GS2U_DungeonLoveRet",             "to whoever opens the screen; the menu asks by itself"},

    // Nothing changes, which the player sees.
    {"GS2U_ChangePlayerFashion",   "the look stays"},
    {"GS2U_DailyTaskCompleteRet",  "the award still waits"},
    {"GS2U_DragonSetBattleRet",    "the same dragon god fights"},
    {"GS2U_EquipAddLevel",         "the level stays"},
    {"GS2U_StrongerBuy",           "the offer stays"},
    {"GS2U_TeamLeaveRet",          "the team stays"},

    // No answer to something that the player did.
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
// clang-format on

constexpr int64_t code = 77;
constexpr std::string_view why = "The server says no";

bool isError(const Field& field) {
  static constexpr std::string_view names[] = {"m_err_code", "m_errorCode", "m_error_code", "m_errCode",
                                               "m_err",      "m_error",     "m_retcode",    "m_result"};
  return field.kind < Kind::f32 && contains(names, field.name);
}

std::string refusal(const RecordType& type, int64_t otherNumbers) {
  auto record = type.make();
  for (const Field& field : type.shape.fields)
    if (field.kind < Kind::f32)
      *reinterpret_cast<int64_t*>(static_cast<char*>(record.get()) + field.offset) =
          isError(field) ? code : otherNumbers;
  return encode(type.shape, record.get());
}

// What it answers bears its name.
const RecordType* requestOf(const RecordType& reply) {
  for (std::string_view ending : {"Ret", "Result", "Ack", ""})
    if (reply.name().ends_with(ending))
      return findRecord(str("U2GS_", reply.name().substr(5, reply.name().size() - 5 - ending.size())));
  return nullptr;
}

struct Refusals : InGame {
  std::map<std::string_view, int64_t> read;  // how often

  Refusals() : InGame(80, [] { table("ErrorMessage", str("ID\tErrorString\n", code, '\t', why)); }) {
    for (const RecordType* type : recordTypes())
      if ((type->name().starts_with("GS2U_") || type->name().starts_with("LS2U_")) &&
          std::ranges::any_of(type->shape.fields, isError))
        read[type->name()] = 0;
  }

  int64_t timesRead(const RecordType& reply, int64_t otherNumbers) {
    if (auto request = requestOf(reply))
      message::_SendMessage(
          {request, refusal(*request, otherNumbers)}, {.reply = reply.id, .quietly = true, .free = true});
    headless::asked().clear();
    forgetSent();
    headless::net::receive(reply.id, refusal(reply, otherNumbers));
    tick();
    const bool inWindow = CommonNotice::PopupUI.isOpen();
    CommonNotice::PopupUI.Close();
    return std::ranges::count(headless::asked(), why, &headless::Asked::text) + inWindow;
  }
  void refuseThoseUnread() {
    for (auto& [reply, times] : read)
      for (int64_t otherNumbers : {0, 1})
        if (!times) times = timesRead(*findRecord(reply), otherNumbers);
  }
};

TEST_F(Refusals, AreReadOnce) {
  refuseThoseUnread();
  for (const PanelClass* panel : panelClasses()) {  // some are heard by the screen that asked
    const std::string_view path = panel->modulePath;
    ScriptCallHost::TryOpenUIScene(path.substr(path.rfind('/') + 1), 100, path);
    refuseThoseUnread();
    headless::closeScreens();
  }
  GameStates::BackToLogin();
  tick(1);
  refuseThoseUnread();
  for (const auto& [reply, times] : read) {
    const bool isListed = std::ranges::any_of(unread, [&](const auto& row) { return row.reply == reply; });
    EXPECT_EQ(times != 1, isListed) << reply << " is read " << times << " times"
                                    << (isListed ? ": take it out of the list" : "");
  }
  headless::log::clear();  // screens that nobody has told anything
}

TEST_F(Refusals, LetTheSameBePressedAgainAtOnce) {
  for (const RecordType* request : recordTypes()) {
    const RecordType* reply = findRecord(request->awaited.reply);
    if (!request->awaited.costs || !reply || std::ranges::none_of(reply->shape.fields, isError)) continue;
    const message::Packed press{request, refusal(*request, 1)};
    message::_SendMessage(press, quietly);
    headless::net::receive(reply->id, refusal(*reply, 1));
    EXPECT_TRUE(message::_SendMessage(press, quietly)) << request->name();
    tick(70);
  }
  headless::log::clear();
}

}  // namespace
