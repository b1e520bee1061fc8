/*
 * Pins down how requirements and costs are asked, explained and paid, in a scope with 5 gold and 2
 * wood. Ask and Check turn one of them into a verdict and its joined messages, and for costs the
 * listed entries, so that a row shows what was asked and what was passed over. Asking leaves gold
 * and wood as they are while applying changes them, so the order of the asserts in the costs test
 * matters. The last test expects references that circle back to end in an error.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using CV.Core;
using CV.Ivra;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Simulation;

public class CostTests
{
    /// <summary>
    /// The scope holds these same objects, so a payment made through a name in the scope shows when
    /// a test reads them.
    /// </summary>
    private readonly VarValue<long> _gold = new(5, null), _wood = new(2, null);
    private readonly Context _scope;

    public CostTests() => _scope = Context.Create(ScriptFunctions.Context).Set("gold", _gold).Set("wood", _wood);

    [Fact]
    public void Requirements_say_why_they_are_not_met()
    {
        Requirement yes = new() { Expression = (Term)true }, no = Failing("A"), other = Failing("B");
        // Messages come from the nested requirements first and then from the outer one, "A B M",
        // but a false expression ends it at once with M alone. With Or the first success stops the
        // asking, so B is not heard, while the A before it stays. A Ref takes the place of the
        // rest: the target's A comes back and not M, and an optional Ref that finds nothing counts
        // as met even beside a false expression.
        Rows.AreEqual(
            (("True", ""), Ask(new Requirement())),
            (("False", "A"), Ask(no)),
            (("False", "M"), Ask(new() { Expression = (Term)false, Message = (Term)"M", Requirements = [no] })),
            (("False", "A B M"), Ask(new() { Message = (Term)"M", Requirements = [no, yes, other] })),
            (("True", "A"), Ask(new() { ReqOp = Requirement.Op.Or, Message = (Term)"M", Requirements = [no, yes, other] })),
            (("True", ""), Ask(new() { ReqOp = Requirement.Op.Or, Expression = (Term)true, Requirements = [no] })),
            (("False", "A B"), Ask(new() { ReqOp = Requirement.Op.Or, Requirements = [no, other] })),
            (("True", "Failed to evaluate requirement expression: lost"),
                Ask(new() { ReqOp = Requirement.Op.Or, Expression = Name("lost"), Requirements = [yes] })),
            (("True", ""), Ask(new() { Expression = Name("n") == 2, Params = new() { ["n"] = (Term)2 } })),
            (("False", "A"), Ask(new() { Ref = Name("target"), Requirements = [yes], Message = (Term)"M" }, ("target", no))),
            (("True", ""), Ask(new() { Ref = Optional(Name("lost")), Expression = (Term)false })));

        List<Requirement> both = [no, new Requirement { Expression = Name("asked").Call() }];
        int asked = 0;
        Context counting = Context.Create(_scope).SetFunction("asked", () => ++asked > 0);
        // Without a list the first failure settles the answer and the function is not called; with
        // a list the rest are asked too. The tuple's parts are evaluated from left to right, so
        // asked is read after the call.
        Assert.Equal((false, 0), (both.EvaluateAnd(counting), asked));
        Assert.Equal((false, 1), (both.EvaluateAnd(counting, []), asked));

        // In scripts eval gives one object that serves as a condition and also holds the messages.
        Scripts.Give(
            _scope.Set("rule", no), (If(Name("rule")["eval"].Call(), "met", "not met"), "\"not met\""),
            (Text($"{Name("rule")["eval"].Call()["message"]}"), "\"A\""), (Name("rule")["eval"].Call()["messages"]["count"], "1"));
    }

    [Fact]
    public void Costs_are_asked_for_listed_and_paid_with_all_that_they_refer_to()
    {
        Cost cheap = Price("gold", 2), dear = Price("gold", 9, "gold!"), wood = Price("wood", 3, "wood!");
        Cost both = new() { Costs = [dear, wood] };
        _scope.Set("both", both).Set("list", new List<Cost> { dear, wood });
        // A Ref stands for the whole cost, so the Amount of 1 beside it is not listed. A referred
        // list ends its messages at the first cost that cannot be paid, hence "gold!" alone, while
        // a Cost holding the same two reports both. An empty cost is met; one with a resource but
        // no amount is not. Params reach both amount and message: 12 - 5 gives "7 short".
        Rows.AreEqual(
            ((true, "", "2 of gold"), Check(cheap)),
            ((false, "gold! wood!", "9 of gold, 3 of wood"), Check(both)),
            ((false, "gold! wood!", "9 of gold, 3 of wood"), Check(new Cost { Ref = Name("both"), Amount = (Term)1 })),
            ((false, "gold!", "9 of gold, 3 of wood"), Check(new Cost { Ref = Name("list") })),
            ((true, "", "none"), Check(new Cost { Ref = Optional(Name("lost")) })),
            ((true, "", ""), Check(new Cost())),
            ((false, "M", " of gold"), Check(new Cost { Resource = Name("gold"), Message = (Term)"M" })),
            ((false, "", "2 of "), Check(new Cost { Resource = (Term)7, Amount = (Term)2 })),
            ((false, "7 short", "12 of gold"), Check(new Cost
            {
                Resource = Name("gold"), Amount = Name("price"), Params = new() { ["price"] = (Term)12 },
                Message = Text($"{Name("price") - Name("gold")} short"),
            })));

        // The search passes over the payable and the empty cost and goes into both, giving the
        // inner cost that fails and not the one around it.
        Assert.True(new List<Cost> { cheap, new(), both }.FindFirstUnaffordableCost(_scope, out Cost.Data first));
        Assert.Same(dear, first.Cost);

        // Paying asks nothing, and what was paid stays what it was.
        List<Cost.AppliedCost> applied = [];
        // Gold goes from 5 to -4 and wood from 2 to -1. The cost without an amount leaves no
        // entry. The last amount is worked out only at its turn, when wood is -1, so paying it
        // brings wood to 0 while its entry keeps -1.
        new List<Cost> { both, new() { Resource = Name("gold") }, new() { Resource = Name("wood"), Amount = Name("wood") } }
            .ApplyAll(_scope, applied);
        Assert.Equal((-4, 0, "9 3 -1"), (_gold.Get(), _wood.Get(), string.Join(' ', applied.Select(cost => cost.Amount))));
        // The rows build on one another: with gold at -4 the price of 2 cannot be met, yet apply
        // takes it all the same and leaves -6.
        Scripts.Give(
            _scope.Set("cheap", cheap), (Name("cheap")["eval"].Call(), "false"), (Name("cheap")["get_cost_data"].Call()[0]["amount"], "2"),
            (Name("cheap")["apply"].Call()["count"], "1"), (Name("gold"), "-6"), (Optional(Name("cheap")["name"]), "<null>"));
    }

    [Fact]
    public void A_cost_without_a_text_takes_that_of_the_story()
    {
        // Carries no message, so its text is empty until the scope offers default_cost_message;
        // the same cost is asked again after the import.
        Cost dear = Price("gold", 9);
        Assert.Equal((false, "", "9 of gold"), Check(dear));
        var values = new ValueCollection();
        values.Initialize(
            new Dictionary<string, IProtoValue>
            {
                ["default_cost_message"] = new ProtoFunc
                {
                    Name = "default_cost_message", Args = new() { ["scope"] = null, ["cost"] = null },
                    Exp = Text($"{Name("scope")["gold"]} of {Name("cost")["amount"]}"),
                },
            },
            _scope);
        _scope.Import((IScriptInspectable)values);
        Assert.Equal((false, "5 of 9", "9 of gold"), Check(dear));
    }

    [Fact]
    public void References_that_lead_nowhere_or_back_end_with_an_error_that_names_them()
    {
        Requirement circle = new() { Name = "circle", Ref = Name("circle") };
        Cost ring = new() { Name = "ring", Ref = Name("ring") };
        _scope.Set("circle", circle).Set("ring", ring).Set("seven", 7);
        string[] messages = [];
        // The stack of 1 << 20 bytes, 1 MiB, means that the nesting limit has to step in before
        // that much is used. A stack overflow could not be recorded as an exception and would end
        // the process.
        var thread = new Thread(() => messages = new Action[]
        {
            () => circle.Evaluate(_scope, []), () => ring.Evaluate(_scope, []), () => ring.EvaluateCost(_scope, null), () => ring.Apply(_scope, null),
            () => new Requirement { Ref = Name("seven") }.Evaluate(_scope, null), () => new Cost { Ref = Name("seven") }.Apply(_scope, null),
        }.Select(call => Record.Exception(call)?.Message ?? "none").ToArray(), 1 << 20);
        thread.Start();
        // The thread fills messages, so it must have ended before they are compared.
        thread.Join();
        // The messages stand in the order of the calls; the three for ring come from Evaluate,
        // EvaluateCost and Apply.
        Assert.Equal(
            [
                "Requirement 'circle' leads back to itself, or is nested too deep",
                .. Enumerable.Repeat("Cost 'ring' leads back to itself, or is nested too deep", 3),
                "Failed to evaluate Requirement Ref: seven", "Ref is not a Cost or List<Cost>",
            ],
            messages);
    }

    private static Requirement Failing(string text) => new() { Expression = (Term)false, Message = (Term)text };

    /// <summary>
    /// Without a text Message stays null, which is what lets the default from the scope step in.
    /// </summary>
    private static Cost Price(string resource, long amount, string? message = null) => new()
    {
        Resource = Name(resource), Amount = (Term)amount, Message = message is null ? null : Terms.Value(message).AsExpression(),
    };

    private object Ask(Requirement requirement, params (string Name, object? Value)[] values)
    {
        Requirement.ReqEval answer = requirement.ScriptEvaluate(_scope.With(values));
        return (answer.Result.ToString(), string.Join(' ', answer.Messages));
    }

    private object Check(Cost cost)
    {
        List<LocalizedString> messages = [];
        List<Cost.Data>? data = cost.EvaluateCost(_scope, null);
        // A resource that is neither of the two prints as an empty name, as the 7 does in "2 of ".
        // No list at all reads as "none" and an empty one as nothing, so that the rows can tell
        // them apart.
        string NameOf(IValue? value) => value == _gold ? "gold" : value == _wood ? "wood" : "";
        return (cost.Evaluate(_scope, messages), string.Join(' ', messages),
            data is null ? "none" : string.Join(", ", data.Select(entry => $"{entry.Amount} of {NameOf(entry.Resource)}")));
    }
}
