using System;
using System.Collections;

namespace CV.Core;

/// <summary>
/// Decides which view scripts get of a value that shows them none itself. All rows are added in one fixed pass, on first use: first those
/// of engine objects, then those of plain values, since the order decides between interfaces.
/// </summary>
public static class ScriptInspectors
{
    private static readonly TypeLookup<Func<object, IScriptInspectable?>> _inspectable_factories_ = new();

    static ScriptInspectors()
    {
        EngineInspectors.Register();
        Register(typeof(IDictionary), static value => new ScriptDictionary((IDictionary)value));
        Register(typeof(IList), static value => new IListInspector((IList)value));
    }

    /// <summary>A new view at each call; null for a value that has none.</summary>
    public static IScriptInspectable? Get(object? value_) =>
        value_ is not null && _inspectable_factories_.Lookup(value_.GetType(), out Func<object, IScriptInspectable?>? create)
            ? create(value_)
            : null;

    /// <summary>Also serves the types derived from the given one, unless they have a row of their own.</summary>
    public static void Register(Type type_, Func<object, IScriptInspectable?> factory_) => _inspectable_factories_.Add(type_, factory_);
}
