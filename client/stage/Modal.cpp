/*
 * Keeps the state of modals and a shared list of the open ones. Each setter stores the value,
 * returns if nothing has changed, raises the shared counter and only then emits its signal, so
 * handlers see the new state. Admits and Cancel read that state to answer for the keys.
 */
#include "client/stage/Modal.h"

#include "client/stage/ItemOrder.h"
#include "client/stage/Surfaces.h"

#include <QMetaMethod>
#include <QPointer>
#include <ranges>

namespace ulvar {

namespace {

/// In the order in which they have opened.
std::vector<Modal*> g_open;

}  // namespace

Modal::Modal(QQuickItem* parent) : QQuickItem(parent) { setFlag(ItemIsFocusScope); }

Modal::~Modal() {
    std::erase(g_open, this);
    changes_++;
}

void Modal::LeaveScreen() {
    static const QMetaMethod left = QMetaMethod::fromSignal(&Modal::screenLeft);
    // A handler may close or delete modals, which changes g_open. The copy stays whole, and its
    // QPointers turn null for deleted ones.
    const std::vector<QPointer<Modal>> open(g_open.begin(), g_open.end());
    for (const QPointer<Modal>& modal : open | std::views::reverse) {
        if (!modal || !modal->open_ || modal->isPage_) continue;
        modal->isSignalConnected(left) ? Q_EMIT modal->screenLeft() : Q_EMIT modal->cancelled();
    }
}

Modal* Modal::Around(const QQuickItem* item) {
    for (; item; item = item->parentItem()) {
        // The constructor makes each modal a focus scope, so the flag spares other items the cast.
        const auto* modal = item->isFocusScope() ? dynamic_cast<const Modal*>(item) : nullptr;
        if (modal) return const_cast<Modal*>(modal);
    }
    return nullptr;
}

Modal* Modal::AwaitingItems(QQuickItem* focused) {
    auto* modal = dynamic_cast<Modal*>(focused);
    return modal && modal->TakesKeys() ? modal : nullptr;
}

void Modal::SetOpen(bool open) {
    if (std::exchange(open_, open) == open) return;
    changes_++;
    if (open) {
        // If the counter goes from 4 to 5 here, the occasion is 5; closing raises the counter to 6
        // and leaves the occasion.
        occasion_ = changes_;
        g_open.push_back(this);
    } else {
        std::erase(g_open, this);
    }
    Q_EMIT openChanged();
}

void Modal::SetFolded(bool folded) {
    if (std::exchange(folded_, folded) == folded) return;
    changes_++;
    Q_EMIT foldedChanged();
}

void Modal::SetSubject(const QString& subject) {
    if (std::exchange(subject_, subject) == subject) return;
    occasion_ = ++changes_;
    Q_EMIT subjectChanged();
}

void Modal::SetKeepsKeys(bool keepsKeys) {
    if (std::exchange(keepsKeys_, keepsKeys) == keepsKeys) return;
    changes_++;
    Q_EMIT keepsKeysChanged();
}

bool Modal::Admits(const QQuickItem& item) const {
    return this == &item || isAncestorOf(&item) || (keepsKeys_ ? TakesWords(item) : IsInFrontOf(&item, this));
}

bool Modal::Cancel() {
    static const QMetaMethod signal = QMetaMethod::fromSignal(&Modal::cancelled);
    // Worked out before the signal, since a handler may close the modal.
    const bool isHeard = TakesKeys() && isSignalConnected(signal);
    if (isHeard) Q_EMIT cancelled();
    return isHeard;
}

}  // namespace ulvar
