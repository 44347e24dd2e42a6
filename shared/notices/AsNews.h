#pragma once
#include "shared/notices/CommonNotice.h"

namespace layer::CommonNotice {

// While an AsNews exists, each question of CommonNotice::confirm() counts as news: it waits until no other
// one shows. For questions that nobody pressed for: they mustn't take the place of one that the player is
// about to answer.
class AsNews {
 public:
  explicit AsNews(ConfirmQuestion::News news);
  AsNews(const AsNews&) = delete;
  ~AsNews();

 private:
  std::optional<ConfirmQuestion::News> before_;
};

}  // namespace layer::CommonNotice
