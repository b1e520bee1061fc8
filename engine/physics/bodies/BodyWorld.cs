/*
 * Runs a Jitter2 simulation of the free bodies and carries poses between it and the objects.
 * Changes only mark it stale; the next Step then builds it whole, with one Part for each
 * transform, shapes from the colliders that are no triggers, and constraints from the joints. A
 * Step first takes over what code has moved and pushed, then simulates, closes wide gaps at
 * joints, and last writes the poses back. That order matters, as each phase reads what the one
 * before left.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using Jitter2;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Jitter2.LinearMath;
using Solid = Jitter2.Dynamics.RigidBody;

namespace Stage.Physics;

/// <summary>
/// Lets free bodies fall. The simulation exists only while there is one, and is made anew when a body, a collider or a joint comes or goes.
/// </summary>
internal sealed class BodyWorld(List<Collider> colliders)
{
    /// <summary>In radians a second. A light body that a torque spins faster jumps off the ground like a ball.</summary>
    private const float FastestSpin = 7;

    /// <summary>Fewer let joints gape under a hard push.</summary>
    private const int Substeps = 4;

    private readonly List<RigidBody> _free = [];
    private readonly List<Part> _parts = [];
    private readonly Dictionary<Transform, Part> _partsByPlace = [];
    private readonly List<(CharacterJoint Joint, Part Limb, Part Holder)> _joints = [];
    private World? _world;
    /// <summary>
    /// However many changes come between two steps, they cost one rebuild.
    /// </summary>
    private bool _isStale;

    public bool IsRunning => _world is not null;

    public void Add(RigidBody body)
    {
        _free.Add(body);
        _isStale = true;
    }

    public void Remove(RigidBody body)
    {
        _free.Remove(body);
        _isStale = true;
        // Without free bodies the simulation ends at once, not at the next step, and IsRunning
        // tells so.
        if (_free.Count == 0) Clear();
    }

    public void Invalidate() => _isStale = true;

    public void Step(float seconds)
    {
        if (_isStale) Build();
        if (_world is null) return;
        foreach (Part part in _parts)
        {
            part.Follow();
            part.Push(seconds);
        }

        _world.Step(seconds, multiThread: false);
        foreach ((CharacterJoint joint, Part limb, Part holder) in _joints)
        {
            // Joints stand in the order of the sorted bodies, so a holder higher in the hierarchy
            // is put right before the limb that hangs on it.
            if (joint.Projects) limb.Return(holder, joint.Rest.Place);
        }

        foreach (Part part in _parts) part.Lead();
    }

    private static int Depth(Transform transform)
    {
        int depth = 0;
        for (Transform? at = transform.Parent; at is not null; at = at.Parent) depth++;
        return depth;
    }

    private void Clear()
    {
        _world?.Dispose();
        _world = null;
        _parts.Clear();
        _partsByPlace.Clear();
        _joints.Clear();
    }

    private void Build()
    {
        _isStale = false;
        // Speeds outlive the old simulation: Lead has stored them in the bodies, and Begin reads
        // them from there.
        Clear();
        if (_free.Count == 0) return;
        _world = new World { SubstepCount = Substeps, BroadPhaseFilter = new LayerFilter() };

        // Limbs lie in one hierarchy: what moves a parent moves its children, so these have the last word.
        _free.Sort(static (a, b) => Depth(a.Transform).CompareTo(Depth(b.Transform)));
        // Free bodies are entered before the colliders, so the list of parts keeps the sorted
        // order in which Lead writes.
        foreach (RigidBody body in _free) Find(body.Transform, body);
        foreach (Collider collider in colliders)
        {
            if (collider.IsTrigger) continue;
            var body = collider.SceneObject.GetAbove<RigidBody>(includeInactive: true);
            // Colliders of one body share its part. One without a body gets a part at its own
            // transform, which Begin makes static.
            if (body is null or { DetectsCollisions: true }) Find(body?.Transform ?? collider.Transform, body).Colliders.Add(collider);
        }

        foreach (RigidBody body in _free)
        {
            // A holder that isn't free and has no colliders gets its part only here, so this must
            // come before Begin.
            if (body.SceneObject.Get<CharacterJoint>() is { ConnectedBody: { } holder } joint)
                _joints.Add((joint, Find(body.Transform, body), Find(holder.Transform, holder)));
        }

        // Join reads the pose and the centre of both parts, so all of them must have begun.
        foreach (Part part in _parts) part.Begin();
        foreach ((CharacterJoint joint, Part limb, Part holder) in _joints) Join(_world, joint, limb, holder);
    }

    private Part Find(Transform place, RigidBody? body)
    {
        if (_partsByPlace.TryGetValue(place, out Part? part)) return part;
        part = new Part(place, body, _world!.CreateRigidBody());
        _parts.Add(part);
        return _partsByPlace[place] = part;
    }

    private static void Join(World world, CharacterJoint joint, Part limb, Part holder)
    {
        // Constraints measure from the pose in which they are made. The animation left the limb in another one.
        (JVector place, JQuaternion turn) = (limb.Solid.Position, limb.Solid.Orientation);
        Vector3 anchor = holder.Place.ToWorldPoint(joint.Rest.Place);
        Quaternion rest = holder.Place.Rotation * joint.Rest.Turn;
        limb.Solid.Orientation = rest;
        // The simulation places a body by its centre of mass, the scene by its origin; the turned
        // centre leads from one to the other.
        limb.Solid.Position = anchor + Vector3.Transform(limb.Centre, rest);
        Vector3 axis = Vector3.Transform(joint.Axis.Normalized(), rest);
        Vector3 middle = Vector3.Transform(joint.Axis.Normalized(), rest * Rotation.FromEuler(joint.Lean));

        world.CreateConstraint<BallSocket>(holder.Solid, limb.Solid).Initialize(anchor);
        // Without an axis there is nothing to measure swing and twist from, and the limb only
        // hangs on its point.
        if (axis != Vector3.Zero)
        {
            // The middle is fixed to the holder, the axis to the limb. A swing of 30 lets the axis
            // lean up to 30 degrees from the middle.
            world.CreateConstraint<ConeLimit>(holder.Solid, limb.Solid).Initialize(middle, axis, AngularLimit.FromDegree(0, joint.Swing));
            world.CreateConstraint<TwistAngle>(holder.Solid, limb.Solid).Initialize(axis, axis, AngularLimit.FromDegree(-joint.Twist, joint.Twist));
        }

        (limb.Solid.Position, limb.Solid.Orientation) = (place, turn);
        // LayerFilter reads this, so that a limb doesn't collide with what it hangs on.
        limb.Holder = holder;
    }

    /// <summary>An object in the simulation: a free body, one that others move, or a collider without a body.</summary>
    private sealed class Part(Transform place, RigidBody? body, Solid solid)
    {
        /// <summary>Beyond it, a limb has been torn off.</summary>
        private const float WidestGap = 0.05f;

        /// <summary>
        /// The least side of a shape, which also keeps the volume in Begin above 0.
        /// </summary>
        private const float Thinnest = 0.005f;

        /// <summary>
        /// Read once: a body that becomes free or stops being so needs a rebuild.
        /// </summary>
        private readonly bool _isFree = body is { IsFree: true };
        /// <summary>
        /// The pose last exchanged with the object. HasMoved compares with it to notice moves from
        /// elsewhere.
        /// </summary>
        private Vector3 _position;
        private Quaternion _rotation;

        public Transform Place => place;

        public Solid Solid => solid;

        public List<Collider> Colliders { get; } = [];

        /// <summary>The centre of mass, as seen from the object's origin.</summary>
        public Vector3 Centre { get; private set; }

        /// <summary>The one that it hangs on.</summary>
        public Part? Holder { get; set; }

        public void Begin()
        {
            (_position, _rotation) = (place.Position, place.Rotation);
            var back = Quaternion.Inverse(_rotation);
            float volume = 0;
            foreach (Collider collider in Colliders)
            {
                Vector3 size = SizeOf(collider);
                float share = size.X * size.Y * size.Z;
                volume += share;
                // A running mean weighted by volume. Volumes 1 and 3 with centres at 0 and 4 give
                // 0 first, then 0 + 4 × 3/4 = 3.
                Centre += (Vector3.Transform(collider.Bounds.Centre - _position, back) - Centre) * (share / volume);
            }

            // A second pass, because shapes are placed from the finished centre.
            foreach (Collider collider in Colliders)
            {
                Vector3 from = Vector3.Transform(collider.Bounds.Centre - _position, back) - Centre;
                solid.AddShape(new Shape(collider, this, SizeOf(collider), from, back * collider.Transform.Rotation));
            }

            solid.MotionType = _isFree ? MotionType.Dynamic : MotionType.Static;
            solid.Orientation = _rotation;
            solid.Position = _position + Vector3.Transform(Centre, _rotation);
            if (!_isFree) return;
            // Comes after the shapes, as adding one works out mass and inertia anew.
            solid.SetMassInertia(body!.Mass);
            solid.EnableCcd = true;
            (solid.Velocity, solid.AngularVelocity) = (body.Velocity, body.Spin);
        }

        /// <summary>Goes where code or an animation has put the object.</summary>
        public void Follow()
        {
            // Otherwise rounding in the hierarchy would overwrite the simulated pose at each step.
            if (!HasMoved()) return;
            (_position, _rotation) = (place.Position, place.Rotation);
            solid.Orientation = _rotation;
            solid.Position = _position + Vector3.Transform(Centre, _rotation);
        }

        public void Push(float seconds)
        {
            if (!_isFree || body!.Push == default) return;
            (Vector3 force, Vector3 torque, Vector3 pointed) = body.Push;
            // Cleared once taken, so that a push acts in one step only.
            body.Push = default;
            // Turns a torque about the origin into one about the centre of mass. With the centre
            // at (0, 1, 0), a force of (1, 0, 0) adds 1 around z.
            torque -= Vector3.Cross(Vector3.Transform(Centre, _rotation), pointed);
            // The inertia is given along the body's own axes, so the torque is turned into them,
            // and the result back into the world below.
            JVector turn = JVector.Transform(Vector3.Transform(torque, Quaternion.Inverse(_rotation)), solid.InverseInertia);
            solid.SetActivationState(true);
            // A force of 10 on a mass of 2 for 0.02 seconds adds a speed of 0.1.
            solid.Velocity += (JVector)(force * (seconds / body.Mass));
            solid.AngularVelocity = Slow(solid.AngularVelocity + (JVector)(Vector3.Transform(turn, _rotation) * seconds));
        }

        /// <summary>Closes a gap between the limb and the place where it hangs.</summary>
        public void Return(Part holder, Vector3 hangsAt)
        {
            // Uses the simulated poses, since the objects don't have theirs yet.
            Vector3 anchor = holder.Origin + Vector3.Transform(hangsAt * holder.Place.WorldScale, holder.Solid.Orientation);
            Vector3 gap = anchor - Origin;
            // A gap of 0.03 is left to the constraint; one of 0.08 is closed whole.
            if (gap.LengthSquared() > WidestGap * WidestGap) solid.Position += (JVector)gap;
        }

        /// <summary>Takes the object along.</summary>
        public void Lead()
        {
            // A body at rest is written only if its object was moved, say by a parent that was
            // written just before.
            if (!_isFree || !solid.IsActive && !HasMoved()) return;
            solid.AngularVelocity = Slow(solid.AngularVelocity);
            (body!.Velocity, body.Spin) = (solid.Velocity, solid.AngularVelocity);
            (_position, _rotation) = (Origin, solid.Orientation);
            (place.Position, place.Rotation) = (_position, _rotation);
        }

        private Vector3 Origin => (Vector3)solid.Position - Vector3.Transform(Centre, solid.Orientation);

        /// <summary>Rounding on the way through the hierarchy doesn't count.</summary>
        private bool HasMoved() =>
            Vector3.DistanceSquared(place.Position, _position) > 1e-6f || MathF.Abs(Quaternion.Dot(place.Rotation, _rotation)) < 0.99999f;

        private static JVector Slow(JVector spin)
        {
            float speed = spin.Length();
            // Keeps the axis and shortens the spin: 14 becomes 7.
            return speed > FastestSpin ? spin * (FastestSpin / speed) : spin;
        }

        private static Vector3 SizeOf(Collider collider) =>
            Vector3.Max(Vector3.Abs(collider.LocalBounds.Size * collider.Transform.WorldScale), new Vector3(Thinnest));
    }

    private sealed class Shape(Collider collider, Part part, Vector3 size, Vector3 centre, Quaternion turn)
        : TransformedShape(new BoxShape(size), centre, JMatrix.CreateFromQuaternion(turn))
    {
        public Collider Collider => collider;

        public Part Part => part;
    }

    private sealed class LayerFilter : IBroadPhaseFilter
    {
        /// <summary>
        /// Parts without a joint have no holder and go on to the layers. Only a limb and its direct
        /// holder are kept apart; two limbs of one holder can collide.
        /// </summary>
        public bool Filter(IDynamicTreeProxy a, IDynamicTreeProxy b) =>
            a is Shape first && b is Shape second && first.Part.Holder != second.Part && second.Part.Holder != first.Part
            && Layers.Collide(first.Collider.Layer, second.Collider.Layer);
    }
}
