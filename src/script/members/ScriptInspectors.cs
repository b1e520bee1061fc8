using System;

namespace CV.Core;

/// <summary>
/// Decides which view scripts get of a value that shows them none itself. Rows are added by the methods that
/// <see cref="ScriptRegistrations"/> lists.
/// </summary>
public static class ScriptInspectors
{
    private static readonly TypeLookup<Func<object, IScriptInspectable?>> _inspectable_factories_ = new();

    /// <summary>A new view at each call; null for a value that has none.</summary>
    public static IScriptInspectable? Get(object? value)
    {
        ScriptRegistrations.Ensure();
        return value is not null && _inspectable_factories_.Lookup(value.GetType(), out Func<object, IScriptInspectable?>? create)
            ? create(value)
            : null;
    }

    /// <summary>Sets the inspector of a type and of the types derived from it, unless they have a row of their own.</summary>
    public static void Register<T>(Func<T, IScriptInspectable?> factory) =>
        _inspectable_factories_.Add(typeof(T), value => factory((T)value));
}
