using System.Collections.Generic;
using System.Linq;

namespace CV.Core;

/// <summary>An event that is told by its names and carries named values.</summary>
public class NamedEvent : Event, IScriptInspectable
{
    private readonly string[] _names;

    public NamedEvent(string[] names_, Dictionary<string, object?>? params_)
    {
        _names = names_;
        Params = params_;
    }

    public NamedEvent(string name_, Dictionary<string, object?>? params_) : this([name_], params_)
    {
    }

    /// <param name="params_">Alternating names and values. A name given twice collects its values in a list.</param>
    public NamedEvent(string[] names_, params object?[]? params_) : this(names_, NamedValues.Create(params_))
    {
    }

    public NamedEvent(string name_, params object?[]? params_) : this([name_], params_)
    {
    }

    public override string[] Names => _names;

    public Dictionary<string, object?>? Params { get; private set; }

    /// <summary>The default also stands in for a value that doesn't convert.</summary>
    public T? Param<T>(string name_, T? default_ = default) => Params.GetOrDefaultAs(name_, default_);

    public bool ScriptTryGet(object? key_, out object? result_)
    {
        if (key_?.ToString() != "names") return Params.ScriptTryGet(key_, out result_);
        result_ = _names;
        return true;
    }

    public override string ToString()
    {
        IEnumerable<string> entries = (Params ?? []).Select(param => $"{param.Key}= {param.Value?.ToString() ?? "<null>"}");
        return $"NamedEvent: Names={string.Join(", ", _names)}, {string.Join(' ', entries)}";
    }
}
