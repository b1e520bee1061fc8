namespace CV.Core;

/// <summary>Script values of the common kinds without an allocation each: truth values and small integers are boxed once.</summary>
public static class Boxed
{
    public static readonly object True = true;
    public static readonly object False = false;

    private const int Lowest = -128, Count = 1152;
    private static readonly object[] _ints = new object[Count];
    private static readonly object[] _longs = new object[Count];

    static Boxed()
    {
        for (int i = 0; i < Count; i++)
        {
            _ints[i] = i + Lowest;
            _longs[i] = (long)(i + Lowest);
        }
    }

    public static object Of(bool value) => value ? True : False;

    public static object Of(int value) => (uint)(value - Lowest) < Count ? _ints[value - Lowest] : value;

    public static object Of(long value) => (ulong)(value - Lowest) < Count ? _longs[value - Lowest] : value;

    public static object? Of<T>(T value)
    {
        // Settled when the code is compiled for a T: nothing is boxed on the way.
        if (typeof(T) == typeof(bool)) return Of((bool)(object)value!);
        if (typeof(T) == typeof(int)) return Of((int)(object)value!);
        if (typeof(T) == typeof(long)) return Of((long)(object)value!);
        return value;
    }
}
