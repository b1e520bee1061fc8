using System.Collections;

namespace CV.Core;

/// <summary>How scripts read the members of any value.</summary>
public static class CVScriptInspectableExtensions
{
    /// <summary>The view of a value: itself, the one it hands out, or that of what it gives.</summary>
    public static IScriptInspectable? AsScriptInspectable(this object? object_) => object_ switch
    {
        IScriptInspectable inspectable => inspectable,
        IHasInspector owner when owner.GetInspector() is { } inspector => inspector,
        IGettable gettable => AsScriptInspectable(gettable.Get()),
        IDictionary dictionary => new ScriptDictionary(dictionary),
        IList list => new IListInspector(list),
        _ => null,
    };

    /// <summary>False for a value that shows scripts nothing.</summary>
    public static bool ScriptTryGet(this object? value, object? key_, out object? result_)
    {
        result_ = null;
        return value.AsScriptInspectable() is { } inspectable && inspectable.ScriptTryGet(key_, out result_);
    }

    /// <summary>The members that script dictionaries answer before they look at their own keys.</summary>
    public static bool ScriptTryGetKeyword(this IScriptDictionary? source, object? key, out object? result)
    {
        string? keyword = source is null ? null : key?.ToString();
        result = keyword switch
        {
            "any" => source!.GetCount() > 0,
            "count" => source!.GetCount(),
            "entries" => source!.GetScriptEntries(),
            "keys" => source!.GetScriptKeys(),
            "values" => source!.GetScriptValues(),
            "import" => new ScriptDictionaryImport(source),
            _ => null,
        };
        return result is not null;
    }
}
