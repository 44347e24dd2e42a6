/*
 * Defines what using mount stars, skill books and holy wings does. Mount stars are checked here
 * before the server is asked, while a book is used at once and its skill announced only after
 * success.
 */
#include "config/ItemCodes.h"
#include "core/message.h"
#include "features/bag/ItemBagBaseClass/use.h"
#include "features/bag/ItemUse.h"
#include "features/companions/HolyWingsManager.h"
#include "features/companions/MountManagerNew.h"
#include "features/guides/GuideManager.h"
#include "host/Texts.h"
#include "shared/notices/CommonNotice.h"

// What the items of mounts and wings do.
namespace {

using CommonNotice::UpFloatText;
using ScriptCallHost::String;

void addMountStar(const ItemUse::Used& used) {
  constexpr int64_t mountStars = 82;
  if (GuideManager::IsLock(mountStars)) return UpFloatText(String("Mount_text30"));
  // UseParam1 is the mount and UseParam2 the stars it must already have: if that is 2, a mount
  // with 1 is refused.
  int64_t mountId = used.item.UseParam1, star = used.item.UseParam2;
  const auto& mounts = MountManagerNew::mounts;
  auto row = mounts.kind.base.Get(mountId);
  std::string name = row ? row->Name : "";
  if (!mounts.isOwned(mountId)) return UpFloatText(String("Mount_text31", name));
  // find is read without a test, so ownership must be checked first.
  if (mounts.find(mountId)->m_starLv < star) return UpFloatText(String("Mount_text32", name, star));
  send(msg::U2GS_UseItem{.m_itemDBID = used.stack.m_id, .m_itemCount = 1}, awaiting<msg::GS2U_UseItem>);
}
const ItemUse mountStars{{.detailedType = 24, .use = addMountStar}};

void learnWingSkill(const ItemUse::Success& used) {
  using namespace HolyWingsManager;
  int64_t book = used.reply.m_itemDataID;
  UpFloatText(GetStr(151, GetSkillNameByItemId(book)));
  // Marks the book's type of skill as having something new.
  UpdateGetNewSkillRedPoint(GetSYSkillType(book), true);
}
const ItemUse wingSkills{
    {.useTypes = {69}, .use = [](const ItemUse::Used& book) { book.useOne(); }, .succeeded = learnWingSkill}};

const ItemUse holyWings{{.itemType = ItemType::holyWing, .wear = HolyWingsManager::Wear}};

}  // namespace
