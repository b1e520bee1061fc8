using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra;

/// <summary>A template of an object, made by the content. It stands outside the simulation.</summary>
public class GeneratedScriptedObject
{
    public virtual void Initialize(
        GeneratedScriptedObject? parent_, ProtoScriptedObject proto_, Dictionary<string, object?>? params_, IScriptInspectable? context_) =>
        throw new NotSupportedException("GeneratedScriptedObject.Initialize is missing");
}
