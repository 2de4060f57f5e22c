/*
 * Applies the JSON macro to the list that forms a catalogue file.
 */
#include "publisher/crosspromo/Catalogue.h"

#include "rules/model/JsonForm.h"

namespace ulvar {

ULVAR_JSON(std::vector<catalogue::GroupProduct>)

}  // namespace ulvar
