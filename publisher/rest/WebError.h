#pragma once

#include "client/core/ToQString.h"
#include "client/core/WithoutSent.h"
#include "publisher/rest/Records.h"

#include <QJsonObject>

namespace ulvar::rest {

/// The account to which an account of another platform is already linked.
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
    /// The account that is in the way, if the account could not be linked.
    std::optional<LinkConflict> error_details;
    bool operator==(const PartnerError&) const = default;
    ULVAR_RECORD(PartnerError, partner, partner_user, error_code, error_description, error_details)
};

/// The details that some requests return with their error, for each award or account.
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

/// Why a request failed. `error` is the service's word, or "No response", "Request Failure" or "Undecodable reply".
struct WebError {
    Text error;
    /// The HTTP status; -1 if the service hasn't answered.
    int status = -1;
    Text error_description;
    Text error_code;
    std::optional<ErrorDetails> Details;
    ULVAR_RECORD(WebError, error, status, error_description, error_code)

    bool IsAnswered() const { return status >= 0; }
    /// The service's explanation for the user; empty if there is none.
    QString Description() const { return ToQString(error_description); }

    /// Adds the error to the details of a line in the log. The service's words are logged without what was sent.
    void Describe(QJsonObject& details, const SentFields& sent) const {
        const auto words = [&](const Text& text) { return WithoutSent(ToQString(text), sent); };
        details["error_status"] = status;
        details["error"] = words(error);
        details["api_error_code"] = words(error_code);
        details["api_error_description"] = words(error_description);
    }

    /// Reads the error from an answer that reports a failure. Its `error` is never empty.
    static WebError From(int status, const std::string& body);
};

}  // namespace ulvar::rest
