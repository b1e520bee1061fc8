using System;
using System.Collections.Generic;

namespace CV.Core;

/// <summary>A value that can also be called.</summary>
public class InvokableGetter(Func<object?[], object?> invoke, Func<object?> get, bool evalArgs) : IInvokableGetter
{
    public bool EvaluateArgs => evalArgs;

    public object? Get() => get();

    public bool TryInvoke(out object? result, List<string>? errors, object?[] args)
    {
        try
        {
            result = invoke(args);
            return true;
        }
        catch (Exception error)
        {
            errors?.Add(error.GetMessages());
            result = null;
            return false;
        }
    }

    public override string ToString() => this.UnwrapGettable()?.ToString() ?? "";
}
