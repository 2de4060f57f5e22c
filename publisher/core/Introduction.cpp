/*
 * Tells the publisher's service what it needs to know about this program, its store and its
 * language, and tests whether the service answers at all.
 */
#include "publisher/core/Introduction.h"

#include "client/core/Options.h"
#include "client/core/ParameterHolder.h"
#include "client/ports/online/Web.h"

#include <QMap>

namespace ulvar::Introduction {

QByteArray UserAgent() {
    // The space after the platform looks wrong, but the service expects it.
    return QString("Ulvar/%1 %2/ Tarnvik/%3")
        .arg(ParameterHolder::Version(), QSysInfo::kernelType(), qVersion())
        .toUtf8();
}

rest::Channel StoreChannel() {
#if defined(Q_OS_ANDROID)
    return rest::Channel::googleplay;
#elif defined(Q_OS_IOS)
    return rest::Channel::appstore;
#else
    return rest::Channel::steam;
#endif
}

QString LanguageCode(QLocale::Language language) {
    // Translates Qt's codes into those the service uses. Several languages can share one: Bosnian,
    // Croatian and Serbian all become "sh".
    static const QMap<QString, QString> others{{"be", "by"}, {"he", "iw"}, {"id", "in"}, {"nb", "no"},
                                               {"nn", "no"}, {"bs", "sh"}, {"hr", "sh"}, {"sr", "sh"}};
    static const QStringList known =
        QString(
            "af ar eu by bg ca cs da nl en et fo fi fr de el iw hu is in it ja ko lv lt no pl pt ro ru sh sk sl "
            "es sv th tr uk vi")
            .split(' ');
    const QString standard = QLocale::languageToCode(language);
    const QString code = others.value(standard, standard);
    // German stays "de" and Hebrew becomes "iw", while Chinese, "zh", isn't in the list and falls
    // back to "en".
    return known.contains(code) ? code : QString("en");
}

Promise<> IsServiceReachable() {
    constexpr double Patience = 20;
    const Deferred<> reached;
    // Status 0 means that no answer came. Any other status, even an error such as 404, shows that
    // the service can be reached. The handler holds a copy of `reached`, which settles the same
    // promise after this function has returned.
    ports::Web::Instance()
        .Send({.Url = Options<PublisherOptions>().GetApiBaseUrl(),
               .Headers = {{"User-Agent", UserAgent()}},
               .Seconds = Patience,
               .PinnedKeys = Options<PublisherOptions>().RestAPIPinPublicKeys})
        .Always([=](const WebReply& reply) { reply.Status == 0 ? reached.Reject() : reached.Resolve(); });
    return reached;
}

}  // namespace ulvar::Introduction
