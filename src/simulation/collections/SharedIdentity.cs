using System;
using System.Collections.Generic;
using System.Globalization;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// The id of shared values on the server. It is the hash of a text that every device has to write in the same way, down to the last
/// character.
/// </summary>
internal sealed record SharedIdentity(int InstanceID, Dictionary<string, object?>? KeyParams)
{
    /// <summary>Shared values can't hold others: each belongs to the server by itself.</summary>
    public static void EnsureNotNested(IScriptInspectable? context)
    {
        if (context.ScriptGetOrDefault<bool>("SHARED"))
            throw new InvalidOperationException("Shared ValueCollections or SharedObjects cannot be nested");
    }

    /// <summary>Null when the context knows no registry: the values then aren't shared.</summary>
    public static SharedIdentity? Register(
        IScriptInspectable? context, int schemaID, IReadOnlyDictionary<string, Expression>? keyParams, ValueCollection values)
    {
        var registry = context.ScriptGetOrDefault<ValueCollection.ISharedValuesRegistry>("shared_value_registry");
        if (registry is null) return null;
        Dictionary<string, object?>? parameters = keyParams.Evaluate(context);
        var identity = new SharedIdentity(TextOf(schemaID, parameters).GetDeterministicHashCode(), parameters);
        registry.RegisterSharedValues(identity.InstanceID, values);
        return identity;
    }

    public static string TextOf(int schemaID, Dictionary<string, object?>? keyParams) =>
        Json.Write(new Dictionary<string, object?> { [schemaID.ToString(CultureInfo.InvariantCulture)] = keyParams });
}
