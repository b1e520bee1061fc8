// Smoke and steam.
#include shaders/Scene/Airborne
#queue 3000
#blend Alpha
