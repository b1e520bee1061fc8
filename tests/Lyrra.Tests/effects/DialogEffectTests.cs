/*
 * Runs dialog effects against a real UI stack and a GameUX session, and reads the order of events
 * from a log. The constructor loads the dialog definitions, makes the session current and spawns
 * the "story" simulation, whose "choose" command publishes the event "chosen"; Dispose takes the
 * static parts back. A test usually describes a dialog with Define, queues effects with Run and
 * lets time pass with Frames, which moves both the engine and the session. Note writes to the log,
 * and Written returns and empties it, so an assertion sees what came since the last reading.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Script;
using Lyrra.Tests.Simulation;
using Quorrel.UI;
using Stage;
using Stage.UI;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

/// <summary>What stories do with dialogs, on the queue that all their events wait for.</summary>
public sealed class DialogEffectTests : DialogTest
{
    private readonly List<string> _log = [];
    private readonly GameUX _ux = new();
    /// <summary>
    /// The constructor puts this dictionary into the loaded game data while it is still empty.
    /// Define fills it later, and stories then find the dialogs by name.
    /// </summary>
    private readonly Dictionary<string, ProtoBase> _dialogs = [];

    public DialogEffectTests()
    {
        // The key "test" must be the one that Dispose unloads.
        GameProtoData.LoadData("test", new GameProtoData { Extensions = new() { ["dialogs"] = new ProtoMap { ProtoObjects = _dialogs } } });
        GameManager.UX = _ux;
        _ux.BindToSession(new GameSession());
        // The command gives tests a way to raise "chosen" from within the simulation, for scripts
        // that wait for that event.
        _ux.SpawnUXSim("story", new ProtoUXSimulation
        {
            Sim = new() { Commands = new() { ["choose"] = new() { Name = "choose", Effects = [new CallEffect(scope => ((ScriptedSim)scope.ScriptGet("sim")!).Publish(new NamedEvent("chosen")))] } } },
        }).InstantiateSim("");
        // Scripted dialogs get the Fading prefab and so have a transition, unless a story passes
        // another prefab as a parameter.
        UI.RegisterDialogType<ScriptedDialog>(UI.Transform, Fading, DialogMode.Fullscreen);
        UI.RegisterDialogType<MessageBox>(UI.Transform, Address, DialogMode.ExclusivePopup);
    }

    /// <summary>
    /// Reading has a side effect: a second reading in a row gives an empty text.
    /// </summary>
    private string Written
    {
        get
        {
            string text = string.Join(' ', _log);
            _log.Clear();
            return text;
        }
    }

    /// <summary>
    /// Game data and GameManager.UX are static and would otherwise outlive the test. They are
    /// released before the base class takes down its own part.
    /// </summary>
    public override void Dispose()
    {
        GameProtoData.UnloadData("test");
        GameManager.UX = null;
        base.Dispose();
    }

    [Fact]
    public void A_story_waits_for_its_dialog_while_the_dialogs_own_scripts_go_on()
    {
        Define("request", new()
        {
            Setup = Named("setup", Note("setup")), Show = Named("show", Wait(0.1), Note("show")), Hide = Named("hide", Note("hide")),
            Focused = Named("focused", Note("focused")),
            EventHandlers = new()
            {
                EventHandlers = new()
                {
                    ["choice_1"] = new() { Name = "choice_1", Effects = [Wait(eventName: "chosen"), Custom("answer", ("what", Name("this")["focused"])), PopDialog()] },
                },
            },
        });
        // The dialog calls "answer" back with its own values, here whether it had the focus.
        // "after" stands behind the push and may not run before the dialog is gone.
        Run(
            PushDialog(Name("request"), new() { ["answer"] = Named("answer", new CallEffect(scope => _log.Add($"answer:{Print(scope.ScriptGet("what"))}"))) }, true, ("title", "Hello")),
            Note("after"));
        Frames(20);
        // The show script has waited its 0.1 seconds on the dialog's side, while "after" is still
        // missing.
        Assert.Equal("setup show focused", Written);
        DialogBase dialog = UI.TopDialog!;
        Assert.Equal("request", dialog.Name);
        Scripts.Give(
            dialog.UXDialog!.Context,
            (Name("dialog")["params"]["title"] == "Hello", "true"),
            (Name("request")["name"] == "request", "true"),
            (Name("dialog")["input_enabled"], "true"),
            (Name("dialog")["setup_state"]["title"] == "Hello", "true"),
            (Name("dialog")["is_showing"], "true"));

        CVButton choice = Below<CVButton>(dialog);
        // The name ties the click to the handler "choice_1" of the definition.
        choice.UXEvent = "choice_1";
        UI.Click(choice);
        // The handler must have begun to wait for "chosen" before the command publishes it, or it
        // would miss the event.
        Frames(2);
        _ux.ProcessCommand("choose", null, null, null);
        Frames(40);
        // The answer is true because the handler reads the focus before it pops the dialog.
        Assert.Equal("answer:true hide after", Written);
        Assert.Equal((0, 0, true), (UI.StackCount, _ux.Manager.Count, Input.Enabled));
        // Scripts that still hold the closed dialog's context read false for both.
        Assert.Equal((false, false), (dialog.UXDialog!.ScriptInputEnabled.Get(), dialog.UXDialog.ScriptFocused.Get()));
    }

    /// <summary>Scripts of a dialog that has no queue of its own hold the session's queue while they wait.</summary>
    [Fact]
    public void A_dialog_leaves_nothing_when_its_story_ends()
    {
        Define("request", new() { Setup = Named("setup", Wait(until: false), Note("never")), Hide = Named("hide", Wait(1), Note("never")) });
        // Executed in the context of "story", not of the session, so that the effect ends with
        // that simulation.
        new PushDialogEffect { DialogType = Name("request") }.Execute(_ux.GetUXSim("story")!.Context);
        Frames(10);
        Assert.Equal(1, _ux.Manager.Count);
        _ux.RemoveUXSim("story");
        // Removing the simulation frees the queue but leaves the dialog on the stack.
        Assert.Equal((0, 1), (_ux.Manager.Count, UI.StackCount));
        Run(Wait(0.1), Note("next"));
        UI.PopDialog();
        // Eighty frames outlast the one second of the hide script, so its "never" would show if it
        // were still run.
        Frames(80);
        Assert.Equal("next", Written);
    }

    [Fact]
    public void What_a_message_box_calls_back_comes_before_what_waits_for_it()
    {
        Run(
            PushDialog(Name("message_box"), new() { ["ok"] = Named("ok", SimCommand("choose"), Wait(0.3), Note("ok")), ["post_setup"] = Named("post_setup", Note("there")) }),
            Note("after"));
        Frames(20);
        ((MessageBox)UI.TopDialog!).OnClick_Ok();
        Frames(60);
        // The callback holds a command and a wait of 0.3 seconds, and still "after" comes behind
        // its last note.
        Assert.Equal("there ok after", Written);
    }

    [Fact]
    public void A_dialog_that_never_comes_keeps_nothing_waiting()
    {
        Define("request", new());
        Run(PushDialog(Name("request")), Note("popped"));
        // Popped before a single frame has passed, so the dialog never appears. Its story must go
        // on all the same.
        UI.PopDialog();
        Frames(5);
        _ux.Context.Set("stranger", typeof(Stranger));
        // The type can be found in the scope, but the UI has no registration for it. The push
        // fails, and its callback, wait included, is finished before "after".
        Run(PushDialog(Name("stranger"), new() { ["push_failed"] = Named("push_failed", Wait(0.05), Note("failed")) }), Note("after"));
        Frames(10);
        Assert.Equal("popped failed after", Written);
        // A push that came to nothing must not leave the input locked.
        Assert.True(Input.Enabled);
        Assert.Equal((0, 0), (UI.StackCount, _ux.Manager.Count));

        Assert.Equal("Unable to find dialog type: nobody", MessageOf(() => Run(new PushDialogEffect { DialogType = Name("nobody") })));
        // An unknown name is an error when it is required, as above, and is passed over when it is
        // optional.
        Run(new PushDialogEffect { DialogType = Optional(Name("nobody")) }, new PopDialogEffect { DialogType = Optional(Name("nobody")) }, new HideDialogEffect { DialogType = Optional(Name("nobody")) });
    }

    [Fact]
    public void Stories_close_dialogs_by_number_by_kind_and_down_to_one()
    {
        // The first letters differ, so Kinds can show the stack from bottom to top: FPCQC after
        // these five.
        Push<Frame>();
        Push<Page>();
        Push<Card>();
        Push<Question>();
        Push<Card>();
        Frames(10);
        // Zero pops nothing and is not read as "no count given"; the next line takes the upper
        // card away.
        Run(new PopDialogEffect { Count = Value(0) });
        Run(new PopDialogEffect { Count = Value(1) });
        Frames(5);
        Assert.Equal("FPCQ", Kinds);
        // ToType keeps the page it names and pops the two dialogs above it, whereas DialogType
        // further down pops the page itself.
        Run(new PopDialogEffect { ToType = Name("page") });
        Frames(5);
        Assert.Equal("FP", Kinds);
        Run(new PopDialogEffect { DialogType = Name("page") });
        Frames(5);
        Assert.Equal("F", Kinds);
        // No card is left on the stack, so going to one opens it on top of the frame.
        Run(new GotoDialogEffect { DialogType = Name("card") });
        Frames(5);
        Assert.Equal("FC", Kinds);
    }

    [Fact]
    public void Dialogs_are_shown_beside_the_stack_and_hidden()
    {
        Define("hint", new());
        Run(new ShowDialogEffect { DialogType = Name("hint"), Effects = [new CallEffect(scope => _log.Add($"shown:{((DialogBase)scope.ScriptGet("dialog")!).Name}"))] });
        Frames(10);
        DialogBase hint = Assert.Single(UI.ShownDialogs);
        // With Release false the dialog is hidden but lives on, and a second hide can still find
        // it by its type and release it.
        Run(new HideDialogEffect { DialogType = Name("hint"), Release = Value(false), Effects = [Note("hidden")] });
        Frames(10);
        Assert.Equal(("shown:hint hidden", true, 0), (Written, hint.IsAlive, UI.StackCount));
        Run(new HideDialogEffect { DialogType = Name("hint") });
        Frames(10);
        Assert.False(hint.IsAlive);
    }

    [Fact]
    public void Stories_say_what_a_click_does()
    {
        Card card = Open<Card>();
        Button button = Below<Button>(card);
        Toggle toggle = Below<Toggle>(card);
        PagedSnapView pages = Below<PagedSnapView>(card);
        // The toggle is entered as its scene object and not as the component, to show that the
        // effect finds the control on it. The field and the card serve the errors at the end.
        _ux.Context.Set("button", button).Set("toggle", toggle.SceneObject).Set("pages", pages).Set("card", card).Set("field", Below<InputField>(card));
        button.OnClick.Add(() => _log.Add("before"));
        // Without Replace the effect is added behind the listener that is there. The default, used
        // for "alone" below, drops both earlier ones.
        Run(new OnClickEffect { Control = Name("button"), Replace = Value(false), Effects = [Note("added")] });
        Run(new ClickEffect { Control = Name("button") });
        Assert.Equal("before added", Written);
        Run(new OnClickEffect { Control = Name("button"), Effects = [Note("alone")] });
        Run(new OnClickEffect { Control = Name("toggle"), Effects = [new CallEffect(scope => _log.Add($"{scope.ScriptGet("value")}"))] });
        foreach (string control in new[] { "button", "toggle", "toggle" }) Run(new ClickEffect { Control = Name(control) });
        // A click on a dialog whose input is off does nothing, or a second "alone" would be
        // logged.
        card.InputEnabled = false;
        Run(new ClickEffect { Control = Name("button") });
        card.InputEnabled = true;
        // Without effects the listeners are just removed, so the next click is silent.
        Run(new OnClickEffect { Control = Name("button") });
        Run(new ClickEffect { Control = Name("button") });
        // The toggle starts off: its two clicks give True, then False.
        Assert.Equal("alone True False", Written);

        Assert.StartsWith("<on_click> doesn't support ", MessageOf(() => Run(new OnClickEffect { Control = Name("field") })));
        Assert.Equal("Unable to find control card", MessageOf(() => Run(new OnClickEffect { Control = Name("card") })));
        // A control that can't be paged and a missing one are passed over without an error.
        Run(new NextScreenEffect { ScrollSnap = Name("pages") }, new PreviousScreenEffect { ScrollSnap = Name("card") }, new NextScreenEffect());
    }

    /// <summary>The dialog has no transition: its scripts end at once when one of them closes it.</summary>
    [Fact]
    public void A_dialog_that_closes_itself_still_does_what_its_hide_says()
    {
        Define("request", new() { Show = Named("show", Wait(0.05), PopDialog()), Hide = Named("hide", Note("hide")) });
        // The prefab parameter takes the place of the registered Fading one.
        Run(PushDialog(Name("request"), parameters: ("prefab", Address)), Note("after"));
        Frames(30);
        Assert.Equal(("hide after", 0), (Written, UI.StackCount));
    }

    [Fact]
    public void Routines_wait_for_commands_and_for_dialogs()
    {
        UI.StartRoutine(Play());
        Frames(10);
        Assert.Equal("processed opened", Written);
        UI.TopDialog!.Close();
        Frames(10);
        // The routine got past two waits that had no dialog to see: one popped before it came and
        // one that failed to open.
        Assert.Equal("popped gone", Written);
        Assert.Null(WaitUntil.UserCommandProcessed(null));

        // The wait below is made before the pop, since making it is what pushes the dialog. It is
        // already over when the routine yields it.
        IEnumerator Play()
        {
            yield return WaitUntil.NamedCommandProcessed("choose", null, () => _log.Add("processed"));
            _log.Add("opened");
            yield return WaitUntil.PushedDialogIsPopped<Card>(null);
            _log.Add("popped");
            // The dialog is closed before it has come.
            WaitUntil.WaitForCallback wait = WaitUntil.PushedDialogIsPopped<Card>(null);
            UI.PopDialog();
            yield return wait;
            // Nobody has registered it.
            yield return WaitUntil.PushedDialogIsPopped<Stranger>(null);
            _log.Add("gone");
        }
    }

    [Fact]
    public void Stories_start_simulations()
    {
        var proto = new ProtoUXSimulation { Name = "door", Sim = new() };
        _ux.Context.Set("door_sim", proto);
        // Without a Name the simulation takes that of its proto, "door". The effects find it as
        // "spawned" and instantiate it; "gate" has no effects and so stays without a Sim.
        Run(new SpawnUXSimEffect
        {
            Proto = Name("door_sim"),
            Effects = [new CallEffect(scope => ((GameUX.UXSim)scope.ScriptGet("spawned")!).InstantiateSim("")), Note("spawned")],
        });
        Run(new SpawnUXSimEffect { Name = Value("gate"), Proto = Name("door_sim") });
        Assert.Equal(("spawned", true, null), (Written, _ux.GetUXSim("door")!.Sim is not null, _ux.GetUXSim("gate")!.Sim));
        Assert.Equal("Sim name already in use: door", MessageOf(() => Run(new SpawnUXSimEffect { Proto = Name("door_sim") })));
        Run(new SpawnUXSimEffect { Proto = Optional(Name("nothing")) }, new SpawnUXSimEffect());
        Assert.Equal("Unable to evaluate proto (<null>)", MessageOf(() => Run(new SpawnUXSimEffect { Proto = Null })));
    }

    /// <summary>The user interface doesn't know it.</summary>
    private sealed class Stranger : DialogBase;

    private string Kinds => string.Concat(UI.DialogStack.Select(entry => entry.DialogType.Name[0]));

    /// <summary>As the build names what stands under a name.</summary>
    private static ProtoEffect Named(string name, params Effect[] effects)
    {
        ProtoEffect named = Block([.. effects]);
        named.Name = name;
        return named;
    }

    /// <summary>
    /// The object is joined to its parent before the component is added, so the component begins
    /// its life inside the dialog.
    /// </summary>
    private static T Below<T>(Component parent) where T : Component, new()
    {
        var made = new SceneObject(typeof(T).Name, rectangle: true);
        made.Transform.SetParent(parent.Transform);
        return made.Add<T>();
    }

    /// <summary>
    /// Unwraps variables first, so that a variable prints as its value.
    /// </summary>
    private static string Print(object? value) => ScriptFunctions.Print(value.UnwrapGettable());

    /// <summary>
    /// Goes down to the innermost exception, because errors of effects come wrapped. Gives null if
    /// nothing was thrown.
    /// </summary>
    private static string? MessageOf(Action action) => Record.Exception(action)?.GetBaseException().Message;

    private void Define(string name, ProtoDialog dialog)
    {
        dialog.Name = name;
        _dialogs[name] = dialog;
    }

    private CallEffect Note(string text) => new(_ => _log.Add(text));

    /// <summary>
    /// Effects run in the session's context and not in that of "story", so removing that simulation
    /// doesn't end them.
    /// </summary>
    private void Run(params Effect[] effects) => effects.QueueAll(_ux.Context);

    /// <summary>
    /// The engine goes first in each round, so the session's update sees what that frame has
    /// changed. Zero frames do nothing.
    /// </summary>
    private void Frames(int count)
    {
        for (; count > 0; count--)
        {
            Engine.Run(frames: 1);
            _ux.Update();
        }
    }
}
