/*
 * Runs the gallery's catalog and story pages in a real engine on a platform without a window, and
 * checks what a player would see. Most tests go through Open, which makes an engine of a given
 * size, loads a page, lets it run for ten frames and hands it to the test's function. Tests then
 * act by resizing, sending events or calling the page, and have to run frames before they look,
 * since changes show only then. TextsOf collects the words below an object for comparison.
 */
using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Reflection;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Hub.UI;
using CV.Praxel;
using Stage;
using Stage.Assets;
using Stage.Localization;
using Stage.Platform;
using Stage.Tests;
using Stage.Text;
using Stage.UI;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The catalog and the pages of stories, as the gallery shows them.</summary>
[Collection("Engine")]
public class CatalogPageTests
{
    /// <summary>
    /// Handed to each engine as components, next to the assembly of the hub's dialogs, so that the
    /// pages find their types.
    /// </summary>
    private static readonly Assembly _gallery = Assembly.Load("Gallery");

    /// <summary>
    /// The size is the rounded width of a tile in the grid's own units and not in pixels of the
    /// window: a single story in a window 390 wide expects 414.
    /// </summary>
    [Theory]
    [InlineData("catalog", 1280, 720, 5, 324)]
    [InlineData("catalog", 800, 600, 4, 297)]
    [InlineData("catalog-one", 1280, 720, 1, 840)]
    [InlineData("catalog-one", 390, 844, 1, 414)]
    [InlineData("catalog-two", 1280, 720, 2, 833)]
    [InlineData("catalog-two", 390, 844, 2, 199)]
    [InlineData("catalog-two", 1280, 480, 2, 1277)]
    [InlineData("catalog-sixty", 1280, 720, 6, 267)]
    [InlineData("catalog-sixty", 720, 1280, 2, 249)]
    public void Tiles_share_the_width_also_after_the_window_had_another(string page, int width, int height, int columns, int size) => Open(page, width, height, engine =>
    {
        GridLayout grid = engine.Scenes.Find<TileGridContainer>()!.SceneObject.Get<GridLayout>()!;
        Assert.Equal((columns, size), (grid.Columns, (int)MathF.Round(grid.CellSize.X)));
        // One wide and one upright window, so that the layout changes on the way out and has to
        // come back to the same numbers, with nothing left over from the other shape.
        foreach ((int Width, int Height) other in ((int, int)[])[(1920, 800), (390, 844)])
        {
            Resize(other.Width, other.Height);
            Resize(width, height);
            Assert.Equal((columns, size), (grid.Columns, (int)MathF.Round(grid.CellSize.X)));
        }

        void Resize(int toWidth, int toHeight)
        {
            ((NullPlatform)engine.Platform).Resize(toWidth, toHeight);
            // Not a single picture shows them as they were.
            engine.Run(frames: 1);
            // The details beside the grid are there only while the window is wider than high. A
            // single frame has to be enough for that.
            Assert.Equal(toWidth > toHeight, engine.Scenes.Find("Details") is not null);
        }

        // Tiles must still have their stories after all the resizing.
        Assert.All(grid.Transform.Children, static tile => Assert.NotNull(tile.SceneObject.Get<ListingViewEntry>()!.CatalogProviderEntry));
    });

    /// <summary>Only titles may end in dots, and nobody has to scroll to read what a story is about.</summary>
    [Theory]
    [InlineData("catalog", 1280, 720)]
    [InlineData("catalog", 800, 600)]
    [InlineData("catalog", 390, 844)]
    [InlineData("story", 1280, 720)]
    [InlineData("story", 390, 844)]
    [InlineData("story-soon", 390, 844)]
    [InlineData("end-soon", 390, 844)]
    public void Every_language_fits(string page, int width, int height) => Open(page, width, height, engine =>
    {
        foreach (Locale locale in engine.Localizer.Locales)
        {
            // The language changes while the page is open, so this also checks that labels already
            // on show take the new words. The frames give them time to be laid out again before
            // they are measured.
            engine.Localizer.Selected = locale;
            engine.Run(frames: 3);
            List<MeshText> labels = [];
            engine.Scenes.Find<CanvasScaler>()!.SceneObject.GetAllBelow(labels);
            Assert.NotEmpty(labels);
            Assert.All(labels, label =>
            {
                // Double braces would be a placeholder that nobody filled in, and the other text
                // stands where a translation is missing.
                Assert.False(label.Text.Contains("{{") || label.Text.Contains("No translation"), label.Text);
                Assert.False(label.IsTruncated && label.SceneObject.Name != "Title", $"{locale.Code}: {label.SceneObject.Name} '{label.Text}'");
            });
            // Applies only to pages that have the dialog with a scroll view; others skip it. The
            // words need some height, so that an empty text doesn't pass, but no more than the
            // view has.
            if (engine.Scenes.Find<EpisodeDetailsDialog>()?.SceneObject.GetBelow<ScrollView>() is { } words)
                Assert.InRange(words.Content!.Size.Y, 1, words.RectTransform.Size.Y);
        }
    });

    /// <summary>Where all stories are seen, it would only push the title below the line at the top.</summary>
    [Theory]
    [InlineData("catalog-two", false)]
    [InlineData("catalog", true)]
    public void The_wheel_moves_a_page_that_goes_on_below(string page, bool goesOn) => Open(page, 1280, 720, engine =>
    {
        var device = (NullPlatform)engine.Platform;
        // The wheel acts on what is under the pointer, so the pointer is moved over the page first
        // and gets a frame to arrive.
        device.Send(new PlatformEvent(PlatformEventKind.PointerMoved, X: 640, Y: 500));
        engine.Run(frames: 1);
        device.Send(new PlatformEvent(PlatformEventKind.Wheel, Y: -1));
        engine.Run(frames: 1);
        // Turning the wheel down pushes the content up, to a position above 0. A page that fits
        // has to stay where it is.
        Assert.Equal(goesOn, engine.Scenes.Find<ScrollView>()!.Content!.AnchoredPosition.Y > 0);
    });

    /// <summary>
    /// Scrolls the same stretch down, up and down again, and measures only the last time, when the
    /// tiles on the way have been shown before.
    /// </summary>
    [Fact]
    public void Scrolling_many_stories_costs_no_memory() => WindowHost.Draw(320, 180, (engine, _) =>
    {
        engine.Scenes.Load("gallery/hub/catalog-sixty");
        engine.Run(frames: 60);
        RectTransform content = engine.Scenes.Find<ScrollView>()!.Content!;
        float way = 20;
        // The step reads the variable afresh in each frame, so setting it below turns the
        // scrolling around without adding another step, which would itself need memory.
        engine.Steps.Add(FrameSlot.Pointer, 0, () => content.AnchoredPosition += new Vector2(0, way));
        // Each tile needs its memory once.
        engine.Run(frames: 100);
        // A hundred frames back undo the 2000 units down. The 90 measured frames cover 1800 of
        // them, so they reach no new tile.
        way = -20;
        engine.Run(frames: 100);
        way = 20;
        // Counts what this thread allocates and nothing from others. It is read after the
        // direction is set, so that only the frames lie between the two readings.
        long before = GC.GetAllocatedBytesForCurrentThread();
        engine.Run(frames: 90);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        Assert.Equal(1, engine.Scenes.Find<ScrolledGround>()!.SceneObject.Get<CanvasGroup>()!.Alpha);
    }, components: [_gallery, typeof(DialogBase).Assembly]);

    /// <summary>The damaged tile shows the gradient and the title, and the others have their pictures.</summary>
    [Fact]
    public void Half_a_picture_costs_one_line_in_the_log()
    {
        string folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
        List<string> problems = [];
        // The engine is declared inside the try, so it is disposed before the folder with its
        // catalog is deleted, also when a check fails.
        try
        {
            using Engine engine = Create(1280, 720);
            Directory.CreateDirectory(Path.Combine(folder, "from/series/moth"));
            // Copies a single series out of the assets, to build a small catalog whose files can
            // be damaged without touching the real ones.
            foreach (string file in (string[])["tile.json", "tile-texture.texture", "tile-file.webp"])
                File.Copy(Path.Combine(engine.Assets.Folder, "series/moth", file), Path.Combine(folder, "from/series/moth", file));
            new CatalogBuilder(engine.Assets).Build(Path.Combine(folder, "from"), Path.Combine(folder, "catalog.json"));
            // Searches below the whole folder for the built picture and leaves out the copy it was
            // made from. Exactly one must be found, or the test would damage the wrong file.
            string picture = Assert.Single(Directory.GetFiles(folder, "tile-file*", SearchOption.AllDirectories), file => !file.Contains("from"));
            // Keeps the first half of the file, so the picture begins properly and then breaks
            // off: of 1001 bytes, 500 stay. This has to happen before the catalog is loaded.
            File.WriteAllBytes(picture, File.ReadAllBytes(picture)[..(int)(new FileInfo(picture).Length / 2)]);
            Operation load = engine.Assets.LoadCatalog(Path.Combine(folder, "catalog.json"));
            EngineTest.RunUntil(() => load.IsDone);
            // Listens before the page is loaded, as that is when the picture is needed. Plain log
            // lines don't count, only more serious ones that name the series.
            Log.Written += entry =>
            {
                if (entry.Kind != LogKind.Log && entry.Text.Contains("moth")) problems.Add(entry.Text);
            };
            engine.Scenes.Load("gallery/hub/catalog");
            engine.Run(frames: 20);
            List<ListingViewEntry> tiles = [];
            engine.Scenes.Find<TileGridContainer>()!.SceneObject.GetAllBelow(tiles);
            ListingViewEntry moth = tiles.Single(static tile => tile.CatalogProviderEntry!.Identifier == "moth");
            Assert.Contains("damaged", Assert.Single(problems));
            // Passes both without a picture and with one that has no texture.
            Assert.True(moth.SceneObject.GetBelow<RawImage>()?.Texture is null);
            Assert.Contains(TextsOf(moth.SceneObject), static text => text.Contains("Moth"));
            // Two tiles have no picture: the damaged one and one other. If more were missing, the
            // damage would have spread.
            Assert.Equal(tiles.Count - 2, tiles.Count(static tile => tile.SceneObject.GetBelow<RawImage>()?.Texture is not null));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>A series that has no page of its own gets the common one. What doesn't come in time isn't shown.</summary>
    [Fact]
    public void A_story_opens_its_page() => Open("catalog", 1280, 720, engine =>
    {
        // The dialog is opened in the layers of this interface, so it has to exist, and have had a
        // frame, before a page is asked for.
        HubUIManager ui = engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/HubUI.prefab")!.Copy().Get<HubUIManager>()!;
        engine.Run(frames: 1);
        ICatalogProviderEntry series = engine.Scenes.Find<ListingViewEntry>()!.CatalogProviderEntry!;
        EpisodeDetailsDialog? page = null;
        // The page arrives through the callback, perhaps some frames later. It stays null until
        // then, which is why frames are run before it is checked.
        EpisodeDetailsHelper.ShowEpisodeDetailsDialog(series, shown => page = shown);
        engine.Run(frames: 20);
        Assert.NotNull(page);
        Assert.Equal(ui.HighLayerRoot, page.Transform.Parent);
        // Shows the same story a second time on the open page, which must leave title and button
        // in place.
        page.ShowEntry(series);
        engine.Run(frames: 10);
        List<MeshText> labels = [];
        page.SceneObject.GetAllBelow(labels);
        Assert.Contains("The Marrowfen Weather Office", labels.Select(static label => label.Text));
        Assert.Contains("Play", labels.Select(static label => label.Text));
        Assert.False(page.NavigateRelative((NavigateRelativeType)9));
    });

    /// <summary>
    /// Turns a wide window upright and allows a single frame. Picture and words must be complete by
    /// then, without fading in.
    /// </summary>
    [Theory]
    [InlineData("catalog")]
    [InlineData("story")]
    public void A_turned_window_has_its_picture_and_words_at_once(string page) => Open(page, 1280, 720, engine =>
    {
        // Lets the wide page come to rest, so that whatever is still fading afterwards was caused
        // by the turn.
        engine.Run(frames: 90);
        ((NullPlatform)engine.Platform).Resize(390, 844);
        engine.Run(frames: 1);
        RawImage picture = engine.Scenes.Find("Tall")!.GetBelow<RawImage>()!;
        Assert.Equal((true, 1), (picture.Texture is not null, picture.Colour.A));
        SceneObject canvas = engine.Scenes.Find<CanvasScaler>()!.SceneObject;
        // A page without a fade counts as 0 and passes.
        Assert.Equal(0, engine.Scenes.Find<ScrollFade>()?.Graphic!.Colour.A ?? 0);
        // Copied into an array, because TextsOf reads each label only when it is walked through.
        // Otherwise the later words would be compared with themselves.
        string[] first = [.. TextsOf(canvas)];
        engine.Run(frames: 3);
        Assert.Equal(TextsOf(canvas), first);
    });

    /// <summary>Also where the answer comes at once.</summary>
    [Fact]
    public void An_empty_catalog_lets_the_player_see_that_it_asks_again() => Open("catalog-empty", 1280, 720, engine =>
    {
        // The pair below is whether the notice of an empty catalog and the one for waiting are
        // shown, in that order.
        ListingsView view = engine.Scenes.Find<ListingsView>()!;
        Assert.Equal((true, false), Notices());
        view.TryAgain();
        // The waiting notice must still be there after 30 frames and gone after 60, though the
        // answer takes no time. Changing how long it stays means changing these counts.
        engine.Run(frames: 30);
        Assert.Equal((false, true), Notices());
        engine.Run(frames: 30);
        Assert.Equal((true, false), Notices());

        (bool, bool) Notices() => (view.emptyNotice!.IsActive, view.waitingNotice!.IsActive);
    });

    /// <summary>Nobody is led into the last chapter of a story without a word.</summary>
    [Theory]
    [InlineData("marrowfen", "3 chapters", "Play")]
    [InlineData("last-train", "Chapter 2", "Resume")]
    [InlineData("whale", "Finished", "Play chapter 5")]
    public void A_story_says_how_far_the_player_is(string id, string progress, string button) => Open("catalog", 1280, 720, engine =>
    {
        List<ListingViewEntry> tiles = [];
        engine.Scenes.Find<TileGridContainer>()!.SceneObject.GetAllBelow(tiles);
        // Exactly one tile may carry the identifier; none or two fail here.
        ListingViewEntry tile = tiles.Single(tile => tile.CatalogProviderEntry!.Identifier == id);
        Assert.Contains(progress, TextsOf(tile.SceneObject));
        // Puts a copy of the dialog straight onto the canvas and fills it by hand, without the
        // helper that opens pages in the gallery.
        SceneObject page = engine.Assets.LoadBuiltIn<SceneObject>("hub/ui/Dialogs/Listings/Details/EpisodeDetailsDialogTemplate.prefab")!.Copy(engine.Scenes.Find<CanvasScaler>()!.Transform);
        page.Get<EpisodeDetailsDialog>()!.ShowEntry(tile.CatalogProviderEntry!);
        engine.Run(frames: 10);
        Assert.Contains(button, TextsOf(page));
    });

    /// <summary>
    /// Finds the labels at once but reads their words only when the result is walked through, so it
    /// gives the words of that moment.
    /// </summary>
    private static IEnumerable<string> TextsOf(SceneObject part)
    {
        List<MeshText> labels = [];
        part.GetAllBelow(labels);
        return labels.Select(static label => label.Text);
    }

    /// <summary>
    /// The caller owns the engine and has to dispose it.
    /// </summary>
    private static Engine Create(int width, int height)
    {
        var engine = new Engine(new EngineSettings
        {
            Platform = new NullPlatform(width: width, height: height), Components = [_gallery, typeof(DialogBase).Assembly],
        });
        // Set before any scene is loaded, so that it holds for the first one too.
        engine.Assets.WaitsForLoads = true;
        return engine;
    }

    /// <summary>
    /// The engine lives only as long as the function that looks at it, and is disposed also when a
    /// check in there fails. Nothing taken from it may be used afterwards.
    /// </summary>
    private static void Open(string page, int width, int height, Action<Engine> look)
    {
        using Engine engine = Create(width, height);
        engine.Scenes.Load($"gallery/hub/{page}");
        engine.Run(frames: 10);
        look(engine);
    }
}
