namespace CV.Core;

public static class Vector
{
    /// <summary>
    /// Puts the components in the order of a text such as "yx" or "xzy". Two letters leave z empty. After a letter without a component the
    /// answer is false, and the components before it have changed.
    /// </summary>
    public static bool Swizzle<T>(string? swizzle, ref T x, ref T y, ref T? z) where T : struct
    {
        (T oldX, T oldY, T? oldZ) = (x, y, z);
        z = null;
        if (swizzle is not { Length: 2 or 3 }) return false;

        for (int i = 0; i < swizzle.Length; i++)
        {
            T? component = swizzle[i] switch { 'x' => oldX, 'y' => oldY, 'z' => oldZ, _ => null };
            if (component is not { } value) return false;
            if (i == 0) x = value;
            else if (i == 1) y = value;
            else z = value;
        }

        return true;
    }
}
