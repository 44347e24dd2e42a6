#pragma once
#include "shared/notices/CommonNotice.h"

namespace layer::CommonNotice {

// As long as it is there, a Confirm is news: for what asks by itself, in the midst of something else. It takes the
// place of no question that the player is about to answer.
class AsNews {
 public:
  explicit AsNews(ConfirmQuestion::News news);
  AsNews(const AsNews&) = delete;
  ~AsNews();

 private:
  std::optional<ConfirmQuestion::News> before_;
};

}  // namespace layer::CommonNotice
