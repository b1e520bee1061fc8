using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <remarks>How a server carries the operation out, on what it has stored.</remarks>
public partial class ProtoSharedValueOperation
{
    public const string SHARED_VALUE_ERROR_KEY = "shared_value_error";

    /// <summary>The scope of the values that the effects may change.</summary>
    public const string SHARED_VALUE_SCOPE = "_SHARED_VALUE_SCOPE_";

    public const string READ_ONLY_VALUE_SCOPE = "_READ_ONLY_VALUE_SCOPE_";

    /// <param name="data">The contents as they are stored. Anything but a text stands for a value that has none yet.</param>
    public static ISharedValue ResolveSharedValue(int schemaID, IScriptInspectable? context, object? data, string scope)
    {
        Dictionary<string, object?>? contents = data is string { Length: > 0 } text
            ? CVDeserializer.Base64DecodeAndDeserialize<Dictionary<string, object?>>(text, SerializableTypes.Instance)
            : null;
        return SharedValues.ResolveProtoSharedValue(schemaID).CreateSharedInstance(context, scope, contents);
    }

    /// <summary>Tells whether the operation was refused and why, which values the player gets, and how those that changed are stored.</summary>
    /// <param name="operation">The operation as <see cref="Decode"/> has read it.</param>
    /// <param name="records">The stored records, by key.</param>
    /// <param name="fetched">Data that were fetched for the operation from elsewhere.</param>
    public Dictionary<string, object?> Execute(
        Dictionary<string, object?> operation, IReadOnlyDictionary<string, object?> records, Dictionary<string, object?>? fetched,
        IServerActionHandler? serverActionHandler)
    {
        Context scope = Context.Create(operation.GetOrDefault("params"), fetched, ScriptFunctions.Context.WithProtoData())
            .Set("value_scope", SHARED_VALUE_SCOPE).Set("now", DateTime.UtcNow).Set("fetched", fetched)
            .Set(IServerActionHandler.Key, serverActionHandler);
        Dictionary<ISharedValue, string> keys = [];
        List<Watch> locked = [];
        foreach ((string key, object? data) in records)
        {
            if (Find("names", key) is not string { Length: > 0 } name) throw new InvalidOperationException($"No name found for key: {key}");
            bool isLocked = Find("lock", key) is not null;
            ISharedValue value = ResolveSharedValue(
                ScriptConvert.ConvertOrDefault<int>(Find("schemas", key)), scope, data, isLocked ? SHARED_VALUE_SCOPE : READ_ONLY_VALUE_SCOPE);
            if (Find("indices", key) is not { } index) scope.Set(name, value);
            else Place(value, name, ScriptConvert.Convert<int>(index));
            keys.Add(value, key);
            if (isLocked) locked.Add(new Watch(value));
        }

        List<LocalizedString> messages = [];
        bool succeeds = Requirements.EvaluateAnd(scope, messages);
        if (succeeds) Effects.ExecuteAll(scope);
        var result = new Dictionary<string, object?>
        {
            ["failed"] = !succeeds,
            ["session_data_keys"] = Return is null
                ? keys.Values.ToList()
                : (Return.EvaluateAsArrayOrNull<ISharedValue>(scope) ?? []).Select(value => keys[value]).ToList(),
        };
        if (!succeeds)
        {
            result["results"] = new Dictionary<string, object?>
            {
                [SHARED_VALUE_ERROR_KEY] = new Dictionary<string, object?>
                {
                    ["op"] = Name, ["errors"] = messages.ConvertAll(static message => message.ToString()),
                },
            };
        }
        else if (locked.Exists(static watch => watch.HasChanged))
        {
            result["modified"] = locked.Where(static watch => watch.HasChanged).ToDictionary(
                watch => keys[watch.Value],
                static object? (watch) => CVSerializer.SerializeAndBase64Encode(watch.Value.GetSerializedValues(), SerializableTypes.Instance));
        }
        return result;

        object? Find(string table, string key) => operation.GetOrDefault(table) is IDictionary entries && entries.Contains(key) ? entries[key] : null;

        void Place(ISharedValue value, string name, int index)
        {
            // A player's device has a say in it.
            if ((uint)index >= (uint)records.Count) throw new InvalidOperationException($"{name} has no place {index}");
            if (scope.ScriptGet(name) is not List<object?> list) scope.Set(name, list = []);
            while (list.Count <= index) list.Add(null);
            list[index] = value;
        }
    }

    /// <summary>Notices that a value changes. It has to be kept for as long.</summary>
    private sealed class Watch
    {
        private static readonly Action<Watch> _notice = static watch => watch.HasChanged = true;

        public Watch(ISharedValue value)
        {
            Value = value;
            value.OnChange?.Add(this, _notice);
        }

        public ISharedValue Value { get; }

        public bool HasChanged { get; private set; }
    }
}
