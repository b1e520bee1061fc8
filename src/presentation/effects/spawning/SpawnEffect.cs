using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace CV.Praxel;

/// <summary>Brings an object into the simulation.</summary>
public class SpawnEffect : Effect
{
    public override void Execute(IScriptInspectable? context) => throw new NotSupportedException("SpawnEffect.Execute is missing");

    /// <summary>Makes the objects of a scope.</summary>
    public interface Handler
    {
        /// <summary>Null for an object that comes later.</summary>
        SimObject? Spawn(Schedule schedule_, object? data_, SimObject? parent_, Dictionary<string, object?>? params_);
    }
}
