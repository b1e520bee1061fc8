using System;
using System.Collections.Generic;
using CV.Core;
using Stage;

namespace CV.Praxel;

/// <summary>
/// The bones of a model by name, or by the aliases that its definition has for them. The model itself stands in for a bone that it doesn't
/// have.
/// </summary>
/// <param name="model_">Null as long as the model isn't loaded.</param>
public sealed class BoneInspector(Func<SceneObject?> model_, IReadOnlyDictionary<string, string>? aliases_) : IScriptInspectable
{
    private readonly Dictionary<string, SceneObject> _bones = [];

    public bool ScriptTryGet(object? key_, out object? result_) => (result_ = GetBone(key_?.ToString())) is not null;

    private SceneObject? GetBone(string? name)
    {
        if (name is null) return null;
        if (_bones.TryGetValue(name, out SceneObject? known) && known.IsAlive) return known;
        string bone = aliases_?.GetValueOrDefault(name) ?? name;
        if (bone.Length == 0 || model_() is not { IsAlive: true } model) return null;
        // A part that is missing may still be loading.
        return Utility.GetNamedChild(model, bone) is { } found ? _bones[name] = found : model;
    }
}
