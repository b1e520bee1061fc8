using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>One run of an action.</summary>
public class SimAction : ScriptedObject
{
    /// <param name="trigger_">The event that caused the action.</param>
    public static SimAction Create(Simulation sim_, ProtoSimAction proto_, Dictionary<string, object?>? params_, Event? trigger_) =>
        throw new NotSupportedException("SimAction.Create is missing");

    /// <inheritdoc cref="Create(Simulation, ProtoSimAction, Dictionary{string, object}, Event)"/>
    public static SimAction Create(ScriptedObject parent_, ProtoSimAction proto_, Dictionary<string, object?>? params_, Event? trigger_) =>
        throw new NotSupportedException("SimAction.Create is missing");

    public void Execute(IScriptInspectable? context_) => throw new NotSupportedException("SimAction.Execute is missing");
}
