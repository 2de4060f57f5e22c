#pragma once

#include "rules/model/PlatformRecords.h"

namespace ulvar {

/// Where the platform's peers define a type: its full name is the namespace, a full stop and the type's own name.
struct TypeHome {
    std::string_view Namespace;
    std::string_view Library = "Halvex.BaseLogic";
};

namespace Home {
inline constexpr TypeHome Answers{"Halvex.Logic.Ulvar.Messages.Messages", "Halvex.Logic.Ulvar"};
inline constexpr TypeHome General{"Halvex.Logic.Base.HalvexMessaging"};
inline constexpr TypeHome Platform{"Halvex.BaseLogic.HalvexMessaging"};
inline constexpr TypeHome Streams{"Halvex.BaseLogic.HalvexMessaging.Messages"};
inline constexpr TypeHome SecondStreams{"Halvex.BaseLogic.HalvexMessaging.Messages_v2"};
inline constexpr TypeHome MatchMaking{"Halvex.BaseLogic.HalvexMessaging.MatchMaking"};
}  // namespace Home

/// A message that knows its own MessageType from the start.
template <class Self, const TypeHome& Home>
struct MessageOf : HalvexMessageBase {
    static constexpr std::string_view TypeNamespace = Home.Namespace;
    static constexpr std::string_view TypeLibrary = Home.Library;

    MessageOf() { SetType(TypeNamespace, Self::RecordName); }
    std::shared_ptr<HalvexMessageBase> Copy() const override {
        return std::make_shared<Self>(static_cast<const Self&>(*this));
    }
};

}  // namespace ulvar
