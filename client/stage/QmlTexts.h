/*
 * Hands QML the one SpokenLanguage that C++ uses, too.
 */
#pragma once

#include "client/core/Texts.h"

#include <QtQml/qqmlregistration.h>
#include <QQmlEngine>

namespace ulvar {

/// Makes SpokenLanguage available to Texts.qml.
struct QmlSpokenLanguage {
    Q_GADGET
    QML_FOREIGN(ulvar::SpokenLanguage)
    QML_NAMED_ELEMENT(SpokenLanguage)
    QML_SINGLETON

public:
    static SpokenLanguage* create(QQmlEngine*, QJSEngine*) {
        // Otherwise the engine would own the object and delete it together with itself.
        QQmlEngine::setObjectOwnership(&SpokenLanguage::Instance(), QQmlEngine::CppOwnership);
        return &SpokenLanguage::Instance();
    }
};

}  // namespace ulvar
