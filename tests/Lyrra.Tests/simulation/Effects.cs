using System;
using CV.Core;
using CV.Ivra;

namespace Lyrra.Tests.Simulation;

/// <summary>Effects as stories store them.</summary>
internal static class Effects
{
    /// <summary>Members are scripts or plain values.</summary>
    public static T Make<T>(params ReadOnlySpan<(string Member, object Value)> members) where T : Effect, new()
    {
        var effect = new T();
        foreach ((string member, object value) in members)
        {
            ((ICVSerializable)effect).Deserialize(0, member, Script.Nodes.Of(value is int number ? (long)number : value));
        }
        return effect;
    }
}
