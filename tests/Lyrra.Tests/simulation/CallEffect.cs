using System;
using CV.Core;
using CV.Ivra;

namespace Lyrra.Tests.Simulation;

/// <summary>Lets a test see when content runs an effect, and in which scope.</summary>
internal sealed class CallEffect(Action<IScriptInspectable?> call) : Effect
{
    public override void Execute(IScriptInspectable? context) => call(context);

    public static ProtoEffect Block(Action<IScriptInspectable?> call) => new() { Name = "block", Effects = [new CallEffect(call)] };
}
