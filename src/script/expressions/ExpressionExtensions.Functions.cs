/*
 * Turns a script expression into a delegate with up to three arguments. Each overload asks
 * FindInvokable for a function while the delegate is being made, and only without one does the
 * delegate evaluate the expression itself. The overloads with arguments then go through a Call,
 * whose scope lies over the given context, or over ScriptFunctions.Context where there is none. A
 * null expression gives a null delegate.
 */
using System;

namespace CV.Core;

/// <remarks>
/// Expressions as native functions. One that names a script function calls that, found once; any other is evaluated at each call, with
/// the arguments under the names given here.
/// </remarks>
public static partial class ExpressionExtensions
{
    public static Func<R>? ToFunc<R>(this IEvaluatable? expression, IScriptInspectable? context = null)
    {
        if (expression is null) return null;
        if (FindInvokable(expression, context) is { } function) return () => ScriptConvert.Convert<R>(function.Invoke());
        // There are no arguments to set, so this needs no Call and no scope of its own.
        return () => ScriptConvert.Convert<R>(expression.Evaluate(context ?? ScriptFunctions.Context));
    }

    public static Func<A1, R>? ToFunc<A1, R>(this IEvaluatable? expression, string name1, IScriptInspectable? context = null)
    {
        if (expression is null) return null;
        if (FindInvokable(expression, context) is { } function) return a1 => function.InvokeAs<R>(a1);
        var call = new Call(expression, context);
        return a1 => call.Evaluate<R>((name1, a1));
    }

    public static Func<A1, A2, R>? ToFunc<A1, A2, R>(
        this IEvaluatable? expression, string name1, string name2, IScriptInspectable? context = null)
    {
        if (expression is null) return null;
        if (FindInvokable(expression, context) is { } function) return (a1, a2) => function.InvokeAs<R>(a1, a2);
        var call = new Call(expression, context);
        return (a1, a2) => call.Evaluate<R>((name1, a1), (name2, a2));
    }

    public static Func<A1, A2, A3, R>? ToFunc<A1, A2, A3, R>(
        this IEvaluatable? expression, string name1, string name2, string name3, IScriptInspectable? context = null)
    {
        if (expression is null) return null;
        if (FindInvokable(expression, context) is { } function) return (a1, a2, a3) => function.InvokeAs<R>(a1, a2, a3);
        var call = new Call(expression, context);
        return (a1, a2, a3) => call.Evaluate<R>((name1, a1), (name2, a2), (name3, a3));
    }

    /// <summary>
    /// EvaluateAs gives null instead of raising, so a name that is missing or holds no function at
    /// this moment leads to evaluation at each call. A function that is found stays bound, even if
    /// the name gets another value later.
    /// </summary>
    private static IScriptInvokable? FindInvokable(IEvaluatable expression, IScriptInspectable? context) =>
        context is not null && expression is PropertyExpression ? expression.EvaluateAs<IScriptInvokable>(context) : null;

    /// <summary>Keeps one scope for all calls. A call within a call gets one of its own.</summary>
    private sealed class Call(IEvaluatable expression, IScriptInspectable? context)
    {
        private readonly Context _scope = Context.Create(context ?? ScriptFunctions.Context);
        private bool _isInUse;

        public R Evaluate<R>(params ReadOnlySpan<(string Name, object? Value)> arguments)
        {
            // If the expression calls its own delegate, say with 2 while 3 is being worked on, a
            // shared scope would replace the 3, and the inner call would clear it before the outer
            // one is done.
            if (_isInUse) return new Call(expression, context).Evaluate<R>(arguments);
            _isInUse = true;
            try
            {
                foreach ((string name, object? value) in arguments) _scope.Set(name, value);
                return ScriptConvert.Convert<R>(expression.Evaluate(_scope));
            }
            finally
            {
                // Also runs when evaluation or conversion raises, so the next call finds the scope
                // free and without old arguments.
                _scope.Clear();
                _isInUse = false;
            }
        }
    }
}
