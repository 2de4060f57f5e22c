#pragma once

#include <QtGui/private/qinputmethod_p.h>
#include <qpa/qplatforminputcontext.h>
#include <QGuiApplication>
#include <QInputMethodEvent>

namespace ulvar {

/// Composes words in the text field with the focus:
///
///     InputMethod method(InputMethod::Confirms::Twice);
///     method.Compose("きょう");
class InputMethod : public QPlatformInputContext {
public:
    /// Some input methods confirm a word when the program asks for it, and once more when they hear of that. Others
    /// confirm it only when they are reset.
    enum class Confirms { Twice, WhenReset };

    explicit InputMethod(Confirms confirms) : confirms_(confirms) { Use(this); }
    ~InputMethod() override { Use(nullptr); }

    void Compose(const QString& word) {
        word_ = word;
        Send(QInputMethodEvent(word, {}));
    }

private:
    static void Use(QPlatformInputContext* context) {
        QInputMethodPrivate::get(QGuiApplication::inputMethod())->testContext = context;
    }
    static void Send(QInputMethodEvent&& event) {
        if (QObject* field = QGuiApplication::focusObject()) QCoreApplication::sendEvent(field, &event);
    }
    static void Confirm(const QString& word) {
        QInputMethodEvent event;
        event.setCommitString(word);
        Send(std::move(event));
    }

    void commit() override {
        if (confirms_ != Confirms::Twice || word_.isEmpty()) return;
        const QString word = std::exchange(word_, {});
        Confirm(word);
        QMetaObject::invokeMethod(
            this, [word] { Confirm(word); }, Qt::QueuedConnection);
    }
    void reset() override {
        if (confirms_ == Confirms::WhenReset && !word_.isEmpty()) Confirm(std::exchange(word_, {}));
    }

    const Confirms confirms_;
    QString word_;
};

}  // namespace ulvar
