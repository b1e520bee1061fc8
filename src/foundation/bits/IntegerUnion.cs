using System.Runtime.InteropServices;

namespace CV.Core;

/// <summary>A 64-bit integer whose lower half can be read and written by itself.</summary>
[StructLayout(LayoutKind.Explicit)]
public struct IntegerUnion
{
    [FieldOffset(0)] public ulong u64;
    [FieldOffset(0)] public uint u32;

    public IntegerUnion(ulong value) => u64 = value;

    public IntegerUnion(uint value) => u64 = value;

    public static IntegerUnion FromUInt32(uint value) => new(value);

    public static IntegerUnion FromUInt64(ulong value) => new(value);
}

/// <summary>A float and the integer of the same bits.</summary>
[StructLayout(LayoutKind.Explicit)]
public struct SingleUnion
{
    [FieldOffset(0)] public uint Integer;
    [FieldOffset(0)] public float Real;

    public SingleUnion(uint integer) => Integer = integer;

    public SingleUnion(float real) => Real = real;
}

/// <summary>A double and the integer of the same bits.</summary>
[StructLayout(LayoutKind.Explicit)]
public struct DoubleUnion
{
    [FieldOffset(0)] public ulong Integer;
    [FieldOffset(0)] public double Real;

    public DoubleUnion(ulong integer) => Integer = integer;

    public DoubleUnion(double real) => Real = real;
}
