using System;
using System.Collections.Generic;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>
/// The bones of a model by name, or by the aliases that its definition has for them. The model itself stands in for a bone that it doesn't
/// have.
/// </summary>
/// <param name="findModel">Null as long as the model isn't loaded.</param>
public sealed class BoneInspector(Func<SceneObject?> findModel, IReadOnlyDictionary<string, string>? aliases) : IScriptInspectable
{
    private readonly Dictionary<string, SceneObject> _bones = [];

    public bool ScriptTryGet(object? key, out object? result) => (result = GetBone(key?.ToString())) is not null;

    private SceneObject? GetBone(string? name)
    {
        if (name is null) return null;
        if (_bones.TryGetValue(name, out SceneObject? known) && known.IsAlive) return known;
        string bone = aliases?.GetValueOrDefault(name) ?? name;
        if (bone.Length == 0 || findModel() is not { IsAlive: true } model) return null;
        // A part that is missing may still be loading.
        return Utility.GetNamedChild(model, bone) is { } found ? _bones[name] = found : model;
    }
}
