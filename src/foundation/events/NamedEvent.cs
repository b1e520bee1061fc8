using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>An event that is told by its names and carries named values.</summary>
public class NamedEvent : Event, IScriptInspectable
{
    private readonly string[] _names;

    public NamedEvent(string[] names, Dictionary<string, object?>? parameters)
    {
        _names = names;
        Params = parameters;
    }

    public NamedEvent(string name, Dictionary<string, object?>? parameters) : this([name], parameters)
    {
    }

    /// <param name="parameters">Alternating names and values. A name given twice collects its values in a list.</param>
    public NamedEvent(string[] names, params object?[]? parameters) : this(names, NamedValues.Create(parameters))
    {
    }

    public NamedEvent(string name, params object?[]? parameters) : this([name], parameters)
    {
    }

    public override string[] Names => _names;

    public Dictionary<string, object?>? Params { get; private set; }

    /// <summary>The default also stands in for a value that doesn't convert.</summary>
    public T? Param<T>(string name, T? fallback = default) => Params.GetOrDefaultAs(name, fallback);

    public bool ScriptTryGet(object? key, out object? result)
    {
        if (key?.ToString() != "names") return Params.TryGetNamed(key, out result);
        result = _names;
        return true;
    }

    public override string ToString()
    {
        IEnumerable<string> entries = (Params ?? []).Select(param => $"{param.Key}= {param.Value?.ToString() ?? "<null>"}");
        return $"NamedEvent: Names={string.Join(", ", _names)}, {string.Join(' ', entries)}";
    }
}
