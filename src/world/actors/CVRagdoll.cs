using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Physics;

namespace Corvane.Kelvar;

/// <summary>
/// A modelled figure that can collapse. Its limbs follow the animation until then. Afterwards they fall, and what it holds flies off.
/// </summary>
public class CVRagdoll : InspectableBehaviour
{
    public const int RagdollCollisionLayer = SceneLayers.Ragdoll;

    /// <summary>In seconds.</summary>
    private const float RiseTime = 0.7f;

    private static readonly ScriptMembers<CVRagdoll> _members = new ScriptMembers<CVRagdoll>()
        .Function("activate_ragdoll", it => it.ActivateRagdoll)
        .Function("deactivate_ragdoll", it => it.DeactivateRagdoll)
        .Function("add_force", it => (Action<FVector3, FVector3, float>)((point, normal, force) => it.AddForce(point.ToVector3(), normal.ToVector3(), force)));

    public RigidBody? Pelvis;
    public SceneObject? LeftFoot;
    public SceneObject? RightFoot;

    /// <summary>The hands: their children are weapons. Found by the names "left_weapon" and "right_weapon" where a scene sets none.</summary>
    public SceneObject? LeftWeapon;

    /// <inheritdoc cref="LeftWeapon"/>
    public SceneObject? RightWeapon;

    private readonly List<RigidBody> _rigidbodyList = [];
    private readonly List<Collider> _colliderList = [];
    private readonly List<SkinnedMeshRenderer> _skinnedMeshRendererList = [];
    private readonly List<NavigationAgent> _navMeshAgents = [];

    /// <summary>Where the limbs' objects were before they fell, each on its own layer.</summary>
    private readonly List<(SceneObject Limb, int Layer)> _oldCollisionLayers = [];

    /// <summary>
    /// How the limbs stood before they fell, and how they lay. Clips don't say all of it: without the first, small gaps would stay at the joints.
    /// </summary>
    private readonly List<(Transform Limb, Pose Standing, Pose Fallen)> _poses = [];

    /// <summary>Seconds until it stands again.</summary>
    private float _rising;

    public bool IsRagdolled { get; private set; }

    /// <summary>The things that flew out of the left hand.</summary>
    public List<SceneObject> LeftWeapons { get; } = [];

    /// <summary>The things that flew out of the right hand.</summary>
    public List<SceneObject> RightWeapons { get; } = [];

    protected override ScriptMembers Members => _members;

    public void ActivateRagdoll()
    {
        if (SceneObject.Get<Animator>() is { } animator) animator.Enabled = false;
        if (!IsRagdolled && _rising <= 0)
        {
            _poses.Clear();
            foreach (RigidBody body in _rigidbodyList) _poses.Add((body.Transform, Pose.Of(body.Transform), default));
        }

        _rising = 0;
        foreach (RigidBody body in _rigidbodyList) (body.IsKinematic, body.DetectsCollisions) = (false, true);

        foreach (Collider collider in _colliderList) Loosen(collider);
        foreach (NavigationAgent agent in _navMeshAgents) agent.Enabled = false;
        _skinnedMeshRendererList.Clear();
        SceneObject.GetAllBelow(_skinnedMeshRendererList);
        foreach (SkinnedMeshRenderer renderer in _skinnedMeshRendererList) renderer.UpdatesOffScreen = true;
        DropWeapons(LeftWeapon, LeftWeapons);
        DropWeapons(RightWeapon, RightWeapons);
        IsRagdolled = true;
    }

    public void DeactivateRagdoll()
    {
        foreach (RigidBody body in _rigidbodyList) (body.IsKinematic, body.DetectsCollisions) = (true, false);
        var joints = new List<CharacterJoint>();
        SceneObject.GetAllBelow(joints);
        foreach (CharacterJoint joint in joints) joint.Projects = true;
        foreach (Collider collider in _colliderList) collider.Enabled = false;
        foreach ((SceneObject limb, int layer) in _oldCollisionLayers) limb.Layer = layer;
        _oldCollisionLayers.Clear();
        if (IsRagdolled)
        {
            _rising = RiseTime;
            for (int i = 0; i < _poses.Count; i++) _poses[i] = _poses[i] with { Fallen = Pose.Of(_poses[i].Limb) };
            Stand();
        }

        foreach (NavigationAgent agent in _navMeshAgents) agent.Enabled = true;
        if (SceneObject.Get<Animator>() is { } animator) animator.Enabled = true;
        TakeWeapons(LeftWeapon, LeftWeapons);
        TakeWeapons(RightWeapon, RightWeapons);
        IsRagdolled = false;
    }

    /// <summary>Ends a fall at once: the body goes, or whoever gets it next stands. What it held for others lies where it fell.</summary>
    internal void Rest()
    {
        LeaveToOthers(LeftWeapons);
        LeaveToOthers(RightWeapons);
        if (IsRagdolled) DeactivateRagdoll();
        if (_rising > 0) Stand();
        _rising = 0;
    }

    /// <summary>Pushes the limb that was hit.</summary>
    /// <param name="lastDamageNormal">Points out of the limb, against the push.</param>
    public void AddForce(Vector3 lastDamageHitPoint, Vector3 lastDamageNormal, float force) =>
        GetNearestRigidbody(lastDamageHitPoint)?.AddForce(-lastDamageNormal * force, lastDamageHitPoint);

    public void AddExplosiveForce(Vector3 explosionPos, float explosionRadius, float force, float upwardForce)
    {
        foreach (RigidBody body in _rigidbodyList) body.AddExplosionForce(force, explosionPos, explosionRadius, upwardForce);
    }

    public RigidBody? GetNearestRigidbody(Vector3 pos)
    {
        RigidBody? nearest = null;
        float least = float.PositiveInfinity;
        foreach (RigidBody body in _rigidbodyList)
        {
            float distance = Vector3.DistanceSquared(body.Position, pos);
            if (body.IsAlive && distance < least) (nearest, least) = (body, distance);
        }

        return nearest;
    }

    public void ApplyWeaponImpulse(RigidBody rb)
    {
        rb.AddForce(new Vector3(0, SharedRandom.NextFloat(80, 200), 0));
        float x = SharedRandom.NextFloat(-200, 200), y = SharedRandom.NextFloat(-200, 200);
        rb.AddTorque(new Vector3(x, y, SharedRandom.NextFloat(-200, 200)));
    }

    protected override void WhenStarted()
    {
        if (LeftWeapon is not { IsAlive: true }) LeftWeapon = SceneObject.GetNamedChild("left_weapon");
        if (RightWeapon is not { IsAlive: true }) RightWeapon = SceneObject.GetNamedChild("right_weapon");
        SceneObject.GetAllBelow(_rigidbodyList, includeInactive: true);
        SceneObject.GetAllBelow(_navMeshAgents, includeInactive: true);

        // The others, as the box for taps, belong to the figure and not to a limb.
        SceneObject.GetAllBelow(_colliderList, includeInactive: true);
        _colliderList.RemoveAll(collider => collider.SceneObject.GetAbove<RigidBody>(includeInactive: true) is not { } body || !_rigidbodyList.Contains(body));
        DeactivateRagdoll();
    }

    /// <summary>Things that flew out of the hands lie beside the object, and would stay without it.</summary>
    protected override void WhenDestroyed()
    {
        foreach (SceneObject weapon in LeftWeapons.Concat(RightWeapons).Where(weapon => weapon is { IsAlive: true, Transform.Parent: null })) weapon.Destroy();
    }

    /// <summary>
    /// Puts the limbs back to where they stood, in each frame while the figure gets up: the animation may leave some of them alone.
    /// </summary>
    protected override void EachFrame()
    {
        if (_rising > 0) Stand();
    }

    /// <summary>Moves the limbs from where they lay on the ground into the pose that the animation has by now.</summary>
    protected override void AfterFrame()
    {
        if (_rising <= 0) return;
        _rising -= Time.Delta;
        float share = 1 - MathF.Max(_rising, 0) / RiseTime;
        share = share * share * (3 - 2 * share);
        foreach ((Transform limb, _, Pose fallen) in _poses) Pose.Lerp(fallen, Pose.Of(limb), share).Apply(limb);
    }

    private void Stand()
    {
        foreach ((Transform limb, Pose standing, _) in _poses) standing.Apply(limb);
    }

    private void Loosen(Collider collider)
    {
        if (!collider.IsAlive) return;
        collider.Enabled = true;
        if (collider.Layer == RagdollCollisionLayer) return;
        _oldCollisionLayers.Add((collider.SceneObject, collider.Layer));
        collider.SceneObject.Layer = RagdollCollisionLayer;
    }

    private void DropWeapons(SceneObject? hand, List<SceneObject> dropped)
    {
        if (hand is not { IsAlive: true }) return;
        while (hand.Transform.Children.Count > 0)
        {
            SceneObject weapon = hand.Transform.Children[0].SceneObject;
            dropped.Add(weapon);
            weapon.Transform.SetParent(null);
            RigidBody body = weapon.Get<RigidBody>() ?? weapon.Add<RigidBody>();
            if (weapon.Get<Collider>() is { } collider) Loosen(collider);
            ApplyWeaponImpulse(body);
        }
    }

    private static void LeaveToOthers(List<SceneObject> dropped) => dropped.RemoveAll(static weapon =>
    {
        if (!ScriptableUXObject.GameObjectToScriptableUXObjectMap.ContainsKey(weapon)) return false;
        weapon.Get<RigidBody>()?.DestroyNow();
        return true;
    });

    private static void TakeWeapons(SceneObject? hand, List<SceneObject> dropped)
    {
        if (hand is not { IsAlive: true }) return;
        foreach (SceneObject weapon in dropped)
        {
            if (!weapon.IsAlive) continue;
            weapon.Get<RigidBody>()?.DestroyNow();
            weapon.Transform.SetParent(hand.Transform);
            weapon.Transform.EulerAngles = new Vector3(0, 90, -90);
            weapon.Transform.LocalPosition = Vector3.Zero;
            if (weapon.Get<Collider>() is { } collider) collider.Enabled = false;
        }

        dropped.Clear();
    }

    /// <summary>A limb's place and rotation, seen from the limb above.</summary>
    private readonly record struct Pose(Vector3 Position, Quaternion Rotation)
    {
        public static Pose Of(Transform limb) => new(limb.LocalPosition, limb.LocalRotation);

        public static Pose Lerp(Pose from, Pose to, float share) =>
            new(Vector3.Lerp(from.Position, to.Position, share), Quaternion.Slerp(from.Rotation, to.Rotation, share));

        public void Apply(Transform limb) => (limb.LocalPosition, limb.LocalRotation) = (Position, Rotation);
    }
}
