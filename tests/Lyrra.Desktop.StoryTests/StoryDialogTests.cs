using System;
using System.Numerics;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Platform;
using Stage.Tests;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Lyrra.Desktop.Tests;

/// <summary>A story's dialog in the template that ships, in the hands of a player.</summary>
[Collection("Engine")]
public class StoryDialogTests
{
    [Theory]
    [InlineData("UI/Dialogs/ScriptedDialog", typeof(ScriptedDialog))]
    [InlineData("UI/Dialogs/ScriptedPopup", typeof(ScriptedPopup))]
    public void A_choice_reaches_the_storys_simulation(string template, Type kind) => WindowHost.Draw(1280, 720, (engine, _) =>
    {
        UIManager ui = engine.Assets.LoadBuiltIn<SceneObject>("UI/Root")!.Copy().Get<UIManager>()!;
        ui.RegisterDialogType(kind, ui.MainLayerRoot, template, DialogMode.Fullscreen);
        ui.SetScreenOrientationForStory(false);
        string log = "";
        GameUX ux = GameManager.UX = new GameUX();
        ux.BindToSession(new GameSession());
        ux.SpawnUXSim("story", new() { Sim = new() { Commands = new() { ["read"] = new() { Name = "read", Effects = [Do(_ => log += "read ")] } } } }).InstantiateSim("");

        ProtoDialog letter = kind == typeof(ScriptedPopup) ? new ProtoPopup() : new ProtoDialog();
        letter.Name = "letter";
        letter.Setup = new()
        {
            Name = "setup",
            Effects =
            [
                Do(scope => Write(scope, "The letter", "title")),
                Do(scope => Write(scope, "You know the hand that wrote it.", "text")),
                Do(scope => Write(scope, "Read it.", "choice_1", "text")),
                Do(scope => Write(scope, "Burn it.", "choice_2", "text")),
            ],
        };
        letter.EventHandlers = new()
        {
            EventHandlers = new()
            {
                ["choice_1"] = new() { Name = "choice_1", Effects = [new SimCommandEffect { Name = new LiteralExpression("read") }, new PopDialogEffect()] },
            },
        };
        new IExecutable[]
        {
            new PushDialogEffect { DialogType = new LiteralExpression(letter), Block = new LiteralExpression(true), Params = new() { ["manage_tasks"] = new LiteralExpression(true) } },
            Do(_ => log += "after "),
        }.QueueAll(ux.Context);
        Run(60);

        // All of it fits in: nothing scrolls.
        Assert.False(UIHelperExtensions.Find(ui.TopDialog!.Transform, "Bar")!.IsActive);
        var choice = (RectTransform)UIHelperExtensions.Find(ui.TopDialog.Transform, "choice_1")!.Transform;
        Vector2 place = ScreenPoints.FromWorld(Vector3.Transform(new(choice.Rect.Centre, 0), choice.LocalToWorld), ui.UICamera);
        var platform = (NullPlatform)engine.Platform;
        platform.Send(new(PointerMoved, 0, place.X, place.Y));
        platform.Send(new(ButtonDown, 0, place.X, place.Y));
        Run(2);
        platform.Send(new(ButtonUp, 0, place.X, place.Y));
        Run(60);
        Assert.Equal(("read after ", 0), (log, ui.StackCount));
        GameManager.UX = null;

        void Run(int frames)
        {
            for (; frames > 0; frames--)
            {
                engine.Run(frames: 1);
                ux.Update();
            }
        }
    }, components: [typeof(UIManager).Assembly]);

    private static DelegateEffect Do(Action<IScriptInspectable?> action) => new(action);

    private static void Write(IScriptInspectable? scope, string text, params string[] path)
    {
        object? part = scope.ScriptGet("dialog");
        foreach (string name in (string[])[.. path, "components", "MeshTextUI", "text"]) part = part.ScriptGet(name);
        Assert.IsAssignableFrom<ISettable>(part).Set(text);
    }
}
