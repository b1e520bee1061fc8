using System;
using System.Collections.Generic;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Stage;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

/// <summary>Questions with buttons that stories and code set up.</summary>
public sealed class PopupDialogTests : DialogTest
{
    private const string Button = """ "rect": {}, "components": { "CommandButton": { "button": "#BUTTON:CVButton" }, "CVButton": { "text": "#BUTTON:MeshTextUI" }, "MeshTextUI": { "text": "Fine" } } """;

    private readonly List<string> _log = [];

    public PopupDialogTests()
    {
        string buttons = $$""" { "id": "first", {{Button.Replace("BUTTON", "first")}} }, { "id": "second", {{Button.Replace("BUTTON", "second")}} } """;
        Write("popup.json", $$"""{ "object": { "rect": {}, "components": { "PopupDialog": { "commandButton": "#first:CommandButton", "commandButton2": "#second:CommandButton" } }, "children": [ {{buttons}} ] } }""");
        Write("input.json", $$"""
            { "object": { "rect": {}, "components": { "InputPopupDialog": { "commandButton": "#first:CommandButton", "commandButton2": "#second:CommandButton", "inputField": "#field:InputField", "invalidInputColor": "#ff0000" } }, "children": [ {{buttons}},
              { "id": "field", "rect": {}, "components": { "InputField": { "textLabel": "#field:MeshTextUI" }, "MeshTextUI": {} } } ] } }
            """);
        UI.RegisterDialogType<MessageBox>(UI.Transform, Address, DialogMode.ExclusivePopup);
        UI.RegisterDialogType<NotificationPromptDialog>(UI.Transform, Address, DialogMode.ExclusivePopup);
        UI.RegisterDialogType<PopupDialog>(UI.Transform, "popup", DialogMode.ExclusivePopup);
        UI.RegisterDialogType<InputPopupDialog>(UI.Transform, "input", DialogMode.ExclusivePopup);
    }

    public override void Dispose()
    {
        // The labels have no font here.
        Assert.All(TakeLog(), static line => Assert.Contains("font", line));
        base.Dispose();
    }

    [Fact]
    public void A_story_that_asks_for_no_answer_can_still_be_left()
    {
        PopupDialog dialog = OpenWith<PopupDialog>(new ScriptSetupState { Params = new() { ["title"] = (LocalizedString)"A bridge" } });
        Assert.Equal(("Fine", false), (dialog.CommandButton!.Button!.Text!.Text, dialog.CommandButton2!.SceneObject.IsActive));
        dialog.CommandButton.OnClick();
        Engine.Run(frames: 5);
        Assert.Null(UI.TopDialog as PopupDialog);
    }

    [Fact]
    public void Each_answer_runs_its_effects_and_closes()
    {
        var script = new ScriptSetupState
        {
            Callbacks = new() { ["button1_callback"] = CallEffect.Block(_ => _log.Add("yes")), ["button2_callback"] = CallEffect.Block(_ => _log.Add("no")) },
            Params = new() { ["button1_text"] = (LocalizedString)"Build it", ["button1_toggle_active_if_requirements_met"] = true, ["button2_show_all_error_messages"] = true },
        };
        PopupDialog dialog = OpenWith<PopupDialog>(script);
        Assert.Equal("Build it", dialog.CommandButton!.Button!.Text!.Text);
        dialog.CommandButton2!.OnClick();
        Engine.Run(frames: 5);
        Assert.Equal(("no", null), (Assert.Single(_log), UI.TopDialog as PopupDialog));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_answer_can_open_the_next_question(bool fails)
    {
        PopupDialog? next = null;
        var dialog = OpenWith<PopupDialog>(new PopupDialog.SetupState
        {
            CommandSetupState = new CommandButton.SetupState
            {
                Callback = () =>
                {
                    UI.PushDialog<PopupDialog>(new PopupDialog.SetupState(), opened => next = opened);
                    if (fails) throw new InvalidOperationException("font");
                },
            },
        });
        dialog.CommandButton!.Button!.OnClick.Add(dialog.CommandButton.OnClick);
        dialog.CommandButton.Button.Press();
        Engine.Run(frames: 30);
        Assert.Equal((1, false, true), (UI.StackCount, dialog.IsAlive, next is { IsFocused: true }));
    }

    [Fact]
    public void An_answer_can_close_the_question_itself()
    {
        int ends = 0;
        var dialog = OpenWith<PopupDialog>(new PopupDialog.SetupState { CommandSetupState = new CommandButton.SetupState { Callback = () => UI.PopDialog(0) } });
        dialog.CleanedUp += () => ends++;
        dialog.CommandButton!.OnClick();
        Engine.Run(frames: 30);
        Assert.Equal((1, 0, false), (ends, UI.StackCount, dialog.IsAlive));
    }

    /// <summary>A story may have opened something over the question, or shown the question beside all others.</summary>
    [Theory]
    [InlineData(typeof(PopupDialog), false)]
    [InlineData(typeof(PopupDialog), true)]
    [InlineData(typeof(MessageBox), false)]
    [InlineData(typeof(MessageBox), true)]
    [InlineData(typeof(NotificationPromptDialog), false)]
    [InlineData(typeof(NotificationPromptDialog), true)]
    public void A_question_takes_one_answer_and_closes_alone(Type type, bool isBesideStack)
    {
        DialogBase? question = null;
        void Answer() => _log.Add("answer");
        SetupStateBase state =
            type == typeof(MessageBox) ? new MessageBox.SetupState { OkCallback = Answer }
            : type == typeof(PopupDialog) ? new PopupDialog.SetupState { CommandSetupState = new() { Callback = Answer } }
            : new NotificationPromptDialog.SetupState { OkCallback = Answer };
        if (isBesideStack) UI.ShowDialog(type, state, shown => question = shown);
        else UI.PushDialog(type, state, shown => question = shown);
        Engine.Run(frames: 5);
        Card above = Open<Card>();
        for (int i = 0; i < 2; i++)
        {
            (question as MessageBox)?.OnClick_Ok();
            (question as PopupDialog)?.CommandButton!.OnClick();
            (question as NotificationPromptDialog)?.OnClick_Ok();
        }

        Engine.Run(frames: 5);
        Assert.Equal(("answer", false, true), (Assert.Single(_log), question!.IsAlive, above.IsFocused));
    }

    [Fact]
    public void An_answer_can_set_the_next_question_up_in_the_same_pop_up()
    {
        PopupDialog dialog = null!;
        dialog = OpenWith<PopupDialog>(new PopupDialog.SetupState
        {
            CommandSetupState = new() { Callback = () => dialog.Setup(new PopupDialog.SetupState { CommandSetupState = new() { Callback = () => _log.Add("second") } }) },
        });
        dialog.CommandButton!.OnClick();
        Engine.Run(frames: 5);
        Assert.Equal((true, dialog), (dialog.IsAlive, UI.TopDialog));
        dialog.CommandButton.OnClick();
        Engine.Run(frames: 5);
        Assert.Equal(("second", false), (Assert.Single(_log), dialog.IsAlive));
    }

    [Fact]
    public void What_is_written_can_be_refused()
    {
        InputPopupDialog dialog = OpenWith<InputPopupDialog>(new InputPopupDialog.SetupState
        {
            InitialSuggestion = "Lark", InputCapacity = 6, ButtonText = "Paint it", OnSubmit = (text, self) =>
            {
                _log.Add(text);
                self.SetInputTextValid(false);
            },
        });
        Assert.Equal(("Lark", 6, "Paint it"), (dialog.InputField!.Text, dialog.InputField.CharacterLimit, dialog.CommandButton!.Button!.Text!.Text));
        Colour valid = dialog.InputField.TextLabel!.Colour;
        dialog.OnCommandButtonClicked();
        Assert.Equal(("Lark", new Colour(1, 0, 0)), (Assert.Single(_log), dialog.InputField.TextLabel.Colour));
        dialog.OnValueChanged("Larks");
        Assert.Equal((valid, dialog), (dialog.InputField.TextLabel.Colour, UI.TopDialog));
        dialog.Close();
        dialog.OnCommandButtonClicked();
        Assert.Single(_log);
    }

    private T OpenWith<T>(SetupStateBase state) where T : DialogBase
    {
        if (state is ScriptSetupState script)
        {
            Assert.True(UI.TryCreateSetupState<T>(script, out SetupStateBase? own));
            state = own!;
        }
        UI.PushDialog<T>(state, null);
        Engine.Run(frames: 5);
        return Assert.IsType<T>(UI.TopDialog);
    }
}
