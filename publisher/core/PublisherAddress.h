#pragma once

#include <QString>

namespace ulvar {

/// The client that services on developers' machines know.
inline const QString DeveloperClientId = QStringLiteral("ulvar-developer");
inline const QString DeveloperClientSecret = QStringLiteral("made-up");

/// From now on the publisher's service is there. A host on this machine is spoken to without encryption. Where
/// the options name no client it is that of developers.
void UsePublisherAt(const QString& host);

}  // namespace ulvar
