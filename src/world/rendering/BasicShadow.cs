/*
 * Replaces the drawing of an object's own renderer with a copy of its mesh in a shared batch. On
 * enabling, BasicShadow hides the renderer and hands a ShadowInstance to the ShadowManager, which
 * copies the mesh into the SpriteBatch for that layer and material. Both sides then hold the same
 * ShadowInstance: BasicShadow writes place and visibility into it after each frame, and the
 * manager reads them to move the vertices before it renders. Disabling takes the entry out and
 * gives the renderer its earlier state back.
 */
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage;
using Stage.Drawing;
using Stage.Physics;

namespace CV.Praxel;

/// <summary>Lays the mesh of its object on the ground below. All shadows of a material are drawn together.</summary>
public class BasicShadow : ScriptBehaviour
{
    /// <summary>How high it lies above the ground.</summary>
    public float SurfaceOffset = 0.01f;

    /// <summary>The layers on which no shadow falls.</summary>
    public LayerMask IgnoreLayers;

    private ShadowInstance? _shadowInstance;
    private bool _wasRendererEnabled;

    public void RegisterShadow()
    {
        Renderer renderer = SceneObject.Get<Renderer>()!;
        _shadowInstance ??= new ShadowInstance();
        _wasRendererEnabled = renderer.Enabled;
        renderer.Enabled = false;
        // Without a living mesh nothing is registered, but the renderer is already hidden;
        // UnregisterShadow still restores it because the instance exists by now.
        if (SceneObject.Get<MeshFilter>()?.Mesh is not { IsAlive: true } mesh) return;
        (_shadowInstance.Position, _shadowInstance.Rotation, _shadowInstance.Scale) = (Transform.Position, Transform.Rotation, Transform.WorldScale);
        (_shadowInstance.Mesh, _shadowInstance.Material) = (mesh, renderer.SharedMaterial);
        (_shadowInstance.Layer, _shadowInstance.Visible) = (SceneObject.Layer, true);
        ShadowManager.Instance.RegisterShadow(_shadowInstance);
    }

    public void UnregisterShadow()
    {
        if (_shadowInstance is null) return;
        ShadowManager.UnregisterShadow(_shadowInstance);
        if (SceneObject.Get<Renderer>() is { } renderer) renderer.Enabled = _wasRendererEnabled;
    }

    protected override void WhenEnabled() => RegisterShadow();

    protected override void WhenDisabled() => UnregisterShadow();

    protected override void AfterFrame()
    {
        if (_shadowInstance is not { } shadow) return;
        // Starts a little above the object, 0.1 at the default offset, so that ground level with
        // its origin is still hit.
        var down = new Ray(Transform.Position + new Vector3(0, 10 * SurfaceOffset, 0), -Vector3.UnitY);
        // The mask is inverted, so the ray meets the layers that aren't ignored. On a miss Place
        // returns before it reads the position, so the one set below has no effect.
        shadow.Visible = Stage.Engine.Current.Physics.Cast(down, out RayHit hit, layers: ~IgnoreLayers.Value);
        shadow.Position = hit.Point + new Vector3(0, SurfaceOffset, 0);
        (shadow.Rotation, shadow.Scale) = (Transform.LocalRotation, Transform.LocalScale);
    }
}

/// <summary>A shadow as it is drawn.</summary>
public class ShadowInstance
{
    public bool Visible;
    public Vector3 Position;
    public Quaternion Rotation;
    public Vector3 Scale;
    /// <summary>
    /// Mesh, material and layer are read only on registration; a change to them needs another
    /// RegisterShadow, while the fields above take effect in each frame.
    /// </summary>
    public Mesh? Mesh;
    public Material? Material;
    public int Layer;
}

/// <summary>Draws all shadows when they have found their places, with one batch for each layer and material.</summary>
[FrameOrder(1000)]
public class ShadowManager : ScriptBehaviour
{
    private static ShadowManager? _instance;

    /// <summary>
    /// No two groups share both layer and material, and a group goes with its last entry.
    /// </summary>
    private readonly List<Group> _groups = [];

    /// <summary>The only manager, which outlives the scenes that have shadows.</summary>
    public static ShadowManager Instance
    {
        get
        {
            if (_instance is { IsAlive: true }) return _instance;
            var owner = new SceneObject("Shadow Manager");
            Stage.Engine.Current.Scenes.Keep(owner);
            return _instance = owner.Add<ShadowManager>();
        }
    }

    /// <summary>Begins to draw a shadow. One without a mesh or a material isn't drawn.</summary>
    public void RegisterShadow(ShadowInstance? shadow)
    {
        if (shadow is null) return;
        // Keeps a shadow from being entered twice. The old entry is sought in all groups, as the
        // layer or material may have changed since.
        UnregisterShadow(shadow);
        if (shadow is not { Mesh: { IsAlive: true } mesh, Material: { IsAlive: true } material }) return;
        Group? group = _groups.Find(other => other.Layer == shadow.Layer && other.Material == material);
        if (group is null)
        {
            _groups.Add(group = new Group(shadow.Layer, material, new SpriteBatch(material)));
            group.Batch.MarkDynamic();
        }

        SpriteBatchEntry sprite = group.Batch.AllocateSprite(mesh.Vertices.Length, mesh.GetIndices().Length / 3);
        sprite.SetVertices(mesh.Vertices);
        // Must come before Show, which writes these triangles into the batch's indices.
        sprite.SetTriangles(mesh.GetIndices());
        sprite.Show();
        group.Entries.Add(new ShadowSpriteEntry(sprite, shadow, [.. mesh.Vertices.ToArray().Select(static vertex => vertex.Position)]));
    }

    public static void UnregisterShadow(ShadowInstance shadow)
    {
        // Reads the field and not Instance, which would create a manager just to remove something
        // from it.
        if (_instance is not { IsAlive: true } manager) return;
        foreach (Group group in manager._groups)
        {
            int index = group.Entries.FindIndex(entry => entry.Shadow == shadow);
            if (index < 0) continue;
            group.Batch.ReleaseSprite(group.Entries[index].Sprite);
            group.Entries.RemoveAt(index);
            if (group.Entries.Count > 0) return;
            group.Batch.Destroy();
            // Changing the list inside its own loop works only because the method returns at once.
            manager._groups.Remove(group);
            return;
        }
    }

    protected override void AfterFrame()
    {
        foreach (Group group in _groups)
        {
            foreach (ShadowSpriteEntry entry in group.Entries) entry.Place();
            group.Batch.Render(group.Layer);
        }
    }

    protected override void WhenDestroyed()
    {
        foreach (Group group in _groups) group.Batch.Destroy();
        _groups.Clear();
    }

    private sealed record Group(int Layer, Material Material, SpriteBatch Batch)
    {
        public List<ShadowSpriteEntry> Entries { get; } = [];
    }

    /// <param name="Positions">The vertices of the mesh in its own space.</param>
    private sealed record ShadowSpriteEntry(SpriteBatchEntry Sprite, ShadowInstance Shadow, Vector3[] Positions)
    {
        public void Place()
        {
            Sprite.SetVisibility(Shadow.Visible);
            if (!Shadow.Visible) return;
            Matrix4x4 place = Matrix4x4.CreateScale(Shadow.Scale) * Matrix4x4.CreateFromQuaternion(Shadow.Rotation);
            place.Translation = Shadow.Position;
            // Starts from the stored positions each time, so movements don't add up. With scale 2,
            // no rotation and position (5, 0, 0), vertex (1, 0, 0) lands at (7, 0, 0).
            for (int i = 0; i < Sprite.NumVertices; i++) Sprite.SetPosition(i, Vector3.Transform(Positions[i], place));
        }
    }
}
