using System.Collections.Generic;
using System.Linq;
using CV.MayaSkinData;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <remarks>The clothes by their keys, and the materials of their meshes.</remarks>
public partial class ActorControllerMaya
{
    public string[] defaultParts = [];
    public string[] defaultColors = [];

    public PartTags? tags;
    public MayaSkinPartGroup?[] skinPartGroups = [];

    /// <summary>Colours for everything. Parts have others of their own.</summary>
    public MayaColorOptionGroup?[] baseColorOptions = [];

    /// <summary>The material of meshes that have no custom one.</summary>
    public Material? defaultMaterial;

    public List<RendererMaterial> customMaterials = [];

    /// <summary>All below, if the scene doesn't name them.</summary>
    public SkinnedMeshRenderer?[] allRenderers = [];

    private readonly Dictionary<string, MayaSkinPart> _parts = [];
    private readonly Dictionary<string, MayaColorOption> _colors = [];
    private readonly Dictionary<string, SkinnedMeshRenderer> _renderers = [];
    private readonly Dictionary<SkinnedMeshRenderer, RendererMaterial> _renderMaterials = [];
    private readonly List<string> _duplicatePartEntries = [];
    private Material? _generatedMaterial;

    [Authored(false)] public string[] partNames = [];
    [Authored(false)] public string[] colorAddresses = [];
    [Authored(false)] public string[] meshNames = [];
    [Authored(false)] public string[] tagNames = [];

    /// <summary>How many parts that the actor has on carry each tag.</summary>
    [Authored(false)] public Dictionary<string, int> activeTags = [];

    IEnumerable<Material> IMaterialOwner.OwnedMaterials => _renderMaterials.Values.Select(entry => entry.Instance).OfType<Material>();

    public MayaSkinPart? GetPartData(string? key) => key is null ? null : _parts.GetValueOrDefault(key);

    /// <summary>By the name of its object.</summary>
    public SkinnedMeshRenderer? GetRenderer(string name)
    {
        if (_renderers.Count == 0) ListRenderers();
        return _renderers.GetValueOrDefault(name);
    }

    /// <summary>The actor's own material, in which its clothes show.</summary>
    public Material? GetRenderedMaterial(SkinnedMeshRenderer renderer)
    {
        if (!_renderMaterials.TryGetValue(renderer, out RendererMaterial? entry)) return defaultMaterial;
        if (entry.Instance is { } material) return material;
        Log.Warning($"{renderer.Name} specifies a custom material but it was not set, returning default.");
        return defaultMaterial;
    }

    public bool HasTag(string? tag) => tag is not null && activeTags.ContainsKey(tag);

    public int TagCount(string? tag) => tag is null ? 0 : activeTags.GetValueOrDefault(tag);

    public Dictionary<string, int> TagData() => activeTags;

    /// <summary>Null for an unknown part.</summary>
    public string[]? GetPartTags(string? key) => GetPartData(key)?.tags;

    /// <summary>The keys of all parts that carry one of the tags: first those with the first tag.</summary>
    public string[] GetFilteredParts(string[]? tags) =>
        [.. (tags ?? []).SelectMany(tag => _parts.Where(entry => entry.Value.tags.Contains(tag)).Select(entry => entry.Key)).Distinct()];

    public override string[] GetDropdownOptions(string key) => key switch
    {
        "animations" => animations,
        "mesh" => meshNames,
        "tags" => tagNames,
        "parts" => partNames,
        "colors" => colorAddresses,
        _ => [],
    };

    protected override void WhenWoken()
    {
        if (allRenderers.Length == 0)
        {
            var found = new List<SkinnedMeshRenderer>();
            SceneObject.GetAllBelow(found, includeInactive: true);
            allRenderers = [.. found];
        }
        base.WhenWoken();
    }

    protected override void WhenEnabled()
    {
        if (_parts.Count > 0) return;
        activeTags = [];
        ListMaterials();
        ListRenderers();
        tagNames = [.. tags?.tags.Select(tag => tag.name) ?? []];
        ListParts();
        ListColors();
    }

    private void ListMaterials()
    {
        defaultMaterial ??= _generatedMaterial = new Material(Shader.Find("Corvane/CVActorUnlit")) { Name = "Default (Generated Please Replace)" };
        DestroyClones();
        foreach (RendererMaterial custom in customMaterials)
        {
            if (custom is { renderer: { } renderer, original: not null }) _renderMaterials.TryAdd(renderer, custom);
        }
        foreach (SkinnedMeshRenderer renderer in allRenderers.OfType<SkinnedMeshRenderer>())
            _renderMaterials.TryAdd(renderer, new RendererMaterial { renderer = renderer, original = defaultMaterial });
        // From the start the meshes are drawn with what is the actor's own.
        foreach (RendererMaterial entry in _renderMaterials.Values) entry.Reset();
    }

    private void ListRenderers()
    {
        _renderers.Clear();
        foreach (SkinnedMeshRenderer renderer in allRenderers.OfType<SkinnedMeshRenderer>()) _renderers.TryAdd(renderer.Name, renderer);
        meshNames = [.. _renderers.Keys];
    }

    private void ListParts()
    {
        _duplicatePartEntries.Clear();
        foreach (MayaSkinPartGroup group in skinPartGroups.OfType<MayaSkinPartGroup>())
        {
            foreach (MayaSkinPart part in group.parts)
            {
                if (!_parts.TryAdd($"{group.Name}/{part.name}", part)) _duplicatePartEntries.Add($"{group.Name}/{part.name}");
            }
        }
        partNames = [.. _parts.Keys];
    }

    private void ListColors()
    {
        _colors.Clear();
        Add("", baseColorOptions);
        foreach (MayaSkinPartGroup group in skinPartGroups.OfType<MayaSkinPartGroup>())
        {
            foreach (MayaSkinPart part in group.parts) Add($"{group.Name}/{part.name}/", part.colorOptions);
        }
        colorAddresses = [.. _colors.Keys];

        void Add(string path, MayaColorOptionGroup?[] groups)
        {
            foreach (MayaColorOptionGroup group in groups.OfType<MayaColorOptionGroup>())
            {
                foreach (MayaColorOption option in group.options) _colors.TryAdd($"{path}{group.Name}/{option.name}", option);
            }
        }
    }

    private void DestroyMaterials()
    {
        DestroyClones();
        _generatedMaterial?.DestroyNow();
    }

    private void DestroyClones()
    {
        foreach (RendererMaterial entry in _renderMaterials.Values) entry.Forget();
        _renderMaterials.Clear();
    }

    /// <summary>The material of a mesh, as its file says it and as the actor changes it.</summary>
    [Authored]
    public sealed class RendererMaterial
    {
        public SkinnedMeshRenderer? renderer;
        public Material? original;

        private Material? _clone;

        /// <summary>The renderer's own, which it is drawn with from here on.</summary>
        public Material? Instance
        {
            get
            {
                if (original is null) return null;
                _clone ??= new Material(original);
                // Adopted: a renderer that is asked for its materials would make others.
                if (renderer is { IsAlive: true } && renderer.SharedMaterial != _clone) renderer.Adopt([_clone]);
                return _clone;
            }
        }

        /// <summary>Takes the clothes off.</summary>
        public void Reset()
        {
            if (original is not null) Instance!.CopyFrom(original);
        }

        internal void Forget()
        {
            _clone?.DestroyNow();
            _clone = null;
        }
    }
}
