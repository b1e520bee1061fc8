using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>A set that keeps one bit for each thing that it may hold.</summary>
public class BitfieldSet : StoredObject, ISerializableValue, IScriptInspectable
{
    public static readonly StoredMembers<BitfieldSet> Stored = new()
    {
        { "_payload", set => set.Payload, (set, payload) => set.SetPayload(payload) },
    };

    /// <summary>The bits as they are saved; null for an empty set.</summary>
    public object? Payload => GetPayload(out object? payload, false) ? payload : null;

    protected override StoredMembers Members => Stored;

    public bool GetPayload(out object? payload_, bool withMeta_) => throw new NotImplementedException();

    public void SetPayload(object? payload_) => throw new NotImplementedException();

    public bool ScriptTryGet(object? key, out object? result) => throw new NotImplementedException();
}
