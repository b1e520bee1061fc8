using System;
using System.Collections;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>A change of values that players share, which the server checks and carries out.</summary>
public partial class ProtoSharedValueOperation : ProtoBase, IScriptInspectable
{
    /// <summary>Parameters that are computed on the server. They win over those that are sent.</summary>
    public Dictionary<string, Expression>? DecodeParams;

    public List<Effect>? Effects;
    public Dictionary<string, LocalizedString>? Errors;
    public Dictionary<string, ExpressionMap>? ExternalFetch;

    /// <summary>The shared values that are read, by the names that scripts use.</summary>
    public Dictionary<string, Expression>? Fetch;

    public Expression? FetchSim;
    public int ID;

    /// <summary>The shared values that are changed, by the names that scripts use.</summary>
    public Dictionary<string, Expression>? Lock;

    public string? Name;
    public Dictionary<string, Expression>? Params;
    public List<Requirement>? Requirements;
    public Expression? Return;

    public static new readonly StoredMembers<ProtoSharedValueOperation> Stored = new(ProtoBase.Stored)
    {
        { "DecodeParams", operation => ref operation.DecodeParams },
        { "Effects", operation => ref operation.Effects },
        { "Errors", operation => ref operation.Errors },
        { "ExternalFetch", operation => ref operation.ExternalFetch },
        { "Fetch", operation => ref operation.Fetch },
        { "FetchSim", operation => ref operation.FetchSim },
        { "ID", operation => ref operation.ID },
        { "Lock", operation => ref operation.Lock },
        { "Name", operation => ref operation.Name },
        { "Params", operation => ref operation.Params },
        { "Requirements", operation => ref operation.Requirements },
        { "Return", operation => ref operation.Return },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>The values behind each name. What isn't shared is left out.</summary>
    public static Dictionary<string, List<ISharedValue>>? ExtractSharedValues(
        IReadOnlyDictionary<string, Expression>? map, IScriptInspectable? context)
    {
        if (map is null) return null;
        var found = new Dictionary<string, List<ISharedValue>>();
        foreach ((string name, Expression expression) in map)
        {
            object? value = expression.Evaluate(context);
            if (ScriptConvert.TryConvert(value, out ISharedValue? single) && single is not null) found[name] = [single];
            else if (ScriptConvert.TryConvertToArray(value, out ISharedValue?[]? several)) found[name] = [.. several.OfType<ISharedValue>()];
        }
        return found;
    }

    /// <summary>
    /// The keys that tell values apart, by the values' ids. The tables take the name, the schema and the place in a list.
    /// </summary>
    public static Dictionary<int, object?>? SplitIntoKeyParams(
        IReadOnlyDictionary<string, List<ISharedValue>>? values, Dictionary<int, object?> names, Dictionary<int, object?> schemas,
        Dictionary<int, object?> indices)
    {
        if (values is null) return null;
        var keys = new Dictionary<int, object?>();
        foreach ((string name, List<ISharedValue> list) in values)
        {
            for (int i = 0; i < list.Count; i++)
            {
                int id = list[i].SharedInstanceID;
                names.Add(id, name);
                schemas.Add(id, list[i].SharedSchemaID);
                if (list.Count > 1) indices.Add(id, i);
                keys.Add(id, list[i].SharedKeyParams);
            }
        }
        return keys;
    }

    /// <summary>The keys by which the server finds the values. Null where the operation reads and changes none.</summary>
    public Dictionary<string, object?>? EvaluateValueSharedKeyParams(IScriptInspectable? context)
    {
        if (Fetch is null && Lock is null) return null;
        Dictionary<int, object?> names = [], schemas = [], indices = [];
        var result = new Dictionary<string, object?> { ["names"] = names, ["schemas"] = schemas, ["indices"] = indices };
        if (SplitIntoKeyParams(ExtractSharedValues(Fetch, context), names, schemas, indices) is { } fetched) result["fetch"] = fetched;
        if (SplitIntoKeyParams(ExtractSharedValues(Lock, context), names, schemas, indices) is { } locked) result["lock"] = locked;
        return result;
    }

    /// <summary>The operation as the server carries it out: its values are named by the keys under which the server keeps them.</summary>
    public Dictionary<string, object?> Decode(Dictionary<string, object?> request, object? externalIDs, Simulation? sim)
    {
        var parameters = request.GetOrDefault("params") as Dictionary<string, object?>;
        Context context = Context.Create(parameters, sim?.Context ?? ScriptFunctions.Context).WithProtoData().With("ids", externalIDs);
        IDictionary? keys = (request.GetOrDefault("key_params") ?? EvaluateValueSharedKeyParams(context)) as IDictionary;
        Dictionary<string, object?> names = [], schemas = [], ids = [], indices = [];
        List<string>? fetched = keys?["fetch"] is null ? null : [];
        Dictionary<string, int>? locked = keys?["lock"] is null ? null : [];
        foreach ((_, string key, _) in Resolve("fetch")) fetched!.Add(key);
        foreach ((IProtoSharedValue proto, string key, Context scope) in Resolve("lock"))
            locked!.Add(key, (int)Math.Min(proto.EvaluateSharedLifetime(scope).TotalSeconds, int.MaxValue));
        return new()
        {
            ["id"] = request.GetOrDefault("id")?.ToString(), ["names"] = names, ["schemas"] = schemas, ["ids"] = ids, ["indices"] = indices,
            ["params"] = DecodeParams.Evaluate(context).Merge(parameters), ["external_fetch"] = ExternalFetch?.ToDictionary(
                pair => pair.Key, object? (pair) => pair.Value.Evaluate(context)),
            ["fetch"] = fetched, ["lock"] = locked, ["session_data_key"] = "shared_values",
        };

        IEnumerable<(IProtoSharedValue Proto, string Key, Context Scope)> Resolve(string kind)
        {
            foreach (DictionaryEntry entry in keys?[kind] as IDictionary ?? new Dictionary<int, object?>())
            {
                int id = ScriptConvert.Convert<int>(entry.Key);
                int schema = ScriptConvert.Convert<int>(((IDictionary)keys!["schemas"]!)[entry.Key]);
                IProtoSharedValue proto = SharedValues.ResolveProtoSharedValue(schema);
                Context scope = context.With("params", entry.Value);
                string key = proto.EvaluateSharedKey(scope) ?? throw new InvalidOperationException($"Shared value {id} has no key");
                names.Add(key, ((IDictionary)keys["names"]!)[entry.Key]);
                schemas.Add(key, schema);
                ids.Add(key, id);
                if ((keys["indices"] as IDictionary)?[entry.Key] is { } index) indices.Add(key, index);
                yield return (proto, key, scope);
            }
        }
    }
}

public static class SharedValues
{
    /// <summary>The definition of a schema in the present content.</summary>
    public static IProtoSharedValue ResolveProtoSharedValue(int schemaID) =>
        GameProtoData.LoadedData?.ProtosByID.GetOrDefault(schemaID) as IProtoSharedValue
        ?? GameProtoData.LoadedData?.SharedValueCollections.GetOrDefault(schemaID)
        ?? throw new InvalidOperationException($"Unable to find matching proto from shared value schema: {schemaID}");

    /// <summary>The keys under which a server keeps values, by their ids.</summary>
    /// <param name="idParams_">The schema and the key parameters of each, as <see cref="FetchExtensions.GetSharedKeyParams"/> gives them.</param>
    public static Dictionary<string, string?> DecodeKeys(IScriptInspectable context_, IReadOnlyDictionary<string, object?> idParams_)
    {
        ArgumentNullException.ThrowIfNull(context_);
        ArgumentNullException.ThrowIfNull(idParams_);
        return idParams_.ToDictionary(pair => pair.Key, pair =>
        {
            object?[] parts = ScriptConvert.ConvertToArray<object?>(pair.Value) ?? [];
            int schema = ScriptConvert.ConvertOrDefault<int>(parts.ElementAtOrDefault(0));
            var parameters = ScriptConvert.ConvertOrDefault<Dictionary<string, object?>>(parts.ElementAtOrDefault(1));
            return ResolveProtoSharedValue(schema).EvaluateSharedKey(context_.With("params", parameters));
        });
    }
}

public static class FetchExtensions
{
    /// <summary>The schema and the key parameters of each value, by its id.</summary>
    public static Dictionary<string, object?>? GetSharedKeyParams(this IEnumerable<ISharedValue>? sharedValues) => sharedValues?.ToDictionary(
        value => value.SharedInstanceID.ToString(CultureInfo.InvariantCulture),
        object? (value) => new object?[] { value.SharedSchemaID, value.SharedKeyParams });
}
