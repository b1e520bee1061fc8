using System;
using System.Collections;
using System.Collections.Generic;
using System.IO;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Drawing;

namespace Lyrra.Desktop.Demo;

/// <summary>
/// Plays a story from its beginning to its end, with all that an episode needs and nothing more: its assets and texts, its simulation, the way
/// of the player's commands into it, and what happens there, one event after another.
/// </summary>
internal sealed class DemoEpisode : ScriptBehaviour, IEventHandler, SimCommandEffect.Handler
{
    [Authored] private string _story = "";

    private readonly Queue<(NamedCommand Command, Action? OnProcessed)> _commands = [];

    /// <summary>What is shown of the simulation, in its order.</summary>
    private readonly Queue<Action> _events = [];

    private UXManager? _manager;
    private bool _isSimulating;

    /// <summary>Null until all is loaded.</summary>
    public ScriptedSim? Simulation { get; private set; }

    public bool IsOver { get; private set; }

    void IEventHandler.OnEvent(IEventScope?[] scopes_, Event event_) => _events.Enqueue(() => _manager!.Publish(event_, scopes_));

    void SimCommandEffect.Handler.ProcessCommand(
        string name_, Dictionary<string, object?>? params_, Action? onProcessed_, Action<object?>? onResponse_) =>
        _commands.Enqueue((new NamedCommand(name_, params_), onProcessed_));

    protected override void WhenStarted() => StartRoutine(Load());

    protected override void EachFrame()
    {
        if (Simulation is null) return;
        Simulate(() => Simulation.UpdateTo(_manager!.Now));
        _manager!.Update();
        while (true)
        {
            if (_events.Count > 0 && _manager.ShowsEvents)
            {
                _events.Dequeue()();
            }
            else if (_commands.Count > 0 && _manager.TakesCommands)
            {
                (NamedCommand command, Action? onProcessed) = _commands.Dequeue();
                Simulate(() => Simulation.ProcessCommandNow(command));
                onProcessed?.Invoke();
            }
            else
            {
                break;
            }
        }
    }

    protected override void WhenDestroyed()
    {
        _manager?.CancelAll();
        _manager?.DestroyAllUXObjects();
        if (_manager is not null) GameProtoData.UnloadData(_story);
        StringTableManager.Instance.UnloadStringTable(_story);
        UXManager.OverrideGameConfig(null);
    }

    private IEnumerator Load()
    {
        System.Threading.Tasks.Task catalog = AddressablesCatalogManager.LoadContentCatalogAsync(Path.Combine(Engine.Current.Assets.Folder, "stories", _story, "assets.json"));
        while (!catalog.IsCompleted) yield return null;
        AddressablesManager.UpdateAddressablesAssetsCache();
        UXManager.OverrideGameConfig(new() { ["project_name"] = _story });
        int missing = 2;
        CVAudioManager.TryLoadDefaultSoundBanks(() => missing--);
        StringTableManager.Instance.LoadStringTable(_story, () => missing--);
        while (missing > 0) yield return null;
        Begin(DemoStage.Load(_story));
    }

    private void Begin(GameProtoData data)
    {
        GameProtoData.LoadData(_story, data);
        var camera = new RenderSettingsInspector(Camera.Main);
        var manager = _manager = new UXManager(Context.Create(TweenEffect.EaseContext)
            .Set("ux", new Dictionary<string, object?> { ["render_settings"] = camera })
            .Set(SimCommandEffect.HandlerKey, this)
            .Set("play_sound_handler", new SoundEffectHandler())
            .Set("proto_data", data)
            .SetFunction("find_game_object", static (string name) => Engine.Current.Scenes.Find(name)))
        {
            SequenceAction = action =>
            {
                if (_isSimulating) _events.Enqueue(action);
                else action();
            },
        };
        manager.AddSubscription(new EventAction(manager, (_, _) => IsOver = true), new NamedSubscription("episode_end"));

        var proto = data.ScriptInspect<ProtoUXSimulation>(_story, "ux_sim")!;
        var simulation = new ScriptedSim(proto.Sim!, manager.Now);
        var episode = new Episode(manager, proto, simulation);
        simulation.AddSubscriber(this);
        simulation.OnSimObjectAdded += one => manager.ConditionallySpawnUX(one, manager.FindClosestUXAncestor(one) ?? episode, andChildren_: false);
        simulation.OnSimObjectRemoved += manager.ConditionallyDestroyUX;
        Simulation = simulation;
        Simulate(simulation.PerformCreateAction);
        episode.Execute("start_graph");
    }

    private void Simulate(Action action)
    {
        _isSimulating = true;
        try
        {
            action();
        }
        finally
        {
            _isSimulating = false;
        }
    }

    /// <summary>The scope and the queue of the story's own scripts. All that they show stands below it.</summary>
    private sealed class Episode : UXObject
    {
        private readonly ScriptedSim _simulation;

        public Episode(UXManager manager, ProtoUXSimulation proto, ScriptedSim simulation) : base(manager, null, proto, null, null)
        {
            _simulation = simulation;
            InitializeOrDestroy();
        }

        protected override void InitializeContext()
        {
            base.InitializeContext();
            Context.Set("ux_sim", this).Set(SpawnUXEffect.ParentKey, this).SetGetter("sim", () => _simulation);
        }

        protected override void InitializeTaskManagement(bool manage_, bool index_) => base.InitializeTaskManagement(manage_: true, index_: true);
    }
}
