using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;

namespace Lyrra.Workshop;

/// <summary>
/// The statements of stories, for <c>using static</c> beside <see cref="Terms"/>. Each is named like its class in the program, its optional
/// parameters like the members there. What a story uses gets its function here; all else is written as <c>new ThrowEffect { ... }</c>.
/// <para>
/// A list always means one after another. Times are in seconds. What follows a command stands behind it:
/// <c>SimCommand("buy"), PlaySound("coins")</c>.
/// </para>
/// </summary>
/// <remarks>How a story goes on.</remarks>
public static partial class Effects
{
    /// <summary>
    /// Effects that the player's side runs under a name, in place of a list: <c>["start_graph"] = Block(PlayMusic("dusk"), Wait(2))</c>.
    /// Simulations don't wait: their actions take plain lists.
    /// </summary>
    public static ProtoEffect Block(params List<Effect> effects) => new() { Effects = [.. InTurn(effects)] };

    /// <summary>
    /// Waits for all that is given; without anything, for the next frame. Events can pass before the wait begins, and those of a command do
    /// while it is carried out: wait for the value that it changes, with <paramref name="until"/>. What an object does when it is tapped waits
    /// behind this, unless the object has tasks of its own: give it the parameter "manage_tasks" where the story waits for that.
    /// </summary>
    /// <param name="until">Asked in each frame.</param>
    /// <param name="eventScope">The object that the event must come from, such as someone who is tapped.</param>
    /// <param name="timeout">How long the story waits at most.</param>
    public static Effect Wait(
        Term? duration = null, Term? until = null, Term? eventName = null, Term? eventScope = null, Term? timeout = null) =>
        new WaitEffect { Duration = duration, Until = until, EventName = eventName, EventScope = eventScope, Timeout = timeout };

    /// <summary>
    /// In scripts of what is shown, copies of the simulation's values change only when its events are shown: behind a command that the same
    /// script sends, they can still be the old ones.
    /// </summary>
    public static Effect If(Term condition, List<Effect> then, List<Effect>? otherwise = null) => new IfEffect
    {
        Branches = otherwise is null ? [Branch(condition, then)] : [Branch(condition, then), Branch(null, otherwise)],
    };

    /// <summary>
    /// Again and again while the condition holds. A loop that never waits stops the story with an error, and one that asks again and again
    /// for what the player does belongs in <see cref="Async"/>.
    /// </summary>
    public static Effect While(Term condition, params List<Effect> effects) => new WhileEffect { Condition = condition, Effects = effects };

    /// <summary>Several statements as one.</summary>
    public static Effect Serial(params List<Effect> effects) => new SerialEffect { Effects = effects };

    /// <summary>All lists at the same time. The story goes on when the last one has ended: <c>Parallel([Wait(2)], [PlaySound("bell")])</c></summary>
    public static Effect Parallel(params Effect[][] branches) =>
        new ParallelEffect { Effects = [.. branches.SelectMany(static branch => InTurn([.. branch]))] };

    /// <summary>The story goes on meanwhile. <see cref="CancelTask"/> ends it by the id.</summary>
    public static Effect Async(List<Effect> effects, Term? id = null) => new AsyncEffect { Effects = InTurn(effects), TaskID = id };

    /// <inheritdoc cref="Async(List{Effect}, Term?)"/>
    public static Effect Async(params Effect[] effects) => Async([.. effects], null);

    /// <summary>Ends what runs under the id.</summary>
    public static Effect CancelTask(Term id) => new CancelTaskEffect { TaskID = id };

    /// <summary>Runs a block that the scope has among its named effects, such as a way out of the node of a graph.</summary>
    public static Effect Custom(string name, params (string Name, Term Value)[] parameters) =>
        new CustomEffect { EffectName = name, Params = Parameters(parameters) };

    /// <summary>Tells those who wait for it in the scope, or everywhere.</summary>
    public static Effect Event(Term name, Term? scope = null, bool global = false, params (string Name, Term Value)[] parameters) =>
        new EventEffect { EventName = name, Scope = scope, GlobalScope = global ? true : default(Term?), Params = Parameters(parameters) };

    /// <summary>Now and whenever the value changes, as long as the script's own object is shown.</summary>
    public static Effect Bind(Term from, params List<Effect> effects) => new BindEffect { From = from, Effects = InTurn(effects) };

    /// <summary>
    /// Where the runtime starts all at once, a block of their own keeps the order. A single loop, branch or call needs it, too: what they
    /// lead to would start at once.
    /// </summary>
    private static List<Effect> InTurn(List<Effect> effects) =>
        effects is [] or [BlockEffect] ? effects : [new SerialEffect { Effects = effects }];

    private static IfEffect.Branch Branch(Term? condition, List<Effect> effects) => new() { Condition = condition, Effects = [.. effects] };

    private static Dictionary<string, Expression>? Parameters((string Name, Term Value)[] parameters) =>
        parameters.Length == 0 ? null : parameters.ToDictionary(static entry => entry.Name, static entry => (Expression)entry.Value);
}
