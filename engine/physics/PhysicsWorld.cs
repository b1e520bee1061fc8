/*
 * Answers ray casts against the boxes of the enabled colliders, and finds out in the physics step
 * who touches a trigger. A cast walks the list of colliders directly. FindContacts measures each
 * box once, has Compare collect what differs from the Touched lists, and only then lets Change
 * update these and tell the objects. A contact stands in the lists of both colliders, so both must
 * change together.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Stage.Physics;

/// <summary>All colliders that are enabled: what rays hit, and who touches whom.</summary>
public sealed class PhysicsWorld
{
    private readonly List<Collider> _colliders = [];
    private readonly List<Located> _located = [];
    private readonly List<(Collider Trigger, Collider Other, bool IsTouching)> _changes = [];

    internal PhysicsWorld(Engine engine)
    {
        // The bodies get this very list, not a copy. They read it when they are rebuilt, so Add
        // and Remove need only mark them stale.
        Bodies = new BodyWorld(_colliders);
        engine.Steps.Add(FrameSlot.Physics, 0, () => Bodies.Step(Time.FixedStep));
        engine.Steps.Add(FrameSlot.Physics, 0, FindContacts);
        engine.UI.Pointers.Sources.Add(new ColliderHits(this));
    }

    internal BodyWorld Bodies { get; }

    internal bool IsEmpty => _colliders.Count == 0;

    /// <summary>Finds the nearest collider on a ray. What the ray begins in doesn't count.</summary>
    /// <param name="layers">All layers where none are given.</param>
    public bool Cast(
        Ray ray, out RayHit nearest, float length = float.PositiveInfinity, LayerMask? layers = null, bool withTriggers = true)
    {
        nearest = default;
        // The single result serves as a buffer of one, so the nearest hit pushes out the others.
        return Cast(ray, new Span<RayHit>(ref nearest), length, layers, withTriggers) > 0;
    }

    /// <summary>Fills a buffer with the nearest hits, the nearest first. Gives their number.</summary>
    /// <inheritdoc cref="Cast(Ray, out RayHit, float, LayerMask?, bool)"/>
    public int Cast(
        Ray ray, Span<RayHit> nearest, float length = float.PositiveInfinity, LayerMask? layers = null, bool withTriggers = true)
    {
        int count = 0;
        // Meet measures in lengths of the direction. Only with a length of 1 can its result be
        // compared with the length in world units.
        ray = ray with { Direction = ray.Direction.Normalized() };
        foreach (Collider collider in _colliders)
        {
            if (!(layers ?? LayerMask.Everything).Contains(collider.Layer) || !withTriggers && collider.IsTrigger) continue;
            if (collider.Box.Meet(ray) is not { } distance || distance > length) continue;
            int index = count;
            while (index > 0 && nearest[index - 1].Distance > distance) index--;
            // A full buffer with nothing farther than the new hit leaves no place for it.
            if (index == nearest.Length) continue;
            count = Math.Min(count + 1, nearest.Length);
            // Makes room in order. With 2, 5, 9 in a buffer of three, a hit at 4 gets index 1: 5
            // moves to the last place and 9 drops out.
            nearest[index..(count - 1)].CopyTo(nearest[(index + 1)..]);
            nearest[index] = new RayHit(collider, distance, ray.At(distance));
        }

        return count;
    }

    /// <summary>All hits, the nearest first.</summary>
    /// <inheritdoc cref="Cast(Ray, out RayHit, float, LayerMask?, bool)"/>
    public RayHit[] CastAll(Ray ray, float length = float.PositiveInfinity, LayerMask? layers = null, bool withTriggers = true)
    {
        // A collider gives one hit at most, so this buffer is never too short.
        var hits = new RayHit[_colliders.Count];
        return hits[..Cast(ray, hits, length, layers, withTriggers)];
    }

    internal void Add(Collider collider)
    {
        _colliders.Add(collider);
        Bodies.Invalidate();
    }

    /// <summary>Removes a collider and ends its contacts at once: later it may be dead.</summary>
    internal void Remove(Collider collider)
    {
        _colliders.Remove(collider);
        Bodies.Invalidate();
        while (collider.Touched.Count > 0) Change(collider, collider.Touched[^1], isTouching: false);
    }

    /// <summary>A trigger that is none any more lets go of all but the other triggers.</summary>
    internal void DropPlain(Collider collider)
    {
        // Goes through a copy, because Change takes entries out of the list.
        foreach (Collider other in collider.Touched.ToArray())
        {
            // Asked anew for each one: a hook that Change calls may have made either a trigger
            // again.
            if (!other.IsTrigger && !collider.IsTrigger) Change(collider, other, isTouching: false);
        }
    }

    private void FindContacts()
    {
        _located.Clear();
        // Box is worked out from the transform at each call, so it is kept here for all
        // comparisons.
        foreach (Collider collider in _colliders) _located.Add(new Located(collider, collider.Box));
        for (int i = 0; i < _located.Count; i++)
        {
            if (_located[i].IsTrigger) Compare(CollectionsMarshal.AsSpan(_located), i);
        }

        // Hooks may have changed what was found.
        foreach ((Collider trigger, Collider other, bool isTouching) in _changes)
        {
            // The lists are asked again, so that a contact that a hook has already begun or ended
            // isn't told twice.
            if (trigger.IsOn && other.IsOn && trigger.Touched.Contains(other) != isTouching) Change(trigger, other, isTouching);
        }

        _changes.Clear();
    }

    private void Compare(ReadOnlySpan<Located> located, int index)
    {
        ref readonly Located trigger = ref located[index];
        for (int i = 0; i < located.Length; i++)
        {
            ref readonly Located other = ref located[i];
            // Two triggers are compared once, from the lower index: those at 1 and 4 meet only
            // when index is 1. This also keeps a trigger from meeting itself.
            if (other.IsTrigger && i <= index) continue;
            // The upright bounds rule out most distant pairs before the costlier test of the
            // turned boxes.
            bool isTouching = trigger.Bounds.Touches(other.Bounds) && trigger.Box.Touches(other.Box)
                && !ReferenceEquals(trigger.Collider.SceneObject, other.Collider.SceneObject);
            if (isTouching != trigger.Collider.Touched.Contains(other.Collider))
                _changes.Add((trigger.Collider, other.Collider, isTouching));
        }
    }

    private void Change(Collider trigger, Collider other, bool isTouching)
    {
        if (isTouching)
        {
            trigger.Touched.Add(other);
            other.Touched.Add(trigger);
        }
        else
        {
            trigger.Touched.Remove(other);
            other.Touched.Remove(trigger);
        }

        // The hooks come after both lists are updated, so code that is told already finds the new
        // state.
        Hooks hook = isTouching ? Hooks.WhenTriggerEntered : Hooks.WhenTriggerLeft;
        trigger.SceneObject.TellAlone(hook, other);
        other.SceneObject.TellAlone(hook, trigger);
    }

    private readonly struct Located(Collider collider, Box box)
    {
        public readonly Collider Collider = collider;
        public readonly Box Box = box;
        public readonly Bounds Bounds = box.Bounds;
        public readonly bool IsTrigger = collider.IsTrigger;
    }
}

public readonly record struct RayHit(Collider Collider, float Distance, Vector3 Point);
