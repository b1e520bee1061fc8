using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// Settings of this device, by type and key: <c>prefs.float.volume</c>. The program's own ones, as <see cref="ProgramPreferences"/> lists
/// them, read as missing and can't be set.
/// </summary>
public sealed class IPrefsInspector(IPrefs prefs) : Inspector<IPrefs>(prefs)
{
    private static readonly ScriptMembers<IPrefsInspector> _members = new ScriptMembers<IPrefsInspector>()
        .Kept("bool", it => new Cache<bool>(it.Value))
        .Kept("float", it => new Cache<float>(it.Value))
        .Kept("int", it => new Cache<int>(it.Value))
        .Kept("string", it => new Cache<string>(it.Value));

    protected override ScriptMembers Members => _members;

    /// <summary>
    /// Gives every key a value that scripts read and set, with or without anything stored under it. What is stored is read once, until it
    /// is deleted.
    /// </summary>
    public sealed class Cache<T>(IPrefs prefs) : IScriptInspectable
    {
        private readonly Dictionary<string, PrefValue<T>> _cache = [];

        public bool ScriptTryGet(object? key, out object? result)
        {
            result = null;
            if (ScriptConvert.Convert<string?>(key) is not { } name) return false;
            IPrefs store = ProgramPreferences.Owns(name) ? ProgramPreferences.Hidden : prefs;
            if (!store.Has(name)) _cache.Remove(name);
            if (!_cache.TryGetValue(name, out PrefValue<T>? value)) _cache[name] = value = new PrefValue<T>(store, name, default);
            result = value;
            return true;
        }
    }
}
