// Fireflies, sparks, and the dust in a beam of light.
#include shaders/Scene/Airborne
#queue 3000
#blend Add
