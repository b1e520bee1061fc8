using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Core;
using CV.Hub.UI;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Workshop.Scenes;
using SkiaSharp;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <summary>
/// A story that ships with the program. Its class writes the definitions, and its <see cref="StoryFolder"/> has the assets that it brings.
/// <para>
/// Saved games refer to definitions by their ids, which come from names: an id is <see cref="ID"/> of the name that is given, or of the key
/// where there is none. Below another definition, one without a name has its id from that one's and its place there. So a definition
/// that gets another name, or another place, needs its old id: <c>Name = "guard", ProtoID = ID("keeper")</c>. The same goes for the nodes
/// of a graph and their <see cref="ProtoLogicElement.ElementId"/>.
/// </para>
/// <para>
/// After a load a story goes on as if nothing had happened, except for these, which no save holds. What a definition evaluates once, it
/// evaluates again: SubscribeIf, Scope, Dispatch, the defaults of parameters, bounds without a definition of their own. A calculated value
/// that draws may draw again, and the base of a modified value does: let a plain value draw, and refer to that. A modifier keeps its number
/// but no longer follows the value that it came from; nor do values of any type, items of lists and entries of maps that were set to
/// another value. What is remembered of a removed object keeps its values, but its scripts no longer see names of its parent.
/// </para>
/// </summary>
public abstract class Story
{
    // These stand above the list of stories, which may need them as it is made.

    /// <summary>The card on which all text stands, the dialog "speech" of each story. It stays open, and puts itself here.</summary>
    protected static readonly Term Card = Name("ux_sim")["card"];

    /// <summary>The name of the option that the player has chosen last.</summary>
    protected static readonly Term Answer = Name("ux_sim")["answer"];

    protected static readonly Term Typewriter = PartOf(Card, "text")["components"]["CVTypewriter"];

    /// <summary>All that ship, as the catalog orders them. Those that it doesn't name come last.</summary>
    public static IReadOnlyList<Story> All { get; } = Find();

    /// <summary>Names the story's project, its files and the folder of its assets.</summary>
    public abstract string Project { get; }

    /// <summary>The string tables that the story needs.</summary>
    public virtual IReadOnlyList<string> StringTables => [Project];

    /// <summary>English texts by their keys, for a story that has them in its script. They make its first string table.</summary>
    public virtual IReadOnlyDictionary<string, string>? Texts => null;

    /// <summary>The chapters that are written in scenes.</summary>
    public virtual IReadOnlyList<Chapter> Chapters => [];

    /// <summary>The commands of all chapters, for the story's simulation.</summary>
    protected IEnumerable<KeyValuePair<string, ProtoSimCommand>> ChapterCommands =>
        Chapters.SelectMany(chapter => chapter.CommandsWith(NamesFor(chapter.Company)));

    /// <summary>The names that chapters can use, by the value that gets them; those of sounds by "". Others stop the build.</summary>
    internal virtual Dictionary<string, KnownNames> NamesFor(Company company) =>
        NameChecks.InFolder(Path.Combine(StoryFolder.Of(Project), "assets"), company);

    /// <summary>How many answers a choice can have.</summary>
    public virtual int MostAnswers => int.MaxValue;

    /// <summary>The room that a text has, in every language. Null where it doesn't matter.</summary>
    public virtual TextRoom? RoomOf(string key) => null;

    public abstract GameProtoData Write();

    /// <summary>Paints its pictures, each at its address in the folder.</summary>
    public virtual void Draw(string folder)
    {
    }

    /// <summary>Paints the picture of its series; null where it was made elsewhere.</summary>
    public virtual SKBitmap? PaintSeries() => null;

    /// <summary>Makes its music and sounds, as <see cref="Draw"/> does its pictures.</summary>
    public virtual void Compose(string folder)
    {
    }

    /// <summary>The id that belongs to a name.</summary>
    public static int ID(string name) => name.GetDeterministicHashCode();

    /// <summary>
    /// A chapter is known by the address of its entry point. Behind the loading screen it only sets the stage. After it comes the story's
    /// own "end".
    /// </summary>
    /// <param name="beat">The value that says where the chapter goes on.</param>
    /// <param name="first">Effects that run before the card opens.</param>
    protected ProtoEffect Start(Term beat, params Effect[] first) => Block(
    [
        SimCommand(Name("game_config")["episode_name"]),
        Custom("save_game"),
        Wait(eventName: EpisodeLoadingDialog.HideEventName, timeout: 10),
        .. first,
        Serial(PushDialog(Name("speech"), wait: false, parameters: ("story", Name("ux_sim"))), Wait(until: Card != "")),
        // Testers end the task of this name at any line.
        new SerialEffect
        {
            TaskID = (Term)"main_task",
            Effects =
            [
                new ExecuteEffect
                {
                    Executable = Name("proto_data")[Project][Name("game_config")["episode_name"]],
                    Params = new() { ["input"] = beat },
                },
            ],
        },
        Custom("end"),
    ]);

    private static Story[] Find()
    {
        string catalog = File.ReadAllText(StoryCatalog.Source);
        // Stories of demo scenes are in another namespace.
        return
        [
            .. typeof(Story).Assembly.GetTypes()
                .Where(static type => type.IsSubclassOf(typeof(Story)) && type.Namespace == typeof(Story).Namespace)
                .Select(static type => (Story)Activator.CreateInstance(type)!)
                .OrderBy(story => (uint)catalog.IndexOf($"\"{story.Project}\"", StringComparison.Ordinal))
                .ThenBy(static story => story.Project, StringComparer.Ordinal),
        ];
    }

    /// <summary>A part of a dialog, by its name in the template.</summary>
    protected static Term PartOf(Term dialog, string part) => dialog["game_object"][part];

    /// <summary>Gives a part of a dialog its text.</summary>
    protected static Effect Write(Term part, Term text) => Set(part["components"]["MeshTextUI"]["text"], text);
}
