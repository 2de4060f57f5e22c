#pragma once

#include <QPointF>
#include <QPointer>
#include <QQuickItem>
#include <QQuickWindow>
#include <QString>
#include <vector>

namespace ulvar {

/// Something on the screen that can be clicked.
struct Offer {
    enum Kind {
        /// Beside the way: it is clicked now and then.
        Aside,
        /// One of many things to do.
        Open,
        /// The screen waits for this choice.
        Asked,
        /// It commits what has been chosen.
        Commit,
    };
    /// The same thing has the same name the next time.
    QString Name;
    QPointF Place;
    Kind What = Open;
    /// What the keyboard speaks to when this is meant.
    QPointer<QQuickItem> Stop;
    /// It has been chosen already.
    bool IsChosen = false;
};

/// What the item is called, or says.
QString NameOf(const QQuickItem& item);

/// Sees what a person sees: buttons, tiles and hexes that are offered and not covered by anything.
std::vector<Offer> LookAround(QQuickWindow& window);

/// Whether nothing covers the middle of the item.
bool IsInReach(QQuickWindow& window, const QQuickItem& item);

/// Everything below `part` that a click reaches now: buttons, sliders, lists to choose from and fields to write in.
std::vector<QQuickItem*> ControlsIn(QQuickWindow& window, const QQuickItem& part);

/// Differs when other words, signs or marks are seen. What only moves or pulses doesn't count.
std::size_t WhatIsSeen(QQuickWindow& window);

/// Everything seen in an item that has such a property, by which one kind of thing is told from all others.
std::vector<const QQuickItem*> PartsWith(const QQuickItem& whole, const char* property);

/// The visible item of this name, or null. If there are several, the one in the dialog in front.
QQuickItem* FindOnScreen(QQuickWindow& window, const QString& name);

}  // namespace ulvar
