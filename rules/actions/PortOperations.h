#pragma once

#include "rules/base/Record.h"

#include <array>
#include <type_traits>

/* Makes things for each operation of the rules' port out of one list. Define what a report (DISPLAY), a question
(INTERACTION) or an answer (REQUEST) becomes, then include the list; the names are free again afterwards. Those that
are not defined make nothing.

    #define DISPLAY(Operation, ...)                                                                              \
        struct Operation##Command : ICommand {                                                                   \
            explicit Operation##Command(OPERATION_PARAMETERS(__VA_ARGS__)) : OPERATION_INITIALIZERS(__VA_ARGS__) {} \
            OPERATION_MEMBERS(__VA_ARGS__)                                                                       \
            Promise<> Execute() override;                                                                        \
        };
    #include "rules/actions/PortOperations.inc"

gives DisplayBuildMineCommand with the members `Guid PlayerId; Coordinate Location;`, which hold copies. The same
parameters override the operation itself, and OPERATION_ARGUMENTS passes them on:

    #define DISPLAY(Operation, ...)                                                                              \
        void Operation(OPERATION_PARAMETERS(__VA_ARGS__)) override {                                             \
            TryDisplay(std::make_shared<Operation##Command>(OPERATION_ARGUMENTS(__VA_ARGS__)));                  \
        }
*/
namespace ulvar {

/// How much of something each of the three power bowls has.
using BowlAmounts = std::array<int, 3>;

/// How the port hands over a value of this type.
template <typename T>
using OperationParameter = std::conditional_t<std::is_trivially_copyable_v<T> && sizeof(T) <= 8, T, const T&>;

}  // namespace ulvar

#define OPERATION_MEMBERS(...) ULVAR_EXPAND2(OPERATION_MEMBERS_FROM(__VA_ARGS__))
#define OPERATION_MEMBERS_FROM(First, ...) \
    OPERATION_MEMBER First __VA_OPT__(OPERATION_MEMBERS_NEXT ULVAR_PARENS(__VA_ARGS__))
#define OPERATION_MEMBERS_NEXT() OPERATION_MEMBERS_FROM
#define OPERATION_MEMBER(Type, Name) Type Name;

#define OPERATION_PARAMETERS(...) ULVAR_EXPAND2(OPERATION_LIST(OPERATION_PARAMETER, __VA_ARGS__))
#define OPERATION_PARAMETER(Type, Name) [[maybe_unused]] ::ulvar::OperationParameter<Type> Name##_

#define OPERATION_INITIALIZERS(...) ULVAR_EXPAND2(OPERATION_LIST(OPERATION_INITIALIZER, __VA_ARGS__))
#define OPERATION_INITIALIZER(Type, Name) Name(Name##_)

#define OPERATION_ARGUMENTS(...) ULVAR_EXPAND2(OPERATION_LIST(OPERATION_ARGUMENT, __VA_ARGS__))
#define OPERATION_ARGUMENT(Type, Name) Name##_

/// For a record whose members have the arguments' names: `Question{.Kind = kind, OPERATION_FIELDS(__VA_ARGS__)}`.
#define OPERATION_FIELDS(...) ULVAR_EXPAND2(OPERATION_LIST(OPERATION_FIELD, __VA_ARGS__))
#define OPERATION_FIELD(Type, Name) .Name = Name##_

/// The members instead, for a call of the operation from inside the thing.
#define OPERATION_VALUES(...) ULVAR_EXPAND2(OPERATION_LIST(OPERATION_VALUE, __VA_ARGS__))
#define OPERATION_VALUE(Type, Name) Name

#define OPERATION_LIST(Item, First, ...) Item First __VA_OPT__(, OPERATION_LIST_NEXT ULVAR_PARENS(Item, __VA_ARGS__))
#define OPERATION_LIST_NEXT() OPERATION_LIST
