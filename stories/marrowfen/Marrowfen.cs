using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop.Scenes;
using SkiaSharp;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;

namespace Lyrra.Workshop.Stories;

/// <summary>Three nights as the temp of an office that makes the weather.</summary>
/// <remarks>
/// The values that are kept of the nights, and how a night begins and ends. The scenes are in a file for each night, the rest in one for
/// each thing that shows them.
/// </remarks>
internal sealed partial class Marrowfen : Story
{
    /// <summary>What players have decided. Saves know these names.</summary>
    private static readonly Term _name = Sim["name"], _skylight = Sim["skylight"], _wellington = Sim["wellington"], _jar = Sim["jar"], _valve = Sim["valve"];

    public override IReadOnlyList<Chapter> Chapters => field ??=
    [
        new("marrowfen/night_1", Company, Night1), new("marrowfen/night_2", Company, Night2), new("marrowfen/night_3", Company, Night3),
    ];

    public override string Project => "marrowfen";

    public override IReadOnlyDictionary<string, string> Texts =>
        Chapters.SelectMany(static night => night.Texts).Concat(_deskTexts)
            .Concat(_letters.Select(static letter => KeyValuePair.Create($"letter.{letter.Name}", letter.Text)))
            .Concat(_letters.Select(static letter => KeyValuePair.Create($"look.{letter.Name}", letter.Look)))
            .Concat(Company.People.Select(static person => KeyValuePair.Create($"cast.{person.Name}", person.English))).ToDictionary();

    public override GameProtoData Write() => new()
    {
        Extensions = new()
        {
            [Project] = new ProtoMap
            {
                ProtoObjects = new Dictionary<string, ProtoBase>
                {
                    // The program looks for this name, and starts the story by that of the effect.
                    ["ux_sim"] = new ProtoUXSimulation
                    {
                        Sim = Office,
                        Values = new() { Values = new() { ["card"] = new ProtoVarValue { Value = (Term)"" }, ["answer"] = new ProtoVarValue { Value = (Term)"" }, ["desk"] = new ProtoVarValue { Value = (Term)"" } } },
                        NamedEffects = new()
                        {
                            ["start_graph"] = Start(Company.Beat, MurmurAlong),
                            ["end"] = Block([.. PutCardAway, Event("episode_end", global: true)]),
                            ["prepare"] = Prepare,
                            ["gesture"] = MakeGesture,
                            ["say"] = ShowLine,
                            ["order"] = ShowNote,
                            ["letter"] = ShowLetter,
                            ["note"] = ShowNote,
                            ["choose"] = ShowChoice,
                            ["mix"] = ShowDesk,
                            ["show_mixture"] = ShowMixture,
                        },
                    },
                    ["dialogs"] = new ProtoMap { ProtoObjects = new() { ["speech"] = SpeechCard, ["paper"] = Note, ["mixing_desk"] = Desk } },
                }.Concat(Chapters.SelectMany(static night => night.Scenes.Prepend(night.Graph)).Select(static graph => KeyValuePair.Create(graph.Name!, (ProtoBase)graph))).ToDictionary(),
            },
        },
    };

    public override void Draw(string folder) => Making.Marrowfen.Pictures.Write(folder);

    public override SKBitmap PaintSeries() => Making.Marrowfen.View.Paint();

    public override void Compose(string folder) => Making.Marrowfen.Sounds.Write(folder);

    private static Term Sim => Name("sim");

    private static Company Company => new(Sim["beat"], Sim["roots"][0], [Brack, Pim, Ferrant, Glass]);

    private ProtoSimulation Office => new()
    {
        Name = "office",
        Values = new()
        {
            Values = new Dictionary<string, IProtoValue>
            {
                ["beat"] = new ProtoVarValue { Value = (Term)"" },
                ["name"] = new ProtoVarValue { Value = (Term)"" },
                ["skylight"] = new ProtoVarValue { Value = (Term)"" },
                ["wellington"] = new ProtoVarValue { Value = (Term)"" },
                ["jar"] = new ProtoVarValue { Value = (Term)"" },
                ["valve"] = new ProtoVarValue { Value = (Term)"" },
            }.Concat(MixingValues).Concat(SecondNightValues).ToDictionary(),
        },
        Extensions = new Dictionary<string, ProtoBase> { ["stage"] = Stage, ["letters"] = LetterSack }
            .Concat(Company.People.Select(person => KeyValuePair.Create(person.Name, (ProtoBase)Player(person)))).ToDictionary(),
        Requirements = Company.Requirements,
        // The stage comes first: there the story finds it.
        CreateAction = new() { Effects = [Spawn(Sim["proto"]["stage"]), .. Company.People.Select(static person => Spawn(Sim["proto"][person.Name]))] },
        Commands = ChapterCommands.Concat(MixingCommands).ToDictionary(),
    };
}
