#pragma once

namespace layer::GameResourceVersion {

bool inReviewTag();  // a build for the reviewers of an app store

}  // namespace layer::GameResourceVersion
