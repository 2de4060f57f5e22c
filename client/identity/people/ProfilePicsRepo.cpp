/*
 * Turns the picture names in profiles into images, and lists the pictures that the account may
 * choose from. A name is first brought to its normal form and checked, then looked up among the
 * built-in signs, and only then requested from the file cache. The list of choices is asked for
 * once and kept in available_ until a sign-out; GetAll loads its pictures through the same path as
 * single ones.
 */
#include "client/identity/people/ProfilePicsRepo.h"

#include "client/core/ParameterHolder.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/SignImage.h"

#include <QFile>
#include <QRegularExpression>
#include <QStandardPaths>

namespace ulvar {

namespace {

constexpr int BuiltInSize = 256;
constexpr int LargestFamily = 1000;

QString WithoutFolder(const QString& name) {
    static const QString Folder = QStringLiteral("avatars/");
    return name.startsWith(Folder) ? name.mid(Folder.size()) : name;
}

QString PictureFileOf(const QString& name) { return name.endsWith(".png") ? name : name + ".png"; }

/// Whether a picture's name is safe in a path and in an address. Names come from other players' profiles.
bool IsHarmless(const QString& name) {
    // Slashes are not among the characters, so a name can't lead into another folder. Capitals
    // aren't either, so the name must have gone through NormalNameOf before.
    static const QRegularExpression Allowed(QRegularExpression::anchoredPattern("[a-z0-9_.-]{1,100}"));
    return Allowed.match(name).hasMatch() && !name.contains("..");
}

/// The game's own sign for a picture's name: a person for players without a picture. Null if there is none.
QImage BuiltInPicture(const QString& name) {
    // Takes all that follows the first underscore: "ulvar_std" gives "std" and so the person,
    // while "ulvar_3" looks for a sign called "3". A name without an underscore gives an empty
    // text.
    const QString picture = name.section('_', 1);
    const QString sign = picture == "std" ? QStringLiteral("person") : picture;
    return QFile::exists(":/signs/" + sign + ".svg") ? SignImage(sign, {BuiltInSize, BuiltInSize}) : QImage();
}

}  // namespace

ProfilePicsRepo::ProfilePicsRepo(const QString& dataFolder)
    : files_(dataFolder + "/profilepics", QStringLiteral("profilepics")) {
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) { available_.reset(); });
}

QString ProfilePicsRepo::DataFolder() { return QStandardPaths::writableLocation(QStandardPaths::AppDataLocation); }

QString ProfilePicsRepo::NormalNameOf(QString id) {
    // Ends up as "_std" after the prefix once in lower case, which BuiltInPicture shows as the
    // person.
    if (id.isEmpty()) id = ParameterHolder::Prefix + "_STD";
    const QString name = WithoutFolder(id).toLower();
    if (name.contains('_')) return name;
    // A picture without family belongs to this game, even if it was chosen in another one.
    static const QRegularExpression OtherGames("^[mujzonwiq]+");
    // "avatars/M12" has become "m12" by now. The leading letters go, which leaves "12", and this
    // game's prefix and an underscore are put in front.
    return ParameterHolder::Prefix + '_' + QString(name).remove(OtherGames);
}

Promise<QImage> ProfilePicsRepo::GetProfilePic(const QString& id) {
    const QString name = NormalNameOf(id);
    if (!IsHarmless(name)) return Rejected(QImage());
    const QImage builtIn = BuiltInPicture(name);
    return builtIn.isNull() ? files_.Get(PictureFileOf(name)) : Resolved(builtIn);
}

bool ProfilePicsRepo::IsTextureLoaded(const QString& name) const {
    // Only the folder is taken off here, so the name should already be in the form that
    // NormalNameOf returns, as the names from GetAvailableProfilePics are.
    return files_.IsLoaded(PictureFileOf(WithoutFolder(name)));
}

void ProfilePicsRepo::UnloadTexture2D(const QString& name) { files_.Unload(PictureFileOf(WithoutFolder(name))); }

Promise<std::vector<ports::ProfilePic>> ProfilePicsRepo::GetAvailableProfilePics() {
    // Only the list of names is reused; the pictures go through GetProfilePic again.
    if (available_) return GetAll();
    const Deferred<std::vector<ports::ProfilePic>> pictures;
    const auto fail = [pictures] { pictures.Reject(); };
    ports::Platform& platform = ports::Platform::Instance();
    const std::string game = ParameterHolder::Prefix.toStdString();
    // The list is requested only after the report has succeeded. If either call fails, the
    // caller's promise is rejected and available_ stays empty, so the next call tries both again.
    platform.Call(SocialCalls::ReportOnline, StringSignal(game)).Fail(fail).Done(this, [=, this, &platform] {
        platform.Call(SocialCalls::AvailableProfilePics)
            .Fail(fail)
            .Done(this, [=, this](const AvailableProfilePicsSignal& reply) {
                available_ = reply;
                GetAll().Done([pictures](const std::vector<ports::ProfilePic>& all) { pictures.Resolve(all); });
            });
    });
    return pictures;
}

/// Loads all pictures that the account may choose from. Pictures that can't be loaded are left out.
Promise<std::vector<ports::ProfilePic>> ProfilePicsRepo::GetAll() {
    std::vector<std::string> names;
    for (const auto& [family, count] : available_->AvailablePics.value_or(Dictionary<std::string, int>())) {
        // The cap keeps a huge count in a reply from starting endless loads: 5000 gives the
        // numbers 0 to 999. A count of zero or less gives none.
        for (int i = 0; i < std::min(count, LargestFamily); i++) names.push_back(family + '_' + std::to_string(i));
    }
    for (const std::string& name : available_->AdditionalPics.value_or(std::vector<std::string>()))
        names.push_back(name);

    // Pictures may arrive in any order, so each has its own slot and the result keeps the order of
    // the names. The pointer is shared because the callbacks outlive this method.
    const auto arrived = std::make_shared<std::vector<ports::ProfilePic>>(names.size());
    std::vector<Promise<>> ends;
    for (std::size_t i = 0; i < names.size(); i++) {
        const QString name = QString::fromStdString(names[i]);
        ends.push_back(GetProfilePic(name).Done([=](const QImage& picture) {
            arrived->at(i) = {NormalNameOf(name), picture};
        }));
    }
    const Deferred<std::vector<ports::ProfilePic>> pictures;
    WhenAllEnd(ends).Always([=] {
        // A slot whose picture failed to load still has an empty name, whereas NormalNameOf never
        // returns one.
        std::erase_if(*arrived, [](const ports::ProfilePic& each) { return each.Name.isEmpty(); });
        pictures.Resolve(*arrived);
    });
    return pictures;
}

}  // namespace ulvar
