using System;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Hub.App;
using CV.Hub.Core.Managers.Player;
using CV.Praxel;
using Lyrra.Source.Hub.Behaviours;
using Stage;
using Stage.Device;
using Stage.Tests;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The hub with a player who also plays on another device.</summary>
public sealed class HubSavesTests : PublisherTest
{
    private ContentServer? _server;

    private static string[] Damaged
    {
        get
        {
            string folder = Path.Combine(Application.PersistentFolder, "DamagedSaves");
            return Directory.Exists(folder) ? [.. Directory.GetFiles(folder).Select(static file => Path.GetFileName(file)[24..]).Order()] : [];
        }
    }

    [Fact]
    public void At_the_start_the_cloud_s_copy_counts()
    {
        Start("Ann");
        EngineTest.RunUntil(static () => PlayerManager.Instance?.Player.Id is not null);
        Player other = PlayerManager.Instance!.Player;
        other.Level = 7;
        Engine.Current.Quit();
        Engine.Current.Run();
        Start("Ann");
        Platform.Slots.ChangeElsewhere("player", Player.ToByteArray(other));
        EngineTest.RunUntil(static () => PlayerManager.Instance?.Player.Id is not null);
        Assert.Equal(7, PlayerManager.Instance!.Player.Level);
        Assert.Equal(["player"], Damaged);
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
}
