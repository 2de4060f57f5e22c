#include "publisher/core/PublisherAddress.h"

#include "client/core/Options.h"

namespace ulvar {

void UsePublisherAt(const QString& host) {
    PublisherOptions& options = Options<PublisherOptions>();
    const QString local = "http://" + host;
    options.RestAPIHostName = IsSafeForSecrets(local) ? local : host;
    if (!options.ClientId.isEmpty()) return;
    options.ClientId = DeveloperClientId;
    options.ClientSecret = DeveloperClientSecret;
}

}  // namespace ulvar
