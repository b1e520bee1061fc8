/*
 * Checks the bridge between scripts and C# methods. ScriptFunction wraps a delegate or a method
 * found by name, converts the arguments to its parameters, and returns a result or adds messages
 * to a list. The tests call private helpers at the end of the class and compare the text that they
 * return, which shows the value each parameter received. Further tests cover the throwing calls
 * for native code, callable getters and aliases of names.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Xunit;

namespace Lyrra.Tests.Script;

public class ScriptFunctionTests
{
    /// <summary>
    /// Surplus arguments are dropped and numbers are cut to the type of the parameter, so 1, 2.9,
    /// "ignored" gives "1 + 2". A missing argument without a default, or one that can't be
    /// converted, fails the call.
    /// </summary>
    [Fact]
    public void Arguments_are_converted_to_the_parameters_of_the_method()
    {
        (ScriptFunction Function, object?[] Args, string Result)[] rows =
        [
            (ScriptFunction.Create(Sum), [1], "1 + 0"),
            (ScriptFunction.Create(Sum, [5]), ["1"], "1 + 5"),
            (ScriptFunction.Create(Sum, [5, 6, 7]), [1L], "1 + 5"),
            (ScriptFunction.Create(Sum), [1, 2.9, "ignored"], "1 + 2"),
            (ScriptFunction.Create(Sum), ["x"], "Conversion Error string -> int\n"),
            (ScriptFunction.Create(Sum), [], "Unexpected Argument to ScriptFuncton Sum\n"),
            (ScriptFunction.Create(Total), ["is"], "is 0"),
            (ScriptFunction.Create(Total), ["is", 1, "2"], "is 3"),
            (ScriptFunction.Create(Fail), [], "outer\ninner\n"),
            (ScriptFunction.Create(this, nameof(Hidden)), [null], "hidden 0"),
            (ScriptFunction.Create<ScriptFunctionTests>(nameof(Sum)), [3], "3 + 0"),
            (ScriptFunction.Create("text".Repeated), [2L], "texttext"),
            (ScriptFunction.CreateDynamic("text", "tostring"), [], "text"),
        ];
        foreach ((ScriptFunction function, object?[] args, string expected) in rows)
        {
            var errors = new List<string>();
            // A failing call must leave exactly one message, even for an exception with an inner
            // one: both texts then stand in it, each ending with a line break.
            bool succeeds = function.TryInvoke(out object? result, errors, args);
            Assert.Equal(expected, succeeds ? result : Assert.Single(errors));
            // Callers may pass null for the list when they don't want messages; the outcome must
            // be the same.
            Assert.Equal(succeeds, function.TryInvoke(out _, null, args));
        }
    }

    [Fact]
    public void Functions_that_cannot_be_made_are_errors()
    {
        (string Message, Action Make)[] rows =
        [
            ("MethodInfo not found: string.Missing", () => ScriptFunction.Create("text", "Missing")),
            ("Method Missing not found!", () => ScriptFunction.CreateDynamic("text", "Missing")),
            ("methodName_", () => ScriptFunction.CreateDynamic("text", "")),
        ];
        // These errors come while the function is made, before any call. CreateDynamic words a
        // missing method differently from Create.
        foreach ((string message, Action make) in rows) Assert.Equal(message, Record.Exception(make)?.Message);
        Rows.Fail(("ArgumentNullException info_", () => ScriptFunction.Create(null, (System.Reflection.MethodInfo)null!)));
    }

    [Fact]
    public void Native_code_gets_converted_results_or_the_messages_as_an_error()
    {
        ScriptFunction sum = ScriptFunction.Create(Sum), fail = ScriptFunction.Create(Fail);
        Assert.Equal("2 + 0", sum.Invoke(2));
        Assert.Equal("outer\ninner\n", Record.Exception(() => fail.Invoke())?.Message);
        // The call itself works, but "2 + 0" can't become an int. No message is recorded for that,
        // so the exception has an empty text.
        Assert.Equal("", Record.Exception(() => sum.InvokeAs<int>(2))?.Message);
        Assert.False(sum.TryInvokeAs(out int _, null, 2));
        Assert.False(NullScriptInvokable.Instance.TryInvoke(out _, null, []));
    }

    [Fact]
    public void A_callable_value_is_read_and_called()
    {
        // Reading and calling are separate: Get uses the second delegate and gives 5, Invoke(7)
        // uses the first and gives 7. An exception in a call without arguments becomes the message
        // "late\n" in TryInvoke.
        var getter = new InvokableGetter(args => args.Length == 0 ? throw new TimeoutException("late") : args[0], () => 5, false);
        var errors = new List<string>();
        Assert.Equal((5, "5", 7), (getter.Get(), getter.ToString(), getter.Invoke(7)));
        Assert.False(getter.TryInvoke(out _, errors, []));
        Assert.Equal(["late\n"], errors);
    }

    [Fact]
    public void Names_get_aliases()
    {
        // Each level adds to the one before and keeps the original name first: Lower adds darkred,
        // and All adds dark_red as well.
        var colors = new Dictionary<string, int> { ["DarkRed"] = 1 };
        (Alias Include, string Names)[] rows =
            [(Alias.Normal, "DarkRed"), (Alias.Lower, "DarkRed darkred"), (Alias.All, "DarkRed darkred dark_red")];
        foreach ((Alias include, string names) in rows) Assert.Equal(names, string.Join(' ', colors.WithScriptAliases(include).Keys));
    }

    /// <summary>
    /// The 9 is not what scripts get. Without defaults passed to Create, a left out b is 0, and
    /// with [5, 6, 7] it is 5, since b takes the first of them.
    /// </summary>
    private static string Sum(int a, int b = 9) => $"{a} + {b}";

    /// <summary>
    /// All arguments after the label are converted and gathered into the array: "is", 1, "2" gives
    /// "is 3", and none at all gives an empty array and 0.
    /// </summary>
    private static string Total(string label, params int[] numbers) => $"{label} {numbers.Sum()}";

    private static void Fail() => throw new InvalidOperationException("outer", new Exception("inner"));

    /// <summary>
    /// Private and bound to an instance, so it is found by name on the object passed to Create. A
    /// null argument arrives as 0.
    /// </summary>
    private string Hidden(int n) => "hidden " + n;
}

internal static class TextExtensions
{
    /// <summary>
    /// As an extension method it can be turned into a delegate that already holds its first
    /// argument, so a script passes only the count: "text".Repeated with 2 gives "texttext".
    /// </summary>
    public static string Repeated(this string text, int count) => string.Concat(Enumerable.Repeat(text, count));
}
