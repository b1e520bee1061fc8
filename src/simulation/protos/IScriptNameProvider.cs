using System.Collections.Generic;

namespace CV.Ivra;

public interface IScriptNameProvider
{
    /// <summary>The names under which scripts know the object.</summary>
    IReadOnlyList<string> ScriptNames { get; }
}
