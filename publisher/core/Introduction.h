#pragma once

#include "client/core/Promise.h"
#include "publisher/rest/Showcase.h"

#include <QLocale>

/// How this copy of the program introduces itself to the publisher's service, and whether that can be reached.
namespace ulvar::Introduction {

/// The same on every run of the same build.
QByteArray UserAgent();

rest::Channel StoreChannel();

/// The language of this machine in two letters, as the service knows them: not always those of the standard. English
/// stands in for languages that it doesn't know.
QString LanguageCode(QLocale::Language language = QLocale::system().language());

/// Resolves when the service answers anything at all.
Promise<> IsServiceReachable();

}  // namespace ulvar::Introduction
