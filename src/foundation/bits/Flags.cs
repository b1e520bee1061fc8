/*
 * Tests and changes flags by mask. The forms that take a reference store what the forms of the
 * same name return, so the bit logic stands in one place.
 */
using System.Numerics;

namespace CV.Core;

/// <summary>Flags in integers of any width.</summary>
public static class Flags
{
    /// <summary>True when all bits of the flag are set.</summary>
    public static bool Test<T>(T value, T flag) where T : IBinaryInteger<T> => (value & flag) == flag;

    /// <summary>
    /// One shared bit is enough: 0b0110 against 0b0011 passes here but fails Test. A flag of zero
    /// fails here but passes Test.
    /// </summary>
    public static bool TestAny<T>(T value, T flag) where T : IBinaryInteger<T> => (value & flag) != T.Zero;

    public static T Add<T>(T lhs, T rhs) where T : IBinaryInteger<T> => lhs | rhs;

    public static T Remove<T>(T lhs, T rhs) where T : IBinaryInteger<T> => lhs & ~rhs;

    public static T Toggle<T>(T lhs, T rhs) where T : IBinaryInteger<T> => lhs ^ rhs;

    public static T Modify<T>(bool addOrRemove, T lhs, T rhs) where T : IBinaryInteger<T> =>
        addOrRemove ? Add(lhs, rhs) : Remove(lhs, rhs);

    public static void Add<T>(ref T lhs, T rhs) where T : IBinaryInteger<T> => lhs = Add(lhs, rhs);

    public static void Remove<T>(ref T lhs, T rhs) where T : IBinaryInteger<T> => lhs = Remove(lhs, rhs);

    public static void Toggle<T>(ref T lhs, T rhs) where T : IBinaryInteger<T> => lhs = Toggle(lhs, rhs);

    /// <summary>
    /// Returns the choice that was passed in, not whether the value changed.
    /// </summary>
    public static bool Modify<T>(bool addOrRemove, ref T lhs, T rhs) where T : IBinaryInteger<T>
    {
        lhs = Modify(addOrRemove, lhs, rhs);
        return addOrRemove;
    }
}
