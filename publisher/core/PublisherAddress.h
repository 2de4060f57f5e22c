#pragma once

#include <QString>

namespace ulvar {

/// The client's id and secret for a service on a developer's machine.
inline const QString DeveloperClientId = QStringLiteral("ulvar-developer");
inline const QString DeveloperClientSecret = QStringLiteral("made-up");

/// Switches the publisher's service on, at this host. A host on this machine is used without encryption. If the options
/// name no client, the developers' client is used.
void UsePublisherAt(const QString& host);

}  // namespace ulvar
