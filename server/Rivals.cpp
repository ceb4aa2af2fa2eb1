/*
 * Makes up the rivals of a ranking from a fixed list of names. RivalsOn gives each a share of the
 * best score that falls along the list, shifts it by luck drawn from the board's number, and adds
 * a portrait and a squad. Nothing is stored: the same seeds give the same rivals each time.
 */
#include "server/Rivals.h"

#include <algorithm>
#include <cmath>
#include <random>

#include "engine/base/Services.h"
#include "engine/base/Text.h"
#include "game/data/ActorTables.h"
#include "game/data/ItemTable.h"

namespace {

// From the most gifted down. One has never chosen a name.
// clang-format off
constexpr const char* RivalNames[] = {
    "FrontRow", "전교일등", "しらたま", "Hornswoggle", "學霸本霸", "SoupOfDoom", "こたつ魔王", "Mothwing", "야자탈출", "珍奶半糖",
    "Inkblot", "Pebble's Fan", "ねむねむ", "매점단골", "LateAgain", "小惡魔", "Brimstone", "ツノみがき", "", "Quillfire",
    "뿔난감자", "期末考加油", "Detention", "宿題まだ", "TwoCookies", "지각대장", "下課鐘", "SlimpTamer", "BackRow", "WrongRoom"};
// clang-format on

constexpr double WorstShare = 0.18, LuckOfTheDay = 0.12;
constexpr int32_t RivalSquadSize = 3;

int32_t RivalPortrait(size_t rival) {
    std::vector<int32_t> portraits = {0};
    for (const ItemData& item : Service<ItemTable>())
        if (item.ItemType == eItemType::TeacherPortrait) portraits.push_back(item.Index);
    // Portrait 0 is in the list from the start, so the division is never by zero. With 5
    // portraits, rival 0 gets element 2 and rival 1 element 0.
    return portraits[(rival * 3 + 2) % portraits.size()];
}

Change::Squad RivalSquad(std::minstd_rand& lot) {
    std::vector<int32_t> heroes;
    for (const ActorData& row : Service<ActorTable>())
        if (row.ClassIndex > 0 && row.Level == 1) heroes.push_back(row.Index);
    Change::Squad squad;
    for (int32_t slot = 0; slot < RivalSquadSize && !heroes.empty(); slot++) {
        // The chosen hero is swapped to the end and removed, so a squad has no hero twice.
        std::swap(heroes[lot() % heroes.size()], heroes.back());
        squad[slot] = {heroes.back()};
        heroes.pop_back();
    }
    return squad;
}

}  // namespace

std::vector<Change::Ranked> RivalsOn(int32_t board, int32_t bestScore) {
    std::minstd_rand luck{uint32_t(board)}, taste;  // their squads are the same everywhere
    std::vector<double> shares;
    for (size_t rival = 0; rival < std::size(RivalNames); rival++) {
        const double down = double(rival) / double(std::size(RivalNames) - 1);
        // The draw of 0 to 2000 becomes -1 to 1, and so a factor of 0.88 to 1.12. Neighbours in
        // the list can change places by it.
        const double day = 1 + LuckOfTheDay * (double(luck() % 2001) / 1000 - 1);
        shares.push_back(std::pow(WorstShare, down) * day);
    }
    // Dividing by the largest share gives the luckiest rival exactly bestScore. The list keeps the
    // order of the names and is not sorted by score.
    const double best = std::ranges::max(shares);
    std::vector<Change::Ranked> rivals;
    for (const char* name : RivalNames) {
        const size_t rival = rivals.size();
        const auto score = uint32_t(std::lround(bestScore * shares[rival] / best));
        rivals.push_back(
            {{Format("{0}-rival", 1000 + rival), name, score, RivalPortrait(rival)}, RivalSquad(taste)});
    }
    return rivals;
}
