using System;
using CV.Core;
using CV.Ivra;
using Lyrra.Content;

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
            Term term = value as Term? ?? Terms.Value(value is int number ? (long)number : value);
            ((ICVSerializable)effect).Deserialize(0, member, (Expression)term);
        }
        return effect;
    }
}
