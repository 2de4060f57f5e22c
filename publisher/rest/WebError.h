#pragma once

#include "publisher/rest/Records.h"

#include <QString>

namespace ulvar::rest {

/// The account that already has what somebody wanted to link.
struct LinkConflict {
    int conflict_id = 0;
    Text conflict_login;
    bool operator==(const LinkConflict&) const = default;
    ULVAR_RECORD(LinkConflict, conflict_id, conflict_login)
};

/// Why an account of another platform could not be linked or unlinked.
struct PartnerError {
    int partner = 0;
    Text partner_user;
    Text error_code;
    Text error_description;
    /// Of those that could not be added.
    std::optional<LinkConflict> error_details;
    bool operator==(const PartnerError&) const = default;
    ULVAR_RECORD(PartnerError, partner, partner_user, error_code, error_description, error_details)
};

/// What some requests say of their failure, thing by thing.
struct ErrorDetails {
    std::vector<std::string> not_owned_awards;
    std::vector<std::string> invalid_awards;
    std::vector<PartnerError> add;
    std::vector<PartnerError> remove;
    ULVAR_RECORD(ErrorDetails, not_owned_awards, invalid_awards, add, remove)
};

struct DetailedFailure {
    std::optional<ErrorDetails> error_details;
    ULVAR_RECORD(DetailedFailure, error_details)
};

/// Why something has failed: the service's own words, or "No response", "Request Failure" and "Undecodable reply".
struct WebError {
    Text error;
    /// -1 when nobody has answered.
    int status = -1;
    Text error_description;
    Text error_code;
    std::optional<ErrorDetails> Details;
    ULVAR_RECORD(WebError, error, status, error_description, error_code)

    bool IsAnswered() const { return status >= 0; }
    /// What the service says to people, if anything.
    QString Description() const { return QString::fromStdString(error_description.value_or("")); }

    /// From an answer that is none of success. Never without an `error`.
    static WebError From(int status, const std::string& body);
};

}  // namespace ulvar::rest
