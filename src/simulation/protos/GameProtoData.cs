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
