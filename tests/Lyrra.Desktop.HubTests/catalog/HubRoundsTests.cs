using System;
using System.Buffers;
using System.Collections.Generic;
using System.Linq;
using System.Runtime.CompilerServices;
using System.Threading;
using CV.Engine;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Tests;
using Xunit;
using Task = System.Threading.Tasks.Task;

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
            // On a busy machine, some of what is made once and stays comes later than in the first rounds.
            if (round == rounds / 2) (first, memory) = (Left, Memory);
        }

        Assert.Equal(first, Left);
        // What threads of the pool are still busy with goes. What a story has left doesn't.
        for (int tries = 0; tries < 10 && Memory > memory * 1.05; tries++) Engine.Current.Run(frames: 60);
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

    /// <summary>Without the log, which the test keeps, and without the arrays that threads keep for later: their number is chance.</summary>
    private long Memory
    {
        get
        {
            EmptyPools();
            return ManagedHeap.Measure() - 2 * Log.Length;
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

    /// <summary>Takes the arrays that lie ready, and never gives them back. Each thread of the pool has some of its own, so that all have to do it.</summary>
    private static void EmptyPools()
    {
        int count = ThreadPool.ThreadCount;
        ThreadPool.GetMinThreads(out int least, out int ports);
        // Some threads may be taken already, and new ones would come slowly.
        ThreadPool.SetMinThreads(Math.Max(least, 2 * count), ports);
        using var all = new Barrier(count);
        Task.WaitAll([.. Enumerable.Range(0, count).Select(_ => Task.Run(() =>
        {
            all.SignalAndWait();
            Empty<byte>();
            Empty<char>();
        }))]);
        ThreadPool.SetMinThreads(least, ports);

        // An array that costs memory is a new one: there were no more.
        static void Empty<T>()
        {
            for (int length = 16; length <= 1 << 20; length *= 2)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                while (GC.GetAllocatedBytesForCurrentThread() == before) ArrayPool<T>.Shared.Rent(length);
            }
        }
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
