/*
 * Tells which collider a ray hit, how far along, and where.
 */
using System.Numerics;

namespace Stage.Physics;

public readonly record struct RayHit(Collider Collider, float Distance, Vector3 Point);
