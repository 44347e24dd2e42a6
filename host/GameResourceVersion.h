#pragma once

namespace GameResourceVersion {

bool inReviewTag();  // a build for the reviewers of an app store

}  // namespace GameResourceVersion
