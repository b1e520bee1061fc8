using System;
using System.Collections.Generic;
using System.Linq;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Lyrra.Workshop;
using Quorrel.UI;
using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;
using Xunit;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Tests.Presentation;

/// <summary>A button for a command that needs a key and costs two coins.</summary>
public sealed class CommandButtonTests : DialogTest
{
    private readonly List<string> _log = [];
    private readonly GameUX _ux = new();
    private readonly ScriptedSim _sim;
    private readonly ProtoSimCommand _open;
    private readonly CommandButton _button;

    public CommandButtonTests()
    {
        Write("gem.json", """{ "data": "Sprite", "fields": {} }""");
        Term sim = Name("sim");
        _open = new ProtoSimCommand
        {
            Name = "open", Effects = [new CallEffect(scope => { _log.Add($"open:{scope.ScriptGet("action").ScriptGet("how")}"); Pay(2); })],
            ActionRequirement = new() { Expression = sim["has_key"], Message = Value((LocalizedString)"no key") },
            Costs = [new() { Resource = sim["coins"], Amount = Value(2), Message = Value((LocalizedString)"too dear") }],
        };
        GameManager.UX = _ux;
        _ux.BindToSession(new GameSession());
        GameUX.UXSim story = _ux.SpawnUXSim("story", new ProtoUXSimulation
        {
            Sim = new()
            {
                Commands = new() { ["open"] = _open },
                Values = new()
                {
                    Values = new()
                    {
                        ["coins"] = new ProtoIntValue { Name = "coins", Value = Value(3) },
                        ["gems"] = new ProtoIntValue { Name = "gems", Params = new() { ["icon"] = Value("gem") } },
                        ["has_key"] = new ProtoBoolValue { Name = "has_key" },
                    },
                },
            },
        });
        story.InstantiateSim("");
        _sim = story.Sim!;
        UI.RegisterDialogType<MessageBox>(UI.Transform, Address, DialogMode.ExclusivePopup);
        _button = MakeButton(Open<Card>());
    }

    private string Text => _button.CostItem!.Amount!.Text;

    public override void Dispose()
    {
        GameManager.UX = null;
        // The labels have no font here.
        Assert.All(TakeLog(), static line => Assert.Contains("font", line));
        base.Dispose();
    }

    [Fact]
    public void It_shows_what_is_possible_and_sends_the_command_once()
    {
        _button.Setup(new() { CommandName = "open", PrefixString = "Open", DisabledString = "Locked", Params = new() { ["how"] = "slowly" }, Callback = () => _log.Add("done") });
        Assert.Equal(("Locked", false, "no key"), (Text, _button.Button!.Interactable, _button.FirstErrorText!.Text));
        Change("has_key", true);
        _button.Refresh();
        Assert.StartsWith("Open ", Text);
        Assert.EndsWith(" 2", Text);
        Assert.Equal((true, false), (_button.Button.Interactable, _button.FirstErrorText.SceneObject.IsActive));

        _button.OnClick();
        _button.OnClick();
        Frames(2);
        Assert.Equal(["open:slowly", "done"], _log);
        Assert.Equal(_button.SceneObject, UI.LastActedObject);

        // One coin is left: the button stays on, and says what is missing.
        Assert.True(_button.Button.Interactable);
        Assert.Equal(new Colour(1, 0, 0), _button.CostItem!.Amount!.Colour);
        _button.OnClick();
        Frames(5);
        Assert.IsType<MessageBox>(UI.TopDialog);
        Assert.Equal(2, _log.Count);
    }

    /// <summary>One coin is left of three. On a card that is on its way out, it would look as if the player couldn't pay.</summary>
    [Fact]
    public void The_price_of_an_answer_stays_as_it_was_paid_while_its_card_goes()
    {
        Change("has_key", true);
        Dialog.TimeToGo = static () => 10;
        _button.Setup(new() { Command = _open, Callback = UI.TopDialog!.Close });
        Colour affordable = _button.CostItem!.Amount!.Colour;
        _button.OnClick();
        Frames(4);
        Assert.Equal(("open:", true, affordable), (Assert.Single(_log), _button.SceneObject.IsActiveInHierarchy, _button.CostItem.Amount.Colour));
    }

    [Fact]
    public void It_can_be_set_up_again()
    {
        int refreshed = 0, others = 0;
        _button.Setup(new() { Command = _open, OnRefresh = () => refreshed++, FixedRefreshInterval = 0.1f });
        Change("coins", 5);
        Assert.Equal(2, refreshed);
        Frames(20);
        Assert.True(refreshed > 3);
        refreshed = 0;
        _button.Setup(new() { PrefixString = "Go", Callback = () => others++ });
        Change("coins", 6);
        Frames(20);
        _button.OnClick();
        Assert.Equal((0, 1, "Go", false), (refreshed, others, _button.Button!.Text!.Text, _button.CostItem!.SceneObject.IsActive));
        _button.Setup(new() { OnClick = () => others += 10 });
        _button.OnClick();
        Assert.Equal(11, others);
        Assert.Equal("Unable to find Command fly", Assert.Throws<InvalidOperationException>(() => _button.Setup(new() { CommandName = "fly" })).Message);
    }

    /// <summary>As in a list that shows its next entry as soon as the first one is bought.</summary>
    [Fact]
    public void A_command_calls_back_to_what_it_was_sent_from()
    {
        Change("has_key", true);
        _button.Setup(new() { Command = _open, Callback = () => _log.Add("first") });
        _button.OnClick();
        _button.Setup(new() { Command = _open, Callback = () => _log.Add("second") });
        Frames(2);
        Assert.Equal(["open:", "first"], _log);
    }

    [Fact]
    public void Set_up_anew_it_waits_for_its_own_command()
    {
        var sent = new List<IScriptInspectable>();
        _open.UX = new ProtoUX { NamedEffects = new() { ["command_button_flow"] = CallEffect.Block(scope => sent.Add(scope!)) } };
        Change("has_key", true);
        var state = new CommandButton.SetupState { Command = _open };
        for (int i = 0; i < 2; i++)
        {
            _button.Setup(state);
            _button.OnClick();
        }

        foreach (string told in new[] { "callback", "refresh" })
        {
            sent[0].ScriptInspect<IExecutable>(IExecutableExtensions.NAMED_EFFECTS, told)!.Execute(null);
            _button.OnClick();
            Assert.Equal(2, sent.Count);
        }

        sent[1].ScriptInspect<IExecutable>(IExecutableExtensions.NAMED_EFFECTS, "callback")!.Execute(null);
        _button.OnClick();
        Assert.Equal(3, sent.Count);
    }

    [Fact]
    public void After_a_way_to_the_command_that_fails_it_can_be_pressed_again()
    {
        int tries = 0;
        _open.UX = new ProtoUX { NamedEffects = new() { ["command_button_flow"] = CallEffect.Block(_ => throw new InvalidOperationException($"{++tries}")) } };
        Change("has_key", true);
        _button.Setup(new() { Command = _open });
        for (int i = 0; i < 2; i++) Assert.Throws<ExecutableException>(_button.OnClick);
        Assert.Equal(2, tries);
    }

    [Fact]
    public void What_a_command_opens_stays_when_the_question_before_it_closes()
    {
        Change("has_key", true);
        _open.Effects = [new CallEffect(_ => Push<Page>())];
        MessageBox? box = null;
        UI.ShowMessageBox(new MessageBox.SetupState(), shown => box = shown);
        Frames(5);
        box!.OkButton = _button;
        box.Setup(new MessageBox.SetupState { ButtonState = MessageBox.ButtonState.Ok, OkCommandState = new() { Command = _open }, OkCallback = () => _log.Add("yes") });
        _button.OnClick();
        Frames(20);
        Assert.Equal(("yes", false, true), (Assert.Single(_log), box.IsAlive, UI.TopDialog is Page));
    }

    /// <summary>The story shows something first, and the player gets impatient. A command that is never done keeps nobody waiting.</summary>
    [Theory]
    [InlineData(true, "open: yes")]
    [InlineData(false, "no")]
    public void A_question_whose_command_is_on_its_way_has_its_answer(bool canBeDone, string expected)
    {
        Change("has_key", true);
        MessageBox? box = null;
        UI.ShowMessageBox(new MessageBox.SetupState(), shown => box = shown);
        Frames(5);
        _button.Transform.SetParent(box!.Transform);
        box.OkButton = _button;
        box.Setup(new MessageBox.SetupState
        {
            ButtonState = MessageBox.ButtonState.Ok, OkCommandState = new() { Command = _open }, OkCallback = () => _log.Add("yes"), CancelCallback = () => _log.Add("no"),
        });
        new[] { Workshop.Effects.Wait(0.1) }.QueueAll(_ux.Context);
        _button.OnClick();
        Frames(2);
        if (!canBeDone) _ux.RemoveUXSim("story");
        box.OnClick_Cancel();
        _button.Refresh();
        _button.OnClick();
        Frames(20);
        Assert.Equal((expected, false), (string.Join(' ', _log), box.IsAlive));
    }

    [Fact]
    public void Content_has_a_way_of_its_own_from_the_click_to_the_command()
    {
        ProtoEffect flow = CallEffect.Block(scope => _log.Add($"{scope.ScriptGet("pending_command").ScriptGet("name")} {(scope.ScriptGet("messages") as LocalizedString[])?.Length}"));
        _open.UX = new ProtoUX { NamedEffects = new() { ["command_button_flow"] = flow } };
        _button.Setup(new() { Command = _open, EnabledIfRequirementsNotMet = true });
        _button.OnClick();
        Assert.Empty(_log);
        flow.Params = new() { ["override_messages"] = Value(true) };
        _button.Refresh();
        _button.OnClick();
        _button.OnClick();
        Assert.Equal(["open 1"], _log);
        Change("has_key", true);
        _button.Refresh();
        _button.OnClick();
        Assert.Equal("open ", _log[^1]);
    }

    /// <summary>It can be refreshed at any time, as where its price changes or a second has passed.</summary>
    [Fact]
    public void Refreshed_while_its_command_is_on_its_way_it_sends_no_other_one()
    {
        Change("has_key", true);
        Change("coins", 9);
        _button.Setup(new() { Command = _open });
        new[] { Workshop.Effects.Wait(0.1) }.QueueAll(_ux.Context);
        for (int i = 0; i < 2; i++)
        {
            _button.OnClick();
            _button.Refresh();
        }

        Frames(20);
        Assert.Equal(["open:"], _log);
        _button.OnClick();
        Frames(2);
        Assert.Equal(["open:", "open:"], _log);
    }

    /// <summary>The other button for commands. It needs no command button around it.</summary>
    [Fact]
    public void An_action_button_sends_its_command_and_says_what_is_missing()
    {
        ProtoActionButton button = MakeActionButton();
        var state = new ProtoActionButton.State
        {
            ProtoCommand = _open, Context = _ux.Context.With("sim", _sim.Context.ScriptGet("sim")), Prefix = "Open", Params = new() { ["how"] = "fast" },
            OnProcessed = _ => _log.Add("done"), RequirementsNotMetString = "Locked", StayEnabledIfRequirementsNotMet = true,
        };
        button.Setup(state, null);
        Assert.Equal(("Locked", true), (button.Label!.Text, button.Button!.Interactable));
        Click(button);
        Frames(5);
        Assert.IsType<MessageBox>(UI.TopDialog);
        UI.PopDialog(UI.TopDialog!);

        Change("has_key", true);
        button.Refresh();
        Assert.Equal("Open 2", button.Label.Text);
        Click(button);
        Frames(2);
        Assert.Equal(["open:fast", "done"], _log);
        // One coin is left. It follows the purse, and a press does nothing.
        Click(button);
        Frames(5);
        Assert.Equal((2, false, null), (_log.Count, button.CostsMet, UI.TopDialog as MessageBox));
        state.StayEnabledIfRequirementsNotMet = false;
        button.Refresh();
        Assert.False(button.Button.Interactable);
        Change("coins", 9);
        Assert.True(button.Button.Interactable);
    }

    [Fact]
    public void A_held_action_button_goes_on_and_its_release_is_no_press()
    {
        ProtoActionButton button = MakeActionButton();
        int held = 0, pressed = 0, ended = 0;
        button.Setup(new ProtoActionButton.State
        {
            RequireProtoCommand = false, Context = _ux.Context, AllowHoldPress = true, HoldPressInitialDelay = 0.2f, HoldPressActionFrequency = 0.1f,
            OnHoldProcessed = _ => held++, OnProcessed = _ => pressed++, OnHoldPressEnd = () => ended++,
        }, null);
        Press(6);
        Assert.Equal((0, 1, 1), (held, pressed, ended));
        Press(27);
        Assert.Equal((3, 1, 2), (held, pressed, ended));

        // Hidden while it rests after a press, it can be used when it comes back.
        button.Setup(new ProtoActionButton.State { RequireProtoCommand = false, Context = _ux.Context, DisableOnClickTimeout = 1 }, null);
        Click(button);
        Assert.False(button.Button!.Interactable);
        button.SceneObject.SetActive(false);
        button.SceneObject.SetActive(true);
        Assert.True(button.Button.Interactable);

        void Press(int frames)
        {
            button.OnPointerDown(new PointerData());
            Frames(frames);
            button.OnPointerUp(new PointerData());
            Click(button);
        }
    }

    /// <summary>An image without a sprite is a white square, and the same item shows one price after another.</summary>
    [Fact]
    public void A_price_shows_an_icon_only_where_what_is_paid_has_one()
    {
        var item = new SceneObject("price", rectangle: true).Add<CostItem>();
        item.Icon = item.SceneObject.Add<Image>();
        // The icon comes when the price has changed already.
        Show("gems");
        foreach ((string paid, bool hasIcon) in new[] { ("coins", false), ("gems", true), ("coins", false) })
        {
            Show(paid);
            Engine.Run(frames: 5);
            Assert.Equal(hasIcon, item.Icon.Enabled);
        }

        void Show(string paid) => item.Setup(new Cost.Data(_sim.Values![paid].As<IValue>(), 1, new Cost()));
    }

    private static CommandButton MakeButton(Card card)
    {
        SceneObject made = Child(card.SceneObject), label = Child(made), error = Child(made);
        CommandButton button = made.Add<CommandButton>();
        button.Button = made.Add<CVButton>();
        button.Button.Text = Child(made).Add<MeshTextUI>();
        MeshTextUI amount = label.Add<MeshTextUI>();
        button.CostItem = label.Add<CostItem>();
        button.CostItem.Amount = amount;
        button.FirstErrorText = error.Add<MeshTextUI>();
        return button;

        static SceneObject Child(SceneObject parent)
        {
            var child = new SceneObject("part", rectangle: true);
            child.Transform.SetParent(parent.Transform);
            return child;
        }
    }

    private void Pay(int amount) => _sim.Values!["coins"].As<ISettable>().Set((long)(ScriptConvert.Convert<int>(_sim.Values["coins"]) - amount));

    private void Change(string name, object value) => _sim.Process(() => _sim.Values![name].As<ISettable>().Set(value));

    private void Frames(int count)
    {
        for (; count > 0; count--)
        {
            Engine.Run(frames: 1);
            _ux.Update();
        }
    }

    private static void Click(ProtoActionButton button) => button.OnPointerClick(new PointerData());

    /// <summary>In a dialog, with a label that also tells the cost.</summary>
    private ProtoActionButton MakeActionButton()
    {
        var made = new SceneObject("action", rectangle: true);
        made.Transform.SetParent(Open<Card>().Transform);
        var button = made.Add<ProtoActionButton>();
        (button.Button, button.Label) = (made.Add<Button>(), made.Add<MeshTextUI>());
        return button;
    }
}
