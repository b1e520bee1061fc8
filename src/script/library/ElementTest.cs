using System;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using Stage;

namespace CV.Core;

/// <summary>
/// A test that a script applies to elements in turn. One that fails, or gives no truth value, isn't passed. If it fails for every element
/// that it is tried on, it is most likely misspelt: the log then says why, once for each expression.
/// </summary>
internal sealed class ElementTest : IDisposable
{
    private static readonly ConditionalWeakTable<Expression, object?> _reported = [];

    private readonly Context _scope;
    private readonly Expression? _test;
    private readonly string _element;

    /// <summary>Why the test failed for the first element.</summary>
    private readonly List<string> _errors = MessageText.TakeList();

    private int _tries, _failures;

    /// <param name="elementName">Gives the name of the element in the test, if not "_".</param>
    public ElementTest(object? scope, Expression? test, Expression? elementName)
    {
        _scope = Context.Create(scope);
        _test = test;
        _element = elementName.EvaluateAs<string>(_scope) is { Length: > 0 } name ? name : "_";
    }

    /// <summary>
    /// Looks for elements with the test among the arguments of a call: the caller's scope, the test, and the element's name.
    /// </summary>
    public static R Use<R>(object?[] args, Func<Func<object?, bool>, R> find)
    {
        using var test = new ElementTest(
            args.ElementAtOrDefault(0), args.ElementAtOrDefault(1) as Expression, args.ElementAtOrDefault(2) as Expression);
        return find(test.Passes);
    }

    public bool Passes(object? item)
    {
        if (_test.TryEvaluateAs(_scope.Set(_element, item), out bool passes, _tries++ == 0 ? _errors : null)) return passes;
        _failures++;
        return false;
    }

    /// <summary>Ends the search.</summary>
    public void Dispose()
    {
        if (_test is not null && _failures > 0 && _failures == _tries && _reported.TryAdd(_test, null))
            Log.Warning($"The test \"{_test}\" failed for every element that it was tried on:\n{_errors.JoinMessages()}");
        MessageText.GiveBack(_errors);
    }
}
