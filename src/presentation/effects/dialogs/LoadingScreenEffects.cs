using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Covers the screen while the story loads.</summary>
public class BeginLoadingScreenEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => throw new InvalidOperationException("The program has no loading screens");
}

/// <summary>Uncovers it when nothing else loads.</summary>
public class EndLoadingScreenEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => throw new InvalidOperationException("The program has no loading screens");
}

/// <summary>Uncovers it in any case.</summary>
public class ForceCloseLoadingScreenEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => throw new InvalidOperationException("The program has no loading screens");
}
