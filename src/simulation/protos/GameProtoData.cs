using System;
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;

namespace CV.Ivra;

/// <summary>The definitions of an episode.</summary>
public class GameProtoData : ProtoBase, IProtoIDResolver, IScriptNameProvider
{
    private static GameProtoData? _loadedData;

    /// <summary>The set that was loaded last.</summary>
    public static GameProtoData? LoadedData
    {
        get => _loadedData;
        internal set
        {
            _loadedData = value;
            ProtoIDResolver.Resolver = value;
            ProtoDataChanged?.Invoke();
        }
    }

    public static event Action? ProtoDataChanged;

    private static readonly OrderedDictionary<string, GameProtoData> _sets = [];

    public static GameProtoData? GetLoadedData(string? name) => name is null ? null : _sets.GetValueOrDefault(name);

    public static void LoadData(string name, GameProtoData set)
    {
        if (_sets.TryAdd(name, set)) LoadedData = set;
        else Stage.Log.Warning($"taken {name}");
    }

    public static void UnloadData(string name)
    {
        if (!_sets.Remove(name, out GameProtoData? set)) return;
        if (set == LoadedData) LoadedData = _sets.Count == 0 ? null : _sets.GetAt(_sets.Count - 1).Value;
        else ProtoDataChanged?.Invoke();
    }

    public static void MakeCurrent(string name)
    {
        if (!_sets.Remove(name, out GameProtoData? set)) return;
        _sets.Add(name, set);
        if (set != LoadedData) LoadedData = set;
    }

    public static void ClearLoadedData()
    {
        _sets.Clear();
        LoadedData = null;
    }

    /// <summary>Named arguments that all messages share.</summary>
    public Dictionary<string, Expression>? SharedICUVariables;

    public Dictionary<string, ProtoFunc>? GlobalFunctions;

    public Dictionary<int, IProtoIdentifiable>? ProtosByID;

    /// <summary>The global functions as definitions of values.</summary>
    public IReadOnlyDictionary<string, IProtoValue>? GlobalFunctionValues =>
        GlobalFunctions is null ? null : SelectDictionary.Create(GlobalFunctions, static function => (IProtoValue)function);

    public IReadOnlyList<string> ScriptNames { get; } = ["proto_data"];

    public IProtoIdentifiable GetProtoByID(int id) => GetOrDefaultProtoByID(id) ?? throw new ProtoNotFoundException(id);

    public IProtoIdentifiable? GetOrDefaultProtoByID(int id) => ProtosByID.GetOrDefault(id);
}
