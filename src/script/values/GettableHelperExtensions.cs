using System;

namespace CV.Core;

public static class GettableHelperExtensions
{
    /// <summary>How many gettables may stand behind each other. More are taken for one that gives itself.</summary>
    private const int MaxSteps = 1000;

    /// <summary>Follows gettables to the plain value behind them.</summary>
    public static object? UnwrapGettable(this object? this_)
    {
        for (int steps = 0; this_ is IGettable gettable; steps++)
        {
            if (steps == MaxSteps) throw new InvalidOperationException($"{this_.GetTypeDeclarationName(false)} never gives a plain value");
            this_ = gettable.Get();
        }
        return this_;
    }

    /// <summary>The value, converted. Takes one step only, beyond what the conversion does.</summary>
    public static T Get<T>(this IGettable value_) => ScriptConvert.Convert<T>(value_.Get());
}
