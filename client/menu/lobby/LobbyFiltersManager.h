#pragma once

#include "client/menu/lobby/LobbyGameSettings.h"
#include "rules/protocol/LobbySignals.h"

namespace ulvar {

/// One of the things that people can look for.
struct FilterRow : SettingRow {
    Q_GADGET
    Q_PROPERTY(bool on MEMBER IsOn)

public:
    bool IsOn = false;
};

/// What people look for among the public lobbies. All but the name is kept in the preferences, where new lobbies find
/// their settings too.
class LobbyFiltersManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QList<ulvar::FilterRow> rows READ Rows NOTIFY changed)
    Q_PROPERTY(bool any READ AnyFilters NOTIFY changed)

public:
    LobbyFiltersManager();

    /// Part of a lobby's name.
    const QString& Text() const { return text_; }
    QList<FilterRow> Rows() const;
    /// Whether anything is looked for.
    bool AnyFilters() const;
    /// Everything but the order and whether full lobbies count, which the list adds.
    LobbyFilterSignal Search() const;
    /// Of lobbies that are opened here: the settings that people have chosen last.
    std::shared_ptr<UlvarAdditionalData> Settings() const;
    /// A lobby like those that are looked for.
    LobbySetupSignal Wanted() const;

    Q_INVOKABLE void search(const QString& text);
    /// Switches a filter on or off.
    Q_INVOKABLE void toggle(const QString& name);
    /// Looks for another value, and so switches the filter on.
    Q_INVOKABLE void change(const QString& name, int value);
    Q_INVOKABLE void clear();

Q_SIGNALS:
    void changed();
    /// People look for something else: the list loads anew.
    void searched();

private:
    void Searched();

    QString text_;
};

}  // namespace ulvar
