using System;
using System.Collections.Generic;

namespace Stage.Content;

/// <summary>The settings that a scene's file may have beside its objects: fog, light and the like.</summary>
public sealed class SceneSettingKinds
{
    private readonly Dictionary<string, Type> _kinds = [];

    /// <summary>
    /// Scene files may have a setting of this name. It is read as a record of that type, and arrives with
    /// <see cref="Scenes.SettingsRead"/> before the scene wakes.
    /// </summary>
    public void Add<T>(string name) where T : class, new() => _kinds[name] = typeof(T);

    internal Type? Find(string name) => _kinds.GetValueOrDefault(name);
}
