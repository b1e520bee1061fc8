using System.Collections;
using System.IO;
using CV.Core;
using CV.Engine;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>Plays a story from its beginning to its end, with its assets, texts and sounds, but without a player's account or saves.</summary>
internal sealed class DemoEpisode : ScriptBehaviour
{
    private static readonly NamedEvent s_uncovered = new("hide_episode_loading_dialog");

    [Authored] private string _story = "";

    /// <summary>A file that holds all of the story, which then has no assets, texts and sounds of its own.</summary>
    [Authored] private string? _play = null;

    private readonly GameUX _ux = new();
    private EventAction? _end;

    /// <summary>Null until all is loaded.</summary>
    public ScriptedSim? Simulation => _ux.GetUXSim(_story)?.Sim;

    public bool IsOver { get; private set; }

    protected override void WhenStarted()
    {
        if (_play is null) StartRoutine(Load());
        else Begin(CVDeserializer.Deserialize<GameProtoData>(Engine.Current.Assets.ReadBuiltIn(_play), SerializableTypes.Instance)!);
    }

    protected override void EachFrame()
    {
        _ux.Update();
        // There is no loading screen that the story would have to wait for.
        if (Simulation is not null) _ux.Manager.Publish(s_uncovered);
    }

    protected override void WhenDestroyed()
    {
        _ux.Reset();
        if (_end is not null) GameProtoData.UnloadData(_story);
        StringTableManager.Instance.UnloadStringTable(_story);
        UXManager.OverrideGameConfig(null);
    }

    private IEnumerator Load()
    {
        string assets = Path.Combine(Engine.Current.Assets.Folder, "stories", _story, "assets.json");
        System.Threading.Tasks.Task catalog = AddressablesCatalogManager.LoadContentCatalogAsync(assets);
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
        _ux.BindToSession(new GameSession());
        _ux.Context.SetNamedEffect("save_game", static () => { });
        _end = new EventAction(_ux.Manager, (_, _) => IsOver = true).Subscribe("episode_end");
        GameUX.UXSim episode = _ux.SpawnUXSim(_story, data.ScriptInspect<ProtoUXSimulation>(_story, "ux_sim")!);
        episode.InstantiateSim("");
        episode.Execute("start_graph");
    }
}
