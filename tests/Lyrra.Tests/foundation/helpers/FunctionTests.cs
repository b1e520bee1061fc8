/*
 * Exercises small helpers around callbacks, multi-part keys, lazy values, argument checks,
 * disposables and stacks. The tests are independent of each other; those about callbacks and
 * disposables record the calls in a local variable and then compare the order or number of them.
 */
using System;
using System.Collections.Generic;
using System.Text;
using CV.Core;
using Xunit;

namespace Lyrra.Tests;

public class FunctionTests
{
    [Fact]
    public void Callbacks_are_chained_in_order()
    {
        var calls = new StringBuilder();
        Action a = () => calls.Append('a');
        Action b = () => calls.Append('b');
        // Append runs `a` before `b` and Prepend runs `b` before `a`, which together write "abba".
        a.Append(b)!();
        a.Prepend(b)!();
        Assert.Equal("abba", calls.ToString());
        Assert.Same(b, ((Action?)null).Append(b));

        // A callback for objects takes texts as well.
        Action<string> onText = text => calls.Append(text);
        Action<object> onObject = value => calls.Append(value).Append('!');
        // The two delegates have different run-time types, which Delegate.Combine refuses, so
        // Append has to join them in another way. "c" is written first, then "c!".
        onText.Append(onObject)!("c");
        Assert.Equal("abbacc!", calls.ToString());
    }

    /// <summary>
    /// The first part that differs decides: in the first row 1 equals 1, so "b" against "a" gives
    /// 1.
    /// </summary>
    [Theory]
    [InlineData(1, "b", 1, "a", 1)]
    [InlineData(1, "a", 2, "a", -1)]
    [InlineData(1, "a", 1, "a", 0)]
    public void Keys_of_several_parts_compare_part_by_part(int first1, string second1, int first2, string second2, int order) =>
        Assert.Equal(order, new MultiComparable(first1, second1).CompareTo(new MultiComparable(first2, second2)));

    [Fact]
    public void Keys_of_several_parts_compare_with_their_kind_only() =>
        Assert.Throws<InvalidOperationException>(() => new MultiComparable(1).CompareTo("a"));

    [Fact]
    public void A_lazy_value_is_read_but_not_made()
    {
        var lazy = new Lazy<int>(() => 1);
        // The 7 comes back without running the factory, as the next line confirms. Once the value
        // exists, the default is ignored.
        Assert.Equal(7, lazy.ValueOrDefault(7));
        Assert.False(lazy.IsValueCreated);
        Assert.Equal(1, lazy.Value);
        Assert.Equal(1, lazy.ValueOrDefault(7));
    }

    [Fact]
    public void Checks_raise_the_kind_of_error_they_are_given()
    {
        var error = Assert.Throws<ArgumentOutOfRangeException>(() => Contract.Requires<ArgumentOutOfRangeException>(false, "unused"));
        // The given text does not reach the error, whose message equals that of an exception made
        // without arguments.
        Assert.Equal(new ArgumentOutOfRangeException().Message, error.Message);
        Contract.Requires<ArgumentOutOfRangeException>(true);
        Assert.Equal("list", Assert.Throws<ArgumentNullException>(() => Contract.RequiresNotNull<object>(null, "list")).ParamName);
    }

    [Fact]
    public void Disposables_run_their_actions()
    {
        int runs = 0;
        var action = new DisposableAction(() => runs++);
        action.Dispose();
        action.Dispose();
        // The action runs on each Dispose, so it must tolerate being repeated.
        Assert.Equal(2, runs);

        var released = new List<string>();
        var instance = new DisposableInstance<string>("a", released.Add);
        // The wrapper converts to its instance implicitly. This has to happen before Dispose,
        // which sets Instance to null.
        string value = instance;
        instance.Dispose();
        // The extra argument 1 is passed on to the action, so the lambda needs no captured
        // variable for it.
        using (new DisposableInstance<string, int>(1, "b", (param, text) => released.Add(text + param))) { }
        Assert.Equal(["a", "b1"], released);
        Assert.Equal(("a", null), (value, instance.Instance));
    }

    [Fact]
    public void The_last_of_many_ends_on_top()
    {
        var stack = new Stack<int>();
        Assert.Equal(0, stack.PeekOrDefault());
        // The items are pushed in the order given, which leaves 3 on top.
        stack.PushMany([1, 2, 3]);
        Assert.Equal((3, 3), (stack.PeekOrDefault(), stack.Count));
    }
}
