using System;
using System.Collections.Generic;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>What the player's side shows, and lets scripts act on.</summary>
public class UXObject
{
    public static UXObject Create(
        UXManager? manager_, UXObject? parent_, ProtoUX? proto_, ScriptedObject? scriptedObject_, Dictionary<string, object?>? params_) =>
        throw new NotSupportedException("UXObject.Create is missing");
}

/// <summary>Holds everything that a session shows.</summary>
public class UXManager;
