/*
 * Keeps the guild's storage as the server reports it and works out what a piece of equipment is
 * worth there. Handlers replace the list or the settings for automatic clearing in membership()
 * and then announce the change. The scores for donating, exchanging and clearing run through one
 * calculation and differ only in their first factor.
 */
#include "core/eventHub.h"
#include "core/textAndNumbers.h"
#include "features/guild/GuildManagerPrivate.h"
#include "host/Setup.h"
#include "shared/equipment/EquipManager/EquipManager.h"
#include "shared/notices/say.h"

// The guild's storage: pieces of equipment that members leave for each other.
namespace layer::GuildManager {
namespace {

// The factors are multiplied in the server's order. In another one the result could end just above a whole
// number, and be rounded up to the next.
int64_t score(std::string_view base, const Grade& grade) {
  // Each factor is in ten-thousandths, so 10000 leaves the worth as it is. A base of 25000 with
  // three factors of 10000 gives 2.5, rounded up to 3.
  double worth = 1;
  for (const auto& factor :
       {std::string(base), str("GuildDonateOrder", grade.order), str("GuildDonateCharacter", grade.quality),
        str("GuildDonateStar", grade.star)})
    worth = worth * double(ScriptCallHost::GetGlobalSetupParam(factor)) * 0.0001;
  return math::ceil(worth);
}

void GS2U_SendGuildBagData(const msg::GS2U_SendGuildBagData& news) {
  membership().storage = news.m_guildBag_list;
  eventHub::emit(storageChanged);
}
void GS2U_GuildDepotAutoClearStateSync(const msg::GS2U_GuildDepotAutoClearStateSync& news) {
  membership().autoClear = news;
  eventHub::emit(storageChanged);
}
// As with the next three replies, only a refusal matters here; the list itself changes when
// GS2U_SendGuildBagData arrives.
void GS2U_GuildDepotAutoClearSet(const msg::GS2U_GuildDepotAutoClearSet& reply) { refused(reply.m_err_code); }
void GS2U_donateItemResult(const msg::GS2U_donateItemResult& reply) { refused(reply.m_result); }
void GS2U_changeItemResult(const msg::GS2U_changeItemResult& reply) { refused(reply.m_result); }
void GS2U_deleteFromGuildBagResult(const msg::GS2U_deleteFromGuildBagResult& reply) {
  refused(reply.m_result);
}
void GS2U_RequestGuildContributeResult(const msg::GS2U_RequestGuildContributeResult& reply) {
  if (succeeded(reply.m_result)) send(msg::U2GS_GetMyGuildInfo{}, quietly);  // the guild's funds have grown
}

}  // namespace

const Handlers storing{
    GS2U_SendGuildBagData,
    GS2U_GuildDepotAutoClearStateSync,
    GS2U_GuildDepotAutoClearSet,
    GS2U_donateItemResult,
    GS2U_changeItemResult,
    GS2U_deleteFromGuildBagResult,
    GS2U_RequestGuildContributeResult};

// The order comes from the configuration of the piece, quality and star from the piece itself.
Grade gradeOf(const msg::EquipPiece& piece) {
  return {EquipManager::orderOf(piece.m_cfg_id), piece.m_character, piece.m_star};
}
int64_t donationScore(const Grade& grade) { return score("GuildDonate1", grade); }
int64_t exchangeScore(const Grade& grade) { return score("GuildDonate2", grade); }
int64_t clearingScore(const Grade& grade) { return score("GuildDonate3", grade); }

bool clearsStorage() { return membership().autoClear.m_enable != 0; }
// While clearing is off, the stored settings are ignored and an empty Grade is returned.
Grade bestCleared() {
  const auto& set = membership().autoClear;
  return clearsStorage() ? Grade{set.m_order, set.m_chara, set.m_star} : Grade();
}

}  // namespace layer::GuildManager
