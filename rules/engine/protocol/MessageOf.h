#pragma once

#include "rules/model/PlatformRecords.h"

namespace ulvar {

/// Where the platform's peers define a type: its full name is the namespace, a full stop and the type's own name.
struct TypeHome {
    std::string_view Namespace;
    std::string_view Library = "Halvex.BaseLogic";
};

/// A message that knows its own MessageType from the start.
template <class Self, const TypeHome& Home>
struct MessageOf : HalvexMessageBase {
    static constexpr std::string_view TypeNamespace = Home.Namespace;
    static constexpr std::string_view TypeLibrary = Home.Library;

    MessageOf() { MessageType = std::string(TypeNamespace).append(".").append(Self::RecordName); }
};

}  // namespace ulvar
