using System;
using System.Collections;
using CV.Ivra;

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
        Register<CVColor>(static color => new CVColorInspector(color));
        Register<DateTime>(static date => new DateTimeInspector(date));
        Register<DictionaryEntry>(static entry => new ScriptDictionaryEntry(entry.Key, entry.Value));
        Register<FixedPointNumber>(static number => new FixedPointNumberInspector(number));
        Register<FVector2>(static vector => new FVector2Inspector(vector));
        Register<IDictionary>(static dictionary => new IDictionaryInspector(dictionary));
        Register<IList>(static list => new IListInspector(list));
        Register<IRectangle>(static rectangle => new IRectangleInspector(rectangle));
        Register<ITransform>(static transform => new ITransformInspector(transform));
        Register<IVector3>(static vector => new IVector3Inspector(vector));
        Register<Random>(static random => new RandomInspector(random));
        Register<string>(static text => new StringInspector(text));
        Register<TimeSpan>(static span => new TimeSpanInspector(span));
    }

    /// <summary>A new view at each call; null for a value that has none.</summary>
    public static IScriptInspectable? Get(object? value_) =>
        value_ is not null && _inspectable_factories_.Lookup(value_.GetType(), out Func<object, IScriptInspectable?>? create)
            ? create(value_)
            : null;

    /// <summary>Also serves the types derived from the given one, unless they have a row of their own.</summary>
    public static void Register<T>(Func<T, IScriptInspectable?> factory_) =>
        _inspectable_factories_.Add(typeof(T), value => factory_((T)value));
}
