using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Corvane.Kelvar.UI;
using CV.Core;
using CV.Praxel;
using Quorrel.UI;
using Stage;
using Stage.Input;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;
using static CV.Praxel.MessageBox;

namespace Lyrra.Desktop.Tests;

/// <summary>The dialogs that the program itself shows, as they ship with it.</summary>
[Collection("Engine")]
public sealed class DialogTests : IDisposable
{
    private readonly Engine _engine = new(new EngineSettings { Platform = new NullPlatform(), Components = [typeof(UIManager).Assembly] });
    private readonly List<string> _said = [], _problems = [];
    private readonly UIManager _ui;

    public DialogTests()
    {
        Log.Written += Note;
        _ui = _engine.Assets.LoadBuiltIn<SceneObject>("UI/Root")!.Copy().Get<UIManager>()!;
        _ui.RegisterDialogType<MessageBox>(_ui.TopLayerRoot, "UI/Dialogs/MessageBox", DialogMode.ExclusivePopup);
        _ui.RegisterDialogType<TitleDialog>(_ui.TitleLayerRoot, "UI/Base/TitleDialog", DialogMode.Fullscreen);
    }

    public void Dispose()
    {
        _engine.Dispose();
        Log.Written -= Note;
        Assert.Empty(_problems);
    }

    public static TheoryData<ButtonState, string, string> Answers => new()
    {
        { ButtonState.OkCancel, "ok", "ok" }, { ButtonState.OkCancel, "cancel", "cancel" }, { ButtonState.OkCancel, "close", "close" },
        { ButtonState.OkCancel, "back", "cancel" }, { ButtonState.Ok, "back", "ok" }, { ButtonState.None, "back", "cancel" },
    };

    [Theory]
    [MemberData(nameof(Answers))]
    public void A_message_box_closes_and_says_how(ButtonState buttons, string how, string answer)
    {
        MessageBox box = Open(Make(buttons));
        Assert.Equal(
            (buttons != ButtonState.None, buttons == ButtonState.OkCancel), (box.OkButton!.SceneObject.IsActive, box.CancelButton!.SceneObject.IsActive));
        Answer(box, how);
        Assert.Equal([answer], _said);
        // The box appears to the end before it goes.
        _engine.Run(frames: 40);
        Assert.Equal((0, false), (_ui.StackCount, box.IsAlive));
    }

    [Fact]
    public void A_message_box_stays_where_it_is_told_to()
    {
        SetupState state = Make(ButtonState.Ok);
        (state.CloseAfterButtonPress, state.DisableHardwareBackButton, state.CloseButton) = (false, true, false);
        (state.TitleString, state.MessageString, state.OkButtonText) = ("A knock", "One\\nTwo", "Open");
        MessageBox box = Open(state);
        foreach (string how in (string[])["ok", "back", "close"]) Answer(box, how);
        _engine.Run(frames: 5);
        Assert.Equal(["ok"], _said);
        Assert.Equal((1, "A knock", "One\nTwo", "Open"), (_ui.StackCount, box.TitleLabel!.Text, box.MessageLabel!.Text, box.OkButton!.CostItem!.Amount!.Text));
    }

    [Theory]
    [InlineData("title", ButtonState.None)]
    [InlineData("ok", ButtonState.Ok)]
    [InlineData("cancel", ButtonState.OkCancel)]
    public void A_script_s_message_box_has_the_buttons_that_it_names(string named, ButtonState expected)
    {
        var state = new SetupState();
        state.InitFromScriptSetupState(new ScriptSetupState
        {
            Params = new() { [named] = "Words", ["ok_command_name"] = "open_gate", ["ok_button_refresh_interval"] = 0.5f },
        });
        Assert.Equal(expected, state.ButtonState);
        Assert.Equal((named == "title", named == "ok", named == "cancel"), (state.TitleString == "Words", state.OkLabel == "Words", state.CancelLabel == "Words"));
        Assert.Equal(("open_gate", false, 0.5f), (state.OkCommandState!.CommandName, state.OkCommandState.UseCostPanel, state.OkCommandState.FixedRefreshInterval));
    }

    [Theory]
    [InlineData(typeof(MessageBox), "UI/Dialogs/MessageBox")]
    [InlineData(typeof(ScriptedDialog), "UI/Dialogs/ScriptedDialog")]
    [InlineData(typeof(ScriptedPopup), "UI/Dialogs/ScriptedPopup")]
    [InlineData(typeof(ScriptedExclusivePopup), "UI/Dialogs/ScriptedExclusivePopup")]
    [InlineData(typeof(NotificationPromptDialog), "UI/Dialogs/NotificationPrompt")]
    [InlineData(typeof(DebugDialog), "UI/Dialogs/TemplateDialog")]
    public void A_dialog_comes_and_goes_softly(Type type, string template)
    {
        _ui.RegisterDialogType(type, _ui.MainLayerRoot, template, DialogMode.Popup);
        _ui.PushDialog(type);
        var alphas = new List<float>();
        for (int i = 0; i < 60; i++)
        {
            _engine.Run(frames: 1);
            if (i == 30) _ui.PopDialog();
            if (_engine.Scenes.Find("buttons") is { } part || (part = _engine.Scenes.Find("content")) is not null) alphas.Add(CanvasGroup.AlphaOf(part));
        }

        int top = alphas.IndexOf(1);
        Assert.Equal(0, alphas[0]);
        Assert.Equal(alphas[..top], alphas[..top].Order());
        Assert.InRange(alphas[top / 2], 0.05f, 0.95f);
        int down = alphas.FindLastIndex(alpha => alpha == 1);
        Assert.Equal(alphas[down..], alphas[down..].OrderDescending());
        Assert.InRange(alphas[^1], 0, 0.2f);
    }

    /// <summary>As stories write it: these names are listed for them.</summary>
    [Theory]
    [InlineData(typeof(ScriptedDialog))]
    [InlineData(typeof(ScriptedPopup))]
    [InlineData(typeof(ScriptedExclusivePopup))]
    public void Stories_fill_a_dialog_by_its_names(Type type)
    {
        _ui.RegisterDialogType(type, _ui.MainLayerRoot, $"UI/Dialogs/{type.Name}", DialogMode.Popup);
        DialogBase? opened = null;
        _ui.PushDialog(type, new ScriptSetupState(), dialog => opened = dialog);
        _engine.Run(frames: 5);
        Assert.Equal("", Seen());

        foreach ((string name, string words) in (ReadOnlySpan<(string, string)>)[("text", "You know the hand."), ("title", "The letter")])
            Assert.True(opened.ScriptGet(name).ScriptGet("components").ScriptGet("MeshTextUI").ScriptSet("text", words));
        foreach ((string name, string words) in (ReadOnlySpan<(string, string)>)[("choice_1", "Read it."), ("choice_2", "Burn it.")])
            Assert.True(opened.ScriptGet(name).ScriptGet("text").ScriptGet("components").ScriptGet("MeshTextUI").ScriptSet("text", words));
        opened.ScriptGet("picture").ScriptGet("components").ScriptGet("Image").ScriptSet("sprite", "UI/Evening/sky");
        Assert.True(opened.ScriptGet("close").ScriptSet("active", true));
        _engine.Run(frames: 20);
        Assert.Equal("The letter|You know the hand.|Read it.|Burn it.", Seen());
        Assert.True(opened!.SceneObject.GetBelow<Mask>() is not null || type == typeof(ScriptedDialog));
        Assert.Equal("choice_2", ((SceneObject)opened.ScriptGet("choice_2")!).Get<CVButton>()!.UXEvent);

        _engine.Scenes.Find("close")!.Get<ClosesDialog>()!.OnPointerClick(new PointerData());
        _engine.Run(frames: 1);
        Assert.Equal(0, _ui.StackCount);

        string Seen()
        {
            var texts = new List<MeshText>();
            opened!.SceneObject.GetAllBelow(texts);
            return string.Join('|', texts.Select(text => text.Text));
        }
    }

    /// <summary>On a phone, with a long word above, more text than fits in, and questions that have three answers or two.</summary>
    [Fact]
    public void A_storys_card_shows_no_empty_answer_and_says_that_there_is_more()
    {
        ((NullPlatform)_engine.Platform).Resize(390, 844);
        _ui.SetScreenOrientationForStory(true);
        _ui.RegisterDialogType(typeof(ScriptedPopup), _ui.MainLayerRoot, "UI/Dialogs/ScriptedPopup", DialogMode.Popup);
        DialogBase? opened = null;
        _ui.PushDialog(typeof(ScriptedPopup), new ScriptSetupState(), dialog => opened = dialog);
        _engine.Run(frames: 5);
        foreach (string[] answers in (string[][])[["Now", "Later", "Never"], ["", "", ""], ["Now", "Later", ""]])
        {
            for (int i = 0; i < answers.Length; i++)
                Write($"choice_{i + 1}", answers[i], "text");
            for (int frame = 0; frame < 5; frame++)
            {
                _engine.Run(frames: 1);
                List<CVButton> seen = [];
                opened!.SceneObject.GetAllBelow(seen);
                Assert.Equal(answers.Where(static answer => answer != ""), seen.Select(static button => button.Text!.Text));
            }
        }

        opened.ScriptGet("close").ScriptSet("active", true);
        Write("title", "Verbindungsunterbrechung");
        Write("text", string.Join(' ', Enumerable.Repeat("Again and again.", 200)));
        _engine.Run(frames: 20);
        Assert.True(_engine.Scenes.Find("title")!.Get<MeshText>()!.ChosenFontSize >= _engine.Scenes.Find("text")!.Get<MeshText>()!.FontSize);
        Graphic fade = _engine.Scenes.Find<ScrollFade>()!.Graphic!;
        Assert.Equal(1, fade.Colour.A);
        _engine.Scenes.Find<ScrollView>()!.NormalizedPosition = Vector2.Zero;
        _engine.Run(frames: 2);
        Assert.Equal(0, fade.Colour.A, 2);

        void Write(string part, string words, params string[] path) =>
            Assert.True(path.Aggregate(opened.ScriptGet(part), static (owner, name) => owner.ScriptGet(name)).ScriptGet("components").ScriptGet("MeshTextUI").ScriptSet("text", words));
    }

    /// <summary>
    /// Cards of a story, errors and the menu come at any time, in one frame or later, close, and cover each other. What takes the press is seen as
    /// soon as a card has had time to come.
    /// </summary>
    [Fact]
    public void What_lies_in_front_takes_the_press()
    {
        (Type Type, DialogMode Mode)[] types =
        [
            (typeof(ScriptedPopup), DialogMode.Popup), (typeof(ScriptedExclusivePopup), DialogMode.ExclusivePopup), (typeof(ScriptedDialog), DialogMode.Fullscreen),
            (typeof(PopupDialog), DialogMode.ExclusivePopup), (typeof(MessageBox), DialogMode.ExclusivePopup),
        ];
        string[] layers = [nameof(UIManager.MainLayerRoot), nameof(UIManager.HighLayerRoot), nameof(UIManager.TopLayerRoot)];
        foreach ((Type type, DialogMode mode) in types) _ui.RegisterDialogType(type, _ui.MainLayerRoot, $"UI/Dialogs/{type.Name}", mode);
        _ui.RegisterDialogType<InputPopupDialog>(_ui.HighLayerRoot, "UI/Dialogs/PopupDialog_Input", DialogMode.Persistent);
        int pressed = 0, besideCount = 0, unseenFor = 0;
        DialogBase? inFront = null;
        var hits = new List<Hit>();
        for (int seed = 0; seed < 150; seed++)
        {
            var random = new System.Random(seed);
            int menuAt = random.Next(8);
            for (int count = random.Next(2, 5); count > 0; count--)
            {
                if (count == menuAt) _ui.ShowDialog<InputPopupDialog>();
                Type type = types[random.Next(types.Length)].Type;
                _ui.PushDialog(type, _ui.GetDialogTypeInfo(type)!.setupStateFactory(), null, null, layers[random.Next(layers.Length)]);
                if (random.Next(2) == 0) Watch(random.Next(20));
            }

            Watch(20);
            if (random.Next(2) == 0) _ui.EndDialog(_ui.DialogStack[random.Next(_ui.StackCount)]);
            else _ui.PopDialog();
            Watch(40);
            _ui.PopDialog(0);
            foreach (DialogBase menu in (DialogBase[])[.. _ui.ShownDialogs]) _ui.ReleaseDialog(menu);
            Watch(20);

            void Watch(int frames)
            {
                for (; frames > 0; frames--)
                {
                    _engine.Run(frames: 1);
                    if (EventSystem.Current is not { } input) continue;
                    hits.Clear();
                    input.FindHits(new Vector2(Stage.Device.Screen.Width, Stage.Device.Screen.Height) / 2, hits);
                    List<DialogBase> under = [.. hits.Select(hit => hit.Object?.Get<DialogBase>() ?? hit.Object?.FindInAncestors<DialogBase>()).OfType<DialogBase>()];
                    if (under.Count == 0) continue;
                    unseenFor = under[0] == inFront && AlphaOf(under[0]) < 0.9f ? unseenFor + 1 : 0;
                    inFront = under[0];
                    Assert.True(unseenFor < 20, $"{seed}: {inFront.Name} takes the press unseen.");
                    if (inFront is InputPopupDialog) besideCount++;
                    else if (_ui.TopDialog is { IsAlive: true, IsShowing: true } top && under.Contains(top))
                    {
                        pressed++;
                        Assert.Equal((seed, top), (seed, under[0]));
                    }
                }
            }
        }

        Assert.True(pressed > 1000 && besideCount > 500, $"{pressed}, {besideCount}");

        static float AlphaOf(DialogBase dialog) => CanvasGroup.AlphaOf(dialog.Transform.Children.FirstOrDefault(static part => part.SceneObject.Get<CanvasGroup>() is not null)?.SceneObject ?? dialog.SceneObject);
    }

    [Fact]
    public void The_first_wish_to_say_that_the_program_waits_brings_the_indicator()
    {
        _ui.ShowConnectingPopUp(null, "Soon", 2);
        _engine.Run(frames: 20);
        var group = _engine.Scenes.Find<LoadingIndicatorDialog>()!.SceneObject.Get<CanvasGroup>()!;
        Assert.Equal((0, "Soon"), (group.Alpha, group.SceneObject.GetBelow<MeshText>()!.Text));
        _engine.Run(frames: 140);
        Assert.Equal(1, group.Alpha);

        // This call takes no notice of the delay that it is given: the indicator always comes after the same time.
        _ui.HideConnectingPopUp();
        _engine.Run(frames: 30);
        Assert.False(group.SceneObject.IsActive);
        _ui.ShowConnectingPopUp(10);
        _engine.Run(frames: 170);
        Assert.Equal(0, group.Alpha);
        _engine.Run(frames: 40);
        Assert.Equal(1, group.Alpha);

        // An indicator that is gone is made anew, but isn't shown when it has been hidden by then.
        group.SceneObject.DestroyNow();
        _ui.ShowLoadingIndicator("Later", 0);
        _ui.HideLoadingIndicator();
        _engine.Run(frames: 20);
        var hidden = new List<LoadingIndicatorDialog>();
        _engine.Scenes.FindAll(hidden, includeInactive: true);
        Assert.False(Assert.Single(hidden).IsShowing);
    }

    [Fact]
    public void Notices_come_one_after_the_other_the_newest_first()
    {
        Toaster? toaster = null;
        _ui.PushDialog<Toaster>(callback: dialog => toaster = dialog);
        _engine.Run(frames: 5);
        Assert.False(toaster!.active);
        foreach ((string title, int seconds) in (ReadOnlySpan<(string, int)>)[("one", 0), ("two", 2), ("three", 1)])
            toaster.PushToaster(new ScriptSetupState { Params = new() { ["title"] = title, ["duration"] = seconds, ["travel"] = "Go" } });

        // Each takes its time, 0.3 seconds to come and to go, and a pause.
        var seen = new List<string>();
        for (int i = 0; i < 60 * 11; i++)
        {
            _engine.Run(frames: 1);
            string now = toaster.active && toaster.IsShowing ? toaster.TitleLabel!.Text : "";
            if (seen.LastOrDefault() != now) seen.Add(now);
            Assert.True(EventSystem.Current!.Enabled);
        }

        Assert.Equal(["", "three", "", "two", "", "one", ""], seen);
        Assert.Equal((1, false), (_ui.StackCount, toaster.TravelButton!.SceneObject.IsActive));

        // A frame that is as wide as the title.
        SceneObject frame = new("frame", rectangle: true);
        frame.Transform.SetParent(toaster.contents!.Transform);
        LayoutElement size = frame.Add<LayoutElement>();
        ContentSizeLayoutElement follower = frame.Add<ContentSizeLayoutElement>();
        (follower.Content, follower.SetPreferredWidth) = (toaster.TitleLabel!.RectTransform, true);
        toaster.PushToaster(new ScriptSetupState { Params = new() { ["title"] = "Again" } });
        _engine.Run(frames: 60);
        Assert.Equal(toaster.TitleLabel.RectTransform.Size.X, size.PreferredWidth);
        toaster.StateOff();
        _engine.Run(frames: 40);
        Assert.Equal((true, "Again"), (toaster.active, toaster.TitleLabel!.Text));
        int answers = 0;
        ((Toaster.SetupState)toaster.ScriptGet("setup_state")!).TravelCallback = () => answers++;
        toaster.OnClick_Travel();
        _engine.Run(frames: 3);
        toaster.OnClick_Travel();
        toaster.StateOff();
        toaster.PushToaster(new ScriptSetupState { Params = new() { ["title"] = "Next" } });
        _engine.Run(frames: 60);
        Assert.Equal((1, true, "Next"), (answers, toaster.active, toaster.TitleLabel.Text));
        toaster.StateOff();
        _engine.Run(frames: 3);
        toaster.OnClick_Close();
        _engine.Run(frames: 60);
        Assert.False(toaster.active);

        // The action of a notice may take longer than the notice: the next one isn't meant.
        Action? done = null;
        toaster.Setup(new Toaster.SetupState
        {
            ButtonState = Toaster.ButtonState.Travel, CloseCallback = () => answers++, TravelCallback = () => answers++,
            TravelButtonProtoActionState = new() { RequireProtoCommand = false, Context = new ScriptSetupState(), PreProcess = act => done = act },
        });
        toaster.Show();
        _engine.Run(frames: 30);
        toaster.TravelButton.OnPointerClick(new PointerData());
        toaster.OnClick_Close();
        _engine.Run(frames: 30);
        done!();
        toaster.PushToaster(new ScriptSetupState { Params = new() { ["title"] = "Later" } });
        _engine.Run(frames: 60);
        done();
        _engine.Run(frames: 60);
        Assert.Equal((2, true, "Later"), (answers, toaster.active, toaster.TitleLabel.Text));
    }

    [Fact]
    public void The_title_dialog_comes_once_with_the_last_wish_and_fades_away()
    {
        _ui.SetAutoTap(true);
        _ui.ShowTitleDialog();
        _ui.ShowTitleDialog(true);
        _engine.Run(frames: 5);
        Assert.Null(_engine.Scenes.Find<LoadingBar>());
        TitleDialog title = _engine.Scenes.Find<TitleDialog>()!;
        Assert.Equal((true, true, 0), (_ui.ShowingTitleDialog, title.TapToPlayLabel!.SceneObject.IsActive, _ui.StackCount));
        _ui.ShowTitleDialog();
        _engine.Run(frames: 2);
        Assert.False(title.TapToPlayLabel!.SceneObject.IsActive);

        _ui.HideAndUnloadTitleDialog();
        _engine.Run(frames: 15);
        Assert.InRange(title.SceneObject.Get<CanvasGroup>()!.Alpha, 0.1f, 0.9f);
        _engine.Run(frames: 30);
        Assert.Equal((false, false), (title.IsAlive, _ui.ShowingTitleDialog));
    }

    [Fact]
    public void A_loading_bar_follows_the_start_and_then_belongs_to_others()
    {
        Slider slider = new SceneObject("bar", rectangle: true).Add<Slider>();
        slider.SceneObject.Add<LoadingBar>().ProgressBar = slider;
        LoadingBar.Setup(LoadingBar.LoadingStates.Login);
        _engine.Run(frames: 1);
        Assert.Equal(0.5f, slider.Value);
        LoadingBar.Setup(LoadingBar.LoadingStates.Finished);
        _engine.Run(frames: 1);
        Assert.Equal(1, slider.Value);
        slider.Value = 0.3f;
        _engine.Run(frames: 1);
        Assert.Equal(0.3f, slider.Value);
        LoadingBar.Setup(() => 0.1f, null);
        Assert.Equal(0.1f, slider.Value);
    }

    [Fact]
    public void Panels_slide_from_their_other_place_and_call_back_once()
    {
        SceneObject made = new("panel", rectangle: true);
        made.SetActive(false);
        var slide = made.Add<CVSlideAndFade>();
        (slide.ShowPos, slide.HidePos, slide.Delay) = (new Vector3(10, 0, 0), new Vector3(110, 0, 0), 1);
        made.SetActive(true);
        var (place, group) = ((RectTransform)made.Transform, made.Get<CanvasGroup>()!);
        Assert.Equal((110, 0, false), (place.AnchoredPosition.X, group.Alpha, group.Interactable));

        place.AnchoredPosition = new Vector2(500, 0);
        slide.Show(() => _said.Add("shown"), 0);
        slide.Show(() => _said.Add("again"), 0);
        _engine.Run(frames: 10);
        Assert.InRange(place.AnchoredPosition.X, 11, 109);
        _engine.Run(frames: 25);
        Assert.Equal((10, 1, true), (place.AnchoredPosition.X, group.Alpha, group.Interactable));
        Assert.Equal(["shown"], _said);

        // With its own delay it waits; an immediate change ends that.
        slide.Hide(() => _said.Add("hidden"));
        _engine.Run(frames: 50);
        Assert.Equal(10, place.AnchoredPosition.X);
        slide.SetOut();
        _engine.Run(frames: 100);
        Assert.Equal((110, 1), (place.AnchoredPosition.X, _said.Count));
    }

    [Fact]
    public void A_fade_can_go_on_for_ever()
    {
        SceneObject made = new("light", rectangle: true);
        made.SetActive(false);
        var fade = made.Add<CVFade>();
        (fade.AutoPlay, fade.Loop, fade.Length, fade.LoopInterval, fade.HideOpacity) = (true, true, 0.1f, 0.1f, 0.25f);
        made.SetActive(true);
        var alphas = new HashSet<float>();
        for (int i = 0; i < 60; i++)
        {
            _engine.Run(frames: 1);
            alphas.Add(made.Get<CanvasGroup>()!.Alpha);
        }

        Assert.Superset(new HashSet<float> { 0.25f, 1 }, alphas);
        fade.Kill();
        float rest = made.Get<CanvasGroup>()!.Alpha;
        _engine.Run(frames: 30);
        Assert.Equal(rest, made.Get<CanvasGroup>()!.Alpha);
    }

    private void Note(LogEntry entry)
    {
        if (entry.Kind != LogKind.Log) _problems.Add(entry.Text);
    }

    private static void Answer(MessageBox box, string how)
    {
        switch (how)
        {
            case "ok": box.OkButton!.Button!.OnPointerClick(new PointerData { Button = MouseButton.Left }); break;
            case "cancel": box.CancelButton!.Button!.OnPointerClick(new PointerData { Button = MouseButton.Left }); break;
            case "close": box.OnClick_Close(); break;
            default: Assert.True(box.OnHardwareBackButtonClicked()); break;
        }
    }

    private SetupState Make(ButtonState buttons) => new()
    {
        ButtonState = buttons, OkCallback = () => _said.Add("ok"), CancelCallback = () => _said.Add("cancel"), CloseCallback = () => _said.Add("close"),
    };

    private MessageBox Open(SetupState state)
    {
        MessageBox? opened = null;
        _ui.ShowMessageBox(state, box => opened = box);
        _engine.Run(frames: 5);
        return opened!;
    }
}
