using System;
using System.Collections.Generic;

namespace CV.Ivra;

/// <summary>An object of a simulation that content describes.</summary>
public class ScriptedObject : SimObject
{
    /// <summary>From a template or from a definition.</summary>
    public static ScriptedObject Create(
        GeneratedScriptedObject? generated_, ProtoScriptedObject? proto_, SimObject? parent_, Simulation? sim_,
        Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("ScriptedObject.Create is missing");
}
