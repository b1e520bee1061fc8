using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.UI;
using Xunit;
using Random = System.Random;
using State = CV.Praxel.DialogStackInfo.State;

namespace Lyrra.Tests.Presentation;

public class DialogStackTests : DialogTest
{
    private const string Letters = "PTCQF";

    private static readonly Type[] _types = [typeof(Page), typeof(Tip), typeof(Card), typeof(Question), typeof(Frame)];

    /// <summary>P is a page, T a tip, C a card, Q a question that hides the cards, and F a frame that the stack leaves alone.</summary>
    [Theory]
    [InlineData("P C Q", "P:Unfocused C:Hidden Q:Focused")]
    [InlineData("C C Q", "C:Unfocused C:Hidden Q:Focused")]
    [InlineData("P C P", "P:Hidden C:Hidden P:Focused")]
    [InlineData("C T", "C:Focused T:Focused")]
    [InlineData("F C C", "F:Loaded C:Unfocused C:Focused")]
    public void Modes_decide_who_is_seen(string pushed, string expected)
    {
        foreach (string name in pushed.Split(' ')) UI.PushDialog(_types[Letters.IndexOf(name)]);
        Assert.False(Input.Enabled);
        Engine.Run(frames: 5);
        Assert.Equal(expected, Stack);
        Assert.True(Input.Enabled);
        foreach (DialogStackInfo info in UI.DialogStack)
            Assert.Equal(info.state != State.Hidden, info.Dialog!.IsShowing && info.Dialog.SceneObject.IsActiveInHierarchy);
    }

    [Theory]
    [InlineData("1", "F P C")]
    [InlineData("0", "F")]
    [InlineData("9", "F")]
    [InlineData("-1", "F P C Q")]
    [InlineData("Page", "F")]
    [InlineData("Frame", "")]
    [InlineData("to Page", "F P")]
    [InlineData("to Nobody", "F P C Q")]
    [InlineData("all", "")]
    public void Pops_end_dialogs_from_the_top_down(string pop, string left)
    {
        foreach (char letter in "FPCQ") UI.PushDialog(_types[Letters.IndexOf(letter)]);
        Engine.Run(frames: 5);
        if (int.TryParse(pop, out int count)) UI.PopDialog(count);
        else if (pop == "all") UI.PopDialog(0, true);
        else if (pop.StartsWith("to ")) Assert.Equal(left == "F P", UI.PopTo(pop[3..]));
        else UI.PopDialog(_types.First(type => type.Name == pop));
        Assert.Equal(left, string.Join(' ', UI.DialogStack.Select(info => info.DialogType.Name[0])));
        Engine.Run(frames: 1);
        Assert.Equal(left.Replace(" ", "").Length, UI.Transform.Children.Count);
    }

    /// <summary>A story that waits for its dialog goes on, and the player can go on too.</summary>
    [Theory]
    [InlineData(Address, "pop")]
    [InlineData("broken", "load")]
    [InlineData("missing", "load")]
    [InlineData(Address, "setup_ux")]
    [InlineData(Address, "setup")]
    [InlineData(Address, "pre_show")]
    public void A_push_that_comes_to_nothing_ends(string address, string failure)
    {
        UI.RegisterDialogType<Page>(UI.Transform, address, DialogMode.Fullscreen);
        int ended = 0;
        Dialog.Happens = (_, what) =>
        {
            if (what == failure) throw new InvalidOperationException("It fails.");
        };
        Push<Page>(_ => Assert.Fail("It came."), new SetupStateBase { CleanedUp = () => ended++ });
        Assert.False(Input.Enabled);
        if (failure == "pop") UI.PopDialog();
        else Engine.Run(frames: 5);
        Assert.Equal((1, true, 0), (ended, Input.Enabled, UI.StackCount));
        Assert.Equal(failure != "pop", TakeLog().Count > 0);
        Engine.Run(frames: 5);
        Assert.Equal((1, 0), (ended, UI.Transform.Children.Count));

        Dialog.Happens = null;
        UI.RegisterDialogType<Page>(UI.Transform, Address, DialogMode.Fullscreen);
        Assert.True(Open<Page>().IsFocused);
    }

    [Fact]
    public void A_dialog_that_is_destroyed_leaves_the_stack()
    {
        int ended = 0;
        Card card = Open<Card>();
        Open<Question>(new SetupStateBase { CleanedUp = () => ended++ }).SceneObject.Destroy();
        Engine.Run(frames: 1);
        Assert.Equal(("C:Focused", 1, true), (Stack, ended, card.IsFocused));
    }

    /// <summary>A change that a callback asks for follows the running one; of two, the second comes with the next frame.</summary>
    [Fact]
    public void Callbacks_can_change_the_stack()
    {
        Open<Page>();
        Dialog.Happens = (dialog, what) =>
        {
            if (dialog is not Page || what != "focus") return;
            Push<Card>();
            Push<Question>();
        };
        Open<Card>();
        UI.PopDialog();
        Assert.Equal("P:Focused C:Pending", Stack);
        Engine.Run(frames: 1);
        Assert.Equal(3, UI.StackCount);
        Dialog.Happens = null;
        Engine.Run(frames: 5);
        Assert.Equal("P:Unfocused C:Hidden Q:Focused", Stack);
    }

    /// <summary>Else the player would see one dialog and press another. What is shown beside the stack, like an error, stays in front of both.</summary>
    [Fact]
    public void A_dialog_comes_in_front_of_the_one_below_it()
    {
        (Transform main, Transform top) = (AddLayer(), AddLayer());
        UI.RegisterDialogType<Question>(top, Address, DialogMode.ExclusivePopup);
        UI.RegisterDialogType<Card>(main, Address, DialogMode.Popup);
        Question question = Open<Question>();
        Transform error = new SceneObject("error", rectangle: true).Transform;
        error.SetParent(top);
        Card card = Open<Card>();
        Assert.Equal([question.Transform, card.Transform, error], [.. top.Children]);
        UI.ReleaseDialog(question);
        Assert.Equal(main, card.Transform.Parent);
    }

    [Fact]
    public void The_back_key_goes_to_the_topmost_dialog_that_takes_it()
    {
        var asked = new List<string>();
        Open<Page>();
        Open<Card>();
        Open<Tip>();
        Dialog.Happens = (dialog, what) =>
        {
            if (what == "back") asked.Add(dialog.GetType().Name);
        };
        Escape();
        Push<Question>();
        Escape();
        Assert.Equal(["Tip", "Card"], asked);
    }

    [Fact]
    public void The_topmost_dialog_that_has_lights_sets_them()
    {
        SceneObject lights = new("lights");
        foreach (string name in new[] { "day", "night" }) new SceneObject(name).Transform.SetParent(lights.Transform);
        lights.Add<CVLightingManager>();
        Open<Page>().LightSet = "day";
        Open<Card>().LightSet = "night";
        Open<Card>();
        Assert.Equal("night", CVLightingManager.CurrentLightSet);
        UI.PopDialog(2);
        Assert.Equal("day", CVLightingManager.CurrentLightSet);
        UI.PopDialog();
        Assert.Equal("", CVLightingManager.CurrentLightSet);
    }

    [Fact]
    public void The_first_show_tells_how_long_it_took()
    {
        var shown = new List<DialogBase>();
        UIManager.SetDialogTimeToFirstShowHandler((dialog, _) => shown.Add(dialog));
        Page first = Open<Page>(), second = Open<Page>();
        UI.PopDialog();
        Assert.Equal([first, second], shown);
        Assert.True(first.IsShowing);
    }

    [Fact]
    public void A_dialog_that_is_there_already_can_come_onto_the_stack()
    {
        UI.ShowDialog<Card>();
        Engine.Run(frames: 5);
        Card card = UI.GetTopDialog<Card>()!;
        UI.GoToDialog(card);
        Assert.Equal(("C:Focused", card), (Stack, UI.TopDialog));
        UI.PopDialog(card);
        Engine.Run(frames: 1);
        Assert.Equal((false, 0), (card.IsAlive, UI.ShownDialogs.Count));
    }

    [Fact]
    public void Scripts_see_the_stack_by_its_places()
    {
        int changes = 0;
        UI.ScriptStack.OnChange.Add((Action)Count);
        (Page page, Card card) = (Open<Page>(), Open<Card>());
        Assert.Equal((page, card), (UI.ScriptStack.ScriptGet(0), UI.ScriptStack.ScriptGet(-1)));
        Assert.Null(UI.ScriptStack.ScriptGet(2));
        Assert.True(changes >= 2);

        void Count() => changes++;
    }

    /// <summary>
    /// After any changes, with failures anywhere in them, the player can act, each dialog is seen exactly where the rules say so, none is
    /// left over, and each story that waits for a dialog hears of its end once.
    /// </summary>
    [Theory]
    [InlineData(1, 400)]
    [InlineData(1000, 400)]
    public void Any_series_of_changes_ends_well(int seed, int runs)
    {
        string[] addresses = [Address, Address, Fading, Fading, "broken", "missing"];
        Transform[] layers = [AddLayer(), AddLayer(), AddLayer()];
        for (int run = seed; run < seed + runs; run++)
        {
            var random = new Random(run);
            var ends = new List<(SetupStateBase State, int[] Count)>();
            int nested = 0;
            Dialog.TimeToGo = () => random.Next(4);
            Dialog.Happens = (_, _) =>
            {
                if (random.Next(12) == 0 && nested < 20)
                {
                    nested++;
                    Change();
                }

                if (random.Next(25) == 0) throw new InvalidOperationException("It fails.");
            };
            for (int step = 0; step < 25; step++)
            {
                Change();
                for (int frames = random.Next(3) == 0 ? random.Next(4) : 0; frames > 0; frames--)
                {
                    Engine.Run(frames: 1);
                    CheckOrder(run);
                }
            }

            Dialog.Happens = null;
            Engine.Run(frames: 30);
            TakeLog();
            Check(run, ends);
            UIManager.Reset();
            Engine.Run(frames: 10);
            Assert.Equal((run, 0), (run, layers.Sum(layer => layer.Children.Count)));
            Assert.All(ends, end => Assert.Equal((run, 1), (run, end.Count[0])));

            void Change()
            {
                Type type = _types[random.Next(_types.Length)];
                UI.RegisterDialogType(type, layers[random.Next(layers.Length)], Address, UI.GetDialogTypeInfo(type)!.mode);
                switch (random.Next(10))
                {
                    case < 5: UI.PushDialog(type, Blocking(), null, addresses[random.Next(addresses.Length)]); break;
                    case 5: UI.GoToDialog(type, Blocking()); break;
                    case 6: UI.PopDialog(random.Next(4), random.Next(4) == 0); break;
                    case 7: UI.PopDialog(type); break;
                    case 8: UI.PopTo(type); break;
                    default:
                        if (UI.StackCount > 0) UI.EndDialog(UI.DialogStack[random.Next(UI.StackCount)]);
                        break;
                }
            }

            SetupStateBase Blocking()
            {
                int[] count = [0];
                var state = new SetupStateBase { CleanedUp = () => count[0]++ };
                ends.Add((state, count));
                return state;
            }
        }
    }

    private void Check(int run, List<(SetupStateBase State, int[] Count)> ends)
    {
        Assert.True(Input.Enabled, $"{run}: the input stays off");
        DialogStackInfo[] stack = [.. UI.DialogStack];
        int fullscreen = Math.Max(Array.FindLastIndex(stack, info => info.DialogMode == DialogMode.Fullscreen), 0);
        int exclusive = Math.Max(Array.FindLastIndex(stack, info => info.DialogMode == DialogMode.ExclusivePopup), 0);
        int top = Math.Max(Array.FindLastIndex(stack, info => info.DialogMode is not (DialogMode.Taptip or DialogMode.Persistent)), 0);
        for (int i = 0; i < stack.Length; i++)
        {
            State expected = stack[i].DialogMode == DialogMode.Persistent ? State.Loaded
                : i < fullscreen || i > fullscreen && i < exclusive ? State.Hidden
                : i < top ? State.Unfocused : State.Focused;
            DialogBase dialog = stack[i].Dialog!;
            Assert.Equal((run, Stack, i, expected, expected != State.Hidden), (run, Stack, i, stack[i].state, dialog.SceneObject.IsActive));
            if (expected != State.Hidden) Assert.Equal((run, i, 1), (run, i, dialog.SceneObject.Get<CanvasGroup>()?.Alpha ?? 1));
        }

        Transform[] cards = [.. stack.Select(static info => info.Dialog!.Transform).Where(static dialog => dialog is { SceneObject.IsActive: true, Children.Count: > 0 })];
        Array.Sort(cards, HierarchyOrder.Compare);
        for (int i = 0; i < cards.Length; i++) Assert.Equal((run, i, i == cards.Length - 1 ? 1 : 0), (run, i, cards[i].Children[0].SceneObject.Get<CanvasGroup>()!.Alpha));
        Assert.Equal((run, stack.Length), (run, UI.Transform.Children.Sum(layer => layer.Children.Count)));
        CheckOrder(run);
        Assert.Equal((run, stack.Length), (run, ends.Count(end => end.Count[0] == 0)));
        Assert.All(ends, end => Assert.InRange(end.Count[0], 0, 1));
    }

    /// <summary>Dialogs that are seen lie in the order of the stack.</summary>
    private void CheckOrder(int run)
    {
        Transform[] seen =
        [
            .. UI.DialogStack.Where(info => info.DialogMode != DialogMode.Persistent && info.state != State.Hidden && info.Dialog is { SceneObject.IsActive: true })
                .Select(info => info.Dialog!.Transform),
        ];
        for (int i = 1; i < seen.Length; i++) Assert.True(HierarchyOrder.Compare(seen[i - 1], seen[i]) < 0, $"{run}: {i} lies behind the one below it in {Stack}");
    }

    private Transform AddLayer()
    {
        Transform layer = new SceneObject("layer", rectangle: true).Transform;
        layer.SetParent(UI.Transform);
        return layer;
    }

    private void Escape()
    {
        Platform.Send(new PlatformEvent(PlatformEventKind.KeyDown, (long)Key.Escape));
        Engine.Run(frames: 1);
        Platform.Send(new PlatformEvent(PlatformEventKind.KeyUp, (long)Key.Escape));
        Engine.Run(frames: 1);
    }
}
