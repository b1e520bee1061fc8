using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>Values that players share through the server, if their definition has a key for them.</summary>
public interface ISharedValue : IBindable
{
    /// <summary>Whether the server's content has come.</summary>
    bool HasPopulatedSharedValues { get; }

    int SharedSchemaID { get; }

    /// <summary>
    /// The id of the shared values: equal on every device for the same schema and key parameters; 0 for values that aren't shared.
    /// </summary>
    int SharedInstanceID { get; }

    Dictionary<string, object?>? SharedKeyParams { get; }

    void LoadSerializedValues(Dictionary<string, object?>? values);

    Dictionary<string, object?> GetSerializedValues();
}

/// <summary>The definition of values that players share through the server.</summary>
public interface IProtoSharedValue
{
    ISharedValue CreateSharedInstance(IScriptInspectable? context, string? scope, Dictionary<string, object?>? serializedPayload);

    string? EvaluateSharedKey(IScriptInspectable? context);

    TimeSpan EvaluateSharedLifetime(IScriptInspectable? context);
}
