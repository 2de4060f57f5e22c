#pragma once

#include "client/core/Promise.h"
#include "publisher/rest/Showcase.h"

#include <QLocale>

/// What this copy of the program tells the publisher's service about itself, and whether the service can be reached.
namespace ulvar::Introduction {

/// The program's name and version for the service. It is the same on every run of the same build.
QByteArray UserAgent();

rest::Channel StoreChannel();

/// The system's language as the two letters that the service expects, which are not always those of the standard.
/// Languages that the service doesn't know become English.
QString LanguageCode(QLocale::Language language = QLocale::system().language());

/// Resolves when the service sends any answer; rejected otherwise.
Promise<> IsServiceReachable();

}  // namespace ulvar::Introduction
