/*
 * Applies ULVAR_JSON to Game with the list of action records included.
 */
#include "rules/actions/ActionRecordList.h"
#include "rules/model/Game.h"
#include "rules/model/JsonForm.h"

namespace ulvar {

ULVAR_JSON(Game)

}  // namespace ulvar
