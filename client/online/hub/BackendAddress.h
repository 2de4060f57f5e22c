#pragma once

#include <QString>

/// Developers can send the next run of the client to another platform.
namespace ulvar::BackendAddress {

/// The host in the hub's address, as in "https://HOST/core"; nothing for any other.
QString DomainOf(const QString& hubUrl);
/// From now on the platform is there. A host on this machine is spoken to without encryption.
void Use(const QString& domain);
/// For the next run alone.
void ChooseForNextStart(const QString& domain);
/// Goes where the last run has chosen. To be called once, before anything is sent.
void Prepare();

}  // namespace ulvar::BackendAddress
