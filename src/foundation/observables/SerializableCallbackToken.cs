using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>
/// A token that is saved together with its operations and what they act on: read back, it fires as the saved one would have.
/// </summary>
public class SerializableCallbackToken : StoredObject, ICallbackToken
{
    private const int MaxLateOperations = 1000;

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
    /// Also runs what is registered meanwhile, which would outlast what ends. Two that keep bringing each other back end after a while. When an
    /// operation fails, all of them stay registered, those that ran too.
    /// </summary>
    public void Invoke()
    {
        int end = _callbacks?.Count ?? 0, most = end + MaxLateOperations;
        for (int i = 0; i < end; i++)
        {
            _callbacks![i].Execute();
            if (i < most) end = _callbacks.Count;
        }
        if (end > most) Stage.Log.Warning("What ends keeps bringing back what ends with it");
        _callbacks?.Clear();
    }

    /// <summary>Drops the operations that would have no effect any more.</summary>
    public void PreSerialize() => _callbacks?.RemoveAll(callback => !callback.IsValid());

    public override void PreObjectSerialize() => PreSerialize();
}
