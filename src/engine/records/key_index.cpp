/*
 * Compiles the members of KeyIndex for std::string in one place.
 */
#include "engine/records/key_index.h"

namespace OrvikGames::Tamsic {

template class KeyIndex<std::string>;

}  // namespace OrvikGames::Tamsic
