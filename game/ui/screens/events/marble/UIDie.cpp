/*
 * Poses a cube's six pictures for a given rotation and spins it to a face. TurnTo animates the
 * rotation, and each step of it goes through Pose, which places the faces anew.
 */
#include "game/ui/screens/events/marble/UIDie.h"

#include "engine/animation/Motions.h"

namespace {

// The degrees that bring each face to the front, with the whole turns of a throw.
constexpr Vec3 DieTurns[UIDie::Faces] = {{720, 0, 720}, {810, 0, 720}, {810, 540, 0},
                                         {900, 630, 0}, {900, 810, 0}, {720, 900, 180}};
constexpr Vec3 TowardsPlayer{0, 0, -1};

// Undoes the face's turn: once the die has that turn, the product is the identity and, Tilt aside,
// the face lies flat to the player.
Quat SeatOfFace(int index) { return Quat::Euler(DieTurns[index]).Inverse(); }

}  // namespace

Tween UIDie::TurnTo(int32_t face, float seconds) {
    // The tween tests this reference, so it can tell when the die is gone.
    const Ref<UIDie> die(*this);
    const Tweened<Quat> turn{[die] { return die->_turn; }, [die](const Quat& to) { die->Pose(to); },
                             [die] { return bool(die); }};
    return Turn(turn, DieTurns[face - 1], seconds, eTurn::Full).Ease(eEase::Linear);
}

void UIDie::Pose(Quat turn) {
    _turn = turn;
    for (SceneObject& face : Object().Children()) {
        const Quat seat = Quat::Euler(Tilt) * turn * SeatOfFace(face.Index() % Faces);
        const Vec3 outwards = seat * TowardsPlayer;
        UIRect& rect = *face.Get<UIRect>();
        face.SetActive(outwards.Z < 0);
        face.SetLocalRotation(seat);
        // A face lies half a width from the centre; one straight ahead has no X or Y and stays in
        // the middle.
        rect.At = outwards.XY() * (rect.Size.X / 2);
    }
}
