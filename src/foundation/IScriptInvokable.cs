using System.Collections.Generic;

namespace CV.Core;

/// <summary>A value that scripts can call.</summary>
public interface IScriptInvokable
{
    /// <summary>On failure the result is null and a message has been added to the errors, where a list is given.</summary>
    bool TryInvoke(out object? result, List<string>? errors, object?[] args);

    /// <summary>
    /// True: the arguments are values. False: the first is the caller's scope, and the argument expressions follow unevaluated.
    /// </summary>
    bool EvaluateArgs { get; }
}

/// <summary>Reads as its value, and takes arguments when it is called.</summary>
public interface IInvokableGetter : IScriptInvokable, IGettable;
