/*
 * Reads groups of products from a built-in file and hands QML one group at a time as plain maps.
 * Showing a group also reports its name to the analytics as the current screen, and the event that
 * comes back through the signal is shown as text. The groups are filled once in the constructor,
 * so an index into their names stays valid for the groups themselves.
 */
#pragma once

#include "client/core/BuiltInFile.h"
#include "client/core/Manager.h"
#include "publisher/crosspromo/AnalyticsManager.h"
#include "publisher/crosspromo/Catalogue.h"
#include "tests/publisher/MadeUpGames.h"

#include <QtQml/qqmlregistration.h>
#include <QDir>

namespace ulvar {

/// The publisher's games from a file, group by group.
class CatalogueSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList groups READ Groups CONSTANT)
    Q_PROPERTY(QVariantList games MEMBER games_ NOTIFY changed)
    Q_PROPERTY(QString event MEMBER event_ NOTIFY changed)

public:
    CatalogueSample() {
        // The pictures are swapped in the raw text, which reaches each address wherever it stands
        // in the catalogue. This has to happen before the text is parsed.
        QString products = QString::fromUtf8(ReadBuiltIn(":/samples/catalogue.json"));
        // Not every system lets QML show SVG files.
        for (const QString& name : QDir(":/made-up-games/pictures").entryList())
            products.replace("qrc:/made-up-games/pictures/" + name,
                             "data:image/png;base64," + MadeUpPicture(name).toBase64());
        groups_ = FromJson<std::vector<catalogue::GroupProduct>>(products.toStdString());
        // Doesn't emit changed itself. show does that after SetCurrentScreen, which covers an
        // event raised during that call.
        connect(&analytics_, &AnalyticsManager::analyticsEvent, this, [this](const QVariantMap& event) {
            event_ = event["metric_name"].toString() + ": " + event["screen_current"].toString();
        });
    }

    QStringList Groups() const {
        QStringList names;
        for (const catalogue::GroupProduct& group : groups_) names += QString::fromStdString(NameOf(group.Filters));
        return names;
    }
    // The group must be an index into Groups(); for others, negative ones included, at() throws
    // std::out_of_range.
    Q_INVOKABLE void show(int group) {
        games_.clear();
        for (const catalogue::Product& product : groups_.at(group).products) games_ += Shown(product);
        analytics_.SetCurrentScreen(Groups().at(group), "tab");
        Q_EMIT changed();
    }

private:
    static QVariantMap Shown(const catalogue::Product& product) {
        // Images come before videos. Each entry has a single key, "picture" or "video", which
        // tells the two apart.
        QVariantList media;
        for (const std::string& url : product.images) media += Shown(catalogue::ImageDesc{url});
        for (const std::string& url : product.videos) media += Shown(catalogue::VideoDesc{url});
        QStringList awards;
        // Of an award only the address of its picture is kept.
        for (const catalogue::Award& award : product.awards) awards += QString::fromStdString(award.image_url);
        return {{"name", QString::fromStdString(product.name)},
                {"description", QString::fromStdString(product.description)},
                {"soon", product.GetStatus() == catalogue::ProductStatus::ComingSoon},
                {"picture", QString::fromStdString(product.tile.image_url)},
                {"awards", awards},
                {"media", media}};
    }
    static QVariantMap Shown(const catalogue::ImageDesc& image) {
        return {{"picture", QString::fromStdString(image.ImageURL)}};
    }
    /// It could be played there.
    static QVariantMap Shown(const catalogue::VideoDesc& video) {
        return {{"video", QString::fromStdString(video.VideoUrl)}};
    }

    std::vector<catalogue::GroupProduct> groups_;
    // Declared before analytics_, which takes it when it is made and is destroyed before it.
    InstantEventManager events_;
    AnalyticsManager analytics_{events_};
    QVariantList games_;
    QString event_;
};

}  // namespace ulvar
