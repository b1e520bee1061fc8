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
    /// <param name="off">What the story writes to say that a choice can't be taken.</param>
    [Theory]
    [InlineData("UI/Dialogs/ScriptedDialog", typeof(ScriptedDialog), "interactable")]
    [InlineData("UI/Dialogs/ScriptedPopup", typeof(ScriptedPopup), "components.CVButton.interactable")]
    public void A_choice_reaches_the_storys_simulation_unless_it_cant_be_taken(string template, Type kind, string off) => WindowHost.Draw(1280, 720, (engine, _) =>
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
                Write("title.components.MeshTextUI.text", "The letter"),
                Write("text.components.MeshTextUI.text", "You know the hand that wrote it."),
                Write("choice_1.text.components.MeshTextUI.text", "Read it."),
                Write("choice_2.text.components.MeshTextUI.text", "Burn it."),
                Write($"choice_2.{off}", false),
            ],
        };
        letter.EventHandlers = new()
        {
            EventHandlers = new()
            {
                ["choice_1"] = new() { Name = "choice_1", Effects = [new SimCommandEffect { Name = new LiteralExpression("read") }, new PopDialogEffect()] },
                ["choice_2"] = new() { Name = "choice_2", Effects = [Do(_ => log += "burn ")] },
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
        Click("choice_2");
        Click("choice_1");
        Assert.Equal(("read after ", 0), (log, ui.StackCount));
        GameManager.UX = null;

        void Click(string name)
        {
            var choice = (RectTransform)UIHelperExtensions.Find(ui.TopDialog!.Transform, name)!.Transform;
            Vector2 place = ScreenPoints.FromWorld(Vector3.Transform(new(choice.Rect.Centre, 0), choice.LocalToWorld), ui.UICamera);
            var platform = (NullPlatform)engine.Platform;
            platform.Send(new(PointerMoved, 0, place.X, place.Y));
            platform.Send(new(ButtonDown, 0, place.X, place.Y));
            Run(2);
            platform.Send(new(ButtonUp, 0, place.X, place.Y));
            Run(60);
        }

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

    private static DelegateEffect Write(string path, object value) => Do(scope =>
    {
        object? part = scope.ScriptGet("dialog");
        foreach (string name in path.Split('.')) part = part.ScriptGet(name);
        Assert.IsAssignableFrom<ISettable>(part).Set(value);
    });
}
