using System.Collections;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class FilterValueTests
{
    [Fact]
    public void Items_that_pass_enter_and_leave_with_effects()
    {
        var bag = new ListValue(new object[] { 1L, 4L }, "SIM");
        Context context = Context.Create(ScriptFunctions.Context).Set("bag", bag);
        List<string> log = [];
        var filter = (FilterValue)new ProtoFilterValue
        {
            Collection = Name("bag"), Item = "n", Filter = Name("n") > 2,
            OnAddEffect = CallEffect.Block(scope => log.Add("+" + scope.ScriptGet("item"))),
            OnRemoveEffect = CallEffect.Block(scope => log.Add("-" + scope.ScriptGet("item"))),
        }.CreateValueInstance(context, null, new CallbackToken());
        var view = (CollectionFilter)filter.Get();
        Assert.Equal([4L], view);

        bag.Add(5L);
        bag.Add(1L);
        bag.Insert(0, 6L);
        Assert.Equal([4L, 5L, 6L], view);
        bag.Remove(5L);
        bag.Remove(1L);
        Assert.Equal([4L, 6L], view);
        bag.Clear();
        Assert.Equal([4L, 6L], view);
        Assert.Equal(["+5", "+6", "-5"], log);
        System.GC.KeepAlive(filter);
    }

    [Fact]
    public void A_view_tells_of_its_items_and_can_be_filtered_again()
    {
        var numbers = new ListValue(new object[] { 1, 2, 3, 4 }, null);
        var even = new CollectionFilter<int>(numbers, number => number % 2 == 0);
        var large = new CollectionFilter<int>(even, number => number > 2);
        Notes notes = new Notes().Take(even.OnAdd, "+", true).Take(even.OnRemove, "-", true).Take(even.OnChange, "changed");
        numbers.Add(6);
        numbers.Remove(3);
        numbers.Remove(4);
        Assert.Equal("+6 changed -4 changed", notes.Read());
        Assert.Equal([2, 6], even);
        Assert.Equal([6], large);
        Assert.Empty(new CollectionFilter<int>(null, _ => true));
        Rows.Fail(
            ("ArgumentNullException filter_", () => _ = new CollectionFilter<int>(numbers, null!)),
            ("NotImplementedException", () => ((IList)even)[0] = 8),
            ("ArgumentOutOfRangeException index", () => _ = even[2]));
    }

    [Fact]
    public void A_filter_needs_a_collection_and_a_test()
    {
        Context context = Context.Create(ScriptFunctions.Context).Set("bag", new ListValue(null, null));
        Rows.Fail(
            ("ArgumentNullException context_", () => Create(null, Name("bag"), Value(true))),
            ("InvalidOperationException", () => Create(context, null, Value(true))),
            ("InvalidOperationException", () => Create(context, Value("text"), Value(true))),
            ("ArgumentNullException filter_", () => Create(context, Name("bag"), null)));

        static IGettable Create(Context? context, Expression? collection, Expression? filter) =>
            new ProtoFilterValue { Collection = collection, Filter = filter }.CreateValueInstance(context, null, new CallbackToken());
    }
}
