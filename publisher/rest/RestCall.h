#pragma once

#include "client/core/Promise.h"
#include "publisher/rest/WebError.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace ulvar {

/// Which access token a request needs: `Public` for the program's own, `Private` for that of the signed-in user.
enum class TokenKind { Public, Private };

namespace rest {

struct RestRequest {
    /// What the log calls the request, such as ".User.Award".
    QString LogSuffix;
    QByteArray Verb;
    TokenKind Token;
    /// The part of the address after that of the service, with the query.
    QString Route;
    /// The JSON that is sent; empty for GET.
    QJsonDocument Body = {};
};

/// A request to the publisher's service, and the function that reads its reply. The other headers in this folder have a
/// function for each request. They throw std::invalid_argument if the service would refuse an argument.
template <class Result>
struct RestCall : RestRequest {
    std::function<Result(std::string_view body)> Read;
};

/// The reply to a request, or the reason why the request has failed.
template <class Result>
struct RestReply {
    Result Value{};
    WebError Error{};

    /// Functions that load other pages of a list. They are empty if there is no such page. They use the access token
    /// that is valid when they are called.
    using Page = std::function<Promise<RestReply>()>;
    Page Next = {};
    Page Prev = {};
    Page First = {};
    Page Last = {};
};

struct Nothing {};

template <class T>
struct Page {
    /// The number of elements on all pages together.
    int TotalElement = 0;
    std::vector<T> Elements;
    rest::Links Links;
};

// How replies are read: {"data": {"MEMBER": ...}}

template <class Data>
struct Envelope {
    std::optional<Data> data;
    ULVAR_RECORD(Envelope, data)
};

/// Checks that the reply comes from the service, and ignores its content.
Nothing ReadNothing(std::string_view body);

template <class Data>
Data ReadData(std::string_view body) {
    auto reply = FromJson<Envelope<Data>>(body);
    if (!reply.data) throw JsonError("data is missing");
    return std::move(*reply.data);
}

template <class T>
T Present(std::optional<T> value) {
    if (!value) throw JsonError("the one that was asked for is missing");
    return std::move(*value);
}
template <class T>
std::vector<T> Present(std::vector<T> list) {
    return list;
}

template <class>
struct OwnerOf;
template <class Data, class Member>
struct OwnerOf<Member Data::*> {
    using type = Data;
};

template <auto member>
auto ReadMember(std::string_view body) {
    return Present(ReadData<typename OwnerOf<decltype(member)>::type>(body).*member);
}

template <auto elements>
auto ReadPage(std::string_view body) {
    auto data = ReadData<typename OwnerOf<decltype(elements)>::type>(body);
    using List = std::remove_cvref_t<decltype(data.*elements)>;
    return Page<typename List::value_type>{data.total, std::move(data.*elements), std::move(data._links)};
}

// How requests are written

/// Returns the argument, or throws with `problem` as the message if it is empty.
template <class T>
const T& Given(const T& argument, const char* problem) {
    if (std::size(argument) == 0) throw std::invalid_argument(problem);
    return argument;
}
inline void Require(bool condition, const char* problem) {
    if (!condition) throw std::invalid_argument(problem);
}

/// The text in a form that can be a part of an address, whatever characters it contains.
QString Escaped(const QString& text);
inline QString Escaped(int number) { return QString::number(number); }
template <NamedEnum E>
QString Escaped(E value) {
    return QString::fromStdString(NameOf(value));
}

/// The route with %1, %2 and so on replaced by the arguments.
template <class... Arguments>
QString Route(const char* route, const Arguments&... arguments) {
    return QString(route).arg(Escaped(arguments)...);
}

/// A part of a query: "NAME=VALUE".
template <class T>
QString Field(const char* name, const T& value) {
    return QString(name) + '=' + Escaped(value).replace("%20", "+");
}
/// A part of a query, or an empty text if the value is below `least`.
inline QString FieldFrom(int least, const char* name, int value) {
    return value < least ? QString() : Field(name, value);
}
/// The query: "?" and all fields that are not empty.
QString Query(QStringList fields);

}  // namespace rest
}  // namespace ulvar
