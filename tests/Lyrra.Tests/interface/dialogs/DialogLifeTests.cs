using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Core.Collections;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Simulation;
using Stage;
using Stage.Drawing;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class DialogLifeTests : DialogTest
{
    /// <summary>Two shows or hides, the second in the middle of the first.</summary>
    [Theory]
    [InlineData("hide show", true, 1)]
    [InlineData("hide focus", true, 1)]
    [InlineData("hide show hide", false, 2)]
    [InlineData("hide hide", false, 2)]
    [InlineData("hide close show", false, 2)]
    [InlineData("close hide", false, 2)]
    [InlineData("close show focus", false, 1)]
    public void What_comes_during_a_hide_ends_well(string steps, bool isSeen, int callbacks)
    {
        Card card = Open(Fading);
        Engine.Run(frames: 20);
        int hidden = 0;
        foreach (string step in steps.Split(' '))
        {
            switch (step)
            {
                case "show": card.Show(); break;
                case "focus": card.OnFocused(); break;
                default: card.Hide(step == "close", () => hidden++); break;
            }

            Engine.Run(frames: 2);
        }

        Engine.Run(frames: 30);
        Assert.Equal((isSeen, isSeen, callbacks), (card.IsShowing, card.SceneObject.IsActive, hidden));
        Assert.Equal(isSeen ? 1 : 0, card.SceneObject.Get<CanvasGroup>()!.Alpha);
        Assert.True(Input.Enabled);
    }

    /// <summary>A second press on what closes a dialog, or the player who leaves: it fades as it would have, and ends once.</summary>
    [Fact]
    public void A_second_release_changes_nothing()
    {
        int ended = 0;
        var frames = new List<int>();
        foreach (int releases in new[] { 1, 3 })
        {
            DialogBase? shown = null;
            UI.ShowDialog<Card>(null, card => shown = card, Fading);
            Engine.Run(frames: 20);
            shown!.CleanedUp += () => ended++;
            int start = (int)Time.Frame;
            for (int i = 0; i < releases; i++)
            {
                UI.ReleaseDialog(shown);
                Engine.Run(frames: 1);
            }

            while (shown.IsAlive) Engine.Run(frames: 1);
            frames.Add((int)Time.Frame - start);
            UI.ReleaseDialog(shown);
        }

        Assert.Equal((2, frames[0]), (ended, frames[1]));
    }

    [Fact]
    public void A_hide_before_the_end_of_the_show_waits_for_it()
    {
        Card card = Open(Fading);
        Assert.False(card.ShownBefore);
        card.Hide(true);
        Engine.Run(frames: 4);
        Assert.True(card.IsShowing);
        Assert.False(Input.Enabled);
        Engine.Run(frames: 20);
        Assert.Equal((false, true, true), (card.IsShowing, card.ShownBefore, Input.Enabled));
    }

    /// <summary>A dialog that a question covered comes back, also where that goes before the dialog is gone.</summary>
    [Fact]
    public void An_uncovered_dialog_comes_back()
    {
        UI.PushDialog<Page>();
        Card below = Open(Fading);
        Open(Fading);
        Engine.Run(frames: 20);
        UI.PushDialog<Question>();
        Engine.Run(frames: 4);
        Assert.Equal(("P:Unfocused C:Hidden C:Hidden Q:Focused", true), (Stack, below.IsShowing));
        UI.PopDialog();
        Engine.Run(frames: 30);
        Assert.Equal("P:Unfocused C:Unfocused C:Focused", Stack);
        Assert.All(UI.DialogStack.Skip(1), info => Assert.Equal((true, 1), (info.Dialog!.SceneObject.IsActive, info.Dialog.SceneObject.Get<CanvasGroup>()!.Alpha)));
    }

    /// <summary>A story that has stopped time sees them move, too.</summary>
    [Fact]
    public void Timelines_take_the_place_of_transitions()
    {
        Write("timeline.json", """{ "data": "Timeline", "fields": { "duration": 0.5, "tracks": [ { "$type": "MarkerTrack", "name": "words" } ] } }""");
        Write("moving.json", """
            { "object": { "rect": {}, "components": { "Card": { "introTransition": "#in:TimelinePlayer", "outroTransition": "#out:TimelinePlayer" } }, "children": [
                { "id": "in", "active": false, "components": { "TimelinePlayer": { "timeline": "timeline" } } },
                { "id": "out", "active": false, "components": { "TimelinePlayer": { "timeline": "timeline" } } } ] } }
            """);
        Time.Scale = 0;
        Card card = Open("moving");
        (SceneObject intro, SceneObject outro) = (card.Transform.Children[0].SceneObject, card.Transform.Children[1].SceneObject);
        Engine.Run(frames: 20);
        Assert.Equal((true, false, false), (intro.IsActive, outro.IsActive, card.ShownBefore));
        Assert.Equal(0.33, card.IntroTransition!.Time, 0.05);
        Engine.Run(frames: 15);
        Assert.True(card.ShownBefore);
        UI.PopDialog();
        Engine.Run(frames: 20);
        Assert.Equal((false, true, true), (intro.IsActive, outro.IsActive, card.IsShowing));
        Engine.Run(frames: 15);
        Assert.False(card.IsAlive);
    }

    [Fact]
    public void Stories_hear_of_shows_and_hides()
    {
        // The window gets its size, which stories would hear of, too.
        Stage.Engine.Current.Run(frames: 1);
        var heard = new List<string>();
        var manager = new UXManager(null);
        GameManager.UX = new GameUX { Manager = manager };
        try
        {
            new EventAction(manager, (_, happened) => heard.AddRange(happened.Names)).Subscribe();
            Notice notice = OpenNotice();
            Assert.Equal(
                [
                    "transition_complete_lifecycle_hidden", "transition_started_lifecycle_revealing", "transition_complete_lifecycle_revealing",
                    "transition_started_revealed", "show_dialog", "show_Notice", "show_notice", "show_little_notice",
                ],
                heard);
            heard.Clear();
            notice.PublishHideDialogEvent("page");
            Assert.Equal(["hide_dialog_page", "hide_Notice_page", "hide_notice_page", "hide_little_notice_page"], heard);

            var told = new List<string>();
            var token = new CallbackToken();
            notice.Subscribe("a", () => told.Add("a"));
            notice.Subscribe("b", (_, happened) => told.Add(happened.Names[0]), token);
            notice.Subscribe(notice, () => told.Add("scope"));
            foreach (string name in new[] { "a", "b", "c" }) manager.Publish(new NamedEvent(name, (Dictionary<string, object?>?)null), notice);
            Assert.Equal(["scope", "a", "scope", "b", "scope"], told);
            token.Invoke();
            UI.PopDialog();
            told.Clear();
            foreach (string name in new[] { "a", "b" }) manager.Publish(new NamedEvent(name, (Dictionary<string, object?>?)null), notice);
            Assert.Empty(told);
        }
        finally
        {
            GameManager.UX = null;
        }
    }

    [Fact]
    public void Intervals_come_again_until_they_are_cancelled()
    {
        int often = 0, seldom = 0;
        Card card = Open(Fading);
        DialogBase.IntervalCallback first = card.RegisterIntervalCallback(0, () => often++);
        card.RegisterIntervalCallback(0.5f, () => seldom++);
        Engine.Run(frames: 61);
        Assert.Equal((61, 2), (often, seldom));
        first.Cancel();
        Engine.Run(frames: 5);
        Assert.Equal(61, often);
        Assert.Throws<ArgumentNullException>("callback_", () => card.RegisterIntervalCallback(1, null!));
    }

    [Fact]
    public void The_end_of_a_dialog_releases_what_it_holds()
    {
        int loaded = 0, waited = 0, changes = 0;
        Write("texture.json", """{ "object": {} }""");
        Card card = Open(Fading);
        card.WaitForAssetRequests(() => waited++);
        Assert.Equal(1, waited);
        var handle = card.DialogAssetRequest<SceneObject>("texture", _ => loaded++);
        card.WaitForAssetRequests(() => waited++);
        RunUntil(() => waited == 2);
        Assert.Equal((1, true), (loaded, handle.IsValid));
        var value = new BindableList<int>();
        card.BindingManager.Bind(value, () => changes++);
        card.Cleanup();
        value.Add(1);
        Assert.Equal((false, 1), (handle.IsValid, changes));
    }

    /// <summary>Parts of the dialog are seen with it: its cameras, and elements that go with the focus.</summary>
    [Fact]
    public void Parts_follow_the_dialog()
    {
        Write("camera.json", """
            { "object": { "rect": {}, "components": { "Card": { "elementsToHideWhenFocusLost": ["#bar:CanvasGroup"] } }, "children": [
                { "name": "bar", "id": "bar", "components": { "CanvasGroup": {} } },
                { "name": "eye", "active": false, "transform": {}, "components": { "Camera": {} } } ] } }
            """);
        Card card = Open("camera");
        (SceneObject bar, SceneObject eye) = (card.Transform.Children[0].SceneObject, card.Transform.Children[1].SceneObject);
        Assert.Equal((1, true), (bar.Get<CanvasGroup>()!.Alpha, eye.IsActive));
        UI.PushDialog<Card>();
        Engine.Run(frames: 5);
        Assert.Equal((0, true), (bar.Get<CanvasGroup>()!.Alpha, eye.IsActive));
        UI.PushDialog<Page>();
        Engine.Run(frames: 5);
        Assert.False(eye.IsActive);
    }

    [Fact]
    public void A_dialog_that_has_not_started_can_not_be_shown()
    {
        new SceneObject("early", rectangle: true).Add<Card>().Show();
        Assert.Equal(["Trying to show a dialog (early) that hasn't been started yet."], TakeLog());
        Card card = Open(Fading);
        Engine.Run(frames: 20);
        UI.PopDialog();
        Engine.Run(frames: 20);
        card.Show();
        Assert.Contains("that's been destroyed.", TakeLog().Single());
    }

    [Fact]
    public void Scripts_see_a_dialog_and_what_it_is_set_up_with()
    {
        UI.RegisterDialogType<Notice>(UI.Transform, Address, DialogMode.Popup);
        Notice notice = OpenNotice(new ScriptSetupState { Params = new() { ["text"] = "Hello" } });
        Assert.Equal("Hello", notice.Text);
        Assert.Equal(
            [true, true, true, "dialog", true, null, "Hello"],
            ((string[])["input_enabled", "is_focused", "is_showing", "name", "shown_before", "ux_dialog"]).Select(key => notice.ScriptGet(key))
                .Append(notice.ScriptInspect<Notice.State>("setup_state")!.Text));
        Assert.Equal("dialog(Clone)", notice.ScriptInspect<string>("game_object", "name"));
        Assert.Throws<InvalidCastException>(() => notice.Setup(new MessageBox.SetupState()));
    }

    private Card Open(string address)
    {
        Card? opened = null;
        UI.PushDialog<Card>(null, card => opened = card, address);
        RunUntil(() => opened is not null);
        return opened!;
    }

    private Notice OpenNotice(object? state = null)
    {
        UI.RegisterDialogType<Notice>(UI.Transform, Address, DialogMode.Popup);
        Notice? opened = null;
        UI.PushDialog<Notice>(state, notice => opened = notice);
        Engine.Run(frames: 5);
        return opened!;
    }

    [ProtoName("little_notice")]
    public class Notice : DialogBase<Notice.State>
    {
        public string? Text => TypedSetupState?.Text;

        public class State : SetupStateBase
        {
            public string? Text = "nothing";

            public override void InitFromScriptSetupState(ScriptSetupState scriptState) => scriptState.Set(ref Text, "text");
        }
    }
}

public class ScriptSetupStateTests
{
    [Fact]
    public void Parameters_and_callbacks_that_are_missing_change_nothing()
    {
        var state = new ScriptSetupState { Params = new() { ["count"] = 3L, ["params"] = "hidden", ["wrong"] = "no number" } };
        (int count, float size) = (1, 2);
        state.Set(ref count, "count");
        state.Set(ref size, "size");
        Assert.Equal((3, 2), (count, size));
        Assert.Equal((7, true, false), (state.Param("size", 7), state.HasParam("count"), state.HasCallback("done")));
        Assert.Null(state.Callback("done"));
        Assert.ThrowsAny<Exception>(() => state.Param<int>("wrong"));
        Assert.Equal("no number", state.ScriptGet("wrong"));
        Assert.Same(state.Params, state.ScriptGet("params"));
    }

    [Fact]
    public void Callbacks_know_their_arguments_by_name()
    {
        var calls = new List<string>();
        var state = new ScriptSetupState
        {
            Context = Context.Create().Set("who", "Ann"),
            Callbacks = new()
            {
                ["done"] = CallEffect.Block(scope => calls.Add($"{scope.ScriptGet("who")} {scope.ScriptGet("a")} {scope.ScriptGet("b")} {scope.ScriptGet("c")}")),
            },
        };
        state.Callback("done")!();
        state.Callback<int>("done", "a")!(1);
        state.Callback<int, string>("done", "a", "b")!(1, "two");
        state.Callback<int, string, bool>("done", "a", "b", "c")!(1, "two", true);
        Assert.Equal(["Ann   ", "Ann 1  ", "Ann 1 two ", "Ann 1 two True"], calls);
    }
}
