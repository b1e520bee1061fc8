using System;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Opens an address in the browser, or in the program that is registered for it.</summary>
public class OpenUrlEffect : Effect
{
    public Expression? Url;

    public static new readonly StoredMembers<OpenUrlEffect> Stored = new(Effect.Stored)
    {
        { "Url", effect => ref effect.Url },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("OpenUrlEffect.Execute is missing");
}

/// <summary>Tells the analytics how much memory is in use.</summary>
public class MemoryStatEffect : Effect
{
    /// <summary>Says where in the story it was measured.</summary>
    public string? Name;

    public static new readonly StoredMembers<MemoryStatEffect> Stored = new(Effect.Stored)
    {
        { "Name", effect => ref effect.Name },
    };

    protected override StoredMembers Members => Stored;

    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("MemoryStatEffect.Execute is missing");
}
