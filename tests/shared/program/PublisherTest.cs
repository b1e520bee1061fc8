using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Text;
using System.Threading.Tasks;
using CV.Core;
using CV.Core.SaveService;
using CV.Hub.Core.DataProviders.CVOrmelle;
using Lyrra.Desktop.Publisher;
using Quorrel.UI;
using Stage;
using Stage.Device;
using Stage.Platform;
using Stage.Tests;
using Stage.UI;
using Xunit;
using Task = System.Threading.Tasks.Task;

namespace Lyrra.Desktop.Tests;

/// <summary>The publisher's platform behind the real bridge, with a hub that plays along. The program can be started several times.</summary>
[Collection("Engine")]
public abstract class PublisherTest : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("lyrra-").FullName;
    private readonly StringBuilder _log = new();
    private Engine? _engine;

    private protected PublisherPlatform Platform { get; private set; } = null!;

    private protected ScriptedHub Hub { get; private set; } = null!;

    protected NullPlatform Device { get; private set; } = null!;

    protected string Folder => Path.Combine(_folder, "publisher");

    protected string Log => _log.ToString();

    /// <param name="player">Signed in from the start.</param>
    private protected void Start(string? player = null, Answering answering = Answering.InOrder)
    {
        _engine?.Dispose();
        Device = new NullPlatform();
        Stage.Log.Output = null;
        _engine = new Engine(new EngineSettings
        {
            Platform = Device,
            Components = [typeof(StringTableManager).Assembly, typeof(Options).Assembly],
            LongestLastWork = EngineTest.LongestLastWork,
            Application = new ApplicationSettings { PlatformName = "Android", PersistentFolder = _folder },
        });
        Stage.Log.Written += entry => _log.AppendLine(entry.Text);
        Platform = PublisherPlatform.Start(_engine, SaveService.FlushQueues);
        Platform.Worker.Answering = answering;
        if (player is not null) Platform.SignInAtStart(player);
        SaveService.Start(_engine, new OrmelleSaveServiceImplementation(static () => CVOrmelleManager.SDK, static (_, _, _) => { }));
        StartHub(_engine);
        Run();
    }

    private protected virtual void StartHub(Engine engine)
    {
        engine.Assets.LoadBuiltIn<SceneObject>("hub/OrmelleGameObject")!.Copy();
        Hub = new ScriptedHub();
    }

    /// <summary>Whether something beside the frames is at work.</summary>
    private protected virtual bool IsBusy => !Platform.Worker.Finish().IsCompleted;

    /// <summary>Until nothing is left to do.</summary>
    protected void Run()
    {
        for (int i = 0; i < 3; i++)
        {
            Task all = Platform.Worker.Finish();
            EngineTest.RunUntil(() => all.IsCompleted);
            _engine!.Run(frames: 3);
        }
    }

    protected T Wait<T>(Task<T> result)
    {
        EngineTest.RunUntil(() => result.IsCompleted, () => IsBusy);
        return result.Result;
    }

    /// <summary>The labels of what can be pressed.</summary>
    protected string[] Buttons => [.. FindButtons().Select(static button => button.Text?.Text ?? "")];

    protected void Press(string label)
    {
        FindButtons().Single(button => button.Text?.Text == label).Press();
        Run();
    }

    protected void SignIn(string name)
    {
        if (Buttons.Contains("New player")) Press("New player");
        _engine!.Scenes.Find<InputField>()!.Text = name;
        Press("Play");
    }

    protected void Send(PlatformEventKind kind, long id)
    {
        Device.Send(new PlatformEvent(kind, id));
        Run();
    }

    public virtual void Dispose()
    {
        _engine?.Dispose();
        UsedFolder.Delete(_folder);
        GC.SuppressFinalize(this);
    }

    /// <summary>With the mouse, as a player does who sees what is there.</summary>
    protected void Click(CVButton button)
    {
        EngineTest.RunUntil(static () => EventSystem.TakesPresses);
        Device.Click(Clicks.MiddleOf(button));
        Run();
    }

    protected List<CVButton> FindButtons()
    {
        var buttons = new List<CVButton>();
        _engine!.Scenes.FindAll(buttons);
        return buttons.FindAll(static button => button.IsInteractable);
    }
}
