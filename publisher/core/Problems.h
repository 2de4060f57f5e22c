#pragma once

#include "publisher/rest/WebError.h"

namespace ulvar {

/// The sentence that the user reads when a request has failed. It may come from the service.
QString SentenceFor(const rest::WebError& error);

}  // namespace ulvar
