using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop;
using Stage;
using Stage.Device;
using Stage.UI;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class UIManagerTests : DialogTest
{
    [Fact]
    public void Calls_for_the_next_frame_wait_for_it_and_outlive_errors()
    {
        var calls = new List<string>();
        UI.OnNextFrameCall(() => throw new InvalidOperationException("It fails."));
        UI.OnNextFrameCall(() =>
        {
            calls.Add("first");
            UI.OnNextFrameCall(() => calls.Add("later"));
        });
        UI.OnNextFrameCall(null);
        Engine.Run(frames: 1);
        Assert.Equal(["first"], calls);
        Engine.Run(frames: 1);
        Assert.Equal(["first", "later"], calls);
        Assert.Single(TakeLog());
    }

    [Fact]
    public void Input_is_on_when_nothing_alive_keeps_it_off()
    {
        var states = new List<bool>();
        (object first, SceneObject second) = (new(), new SceneObject("second"));
        foreach (Action change in (Action[])
        [
            () => UI.AddEventSystemSuppressor(first), () => UI.AddEventSystemSuppressor(first), () => UI.AddEventSystemSuppressor(second),
            () => UI.RemoveEventSystemSuppressor(first), second.DestroyNow, () => UI.AddEventSuppressorOnNextFrame(first),
            () => UI.RemoveEventSuppressorOnNextFrame(first),
        ])
        {
            change();
            Engine.Run(frames: 1);
            states.Add(Input.Enabled);
        }

        Assert.Equal([false, false, false, false, true, false, true], states);
        UI.AddEventSuppressorOnNextFrame(first);
        UI.RemoveEventSuppressorOnNextFrame(first);
        Engine.Run(frames: 1);
        Assert.True(Input.Enabled);
    }

    [Fact]
    public void The_picture_is_upright_unless_a_story_is_wide()
    {
        Engine.Run(frames: 1);
        Assert.Equal((405, 720, 1280), (Screen.Width, Screen.Height, Platform.Width));
        UI.SetScreenOrientationForStory(false);
        Engine.Run(frames: 1);
        Assert.Equal((1280, ScreenOrientation.LandscapeLeft, ScreenTurns.Landscapes), (Screen.Width, Screen.Orientation, Screen.AllowedTurns));
        Assert.Equal(1777.8f, UIManager.ScreenWidth, 0.1f);
    }

    /// <summary>Each dialog is made from the template that it was asked with, also when another one of its class loads beside it.</summary>
    [Fact]
    public void Requests_have_templates_and_places_of_their_own()
    {
        Write("other.json", """{ "object": { "rect": {}, "components": { "Image": {} } } }""");
        UI.HighLayerRoot = new SceneObject("high", rectangle: true).Transform;
        UI.HighLayerRoot.SceneObject.Layer = 5;
        var made = new List<Dialog>();
        DialogRequest[] requests = [.. (((string?, string?)[])[(null, null), ("other", nameof(UIManager.HighLayerRoot)), (null, "Nowhere")])
            .Select(wish => UI.RequestDialog<Card>(null, wish.Item1, (dialog, _) => made.Add(dialog), wish.Item2)!)];
        Assert.Empty(made);
        Engine.Run(frames: 5);
        Assert.Equal([false, true, false], requests.Select(request => request.dialog!.SceneObject.Get<Image>() is not null));
        Assert.All(made, dialog => Assert.False(dialog.SceneObject.IsActive));
        UI.RequestDialog<Card>(null, null, (dialog, _) => made.Add(dialog), nameof(UIManager.HighLayerRoot));
        Engine.Run(frames: 5);
        Assert.Equal((UI.HighLayerRoot, 5), (made[^1].Transform.Parent, made[^1].SceneObject.Layer));
        foreach (DialogRequest request in requests) request.Release();
        Engine.Run(frames: 1);
        Assert.Equal([false, false, false, true], made.Select(dialog => dialog.IsAlive));
        Assert.Null(UI.RequestDialog<TitleDialog>());
    }

    [Fact]
    public void Message_boxes_with_a_picture_have_another_template()
    {
        Write("UI/Dialogs/MessageBox.json", """
            { "object": {
                "rect": { "size": [100, } } }
            """);
        Write("UI/Dialogs/ImageMessageBox.json", """{ "object": { "rect": {}, "components": { "Image": {} } } }""");
        UI.RegisterDialogType<MessageBox>(UI.Transform, "UI/Dialogs/MessageBox", DialogMode.ExclusivePopup);
        UI.PushDialog<MessageBox>(new SetupStateBase());
        Engine.Run(frames: 5);
        Assert.Equal((0, true), (UI.StackCount, Input.Enabled));
        Assert.Contains("UI/Dialogs/MessageBox.json, line 2", TakeLog()[0]);
        UI.PushDialog<MessageBox>(new MessageBox.SetupState { Image = "UI/picture" });
        Assert.Equal("UI/Dialogs/ImageMessageBox", UI.DialogStack[0].overridePrefabPath);
        UI.PopDialog();
    }

    [Fact]
    public void Dialogs_beside_the_stack_end_with_a_reset()
    {
        int ended = 0;
        Card? shown = null;
        UI.ShowDialog<Card>(new SetupStateBase { CleanedUp = () => ended++ }, card => shown = card);
        Engine.Run(frames: 5);
        Assert.Equal((shown, true, 0), (UI.GetTopDialog<Card>(), shown!.IsShowing, UI.StackCount));
        UI.ShowDialog<Page>(new SetupStateBase { CleanedUp = () => ended++ });
        UI.ShowDialog<Page>(new SetupStateBase { CleanedUp = () => ended++ }, null, "broken");
        UIManager.Reset();
        Engine.Run(frames: 5);
        Assert.Equal((3, 0, 0), (ended, UI.ShownDialogs.Count, UI.Transform.Children.Count));
        TakeLog();
    }

    [Theory]
    [InlineData("/Card", "PCQC")]
    [InlineData("Card", "PCQC")]
    [InlineData("../Page", "PP")]
    [InlineData("Page/Question", "PQ")]
    [InlineData("Page/", "P")]
    [InlineData("Page/Card/Card", "P")]
    [InlineData("Nobody", "PCQ")]
    public void Links_lead_from_dialog_to_dialog(string path, string expected)
    {
        UI.PushDialog<Page>();
        UI.PushDialog<Card>();
        UI.PushDialog<Question>();
        Engine.Run(frames: 5);
        UI.LinkToDialog(new LinkURI(path));
        Assert.Equal(expected, string.Concat(UI.DialogStack.Select(info => info.DialogType.Name[0])));
        Engine.Run(frames: 5);
    }

    [Fact]
    public void Scripts_find_dialogs_by_their_classes()
    {
        Context scope = Context.Create().Set("ui", UI);
        Card card = Open<Card>();
        foreach (string name in new[] { "Card", "card" })
        {
            Assert.Same(card, Evaluate(Terms.Name("ui")["get_dialog"].Call(Terms.Name(name)), scope));
            Assert.Equal(true, Evaluate(Terms.Name("ui")["is_dialog_on_stack"].Call(Terms.Name(name)), scope));
        }

        Assert.Same(card, Evaluate(Terms.Name("ui")["top_dialog"], scope));
        // A story may have a toaster of its own.
        Assert.False(UIManager.DialogTypesContext.TryGet("toaster", out _));
        Assert.Throws<InvalidOperationException>(() => UI.ScriptGetDialog(scope, Terms.Value(3L)));
    }

    private static object? Evaluate(Expression expression, Context scope) => expression.Evaluate(scope);
}

[Collection("Loaded data")]
public class ExpireTextTests
{
    [Fact]
    public void An_end_is_told_in_the_largest_unit()
    {
        DateTime now = new(2026, 1, 1);
        GameProtoData.LoadData("texts", new GameProtoData
        {
            Strings = new[] { "event_ended", "event_ends_days", "event_ends_hours", "event_ends_minutes" }
                .ToDictionary(name => name, name => new LocalizedString(name)),
        });
        try
        {
            Assert.Equal(
                ["event_ended", "event_ends_days 1", "event_ends_hours 2", "event_ends_minutes 59"],
                new[] { -1, 25 * 60, 120, 59 }.Select(minutes => UIManager.GetExpireText(now, now.AddMinutes(minutes)))
                    .Select(text => $"{text.ID} {string.Join(' ', text.Params ?? [])}".Trim()));
        }
        finally
        {
            GameProtoData.ClearLoadedData();
        }
    }
}
