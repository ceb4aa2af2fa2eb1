/*
 * Picks the chat link: an entry in the text table wins over Chat, even an empty one.
 */
#include "game/ui/screens/account/options/Community.h"

#include "engine/base/Services.h"
#include "game/data/TextTable.h"

std::string Community::ChatLink() const {
    constexpr const char* key = "DISCORD_URL";
    return Service<TextTable>().ContainsKey(key) ? TextTable::Get(key) : Chat;
}
