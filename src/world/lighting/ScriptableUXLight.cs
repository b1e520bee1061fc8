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

    /// <summary>Scripts share the values of <see cref="Of"/>.</summary>
    public ScriptableUXLight(CVLight? light)
    {
        Position.Scope = Color.Scope = TintMultiply.Scope = TintAdd.Scope = "UX";
        if (light is not { IsAlive: true }) return;
        _light = light;
        Read(light);

        Listen(Position, (light, self) => light.Transform.Position = self.Position.Get().ToVector3());
        Listen(Range, (light, self) => light.Range = (float)self.Range.Get(), true);
        Listen(Intensity, (light, self) => light.Intensity = (float)self.Intensity.Get(), true);
        Listen(Color, (light, self) => light.Color = self.Color.Get().ToEngineColor(), true);
        Listen(Enabled, (light, self) => light.SceneObject.SetActive(self.Enabled.Get()));
        Listen(CullingMask, (light, self) => light.CullingMask = self.CullingMask.Get());
        Listen(TintMultiply, (light, self) => light.TintMultiply = self.TintMultiply.Get().ToEngineColor());
        Listen(TintAdd, (light, self) => light.TintAdd = self.TintAdd.Get().ToEngineColor());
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
        light.Script.Read(light);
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

    /// <summary>Scripts' numbers are more exact than the light's: those that came from here stay as they are.</summary>
    private void Read(CVLight light)
    {
        if (light.Transform.Position != Position.Get().ToVector3()) Position.Set(light.Transform.Position.ToFVector3());
        if (light.Range != (float)Range.Get()) Range.Set((FixedPointNumber)light.Range);
        if (light.Intensity != (float)Intensity.Get()) Intensity.Set((FixedPointNumber)light.Intensity);
        Color.Set(new CVColor(light.Color));
        Enabled.Set(light.SceneObject.IsActive);
        CullingMask.Set(light.CullingMask);
        TintMultiply.Set(new CVColor(light.TintMultiply));
        TintAdd.Set(new CVColor(light.TintAdd));
    }

    /// <summary>Lives as long as this object, which the value's event doesn't keep.</summary>
    private void Listen(IBindable value, Action<CVLight, ScriptableUXLight> push, bool applies = false) => value.OnChange?.Add(this, self =>
    {
        if (self._light is not { IsAlive: true } light) return;
        push(light, self);
        if (applies) light.ApplyLightSettings();
    });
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
