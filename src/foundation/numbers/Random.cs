using System;
using System.Buffers.Binary;
using Number = CV.Core.FixedPointNumber;

namespace CV.Core;

/// <summary>
/// Draws the same numbers from the same state on every machine. The order of the draws is part of what saved simulations replay.
/// </summary>
public class Random : StoredObject
{
    public const long DefaultScalar = 1_140_671_485;
    public const long DefaultOffset = 12_820_163;
    public const double MaxIntPlusOne = 1L << 31;

    private long _offset;
    private long _scalar;
    private long _currentSeed;

    public static readonly StoredMembers<Random> Stored = new()
    {
        { "_currentSeed", random => ref random._currentSeed },
        { "_offset", random => ref random._offset },
        { "_scalar", random => ref random._scalar },
    };

    public Random() : this(NewTimeBasedSeed)
    {
    }

    public Random(long seed, long scalar = DefaultScalar, long offset = DefaultOffset) =>
        (_currentSeed, _scalar, _offset) = (seed, scalar, offset);

    /// <summary>Goes on from where <see cref="GetState"/> was called.</summary>
    public Random(ReadOnlySpan<byte> byteState) : this(
        BinaryPrimitives.ReadInt64LittleEndian(byteState),
        BinaryPrimitives.ReadInt64LittleEndian(byteState[8..]),
        BinaryPrimitives.ReadInt64LittleEndian(byteState[16..]))
    {
    }

    public static long NewTimeBasedSeed => DateTime.Now.Ticks << 32;

    public long CurrentSeed
    {
        get => _currentSeed;
        protected set => _currentSeed = value;
    }

    protected override StoredMembers Members => Stored;

    /// <summary>24 bytes: seed, scalar and offset.</summary>
    public byte[] GetState()
    {
        var state = new byte[24];
        BinaryPrimitives.WriteInt64LittleEndian(state, _currentSeed);
        BinaryPrimitives.WriteInt64LittleEndian(state.AsSpan(8), _scalar);
        BinaryPrimitives.WriteInt64LittleEndian(state.AsSpan(16), _offset);
        return state;
    }

    /// <summary>The step that every draw makes exactly once: 31 bits of the new state.</summary>
    public virtual int AdvanceSeed()
    {
        _currentSeed = _offset + _scalar * _currentSeed;
        return (int)(_currentSeed >> 32) & int.MaxValue;
    }

    /// <summary>Zero to the largest integer, both included.</summary>
    public int Int() => AdvanceSeed();

    /// <summary>Both bounds are included.</summary>
    public int Range(int min, int max) => min + (int)(AdvanceSeed() / MaxIntPlusOne * (max - min + 1));

    /// <summary>Zero to one, both included.</summary>
    public float Float() => AdvanceSeed() / (float)MaxIntPlusOne;

    /// <summary>Zero to one, both included.</summary>
    public double Double() => AdvanceSeed() / (double)int.MaxValue;

    /// <summary>Zero up to one, which is never reached.</summary>
    public Number FixedPointNumber()
    {
        AdvanceSeed();
        return Number.CreateRaw(_currentSeed & Number.FractionalMask);
    }

    /// <summary>The upper bound is never reached, unless both are the same.</summary>
    public Number Range(Number min, Number max)
    {
        AdvanceSeed();
        long distance = max.Raw - min.Raw;
        return distance == 0 ? max : Number.CreateRaw(min.Raw + (_currentSeed & long.MaxValue) % distance);
    }
}
