/*
 * Ties a particle system to the life of its component: enabling may start it, disabling clears it,
 * and each update moves it on by the chosen clock. Emitter and the object's matrix are passed in
 * with each update and drawing, so changes to them need no restart. Commands go through Each, to
 * this player alone or to those found below its object.
 */
#include "engine/world/ParticlePlayer.h"

#include "engine/base/Frame.h"

void ParticlePlayer::Each(Reach reach, void (Particles::*tell)()) {
    if (reach == Reach::Alone) return (_particles.*tell)();
    for (ParticlePlayer* player : Object().GetAllBelow<ParticlePlayer>()) (player->_particles.*tell)();
}

void ParticlePlayer::Play(Reach reach) { Each(reach, &Particles::Play); }
void ParticlePlayer::StopEmitting(Reach reach) { Each(reach, &Particles::StopEmitting); }
void ParticlePlayer::Clear(Reach reach) { Each(reach, &Particles::Clear); }

void ParticlePlayer::WhenEnabled() {
    if (PlaysWhenEnabled) _particles.Play();
}

void ParticlePlayer::Update() {
    if (_particles.Over()) return;
    const double seconds = FrameLoop::Current().Delta(RealTime ? Clock::Real : Clock::Game);
    _particles.Update(Emitter, float(seconds), Object().World());
}

void ParticlePlayer::Draw(Painter& painter) {
    _particles.Draw(Emitter, painter, Object().World(), {SortingLayer, SortingOrder});
}
