using System.Collections;

namespace CV.Core;

/// <summary>Lets scripts read a list by position; negative positions count from its end.</summary>
public class IListInspector(IList list) : IScriptInspectable
{
    public bool ScriptTryGet(object? key, out object? result)
    {
        result = null;
        if (!key.IsNumeric() || !ScriptConvert.TryConvert(key, out int index)) return false;
        if (index < 0) index += list.Count;
        if (index < 0 || index >= list.Count) return false;
        result = list[index];
        return true;
    }
}
