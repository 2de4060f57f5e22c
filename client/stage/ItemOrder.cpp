/*
 * Decides which of two items is drawn on top by writing out both chains of parents from the root
 * down and comparing them where they part.
 */
#include "client/stage/ItemOrder.h"

#include <QQuickItem>
#include <algorithm>

namespace ulvar {

namespace {

std::vector<const QQuickItem*> FromRoot(const QQuickItem* item) {
    std::vector<const QQuickItem*> chain;
    for (; item; item = item->parentItem()) chain.push_back(item);
    std::ranges::reverse(chain);
    return chain;
}

/// Whether `one` is drawn after its sibling `other`: the higher z decides, then the order of the children.
bool IsLaterSibling(const QQuickItem* one, const QQuickItem* other) {
    if (one->z() != other->z()) return one->z() > other->z();
    const QList<QQuickItem*> siblings = one->parentItem()->childItems();
    return siblings.indexOf(one) > siblings.indexOf(other);
}

}  // namespace

bool IsInFrontOf(const QQuickItem* front, const QQuickItem* back) {
    if (!front || !back) return false;
    const auto frontChain = FromRoot(front);
    const auto backChain = FromRoot(back);
    // For root, a, b against root, c the chains part at a and c, whose order then decides for b.
    const auto [frontBranch, backBranch] = std::ranges::mismatch(frontChain, backChain);
    if (frontBranch == frontChain.end()) return false;
    if (backBranch == backChain.end()) return true;
    // Items with different roots have no common parent, which IsLaterSibling needs.
    if (frontBranch == frontChain.begin()) return false;
    return IsLaterSibling(*frontBranch, *backBranch);
}

}  // namespace ulvar
