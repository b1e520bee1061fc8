using System;
using CV.Core;

namespace CV.Ivra;

/// <summary>Code in the place of a statement. It can't be stored.</summary>
public class DelegateEffect(Action<IScriptInspectable?>? action_) : Effect
{
    public override void Execute(IScriptInspectable? context) => action_?.Invoke(context);
}
