/*
 * Turns a point on the screen into pointer hits: each enabled camera sends a ray through it, and
 * the colliders of its layers that the ray meets are added with their distance and point.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using Stage.Drawing;
using Stage.UI;

namespace Stage.Physics;

/// <summary>Brings pointer events to colliders: each camera sees those of its layers.</summary>
internal sealed class ColliderHits(PhysicsWorld world) : IHitSource
{
    private readonly List<Camera> _cameras = [];
    private readonly RayHit[] _found = new RayHit[32];

    public void Find(Vector2 screenPoint, List<Hit> hits)
    {
        if (world.IsEmpty) return;
        _cameras.Clear();
        Engine.Current.Scenes.FindAll(_cameras);
        foreach (Camera camera in _cameras)
        {
            if (!camera.Enabled) continue;
            int count = world.Cast(camera.ScreenRay(screenPoint), _found, layers: camera.Layers);
            // The buffer holds the 32 nearest for a camera and is used again for the next, so only
            // its first entries belong to this ray.
            foreach (RayHit hit in _found.AsSpan(0, count))
            {
                hits.Add(new Hit(hit.Collider.SceneObject)
                {
                    Layer = HitLayer.World,
                    Camera = camera,
                    Distance = hit.Distance,
                    Point = hit.Point,
                });
            }
        }
    }
}
