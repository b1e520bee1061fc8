using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core;
using CV.Ivra;
using Xunit;
using Random = System.Random;

namespace Lyrra.Tests.Simulation;

public class RandomLoadTests : LoadingTest
{
    private const string _thrown = "Thrown by a callback.";

    private static readonly string[] _ids = ["one", "two", "three"];

    private readonly List<(string What, List<LoadManager.Status> Answers)> _calls = [];
    private readonly List<LoadManager.Request> _parents = [];
    private readonly List<Task<LoadManager.RequestResult>> _results = [];
    private readonly List<string> _steps = [];
    private Random _random = new(0);

    /// <summary>Loads, unloads, failures and retries in any order, also out of callbacks.</summary>
    [Fact]
    public void Every_caller_gets_one_answer_and_nothing_stays_behind()
    {
        for (int seed = 0; seed < 500; seed++)
        {
            _random = new Random(seed);
            Manager = NewManager();
            Data.Clear();
            Running.Clear();
            _calls.Clear();
            _parents.Clear();
            _results.Clear();
            _steps.Clear();
            StringTableManager.Instance.Tables = new TextTables { ["one"] = [], ["two"] = [] };
            for (int i = 0; i < 25; i++) Try(() => Do(depth: 0));
            Finish();
            TakeLog();
            Check(seed);
            GameProtoData.ClearLoadedData();
            Manager.Cleanup();
        }
    }

    private void Do(int depth)
    {
        switch (_random.Next(depth == 0 ? 13 : 7))
        {
            case 0 or 1 or 2:
                Load(Pick(_ids), Pick("1", "2"), depth);
                break;
            case 3:
                Unload(Pick(_ids), depth);
                break;
            case 4:
                _steps.Add("clear");
                using (Manager.StartUpdate()) Manager.Start(Manager.RequestClearData());
                break;
            case 5:
                _steps.Add("look");
                foreach (string id in _ids) _ = Manager.RequestLoadProtoData(id, "1").Status;
                break;
            case 6 when _parents.Count > 0:
                _steps.Add("cancel");
                using (Manager.StartUpdate()) Manager.Cancel(Pick([.. _parents]));
                break;
            case 7 when Running.Count > 0:
                _steps.Add("fail");
                Pick([.. Running]).Fail();
                break;
            case 8 or 9 when Running.Count > 0:
                _steps.Add("succeed");
                Pick([.. Running]).Succeed();
                break;
            case 10:
                using (Manager.StartUpdate())
                {
                    _steps.Add("batch");
                    Do(depth: 1);
                    Do(depth: 1);
                }

                break;
            default:
                _steps.Add("update");
                Manager.Update();
                break;
        }
    }

    private void Load(string id, string version, int depth)
    {
        _steps.Add($"load {id} {version}");
        using LoadManager.UpdateLock batch = Manager.StartUpdate();
        LoadManager.Request parent = Expect($"load {id} {version}", depth);
        LoadManager.Request set = Manager.RequestLoadProtoData(id, version);
        if (_random.Next(2) == 0) Manager.SetPinned(set);
        Manager.AddDependency(parent, set);
        if (_random.Next(3) == 0)
        {
            LoadManager.Request table = Manager.RequestLoadStringTable(id);
            Manager.AddDependency(parent, table);
            Manager.AddDependency(table, set);
        }

        Manager.Start(parent);
    }

    private void Unload(string id, int depth)
    {
        _steps.Add($"unload {id}");
        using LoadManager.UpdateLock batch = Manager.StartUpdate();
        LoadManager.Request parent = Expect($"unload {id}", depth);
        Manager.AddDependency(parent, Manager.RequestUnloadProtoData(id));
        Manager.AddDependency(parent, Manager.RequestUnloadStringTable(id));
        Manager.Start(parent);
    }

    private LoadManager.Request Expect(string what, int depth)
    {
        int begun = _steps.Count;
        var answers = new List<LoadManager.Status>();
        _calls.Add((what, answers));
        LoadManager.Request parent = Manager.RequestInvoke(request =>
        {
            answers.Add(request.Status);
            if (what.StartsWith("load") && request.Status == LoadManager.Status.Completed)
                Assert.NotNull(VersionOf(what.Split(' ')[1]));
            bool isRedone = _steps.Skip(begun).Any(step => step.StartsWith("load"));
            if (what.StartsWith("unload") && !isRedone)
                Assert.Contains(Manager.RequestLoadProtoData(what[7..], "1").Status, new[] { LoadManager.Status.Canceled, LoadManager.Status.NotStarted });
            _steps.Add($"{what}: {request.Status}");
            if (depth < 2 && _random.Next(2) == 0) Do(depth + 1);
            if (_random.Next(20) == 0) throw new InvalidOperationException(_thrown);
        });
        _parents.Add(parent);
        if (_random.Next(3) == 0) _results.Add(Manager.GetTask(parent));
        return parent;
    }

    private void Finish()
    {
        _steps.Add("finish");
        for (int i = 0; i < 50; i++)
        {
            foreach (HeldData data in Running.ToArray()) data.Succeed();
            Try(Manager.Update);
        }
    }

    private static void Try(Action action)
    {
        try
        {
            action();
        }
        catch (InvalidOperationException error) when (error.Message == _thrown)
        {
        }
    }

    private void Check(int seed)
    {
        try
        {
            Assert.All(_calls, call =>
                Assert.True(call.Answers is [LoadManager.Status.Completed or LoadManager.Status.Canceled], $"{call.What}: {string.Join(' ', call.Answers)}"));
            Assert.Empty(Manager.Unfinished.Select(request => $"{request} {request.Status}"));
            Assert.All(_results, result => Assert.True(result.IsCompleted));
            Assert.All(Data, data => Assert.Equal(0, data.Data.Size));
            foreach (string id in _ids)
            {
                LoadManager.Status status = Manager.RequestLoadProtoData(id, "1").Status;
                Assert.Equal(status == LoadManager.Status.Completed, GameProtoData.GetLoadedData(id) is not null);
            }
        }
        catch (Exception error)
        {
            Assert.Fail($"Run {seed}: {error.Message}\n{string.Join('\n', _steps)}");
        }
    }

    private T Pick<T>(params T[] items) => items[_random.Next(items.Length)];
}
