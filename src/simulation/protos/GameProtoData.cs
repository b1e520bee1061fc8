/*
 * Holds the definitions, texts, shared expressions and functions of one data set in dictionaries
 * that may be null, and looks them up by id or text key. The static half of the class makes the
 * current set ProtoIDResolver.Resolver, so the static lookups by id end in the two instance
 * methods here. Scripts enter through ProtoBase.ScriptTryGet, which asks the Stored table first
 * and Extensions second.
 */
using System.Collections.Generic;
using CV.Core;
using CV.Core.Collections;
using CV.Praxel;

namespace CV.Ivra;

/// <summary>The definitions of an episode. Scripts read its extensions as members.</summary>
[ProtoName("proto_data")]
public partial class GameProtoData : ProtoBase, IProtoIDResolver, IScriptNameProvider, IScriptInspectable
{
    /// <summary>
    /// Filled by the first read of GlobalFunctionValues that finds GlobalFunctions set, and not
    /// reset here, so a dictionary assigned to GlobalFunctions after that isn't picked up.
    /// </summary>
    private IReadOnlyDictionary<string, IProtoValue>? _globalFunctionValues;

    public Dictionary<string, ProtoAnimSet>? AnimSets;

    /// <summary>The commands that have no name, by id.</summary>
    public Dictionary<int, ProtoAnonymousSimCommand>? AnonymousSimCommands;

    /// <summary>
    /// Reached only for keys that the script members don't answer, because ScriptFallback is asked
    /// last.
    /// </summary>
    public Dictionary<string, ProtoBase>? Extensions;
    public Dictionary<string, Expression>? GlobalExpressions;
    public Dictionary<string, ProtoFunc>? GlobalFunctions;
    public Dictionary<int, ProtoLogicGraph>? LogicGraphsByID;
    public Dictionary<int, IProtoIdentifiable>? ProtosByID;

    /// <summary>Named arguments that all messages share.</summary>
    public Dictionary<string, Expression>? SharedICUVariables;

    public Dictionary<int, ProtoValueCollection>? SharedValueCollections;
    public Dictionary<int, ProtoSharedValueOperation>? SharedValueOperations;
    public Dictionary<string, LocalizedString>? Strings;

    /// <summary>The named effects of the whole presentation.</summary>
    public Dictionary<string, ProtoEffect>? UXEffects;

    /// <summary>
    /// A stored entry pairs the member's name and its script name with a ref to the field. The
    /// ScriptMembers part adds computed values and a function, which have no field to refer to. The
    /// strings don't follow when a C# field is renamed.
    /// </summary>
    public static new readonly StoredMembers<GameProtoData> Stored = new(ProtoBase.Stored)
    {
        { "AnimSets", "anim_sets", data => ref data.AnimSets },
        { "AnonymousSimCommands", "anonymous_sim_commands", data => ref data.AnonymousSimCommands },
        { "Extensions", "extensions", data => ref data.Extensions },
        { "GlobalExpressions", "expressions", data => ref data.GlobalExpressions },
        { "GlobalFunctions", "functions", data => ref data.GlobalFunctions },
        { "LogicGraphsByID", "logic_graphs_by_id", data => ref data.LogicGraphsByID },
        { "ProtosByID", "protos_by_id", data => ref data.ProtosByID },
        { "SharedICUVariables", "shared_icuvariables", data => ref data.SharedICUVariables },
        { "SharedValueCollections", "shared_value_collections", data => ref data.SharedValueCollections },
        { "SharedValueOperations", "shared_value_operations", data => ref data.SharedValueOperations },
        { "Strings", "strings", data => ref data.Strings },
        { "UXEffects", "ux_effects", data => ref data.UXEffects },
        new ScriptMembers<GameProtoData>()
            .Value("global_function_values", data => data.GlobalFunctionValues.AsScriptDictionary())
            .Value("script_names", data => data.ScriptNames)
            .Function("get_proto_by_id", data => data.GetProtoByID),
    };

    /// <summary>The global functions as definitions of values.</summary>
    public IReadOnlyDictionary<string, IProtoValue>? GlobalFunctionValues => _globalFunctionValues ??=
        GlobalFunctions is null ? null : SelectDictionary.Create(GlobalFunctions, static function => (IProtoValue)function);

    /// <summary>
    /// GetType() makes a derived class answer with its own attribute alone, so one without a
    /// ProtoName gives an empty list. WithProtoData puts the set into a scope under these names,
    /// for this class "proto_data".
    /// </summary>
    public IReadOnlyList<string> ScriptNames => ProtoNameAttribute.Of(GetType());

    protected override StoredMembers Members => Stored;

    protected override object? ScriptFallback => Extensions;

    /// <summary>
    /// Turns the null of the tolerant lookup into an exception that carries the id.
    /// </summary>
    public IProtoIdentifiable GetProtoByID(int id) => GetOrDefaultProtoByID(id) ?? throw new ProtoNotFoundException(id);

    public IProtoIdentifiable? GetOrDefaultProtoByID(int id) => ProtosByID.GetOrDefault(id);

    /// <summary>An empty text for a key that the set lacks.</summary>
    public LocalizedString GetLocString(string? key) => GetLocString(key, Strings);
}
