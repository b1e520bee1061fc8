using System.Collections.Generic;
using CV.Core;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <summary>Lets a story begin by itself where it is played without the hub, which starts stories otherwise.</summary>
internal static class SingleChapter
{
    /// <summary>A story's own blocks of these names stay.</summary>
    public static void Add(GameProtoData data, string project)
    {
        Dictionary<string, ProtoEffect> effects = data.UXEffects ??= [];
        effects.TryAdd("game_loaded", Block(If(Name("bypass_hub"), then: [Begin(project)])));
        // A single chapter isn't saved.
        effects.TryAdd("save_game", new ProtoEffect { Effects = [] });
    }

    private static Effect Begin(string project) => new SpawnUXSimEffect
    {
        Name = (Term)project,
        Proto = Name("proto_data")[project]["ux_sim"],
        // In the story's own scope and turn: what the simulation tells is shown only while nothing else waits.
        Effects = [new WithEffect { Context = Name("spawned")["context"], Effects =
        [
            Custom("instantiate_sim", ("save_data", "")),
            Custom("hide_title_dialog"),
            Async(Wait(eventName: "episode_end"), Custom("quit_to_title")),
            // The story may wait for it only after its stage has come.
            Async(While(true, Event(EpisodeLoadingDialog.HideEventName, global: true), Wait(0.2))),
            Custom("start_graph"),
        ] }],
    };
}
