using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using System.Threading.Tasks;
using CV.Core;
using CV.Ivra;
using Xunit;

namespace Lyrra.Tests.Simulation;

public class LoadManagerTests : LoadingTest
{
    private readonly List<string> _answers = [];

    [Fact]
    public void Equal_targets_are_one_request_and_share_their_number_with_the_unload()
    {
        LoadManager.Request load = Manager.RequestLoadCatalog("u"), unload = Manager.RequestUnloadCatalog("u");
        Assert.Equal(load, Manager.RequestLoadCatalog("u"));
        Assert.Equal((load.ID, LoadManager.Process.UnloadCatalog, (object)"u"), (unload.ID, unload.Process, unload.Target));
        Assert.NotEqual(Manager.RequestInvoke(Nothing), Manager.RequestInvoke(Nothing));
        Assert.Equal("version", Assert.Throws<ArgumentNullException>(() => Manager.RequestLoadProtoData("a", null!)).ParamName);
        GC.KeepAlive(load);

        static void Nothing()
        {
        }
    }

    [Fact]
    public void Requests_that_wait_for_each_other_are_refused()
    {
        LoadManager.Request a = Manager.RequestLoadCatalog("a"), b = Manager.RequestLoadCatalog("b"), c = Manager.RequestLoadCatalog("c");
        Manager.AddDependency(a, b);
        Manager.AddDependency(b, c);
        foreach ((LoadManager.Request request, LoadManager.Request dependency, string at) in new[] { (c, a, "c"), (a, a, "a") })
        {
            var error = Assert.Throws<InvalidOperationException>(() => Manager.AddDependency(request, dependency));
            Assert.Equal($"dependency cycle detected in LoadManager at process LoadCatalog({at})", error.Message);
        }
    }

    [Fact]
    public void A_batch_takes_effect_when_the_outermost_one_closes()
    {
        LoadManager.UpdateLock outer = Manager.StartUpdate();
        using (Manager.StartUpdate()) Manager.Start(Manager.RequestInvoke(_answers.Add, "called"));
        Manager.Update();
        Assert.Empty(_answers);
        outer.Dispose();
        outer.Dispose();
        Assert.Equal(["called"], _answers);
    }

    [Fact]
    public void A_batch_that_closes_in_another_thread_waits_for_the_next_frame()
    {
        LoadManager.Request request = Manager.RequestInvoke(_answers.Add, "called");
        var other = new Thread(() => Start(request));
        other.Start();
        other.Join();
        Assert.Empty(_answers);
        Update();
        Assert.Equal(["called"], _answers);
    }

    /// <summary>Bytes are fetched by priority, pinned ones first, and otherwise for the most recent request.</summary>
    [Fact]
    public void More_important_requests_come_first()
    {
        using (Manager.StartUpdate())
        {
            foreach ((string id, uint priority, bool isPinned) in
                new[] { ("1", 0u, false), ("2", 0u, true), ("3", 2u, false), ("4", 1u, false), ("5", 0u, false) })
            {
                LoadManager.Request set = Manager.RequestLoadProtoData(id, id);
                Manager.Start(set);
                Manager.Set(set, priority, pinnedStatus: isPinned);
            }
        }

        Assert.Equal("23451", string.Concat(Running.Select(data => data.URI[^1])));
    }

    [Fact]
    public void A_request_runs_also_if_another_that_never_starts_waits_for_it()
    {
        LoadManager.Request idle = Manager.RequestInvoke(_answers.Add, "idle"), first = Manager.RequestInvoke(_answers.Add, "first");
        LoadManager.Request second = Manager.RequestInvoke(_answers.Add, "second");
        Manager.AddDependency(second, first);
        Manager.AddDependency(idle, second);
        Start(second);
        Assert.Equal(["first", "second"], _answers);
    }

    [Fact]
    public void A_canceled_request_that_nobody_has_started_still_waits_for_that()
    {
        LoadManager.Request request = Manager.RequestInvoke(_answers.Add, "called");
        Manager.Cancel(request);
        using (Manager.StartUpdate()) Manager.SetPinned(request);
        Assert.Empty(_answers);
        Start(request);
        Assert.Equal(["called"], _answers);
    }

    [Fact]
    public void What_matters_least_makes_room_first_and_pinned_content_never()
    {
        LoadManager.RequestState[] data = [.. new[] { "old", "recent", "important", "pinned" }.Select(uri => Manager.GetDataRequest(uri, 0))];
        using (Manager.StartUpdate())
        {
            foreach (LoadManager.RequestState state in data) Manager.Start(new(state));
            Manager.SetCachePriority(new(data[2]), 1);
            Manager.SetPinned(new(data[3]));
        }

        for (int i = 0; i < 3; i++) Assert.Same(data[i], LoadManager.RequestState.ShouldRemoveFromCache(data[i + 1], data[i]));
        Assert.Equal([true, true, true, false], data.Select(state => state.TryRemoveFromCache()));
        Assert.Null(LoadManager.RequestState.ShouldRemoveFromCache(data[3], null));
    }

    [Fact]
    public void A_load_that_failed_starts_anew_out_of_the_callback_that_says_so()
    {
        Load("a", "1", then: _ => Load("a", "2"));
        Load("a", "1");
        Running.Single().Fail();
        Update();
        Update();
        Assert.Equal(["a 1 Canceled", "a 1 Canceled"], _answers);
        Running.Single().Succeed();
        Update();
        Assert.Equal("a 2 Completed", _answers[2]);
        Assert.Equal("2", VersionOf("a"));
        Assert.Single(TakeLog());
    }

    [Fact]
    public void Until_it_is_unloaded_a_set_keeps_its_version()
    {
        Load("a", "1");
        Load("a", "2");
        Running.Single().Succeed();
        Update();
        Assert.Equal(("1", 2), (VersionOf("a"), _answers.Count));

        // The load comes after the unload, in the same update.
        using (Manager.StartUpdate())
        {
            Manager.Start(Manager.RequestUnloadProtoData("a"));
            Load("a", "2");
        }

        Assert.Equal("1", VersionOf("a"));
        Unload("a");
        Assert.Null(VersionOf("a"));
        Load("a", "2");
        Load("a", "1");
        Running.Single().Succeed();
        Update();
        Assert.Equal("2", VersionOf("a"));
    }

    [Fact]
    public void A_set_that_is_wanted_again_becomes_the_current_one()
    {
        foreach (string id in new[] { "a", "b", "a" })
        {
            Load(id, "1");
            foreach (HeldData data in Running.ToArray()) data.Succeed();
            Update();
            Assert.Same(GameProtoData.GetLoadedData(id), GameProtoData.LoadedData);
        }
    }

    [Fact]
    public void Sets_of_one_version_share_their_bytes_until_both_are_read()
    {
        Load("a", "1");
        Load("b", "1");
        Assert.Single(Data);
        Unload("a");
        Running.Single().Succeed();
        Update();
        Assert.Equal((null, "1", 0), (VersionOf("a"), VersionOf("b"), Data[0].Data.Size));
        Assert.Equal(["a 1 Canceled", "b 1 Completed"], _answers);
    }

    /// <summary>Whether it was loaded for this caller, or was there before.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Content_that_goes_while_its_caller_waits_for_more_fails_the_load(bool isThere)
    {
        if (isThere) LoadAll("a");
        LoadAll("a", "b");
        if (!isThere) Running.Single(data => data.URI.EndsWith('a')).Succeed(BytesOf("1"));
        Update();
        Unload("a");
        foreach (HeldData data in Running.ToArray()) data.Succeed(BytesOf("1"));
        Update();
        Assert.Equal("a b Canceled", _answers[^1]);

        void LoadAll(params string[] ids)
        {
            using (Manager.StartUpdate())
            {
                LoadManager.Request parent = Manager.RequestInvoke(request => _answers.Add($"{string.Join(' ', ids)} {request.Status}"));
                foreach (string id in ids) Manager.AddDependency(parent, Manager.RequestLoadProtoData(id, id));
                Manager.Start(parent);
            }

            if (ids.Length > 1) return;
            Running.Single().Succeed(BytesOf("1"));
            Update();
        }
    }

    [Fact]
    public void Looking_at_a_status_stops_nothing()
    {
        Load("a", "1");
        Running.Single().Succeed();
        Assert.Equal(LoadManager.Status.Ready, Manager.RequestLoadProtoData("a", "1").Status);
        Update();
        Assert.Equal(["a 1 Completed"], _answers);
    }

    [Fact]
    public void An_error_out_of_a_callback_holds_up_no_other_request()
    {
        using (LoadManager.UpdateLock batch = Manager.StartUpdate())
        {
            Load("a", "1", then: _ => throw new FormatException());
            Load("b", "1");
        }

        Running.Single().Succeed();
        Assert.Throws<FormatException>(Manager.Update);
        Update();
        Assert.Equal(["a 1 Completed", "b 1 Completed"], _answers.Order());
    }

    [Fact]
    public void Nothing_older_survives_a_clear()
    {
        LoadManager.Request old = Manager.RequestLoadGameContent("old"), recent = Manager.RequestLoadGameContent("recent");
        using (Manager.StartUpdate())
        {
            Manager.Start(old);
            Manager.SetPinned(old);
            Manager.Start(Manager.RequestClearData());
            Manager.Start(recent);
        }

        Assert.Equal((LoadManager.Status.NotStarted, LoadManager.Status.Completed), (old.Status, recent.Status));
    }

    [Fact]
    public void A_task_ends_with_its_request()
    {
        var (good, bad) = (new TaskCompletionSource(), new TaskCompletionSource());
        LoadManager.Request parent = Manager.RequestInvoke(request => _answers.Add($"{request.Status}"));
        LoadManager.Request first = Manager.RequestAwait(good.Task), second = Manager.RequestAwait(bad.Task);
        Manager.AddDependency(parent, first);
        Manager.AddDependency(parent, second);
        Manager.Start(parent);
        Task<LoadManager.RequestResult>[] results = [.. new[] { first, second, parent }.Select(Manager.GetTask)];
        good.SetResult();
        Assert.Equal(LoadManager.RequestResult.Completed, ResultOf(results[0]));
        Assert.Empty(_answers);
        bad.SetException(new FormatException());
        Assert.All(results[1..], result => Assert.Equal(LoadManager.RequestResult.Canceled, ResultOf(result)));
        Assert.Equal(["Canceled"], _answers);

        LoadManager.Request left = Manager.RequestLoadProtoData("a", "1");
        Task<LoadManager.RequestResult> waiting = Manager.GetTask(left);
        Manager.Cleanup();
        Assert.Equal(LoadManager.RequestResult.Canceled, ResultOf(waiting));
        Assert.Equal("not a valid request - LoadProtoData(a)", Assert.Throws<InvalidOperationException>(() => Manager.Start(left)).Message);
    }

    [Fact]
    public void A_string_table_counts_when_the_player_can_read_it()
    {
        var tables = new TextTables { Waits = true };
        StringTableManager.Instance.Tables = tables;
        LoadManager.Request table = Manager.RequestLoadStringTable("a");
        Start(table);
        Start(Manager.RequestUnloadStringTable("a"));
        Start(table);
        tables.FinishLoads();
        Assert.Equal(LoadManager.Status.Canceled, table.Status);
        Update();
        tables["a"] = [];
        Start(table);
        tables.FinishLoads();
        Update();
        Assert.Equal(LoadManager.Status.Completed, table.Status);
        Start(Manager.RequestUnloadStringTable("a"));
        StringTableManager.Instance.Tables = null;
    }

    /// <summary>Null while it isn't known.</summary>
    private static LoadManager.RequestResult? ResultOf(Task<LoadManager.RequestResult> task) => task.IsCompleted ? task.Result : null;

    private void Start(LoadManager.Request request)
    {
        using (Manager.StartUpdate()) Manager.Start(request);
    }

    private void Load(string id, string version, Action<LoadManager.Request>? then = null)
    {
        using LoadManager.UpdateLock batch = Manager.StartUpdate();
        LoadManager.Request parent = Manager.RequestInvoke(request =>
        {
            _answers.Add($"{id} {version} {request.Status}");
            then?.Invoke(request);
        });
        Manager.AddDependency(parent, Manager.RequestLoadProtoData(id, version));
        Manager.Start(parent);
    }

    private void Unload(string id) => Start(Manager.RequestUnloadProtoData(id));

    private void Update() => Manager.Update();
}
