#pragma once

#include "client/core/Promise.h"
#include "publisher/rest/WebError.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace ulvar {

/// Whose token a request carries: the program's own, or that of the person who has signed in.
enum class TokenKind { Public, Private };

namespace rest {

struct RestRequest {
    QByteArray Verb;
    TokenKind Token;
    /// With its query, to be added to the service's address.
    QString Route;
    /// Nothing for GET.
    QJsonDocument Body = {};
};

/// One request of the publisher's service, with what comes back. The headers beside this one list them all, a line for
/// each. Arguments that the service would refuse throw std::invalid_argument; then nothing is sent.
template <class Result>
struct RestCall : RestRequest {
    std::function<Result(std::string_view body)> Read;
};

/// What a request has brought, or why it has failed.
template <class Result>
struct RestReply {
    Result Value{};
    WebError Error{};

    /// The neighbouring pages of a list, with the token of that moment. Empty where there is no such page.
    using Page = std::function<Promise<RestReply>()>;
    Page Next = {};
    Page Prev = {};
    Page First = {};
    Page Last = {};
};

struct Nothing {};

/// A part of a long list.
template <class T>
struct Page {
    /// How many there are on all pages.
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

/// Nobody needs what stands there, but it has to be the service that speaks.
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

/// The argument itself, or an error when it is empty.
template <class T>
const T& Given(const T& argument, const char* problem) {
    if (std::size(argument) == 0) throw std::invalid_argument(problem);
    return argument;
}
inline void Require(bool condition, const char* problem) {
    if (!condition) throw std::invalid_argument(problem);
}

/// Such a text can hold anything and is still one part of an address.
QString Escaped(const QString& text);
inline QString Escaped(int number) { return QString::number(number); }
template <NamedEnum E>
QString Escaped(E value) {
    return QString::fromStdString(NameOf(value));
}

/// The route with its places %1, %2 and so on filled.
template <class... Arguments>
QString Route(const char* route, const Arguments&... arguments) {
    return QString(route).arg(Escaped(arguments)...);
}

/// "NAME=VALUE".
template <class T>
QString Field(const char* name, const T& value) {
    return QString(name) + '=' + Escaped(value).replace("%20", "+");
}
/// Nothing for numbers below the least that is sent.
inline QString FieldFrom(int least, const char* name, int value) {
    return value < least ? QString() : Field(name, value);
}
/// "?" and all fields that are there.
QString Query(QStringList fields);

}  // namespace rest
}  // namespace ulvar
