#pragma once

// Lets rows name the effects that act on the course of a battle: its drops, its picks, who is summoned.
void AddFlowKinds();
