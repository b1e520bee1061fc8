using System;
using System.Collections.Generic;

namespace Stage.Content;

/// <summary>The targets of a file's references: objects in it, and loaded assets.</summary>
internal sealed class Links
{
    /// <summary>For values that refer to nothing.</summary>
    public static readonly Links None = new();

    /// <summary>By the ids that the file gives them; the root's is empty.</summary>
    public Dictionary<string, SceneObject> Objects { get; } = [];

    /// <summary>The assets that could be loaded. Missing ones have been reported.</summary>
    public Dictionary<AssetReference, object> Assets { get; } = [];

    /// <summary>The object of that id, or a component of it.</summary>
    public EngineObject? Find(string id, Type type, FileLocation location)
    {
        if (!Objects.TryGetValue(id, out SceneObject? found)) Problems.Add(location, $"there is no object '#{id}' in this file");
        else if (Part(found, type) is { } part) return part;
        else Problems.Add(location, $"'#{id}' has no {type.Name}");
        return null;
    }

    public SceneObject? FindTemplate(string? address) =>
        address is null ? null : Assets.GetValueOrDefault(new AssetReference(address, typeof(SceneObject))) as SceneObject;

    public object? Find(AssetReference reference, Type type, FileLocation location)
    {
        if (!Assets.TryGetValue(reference, out object? asset)) return null;
        if (asset is not SceneObject template) return asset;
        EngineObject? part = Part(template, type);
        if (part is null) Problems.Add(location, $"'{reference.Address}' has no {type.Name}");
        return part;
    }

    private static EngineObject? Part(SceneObject found, Type type) => type.IsInstanceOfType(found) ? found : found.Get(type);
}

/// <summary>An asset that a file refers to, as the type that it asks for.</summary>
internal readonly record struct AssetReference(string Address, Type Type);
