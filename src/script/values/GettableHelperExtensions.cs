using System;

namespace CV.Core;

public static class GettableHelperExtensions
{
    /// <summary>How many gettables may stand behind each other. More are taken for one that gives itself.</summary>
    internal const int MaxSteps = 1000;

    /// <summary>
    /// Follows gettables to the plain value behind them. Their own texts are made of that too, since a value may well give itself.
    /// </summary>
    public static object? UnwrapGettable(this object? self)
    {
        int steps = 0;
        while (self is IGettable gettable) self = gettable.Step(ref steps);
        return self;
    }

    /// <summary>The value, converted. Takes one step only, beyond what the conversion does.</summary>
    public static T Get<T>(this IGettable value) => ScriptConvert.Convert<T>(value.Get());

    /// <summary>Gives the next value in a chain of gettables, and counts how many there were.</summary>
    internal static object? Step(this IGettable gettable, ref int steps) => ++steps <= MaxSteps
        ? gettable.Get()
        : throw new InvalidOperationException($"{gettable.GetTypeDeclarationName(false)} never gives a plain value");
}
