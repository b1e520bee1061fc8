using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <remarks>The sets that are loaded, by name. They are never merged: the current one alone resolves ids and gives texts.</remarks>
public partial class GameProtoData
{
    private static readonly OrderedDictionary<string, GameProtoData> _loaded = [];

    public static event Action? ProtoDataChanged;

    /// <summary>The current set: the one that was loaded or made current last.</summary>
    public static GameProtoData? LoadedData { get; private set; }

    /// <summary>Makes the set current. One whose name is taken is dropped.</summary>
    public static void LoadData(string name, GameProtoData data)
    {
        if (_loaded.TryAdd(name, data)) Update();
        else Stage.Log.Warning($"Data are already loaded as \"{name}\"");
    }

    public static void UnloadData(string name)
    {
        if (_loaded.Remove(name)) Update();
    }

    public static void ClearLoadedData()
    {
        _loaded.Clear();
        Update();
    }

    /// <summary>For a set that stayed loaded while another one was current.</summary>
    public static void MakeCurrent(string name)
    {
        int place = _loaded.IndexOf(name);
        if (place < 0 || place == _loaded.Count - 1) return;
        GameProtoData data = _loaded.GetAt(place).Value;
        _loaded.RemoveAt(place);
        _loaded.Add(name, data);
        Update();
    }

    public static GameProtoData? GetLoadedData(string? name) => name is null ? null : _loaded.GetValueOrDefault(name);

    /// <inheritdoc cref="GetLocString(string?)"/>
    public static LocalizedString GetLocString(string? key, IReadOnlyDictionary<string, LocalizedString>? strings) =>
        key is null ? LocalizedString.Empty : strings?.GetValueOrDefault(key) ?? LocalizedString.Empty;

    /// <summary>A text of the current set.</summary>
    public static LocalizedString LocString(string? key) => GetLocString(key, LoadedData?.Strings);

    public static LocalizedString LocStringFormat(string? key, params object?[]? args) => LocString(key).Format(args);

    private static void Update()
    {
        LoadedData = _loaded.Count == 0 ? null : _loaded.GetAt(_loaded.Count - 1).Value;
        ProtoIDResolver.Resolver = LoadedData;
        ProtoDataChanged?.Invoke();
    }
}

public static class GameProtoDataExtensions
{
    /// <summary>A scope that also names the definitions, the current ones if not said. Without any it is the given one.</summary>
    public static IScriptInspectable? WithProtoData(this IScriptInspectable? context, GameProtoData? data = null)
    {
        data ??= GameProtoData.LoadedData;
        return data is null ? context : context.With(data.ScriptNames, data);
    }
}
