using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A step of a script.</summary>
public interface IExecutable
{
    void Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters);
}
