using System;
using System.Collections.Generic;
using System.Numerics;

namespace Stage.Drawing;

/// <summary>How a surface is drawn: a shader, and the values of its properties. A change shows on everything that uses the material.</summary>
public sealed class Material : EngineObject, IReadFromData
{
    /// <summary>How a texture repeats unless a material says so: once, without an offset.</summary>
    internal static readonly Vector4 DefaultTiling = new(1, 1, 0, 0);

    private readonly ShaderValues _values = new();
    private readonly ShaderValues _tilings = new();
    private readonly SortedSet<string> _defined = new(StringComparer.Ordinal);
    private Shader? _used;
    private int? _queue;

    /// <summary>For a renderer's copy: where it finds the textures that aren't set on it, and those that are.</summary>
    private Material? _original;
    private HashSet<ShaderProperty>? _setTextures;

    // Values from data files. Values that the program sets win over them.

    /// <summary>The shader's name.</summary>
    [Authored] private string? _shader = null;
    [Authored] private List<string> _keywords = [];
    [Authored] private Dictionary<string, float> _numbers = [];
    [Authored] private Dictionary<string, Colour> _colours = [];
    [Authored] private Dictionary<string, Vector4> _vectors = [];
    [Authored] private Dictionary<string, Texture> _textures = [];

    /// <summary>The tiling of textures: how often they repeat, then their offset.</summary>
    [Authored] private Dictionary<string, Vector4> _places = [];

    public Material(Shader? shader) => _used = shader;

    /// <summary>A copy, with the same name.</summary>
    public Material(Material original)
    {
        Name = original.Name;
        Shader = original.Shader;
        CopyFrom(original);
    }

    private Material()
    {
    }

    /// <summary>Values that the new shader doesn't have are kept for the next one.</summary>
    public Shader? Shader
    {
        get => IsAlive ? _used ??= FindShader() : null;
        set
        {
            if (IsAlive) (_used, _shader) = (value, null);
        }
    }

    /// <summary>The shader's, until it is set; see <see cref="RenderQueue"/>.</summary>
    [Authored]
    public int Queue
    {
        get => IsAlive ? _queue ?? Shader?.Queue ?? 0 : 0;
        set
        {
            if (IsAlive) _queue = value;
        }
    }

    /// <summary>The main colour, "_Color".</summary>
    public Colour Colour { get => GetColour(ShaderProperty.Colour); set => SetColour(ShaderProperty.Colour, value); }

    /// <summary>"_MainTex".</summary>
    public Texture? MainTexture
    {
        get => GetTexture(ShaderProperty.MainTexture);
        set => SetTexture(ShaderProperty.MainTexture, value);
    }

    public Vector2 MainTextureOffset
    {
        get => GetTextureOffset(ShaderProperty.MainTexture);
        set => SetTextureOffset(ShaderProperty.MainTexture, value);
    }

    public Vector2 MainTextureScale
    {
        get => GetTextureScale(ShaderProperty.MainTexture);
        set => SetTextureScale(ShaderProperty.MainTexture, value);
    }

    public IReadOnlyCollection<string> Keywords => IsAlive ? _defined : [];

    internal ShaderValues Values => _values;

    /// <summary>Counts the changes of its values.</summary>
    internal int Version => _values.Version + _tilings.Version;

    /// <summary>All keywords in one text, to be compared.</summary>
    internal string KeywordList { get; private set; } = "";

    /// <summary>Takes over all values, keywords and the queue, but neither the shader nor the name.</summary>
    public void CopyFrom(Material original)
    {
        if (!IsAlive || !original.IsAlive || ReferenceEquals(this, original)) return;
        _values.CopyFrom(original._values);
        _tilings.CopyFrom(original._tilings);
        _queue = original._queue;
        _defined.Clear();
        _defined.UnionWith(original._defined);
        KeywordList = original.KeywordList;
        _original = null;
        if (original is not { _original: not null, Shader: { } shader }) return;
        foreach ((ShaderProperty property, ShaderPropertyKind kind) in shader.Text.Kinds)
        {
            if (kind == ShaderPropertyKind.Texture) SetTexture(property, original.GetTexture(property));
        }
    }

    /// <summary>Whether its shader has such a property.</summary>
    public bool Has(ShaderProperty property) => Shader is { } shader && shader.Has(property);

    public float GetFloat(ShaderProperty property) => Get(property).Numbers.X;

    public void SetFloat(ShaderProperty property, float value) => Set(property, new(new Vector4(value, 0, 0, 0)));

    public int GetInt(ShaderProperty property) => (int)Get(property).Numbers.X;

    public void SetInt(ShaderProperty property, int value) => SetFloat(property, value);

    public Vector4 GetVector(ShaderProperty property) => Get(property).Numbers;

    public void SetVector(ShaderProperty property, Vector4 value) => Set(property, new(value));

    public Colour GetColour(ShaderProperty property) => Colour.FromVector4(Get(property).Numbers);

    public void SetColour(ShaderProperty property, Colour value) => Set(property, new(value.ToVector4()));

    /// <summary>None where it wasn't set: the shader has something plain in its place.</summary>
    public Texture? GetTexture(ShaderProperty property) => IsAlive ? FindTexture(property) : null;

    public void SetTexture(ShaderProperty property, Texture? value)
    {
        Set(property, new(default, value));
        if (_original is not null) (_setTextures ??= []).Add(property);
    }

    public Vector2 GetTextureOffset(ShaderProperty property) => TilingOf(property) is var tiling ? new Vector2(tiling.Z, tiling.W) : default;

    /// <summary>In shares of the texture; beyond 1 it goes on as its wrap says.</summary>
    public void SetTextureOffset(ShaderProperty property, Vector2 value)
    {
        if (IsAlive) _tilings.Set(property, new(TilingOf(property) with { Z = value.X, W = value.Y }));
    }

    /// <summary>How often the texture repeats.</summary>
    public Vector2 GetTextureScale(ShaderProperty property) => TilingOf(property) is var tiling ? new Vector2(tiling.X, tiling.Y) : default;

    public void SetTextureScale(ShaderProperty property, Vector2 value)
    {
        if (IsAlive) _tilings.Set(property, new(TilingOf(property) with { X = value.X, Y = value.Y }));
    }

    public float[] GetFloats(ShaderProperty property) => Get(property).Reference is float[] values ? [.. values] : [];

    public void SetFloats(ShaderProperty property, ReadOnlySpan<float> values) => Set(property, new(default, values.ToArray()));

    public Colour[] GetColours(ShaderProperty property) => Get(property).Reference is Colour[] values ? [.. values] : [];

    public void SetColours(ShaderProperty property, ReadOnlySpan<Colour> values) => Set(property, new(default, values.ToArray()));

    public bool HasKeyword(string keyword) => IsAlive && _defined.Contains(keyword);

    /// <summary>Keywords are defined for the shader's compiler.</summary>
    public void SetKeyword(string keyword, bool on)
    {
        if (IsAlive && (on ? _defined.Add(keyword) : _defined.Remove(keyword))) KeywordList = string.Join(' ', _defined);
    }

    void IReadFromData.WhenRead()
    {
        foreach (string keyword in _keywords) SetKeyword(keyword, true);
        foreach ((string name, float value) in _numbers) SetFloat(name, value);
        foreach ((string name, Colour value) in _colours) SetColour(name, value);
        foreach ((string name, Vector4 value) in _vectors) SetVector(name, value);
        foreach ((string name, Texture value) in _textures) SetTexture(name, value);
        foreach ((string name, Vector4 value) in _places) _tilings.Set(name, new(value));
        Engine.Running?.Drawn.Expect(this);
    }

    internal override EngineObject CopyAlone() => new Material(this);

    /// <summary>A copy for one renderer. Textures of the original that come later show on it too, unless it has been given others.</summary>
    internal Material CopyForRenderer() => new(this) { _original = this };

    internal Vector4 TilingOf(ShaderProperty texture)
    {
        if (!IsAlive) return default;
        return _tilings.TryGet(texture, out ShaderValues.Value tiling) ? tiling.Numbers : DefaultTiling;
    }

    /// <summary>An original that was destroyed still says what it had.</summary>
    private Texture? FindTexture(ShaderProperty property) =>
        _original is not null && _setTextures?.Contains(property) != true ? _original.FindTexture(property)
        : _values.TryGet(property, out ShaderValues.Value value) && value.Reference is Texture { IsAlive: true } texture ? texture : null;

    /// <summary>Finds the shader when it is first needed: the file of a material can be read where there are no shaders.</summary>
    private Shader? FindShader()
    {
        if (_shader is null) return null;
        Shader? found = Drawing.Shader.Find(_shader);
        if (found is null) Log.Error($"There is no shader '{_shader}' for the material {Name}.");
        _shader = null;
        return found;
    }

    private ShaderValues.Value Get(ShaderProperty property)
    {
        if (!IsAlive) return default;
        if (!_values.TryGet(property, out ShaderValues.Value value)) Shader?.Text.Defaults.TryGet(property, out value);
        return value;
    }

    private void Set(ShaderProperty property, ShaderValues.Value value)
    {
        if (IsAlive) _values.Set(property, value);
    }
}
