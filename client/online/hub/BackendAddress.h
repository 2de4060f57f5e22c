#pragma once

#include <QString>

/// The platform's address. Developers can send the next start of the client to another platform.
namespace ulvar::BackendAddress {

/// The host in the hub's address, as in "https://HOST/core". Empty for an address in another form.
QString DomainOf(const QString& hubUrl);
/// Connects to the platform at this host. A host on this machine is spoken to without encryption.
void Use(const QString& domain);
/// Uses this host from the next start on, for that start alone.
void ChooseForNextStart(const QString& domain);
/// Connects to the host that the start before this one has chosen. Called once, before the first request.
void Prepare();

}  // namespace ulvar::BackendAddress
