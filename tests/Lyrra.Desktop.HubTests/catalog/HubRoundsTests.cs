using System;
using System.Buffers;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using System.Reflection;
using System.Runtime.CompilerServices;
using CV.Engine;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>Stories, as they ship, played and left again and again.</summary>
public sealed class HubRoundsTests : ShippedHubTest
{
    [Theory]
    [InlineData("lantern", 20)]
    [InlineData("marrowfen", 4)]
    public void A_story_that_was_left_leaves_nothing(string id, int rounds)
    {
        Start("Ann");
        RunUntilCatalog();
        ICatalogProviderSeriesEntry series = FindSeries(id);
        List<WeakReference> simulations = [];
        string first = "";
        long memory = 0;
        for (int round = 1; round <= rounds; round++)
        {
            PlayAndLeave(series, simulations);
            if (round == 2) (first, memory) = (Left, Memory);
        }

        Assert.Equal(first, Left);
        Assert.InRange(Memory, 0, memory * 1.05);
        // The last event of all may still name the last one.
        Assert.DoesNotContain(simulations[..^1], static simulation => simulation.IsAlive);
        Assert.Null(GameProtoData.LoadedData);
    }

    [Fact]
    public void A_story_that_begins_again_leaves_nothing()
    {
        Start("Ann");
        RunUntilCatalog();
        ICatalogProviderEpisodeEntry first = FindSeries().GetCurrentSeason()!.GetCurrentEpisode()!;
        var left = new List<string>();
        for (int round = 1; round <= 3; round++)
        {
            EpisodeFlowStateHelper.Replay(first);
            RunUntilPlaying();
            Leave();
            Engine.Current.Run(frames: 60);
            left.Add(Left);
        }

        Assert.Equal(left[1], left[2]);
    }

    [Fact]
    public void A_frame_in_which_nothing_happens_costs_no_memory()
    {
        Start("Ann");
        RunUntilCatalog();
        ICatalogProviderSeriesEntry series = FindSeries();
        long catalog = Spend();
        Play(series);
        Assert.Equal((0, 0), (catalog, Spend()));

        static long Spend()
        {
            // Both sides have said what they have to say.
            Engine.Current.Run(frames: 1800);
            long before = GC.GetAllocatedBytesForCurrentThread();
            Engine.Current.Run(frames: 30);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    /// <summary>Without the log, which the test keeps, and without the arrays that all threads keep for later: their number is chance.</summary>
    private long Memory
    {
        get
        {
            EmptyPool<byte>();
            EmptyPool<char>();
            return GC.GetTotalMemory(forceFullCollection: true) - 2 * Log.Length;
        }
    }

    private static string Left
    {
        get
        {
            List<Transform> objects = [];
            Engine.Current.Scenes.FindAll(objects);
            UXManager shown = GameManager.UX!.Manager;
            return $"{objects.Count} objects, {shown.GetRootUXObjects().Count()} shown, {shown.HandlerCount} handlers, "
                + $"{AddressablesManager.HeldCount} assets, {Engine.Current.Assets.Catalogs.Count} catalogs";
        }
    }

    /// <summary>The runtime does this itself, but only when memory runs short.</summary>
    private static void EmptyPool<T>()
    {
        Array.Clear((Array)Read("_buckets"));
        foreach (object thread in (IEnumerable)Read("_allTlsBuckets")) Array.Clear((Array)thread.GetType().GetProperty("Key")!.GetValue(thread)!);

        static object Read(string field) =>
            ArrayPool<T>.Shared.GetType().GetField(field, BindingFlags.NonPublic | BindingFlags.Instance)!.GetValue(ArrayPool<T>.Shared)!;
    }

    /// <summary>On its own, so that no local variable holds a simulation.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private static void PlayAndLeave(ICatalogProviderSeriesEntry series, List<WeakReference> simulations)
    {
        Play(series);
        Engine.Current.Run(frames: 60);
        simulations.Add(new WeakReference(GameManager.UX!.GetUXSim(series.Identifier)!.Sim));
        Leave();
        Engine.Current.Run(frames: 60);
    }
}
