using System.Linq;
using CV.Config;
using CV.Core;
using CV.Engine;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.Core.DataProviders.Progression;
using CV.Ivra;
using Stage;
using Stage.Platform;
using Stage.Web;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The catalog that ships, over the program's own server.</summary>
[Collection("Engine")]
public class ServedCatalogTests
{
    [Fact]
    public void Every_chapter_comes_and_goes()
    {
        using var engine = new Engine(new EngineSettings { Platform = new NullPlatform(), Components = [typeof(StringTableManager).Assembly] });
        using ContentServer server = ContentServer.StartIfNeeded(engine.Assets)!;
        PraxelBuildConfig settings = PraxelBuildConfig.LoadBuiltIn(engine.Assets);
        string Address(string kind) => settings.GetValue($"runtimeURIs.{kind}", "")!;
        Assert.Equal(server.Addresses["assets"], Address("assets"));
        Assert.Null(ContentServer.StartIfNeeded(engine.Assets));

        GameContentManager.AssetsRoot = Address("assets");
        StringTableManager.Instance.Tables = new EngineStringTables(engine.Localizer);
        engine.Steps.Add(FrameSlot.Input, 0, static () => LoadManager.Instance.Update());
        try
        {
            using WebRequest request = new WebRequest($"{Address("cms")}/api/content/").Send();
            while (!request.IsDone) engine.Run(frames: 1);
            ICatalogProviderRootEntry root = CatalogDataModelFactory.CreateRoot(Json.Read(request.Text), "default_catalog")!;
            Assert.Contains("marrowfen", root.Series.Select(series => series.Identifier));
            LoadManager manager = LoadManager.Instance;
            foreach (ICatalogProviderEpisodeEntry episode in root.Episodes.Where(episode => ((IAssetCatalog)episode).AssetCatalog is not null))
            {
                string seriesAssets = GameContentManager.GetURI(((IAssetCatalog)episode.SeriesEntry!).AssetCatalog!);
                string assets = GameContentManager.GetURI(((IAssetCatalog)episode).AssetCatalog!), entry = ((IProtoDataEntryPoint)episode).ProtoDataEntryPoint!;
                string version = ((IProtoDataSources)episode).ProtoDataSources!.First().Value.First().Value, table = ((IStrings)episode).Strings![0];
                Assert.True(Run(manager.RequestLoadCatalog(seriesAssets), manager.RequestLoadCatalog(assets), manager.RequestLoadProtoData(episode.Identifier, version)));
                Assert.True(Run(manager.RequestLoadStringTable(table)));
                Assert.All(AddressablesManager.LoadAssetAsync<EpisodeAssets>(entry).Wait()!.Assets, Assert.NotNull);
                Assert.True(Run(manager.RequestUnloadStringTable(table), manager.RequestUnloadProtoData(episode.Identifier),
                    manager.RequestUnloadCatalog(assets), manager.RequestUnloadCatalog(seriesAssets)));
            }
        }
        finally
        {
            StringTableManager.Instance.Tables = null;
            GameContentManager.AssetsRoot = null;
            GameProtoData.ClearLoadedData();
            HubContentProgress.Cleanup();
        }

        bool Run(params LoadManager.Request[] requests)
        {
            bool? isDone = null;
            using (LoadManager.Instance.StartUpdate())
            {
                LoadManager.Request parent = LoadManager.Instance.RequestInvoke(request => isDone = request.Status == LoadManager.Status.Completed);
                foreach (LoadManager.Request request in requests) LoadManager.Instance.AddDependency(parent, request);
                LoadManager.Instance.Start(parent);
            }
            while (isDone is null) engine.Run(frames: 1);
            return isDone.Value;
        }
    }
}
