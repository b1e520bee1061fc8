using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Threading;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.App.FlowStates;
using CV.Hub.Core.Flow;
using CV.Praxel;
using Lyrra.Source.Hub.Behaviours;
using Quorrel.UI;
using Stage;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Xunit;

namespace Lyrra.Desktop.Tests.Stories;

/// <summary>The story that the program begins with, from the catalog to its last line.</summary>
public sealed class MarrowfenTests : PublisherTest
{
    private readonly List<string> _read = [];
    private ContentServer? _server;

    [Fact]
    public void A_night_plays_from_the_catalog_to_its_last_line()
    {
        Start("Ann");
        Stage.Log.Written += static entry =>
        {
            if (entry.Kind != LogKind.Log) Console.Error.WriteLine($"!! {entry.Text}\n{entry.Stack}");
        };
        Until(static () => !HubBoot.Restarting && HubFlow.Instance.CurrentFlowState is CatalogLandingFlowState);
        Until(() => Buttons.Contains("Play"));
        FindButtons().First(static button => button.Text?.Text == "Play").Press();
        for (int step = 0; step < 5 + _read.Count(static text => text.Length > 0) && !Buttons.Contains("Back to the catalog"); step++) Step(step);
        Console.Error.WriteLine(string.Join("\n", _read));
        Console.Error.WriteLine(string.Join(" | ", Buttons));
        Console.Error.WriteLine(Log);
    }

    public override void Dispose()
    {
        base.Dispose();
        _server?.Dispose();
    }

    private protected override void StartHub(Engine engine)
    {
        _server?.Dispose();
        _server = ContentServer.StartIfNeeded(engine.Assets);
        AddressablesManager.Start(engine);
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        engine.Scenes.Load(HubBoot.BootSceneName);
    }

    /// <summary>Reads what is there, and goes on with the pointer.</summary>
    private void Step(int step)
    {
        List<CVButton> ways = [];
        for (int frames = 0; frames < 1500 && ways.Count == 0; frames++)
        {
            Engine.Current.Run(frames: 1);
            if (frames % 10 == 0) Thread.Sleep(1);
            ways = FindButtons().FindAll(static button => button.UXEvent == "next" || button.UXEvent.StartsWith("choice_"));
        }

        List<MeshText> texts = [];
        Engine.Current.Scenes.Find<ScriptedPopup>()?.SceneObject.GetAllBelow(texts);
        _read.Add(string.Join(" | ", texts.Where(static text => text.Text.Length > 0).Select(static text => text.Text)));
        if (ways.Count > 0) Click(ways[step % ways.Count]);
        Engine.Current.Run(frames: 3);
    }

    private new void Click(CVButton button)
    {
        Rect place = PlaceOf(button);
        Vector3 point = UIManager.Instance!.UICamera!.WorldToScreen(new Vector3(place.X + place.Width / 2, place.Y + place.Height / 2, 0));
        foreach (PlatformEventKind kind in (PlatformEventKind[])[PlatformEventKind.PointerMoved, PlatformEventKind.ButtonDown, PlatformEventKind.ButtonUp])
            Device.Send(new PlatformEvent(kind, 0, point.X, point.Y));
    }

    private static void Until(Func<bool> hasHappened) => EngineTest.RunUntil(hasHappened);
}
