using CV.Core;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Stage;

namespace Lyrra.Desktop.Demo;

/// <summary>Plays a story that lies in a file of the program, from its beginning to its end, without a player's account or saves.</summary>
internal sealed class DemoEpisode : ScriptBehaviour
{
    private static readonly NamedEvent _uncovered = new(EpisodeLoadingDialog.HideEventName);

    private readonly GameUX _ux = new();

    [Authored] private string _story = "";

    /// <summary>The address of its definitions.</summary>
    [Authored] private string _play = "";

    protected override void WhenStarted()
    {
        var data = CVDeserializer.Deserialize<GameProtoData>(Engine.Current.Assets.ReadBuiltIn(_play), SerializableTypes.Instance)!;
        GameProtoData.LoadData(_story, data);
        _ux.BindToSession(new GameSession());
        _ux.Context.SetNamedEffect("save_game", static () => { });
        GameUX.UXSim episode = _ux.SpawnUXSim(_story, data.ScriptInspect<ProtoUXSimulation>(_story, "ux_sim")!);
        episode.InstantiateSim("");
        episode.Execute("start_graph");
    }

    protected override void EachFrame()
    {
        _ux.Update();
        // Tells the story that the loading screen has gone: there is none here.
        _ux.Manager.Publish(_uncovered);
    }

    protected override void WhenDestroyed()
    {
        _ux.Reset();
        GameProtoData.UnloadData(_story);
    }
}
