#pragma once

#include "publisher/rest/WebError.h"

namespace ulvar {

/// What people read when a request has failed. It may be the service's own words.
QString SentenceFor(const rest::WebError& error);

}  // namespace ulvar
