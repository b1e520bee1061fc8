using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Stage;
using Stage.Drawing;

namespace CV.Praxel;

/// <summary>A light as values that scripts set, bind and move. Without a light, or when it is gone, they do nothing.</summary>
public class ScriptableUXLight : IScriptInspectable
{
    public static readonly ScriptableUXLight NullLight = new(null);

    private static readonly ScriptMembers<ScriptableUXLight> _members = new ScriptMembers<ScriptableUXLight>()
        .Value("position", light => light.Position)
        .Value("range", light => light.Range)
        .Value("intensity", light => light.Intensity)
        .Value("color", light => light.Color)
        .Value("enabled", light => light.Enabled)
        .Value("culling_mask", light => light.CullingMask)
        .Value("tint_multiply", light => light.TintMultiply)
        .Value("tint_add", light => light.TintAdd);

    private readonly CVLight? _light;
    private readonly IPart[] _parts = [];

    /// <summary>Scripts share the values of <see cref="Of"/>.</summary>
    public ScriptableUXLight(CVLight? light)
    {
        Position.Scope = Color.Scope = TintMultiply.Scope = TintAdd.Scope = "UX";
        if (light is not { IsAlive: true }) return;
        _light = light;
        _parts =
        [
            new Part<FVector3>(light, Position, it => it.Transform.Position.ToFVector3(), (it, place) => it.Transform.Position = place.ToVector3()),
            new Part<FixedPointNumber>(light, Range, it => (FixedPointNumber)it.Range, (it, range) => it.Range = (float)range, true),
            new Part<FixedPointNumber>(
                light, Intensity, it => (FixedPointNumber)it.Intensity, (it, intensity) => it.Intensity = (float)intensity, true),
            new Part<CVColor>(light, Color, it => new CVColor(it.Color), (it, colour) => it.Color = colour.ToEngineColor(), true),
            new Part<bool>(light, Enabled, it => it.SceneObject.IsActive, (it, on) => it.SceneObject.SetActive(on)),
            new Part<int>(light, CullingMask, it => it.CullingMask, (it, layers) => it.CullingMask = layers),
            new Part<CVColor>(light, TintMultiply, it => new CVColor(it.TintMultiply), (it, tint) => it.TintMultiply = tint.ToEngineColor()),
            new Part<CVColor>(light, TintAdd, it => new CVColor(it.TintAdd), (it, tint) => it.TintAdd = tint.ToEngineColor()),
        ];
    }

    /// <summary>In the world.</summary>
    public ScriptVector3 Position { get; } = new();

    public VarValue<FixedPointNumber> Range { get; } = new(FixedPointNumber.Zero, "UX");
    public VarValue<FixedPointNumber> Intensity { get; } = new(FixedPointNumber.Zero, "UX");
    public ScriptColor Color { get; } = new(CVColor.white);

    /// <summary>Whether the light's object is active.</summary>
    public VarValue<bool> Enabled { get; } = new(false, "UX");

    public VarValue<int> CullingMask { get; } = new(LayerMask.Everything, "UX");
    public ScriptColor TintMultiply { get; } = new(CVColor.white);
    public ScriptColor TintAdd { get; } = new(CVColor.black);

    internal CVLight? Light => _light;

    /// <summary>The one that all scripts share. Its values are those that the light has now, whatever changed it.</summary>
    public static ScriptableUXLight Of(CVLight? light)
    {
        if (light is not { IsAlive: true }) return NullLight;
        foreach (IPart part in light.Script._parts) part.Read();
        return light.Script;
    }

    /// <summary>An unknown name is an error.</summary>
    public static ScriptableUXLight GetLight(string? name) => Of(CVLight.LightsByName[name!]);

    /// <summary>Names of layers with commas between them, and those to leave out after a "~".</summary>
    public static int ParseCullingMaskDescription(string? description)
    {
        if (string.IsNullOrEmpty(description)) return LayerMask.Everything;
        ILookup<bool, string> layers = description.Split(',', StringSplitOptions.TrimEntries).ToLookup(static name => name.StartsWith('~'));
        int included = layers[false].Any() ? LayerMask.Of([.. layers[false]]) : LayerMask.Everything;
        return included & ~LayerMask.Of([.. layers[true].Select(static name => name[1..])]);
    }

    public virtual bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);

    private interface IPart
    {
        void Read();
    }

    /// <summary>
    /// A value and what the light has for it. The value's event doesn't keep it. What scripts have set stays as exact as it was until
    /// something else changes the light, and reading changes nothing there.
    /// </summary>
    private sealed class Part<T> : IPart
        where T : IEquatable<T>
    {
        private readonly CVLight _light;
        private readonly BindableValue<T> _value;
        private readonly Func<CVLight, T> _get;
        private readonly Action<CVLight, T> _set;
        private readonly bool _applies;
        private T _seen;
        private bool _isReading;

        public Part(CVLight light, BindableValue<T> value, Func<CVLight, T> get, Action<CVLight, T> set, bool applies = false)
        {
            (_light, _value, _get, _set, _applies) = (light, value, get, set, applies);
            value.Set(_seen = get(light));
            value.OnChange.Add(this, static part => part.Write());
        }

        public void Read()
        {
            T now = _get(_light);
            if (now.Equals(_seen)) return;
            _seen = now;
            _isReading = true;
            try
            {
                _value.Set(now);
            }
            finally
            {
                _isReading = false;
            }
        }

        private void Write()
        {
            if (_isReading || !_light.IsAlive) return;
            _set(_light, _value.Get());
            if (_applies) _light.ApplyLightSettings();
            _seen = _get(_light);
        }
    }
}

public static class ScriptableUXLightExtensions
{
    /// <summary>Gives an object the lights of its definition, by their names. Null where it has none.</summary>
    public static Dictionary<string, ScriptableUXLight>? CreateScriptLights(
        this IReadOnlyDictionary<string, ProtoLight>? lights, IScriptInspectable? context, SceneObject sceneObject)
    {
        var engineLights = new List<Light>();
        sceneObject.GetAllBelow(engineLights);
        foreach (Light light in engineLights)
        {
            if (light.SceneObject.Get<CVLight>() is null) light.SceneObject.Add<CVLight>();
        }
        if (lights is null) return null;

        SceneObject? holder = Utility.GetNamedChild(sceneObject, "ScriptLights");
        if (holder is null)
        {
            holder = new SceneObject("ScriptLights");
            holder.Transform.SetParent(sceneObject.Transform, false);
        }
        var result = new Dictionary<string, ScriptableUXLight>();
        foreach (ProtoLight proto in lights.Values)
        {
            string name = proto.Name ?? "";
            var owner = new SceneObject(name);
            ScriptableUXLight light = ScriptableUXLight.Of(owner.Add<CVLight>());
            owner.Transform.SetParent((Utility.GetNamedChild(sceneObject, proto.Parent) ?? holder).Transform, true);
            light.Color.Set(proto.Color);
            light.Range.Set(proto.Range);
            light.Intensity.Set(proto.Intensity);
            light.Enabled.Set(proto.Enabled);
            light.CullingMask.Set(ScriptableUXLight.ParseCullingMaskDescription(proto.Culling));
            if (proto.Position is not null) light.Position.Set(proto.Position.EvaluateAs<FVector3>(context));
            result[name] = light;
        }
        return result;
    }
}
