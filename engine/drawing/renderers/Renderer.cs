using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>
/// Shows its object to cameras. It draws with shared materials until <see cref="Materials"/> is read: then it gets private copies, which
/// are destroyed with it.
/// </summary>
public abstract class Renderer : Component
{
    private readonly List<Material> _copies = [];
    private Material?[] _shared = [];
    private Material?[] _own = [];

    /// <summary>The first copy of each shared material.</summary>
    private Dictionary<Material, Material>? _copyOf;

    [Authored]
    public bool Enabled { get => IsSwitchedOn; set => IsSwitchedOn = value; }

    /// <summary>Among renderers whose materials have the same queue, those with a higher order are drawn later.</summary>
    [Authored]
    public int SortingOrder { get => Read(field); set => Change(ref field, value); }

    /// <summary>The index of the light map in <see cref="LightMaps.Table"/>; -1 for none.</summary>
    [Authored]
    public int LightMapIndex { get => Read(field); set => Change(ref field, value); } = -1;

    /// <summary>The renderer's part of the light map: the scale of the second UV, then the offset.</summary>
    [Authored]
    public Vector4 LightMapTiling { get => Read(field); set => Change(ref field, value); } = Material.DefaultTiling;

    /// <summary>One material for each part of the mesh. A change to it shows on all renderers that share it.</summary>
    [Authored]
    public Material?[] SharedMaterials
    {
        get => IsAlive ? [.. _shared] : [];
        set
        {
            if (!IsAlive) return;
            _shared = [.. value];
            _own = new Material?[value.Length];
            _copyOf = null;
        }
    }

    public Material? SharedMaterial
    {
        get => IsAlive && _shared.Length > 0 ? _shared[0] : null;
        set => SharedMaterials = _shared.Length > 1 ? [value, .. _shared[1..]] : [value];
    }

    /// <summary>Private materials: no other renderer draws with them. Reading them here copies the shared ones.</summary>
    public Material?[] Materials
    {
        get
        {
            RefreshParts();
            var materials = new Material?[IsAlive ? _shared.Length : 0];
            for (int i = 0; i < materials.Length; i++) materials[i] = Own(i);
            return materials;
        }
        set
        {
            if (!IsAlive) return;
            (Material?[] before, Material?[] ownBefore) = (_shared, _own);
            Dictionary<Material, Material>? copyOf = _copyOf;
            SharedMaterials = value;
            _copyOf = copyOf;
            for (int i = 0; i < value.Length; i++)
            {
                if (value[i] is not { } material || !_copies.Contains(material) && Array.IndexOf(ownBefore, material) < 0) continue;
                _own[i] = material;
                _shared[i] = i < before.Length ? before[i] : material;
            }
        }
    }

    public Material? Material
    {
        get
        {
            RefreshParts();
            return IsAlive && _shared.Length > 0 ? Own(0) : null;
        }
        set => Materials = _shared.Length > 1 ? [value, .. Drawn()[1..]] : [value];
    }

    /// <summary>
    /// Draws with materials that are this renderer's own, one for each part: <see cref="Materials"/> gives them back, not copies. They
    /// stay the caller's to destroy.
    /// </summary>
    public void Adopt(Material?[] materials)
    {
        if (!IsAlive) return;
        SharedMaterials = materials;
        _own = [.. materials];
    }

    /// <summary>The material that a part is drawn with, shared or private.</summary>
    public Material? MaterialOf(int part)
    {
        if (part >= _shared.Length) return null;
        if (_own[part] is { IsAlive: true } own) return own;
        return _shared[part] is { IsAlive: true } shared ? shared : null;
    }

    /// <summary>The box around the visible shape, along the axes of the world.</summary>
    public virtual Bounds Bounds => IsAlive ? LocalBounds.Moved(Transform.LocalToWorld) : default;

    /// <summary>The box around the visible shape in the space of its object.</summary>
    public abstract Bounds LocalBounds { get; }

    /// <summary>Whether an enabled camera has it in its view.</summary>
    public bool IsVisible => IsOn && Engine.Current.Drawn.IsSeen(this);

    /// <summary>Set by a component that makes the mesh: brings the parts up to date, so that their materials can always be read.</summary>
    internal Action? MakeParts { get; set; }

    /// <summary>The number of parts, each with a material.</summary>
    internal virtual int PartCount => 1;

    /// <summary>Replaces the main texture of the materials; none to keep it.</summary>
    internal virtual Texture? Texture => null;

    /// <summary>How many pixels of its textures are a unit of its object, nearly everywhere; 0 where that isn't known.</summary>
    internal virtual float PixelsPerUnit => 0;

    /// <summary>The material to draw with for a shared one: its first private copy, if there is one.</summary>
    internal Material DrawnFor(Material shared) => _copyOf?.GetValueOrDefault(shared) is { IsAlive: true } copy ? copy : shared;

    /// <summary>
    /// Replaces the parts, for a mesh whose parts come and go. Materials are drawn with the copies that were made of them before, and those
    /// among <paramref name="adopted"/> are the renderer's own, as in <see cref="Adopt"/>.
    /// </summary>
    internal void ChangeParts(IReadOnlyCollection<Material?> materials, ICollection<Material> adopted)
    {
        _shared = [.. materials];
        _own = Array.ConvertAll(_shared, material =>
        {
            if (material is null || adopted.Contains(material)) return material;
            Material drawn = DrawnFor(material);
            return drawn != material ? drawn : null;
        });
    }

    /// <summary>Sets a property on private copies of all materials that have it.</summary>
    internal void SetOwn(ShaderProperty property, Vector4 value)
    {
        for (int i = 0; i < _shared.Length; i++)
        {
            if (MaterialOf(i)?.Has(property) == true) Own(i)!.SetVector(property, value);
        }
    }

    /// <summary>Adds the shapes of a part.</summary>
    internal abstract void Draw(Painter painter, int part);

    private protected override void SwitchOn()
    {
        Engine.Current.Drawn.Add(this);
        base.SwitchOn();
    }

    private protected override void SwitchOff()
    {
        Engine.Current.Drawn.Remove(this);
        base.SwitchOff();
    }

    private protected override void WhenObjectRests()
    {
        base.WhenObjectRests();
        if (!IsDying) return;
        foreach (Material copy in _copies) copy.DestroyNow();
    }

    /// <summary>The component that makes the parts may read materials meanwhile.</summary>
    private void RefreshParts()
    {
        if (!IsAlive || MakeParts is not { } make) return;
        MakeParts = null;
        Guarded.Run(make);
        MakeParts = make;
    }

    private Material?[] Drawn()
    {
        var drawn = new Material?[_shared.Length];
        for (int i = 0; i < drawn.Length; i++) drawn[i] = _own[i] ?? _shared[i];
        return drawn;
    }

    private Material? Own(int part)
    {
        if (_own[part] is { IsAlive: true } own) return own;
        if (_shared[part] is not { IsAlive: true } shared || _copies.Contains(shared)) return _shared[part];
        Material copy = shared.CopyForRenderer();
        _copies.RemoveAll(static one => !one.IsAlive);
        _copies.Add(copy);
        if (DrawnFor(shared) == shared) (_copyOf ??= [])[shared] = copy;
        return _own[part] = copy;
    }
}
