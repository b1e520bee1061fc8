using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A statement of the content's scripts: it says what to do, and does it in the scope that it is given.</summary>
public abstract class Effect : ProtoBreakIf, IExecutable
{
    /// <summary>Parameters don't hide what the scope knows already.</summary>
    public void Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters) =>
        Execute(parameters is null ? context : Context.Create(context, parameters));

    public virtual void Execute(IScriptInspectable? context)
    {
    }
}

public abstract class ProtoBreakIf : ProtoBase;

/// <summary>A step of a script.</summary>
public interface IExecutable
{
    void Execute(IScriptInspectable? context, Dictionary<string, object?>? parameters);
}
