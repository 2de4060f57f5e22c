#pragma once

#include "client/menu/lobby/LobbyGameSettings.h"
#include "rules/protocol/LobbySignals.h"

namespace ulvar {

struct FilterRow : SettingRow {
    Q_GADGET
    Q_PROPERTY(bool on MEMBER IsOn)

public:
    bool IsOn = false;
};

/// The filters for public lobbies. All but the name are kept in the preferences, as the settings of new lobbies.
class LobbyFiltersManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The lobby's screen has it")
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QList<ulvar::FilterRow> rows READ Rows NOTIFY changed)
    Q_PROPERTY(bool any READ AnyFilters NOTIFY changed)

public:
    LobbyFiltersManager();

    /// The part of a lobby's name for which the user searches.
    const QString& Text() const { return text_; }
    QList<FilterRow> Rows() const;
    bool AnyFilters() const;
    /// The filters in the form that the platform takes. The list adds the order, and whether full lobbies count.
    LobbyFilterSignal Search() const;
    /// The game settings for lobbies that the user opens: those that the user has chosen last.
    std::shared_ptr<UlvarAdditionalData> Settings() const;
    /// The setup of a new lobby that fits the filters.
    LobbySetupSignal Wanted() const;

    Q_INVOKABLE void search(const QString& text);
    Q_INVOKABLE void toggle(const QString& name);
    /// Changes the value of a filter, and switches the filter on.
    Q_INVOKABLE void change(const QString& name, int value);
    Q_INVOKABLE void clear();

Q_SIGNALS:
    /// The filters have changed, so that the list has to be loaded anew.
    void searched();

private:
    void Searched();

    QString text_;
};

}  // namespace ulvar
