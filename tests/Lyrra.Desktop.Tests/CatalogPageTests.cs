using System;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using CV.Hub.Core.DataProviders.Catalog;
using CV.Hub.Core.DataProviders.Progression;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Localization;
using Stage.Platform;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The catalog and the pages of stories, as the gallery shows them.</summary>
[Collection("Engine")]
public class CatalogPageTests
{
    private static readonly Assembly s_gallery = Assembly.Load("Gallery");

    [Theory]
    [InlineData("catalog", 1280, 720, 5, 324)]
    [InlineData("catalog", 800, 600, 4, 297)]
    [InlineData("catalog-one", 1280, 720, 1, 840)]
    [InlineData("catalog-one", 390, 844, 1, 414)]
    [InlineData("catalog-two", 1280, 720, 2, 833)]
    [InlineData("catalog-two", 390, 844, 2, 199)]
    [InlineData("catalog-sixty", 1280, 720, 6, 267)]
    [InlineData("catalog-sixty", 720, 1280, 2, 249)]
    public void Tiles_share_the_width(string page, int width, int height, int columns, int size) => Open(page, width, height, engine =>
    {
        GridLayout grid = engine.Scenes.Find<TileGridContainer>()!.SceneObject.Get<GridLayout>()!;
        Assert.Equal((columns, size), (grid.Columns, (int)MathF.Round(grid.CellSize.X)));
        Assert.All(grid.Transform.Children, static tile => Assert.NotNull(tile.SceneObject.Get<ListingViewEntry>()!.CatalogProviderEntry));
    });

    /// <summary>Only titles may end in dots.</summary>
    [Theory]
    [InlineData("catalog", 1280, 720)]
    [InlineData("catalog", 800, 600)]
    [InlineData("catalog", 390, 844)]
    [InlineData("story", 1280, 720)]
    [InlineData("story", 390, 844)]
    [InlineData("story-soon", 390, 844)]
    public void Every_language_fits(string page, int width, int height) => Open(page, width, height, engine =>
    {
        foreach (Locale locale in engine.Localizer.Locales)
        {
            engine.Localizer.Selected = locale;
            engine.Run(frames: 3);
            List<MeshText> labels = [];
            engine.Scenes.Find<CanvasScaler>()!.SceneObject.GetAllBelow(labels);
            Assert.NotEmpty(labels);
            Assert.All(labels, label =>
            {
                Assert.False(label.Text.Contains("{{") || label.Text.Contains("No translation"), label.Text);
                Assert.False(label.IsTruncated && label.SceneObject.Name != "Title", $"{locale.Code}: {label.SceneObject.Name} '{label.Text}'");
            });
        }
    });

    private static void Open(string page, int width, int height, Action<Engine> look)
    {
        using var engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(width: width, height: height), Components = [s_gallery, typeof(DialogBase).Assembly],
        });
        engine.Assets.WaitsForLoads = true;
        try
        {
            engine.Scenes.Load($"gallery/hub/{page}");
            engine.Run(frames: 10);
            look(engine);
        }
        finally
        {
            CatalogProvider.Cleanup();
            HubContentProgress.Cleanup();
        }
    }
}
