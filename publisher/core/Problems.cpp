#include "publisher/core/Problems.h"

#include "client/core/Texts.h"

namespace ulvar {

QString SentenceFor(const rest::WebError& error) {
    if (!error.IsAnswered()) return Translate("Publisher/NoAnswer");
    return error.Description().isEmpty() ? Translate("Publisher/Trouble") : error.Description();
}

}  // namespace ulvar
