using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A token that is saved together with its operations and what they act on: read back, it fires as the saved one would have.
/// </summary>
public class SerializableCallbackToken : StoredObject, ICallbackToken
{
    private List<ICallbackOperation>? _callbacks = [];

    public static readonly StoredMembers<SerializableCallbackToken> Stored = new()
    {
        { "_callbacks", token => token._callbacks is { Count: > 0 } callbacks ? callbacks : null, (token, callbacks) => token._callbacks = callbacks },
    };

    protected override StoredMembers Members => Stored;

    public void OnInvoke(ICallbackOperation callback)
    {
        ArgumentNullException.ThrowIfNull(callback);
        (_callbacks ??= []).Add(callback);
    }

    /// <summary>
    /// Also runs what is registered meanwhile: that would outlast what ends. When an operation fails, all of them stay registered, those that ran
    /// too.
    /// </summary>
    public void Invoke()
    {
        for (int i = 0; i < _callbacks?.Count; i++) _callbacks[i].Execute();
        _callbacks?.Clear();
    }

    /// <summary>Drops the operations that would have no effect any more.</summary>
    public void PreSerialize() => _callbacks?.RemoveAll(callback => !callback.IsValid());

    public override void PreObjectSerialize() => PreSerialize();
}
