using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;

namespace Lyrra.Content;

/// <summary>The statements of stories, for <c>using static</c> beside <see cref="Terms"/>.</summary>
public static class Effects
{
    /// <summary>Gives a value another content.</summary>
    public static Effect Set(Term value_, Term content_) => Notation.Fill<ModifyEffect>(("Value", value_), ("Set", content_));

    /// <summary>Adds to a number, or appends to a list.</summary>
    public static Effect Add(Term value_, Term amount_) => Notation.Fill<ModifyEffect>(("Value", value_), ("Add", amount_));

    /// <summary>Runs what the scope has among its named effects.</summary>
    public static Effect Run(string effect_, params ReadOnlySpan<(string Name, Term Value)> params_)
    {
        var parameters = new Dictionary<string, Expression>(params_.Length);
        foreach ((string name, Term value) in params_) parameters.Add(name, value);
        return new ExecuteEffect { Executable = Terms.Name("named_effects")[effect_], Params = parameters };
    }
}
