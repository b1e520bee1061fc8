using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;

namespace CV.Ivra;

/// <summary>
/// A set that keeps one bit for each thing that it may hold. Numbers are indices of bits; for everything else the definition says which
/// bit it has. It announces no changes.
/// </summary>
public class BitfieldSet : StoredObject, ISerializableValue, IEnumerable<object?>, IScriptInspectable
{
    public static readonly StoredMembers<BitfieldSet> Stored = new()
    {
        { "_payload", "payload", set => set.Payload, (set, payload) => set.SetPayload(payload) },
        new ScriptMembers<BitfieldSet>()
            .Value("any", set => set.Any)
            .Value("count", set => set.Count)
            .Value("possible_protos", set => set.PossibleProtos),
    };

    private readonly ProtoBitfieldSet _proto;
    private readonly IScriptInspectable _context;
    private BitSet _bits;
    private WrapperClass? _wrapper;

    public BitfieldSet(ProtoBitfieldSet? proto_, IScriptInspectable? context_)
    {
        ArgumentNullException.ThrowIfNull(proto_);
        ArgumentNullException.ThrowIfNull(context_);
        (_proto, _context) = (proto_, context_);
        PossibleProtos = proto_.Protos is null
            ? null
            : ScriptConvert.ConvertToArray<object?>(proto_.Protos.Evaluate(context_).UnwrapGettable());
        _bits = new BitSet(proto_.MaxIndex + 1, false, true);
    }

    /// <summary>For a set that something else saved as a part of itself: only the bits come back.</summary>
    private BitfieldSet() : this(new ProtoBitfieldSet(), ScriptFunctions.Context)
    {
    }

    /// <summary>All objects that the set may hold. Null when the definition doesn't name them.</summary>
    public object?[]? PossibleProtos { get; }

    public bool Any => Count > 0;

    /// <summary>How many bits are set.</summary>
    public int Count => _bits.Cardinality;

    /// <summary>The set as a value of a collection.</summary>
    public IGettable Wrapper
    {
        get
        {
            if (_wrapper is not null) return _wrapper;
            _wrapper = new WrapperClass(this);
            _wrapper.Init(_proto, null);
            return _wrapper;
        }
    }

    /// <summary>The bits as they are saved; null for an empty set.</summary>
    public object? Payload => GetPayload(out object? payload, false) ? payload : null;

    protected override StoredMembers Members => Stored;

    public bool this[object? key] => Contains(key);

    public bool this[int bitIndex] => Contains(bitIndex);

    /// <summary>Does nothing for what has no bit.</summary>
    public void Add(object? key)
    {
        if (TryGetBitIndex(key, out int index)) Add(index);
    }

    public void Add(int bitIndex) => _bits[bitIndex] = true;

    /// <summary>False for what wasn't in the set.</summary>
    public bool Remove(object? key) => TryGetBitIndex(key, out int index) && Remove(index);

    /// <inheritdoc cref="Remove(object?)"/>
    public bool Remove(int bitIndex) => _bits[bitIndex] && !_bits.Toggle(bitIndex);

    public bool Contains(object? key) => TryGetBitIndex(key, out int index) && Contains(index);

    public bool Contains(int bitIndex) => _bits[bitIndex];

    public void Clear() => _bits.Clear();

    public virtual bool GetPayload(out object? payload, bool withMeta)
    {
        payload = null;
        if (!Any) return false;
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        _bits.Save(writer, useRle: true);
        payload = stream.ToArray();
        return true;
    }

    /// <summary>Takes the bits of a set that may have been made for more or for fewer things.</summary>
    public virtual void SetPayload(object? payload)
    {
        if (payload is not byte[] bytes) return;
        using var reader = new BinaryReader(new MemoryStream(bytes));
        var bits = new BitSet();
        bits.Load(reader, useRle: true);
        bits.Length = Math.Max(bits.Length, _proto.MaxIndex + 1);
        bits.FixedLength = true;
        _bits = bits;
    }

    /// <summary>The objects of <see cref="PossibleProtos"/> that are in the set, in their order.</summary>
    public virtual IEnumerator<object?> GetEnumerator()
    {
        Context scope = Context.Create(_context);
        foreach (object? proto in PossibleProtos ?? [])
        {
            if (TryGetBitIndex(proto, out int index, scope) && Contains(index)) yield return proto;
        }
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public virtual bool ScriptTryGet(object? key, out object? result)
    {
        if (Members.Script.TryGet(this, key, out result)) return true;
        bool hasBit = TryGetBitIndex(key, out int index);
        result = hasBit ? Boxed.Of(Contains(index)) : null;
        return hasBit;
    }

    public override string ToString() => $"[{string.Join(',', this.AsEnumerable())}]";

    private bool TryGetBitIndex(object? key, out int index, Context? scope = null)
    {
        index = 0;
        bool hasBit = key.IsNumeric() ? ScriptConvert.TryConvert(key, out index)
            : key is null || _proto.BitIndexMapping is null
            || _proto.BitIndexMapping.TryEvaluateAs((scope ?? Context.Create(_context)).Set("_", key), out index);
        return hasBit && index >= 0;
    }

    public class WrapperClass(BitfieldSet set) : BaseValue, IGettable<BitfieldSet>, ISerializableValue, IScoped
    {
        public virtual string? Scope { get; set; }

        public virtual BitfieldSet Get() => set;

        object? IGettable.Get() => set;

        public virtual bool GetPayload(out object? payload, bool withMeta) => set.GetPayload(out payload, false);

        public virtual void SetPayload(object? payload) => set.SetPayload(payload);
    }
}
