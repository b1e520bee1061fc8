using System.Collections.Generic;
using System.IO;
using System.Linq;
using CV.Ivra;
using Lyrra.Workshop;
using Lyrra.Workshop.Scenes;
using Lyrra.Workshop.Stories;
using Xunit;
using static Lyrra.Workshop.Scenes.Script;

namespace Lyrra.Tests.Stories;

public class DialogueTests
{
    [Theory]
    [InlineData("""{ "a": ["One", "Eins"], "b": ["{n, plural, one {# jar} other {# jars}}", "{n, plural, one {# Glas} other {# Gläser}}"] }""", "Eins", "")]
    [InlineData("""{ "a": ["One", "Eins"], "c": ["Three", "Drei"] }""", "Eins",
        """texts_de-DE.json needs this line, translated: "b": ["{n, plural, one {# jar} other {# jars}}", ""]|texts_de-DE.json has "c", which is no text of the story any more""")]
    [InlineData("""{ "a": ["One", ""], "b": ["{n, plural, one {# jar} other {# jars}}", "{n, plural, one {# Glas} other {# Gläser}}"] }""", "One",
        """texts_de-DE.json needs this line, translated: "a": ["One", ""]""")]
    [InlineData("""{ "before": ["One", "Eins"], "b": ["{n, plural, one {# jar} other {# jars}}", "{n, plural, one {# Glas} other {# Gläser}}"] }""", "Eins",
        """texts_de-DE.json needs this line: "a": ["One", "Eins"]|texts_de-DE.json has "before", which is no text of the story any more""")]
    [InlineData("""{ "a": ["Won", "Gewonnen"], "b": ["{n, plural, one {# jar} other {# jars}}", "{n, plural, one {# Glas} other {# Gläser}}"] }""", "One",
        """texts_de-DE.json needs this line, translated: "a": ["One", ""]""")]
    public void A_text_without_a_translation_of_its_own_is_read_in_English(string german, string read, string gaps)
    {
        var found = new List<string>();
        Assert.Equal(read, Translate(german, found)["de-DE"]["a"]);
        Assert.Equal(gaps, string.Join('|', found));
    }

    /// <summary>The names of the attic's lines tell which "Yes" is which. The others have changed names with each other.</summary>
    [Fact]
    public void Translations_stay_with_their_English_when_scenes_and_lines_get_other_names()
    {
        var texts = new Dictionary<string, string> { ["night.attic.tea"] = "Yes", ["night.attic.no_tea"] = "Yes", ["night.scene_1.a"] = "Two", ["night.scene_2.a"] = "One", ["night.attic.sugar"] = "Two lumps" };
        const string german = """{ "night.loft.no_tea": ["Yes", "Doch"], "night.loft.tea": ["Yes", "Ja"], "night.scene_1.a": ["One", "Eins"], "night.scene_2.a": ["Two", "Zwei"], "night.loft.sugar": ["A lump", "Ein Stück"] }""";
        var gaps = new List<string>();
        Assert.Equal(["Ja", "Doch", "Zwei", "Eins", "Two lumps"], Workshop.Scenes.TextTables.Translate("s", texts, new Dictionary<string, string> { ["de-DE"] = german }, gaps)["de-DE"].Values);
        Assert.Contains("""texts_de-DE.json needs this line: "night.scene_1.a": ["Two", "Zwei"]""", gaps);

        // Written anew, the file has all of them, and what was said before where the English is new.
        var file = new StringWriter { NewLine = "\n" };
        Workshop.Scenes.TextTables.Print("s", "texts_de-DE.json", texts, german, file);
        gaps.Clear();
        Workshop.Scenes.TextTables.Translate("s", texts, new Dictionary<string, string> { ["de-DE"] = file.ToString() }, gaps);
        Assert.Equal(["""texts_de-DE.json needs this line, translated: "night.attic.sugar": ["Two lumps", ""]"""], gaps);
        Assert.Contains("""// It was: "night.attic.sugar": ["A lump", "Ein Stück"]""", file.ToString());
    }

    /// <summary>A translator can be at work in it.</summary>
    [Fact]
    public void A_file_that_is_not_the_storys_own_is_not_written_over()
    {
        string file = Path.GetTempFileName();
        try
        {
            Assert.StartsWith($"{file} is there already", Assert.Throws<InvalidDataException>(() => Workshop.Scenes.TextTables.Print(new Draft(), "de-DE", file)).Message);
            File.Delete(file);
            Workshop.Scenes.TextTables.Print(new Draft(), "de-DE", file);
            Assert.Equal((byte)'/', File.ReadAllBytes(file)[0]);
        }
        finally
        {
            File.Delete(file);
        }
    }

    [Theory]
    [InlineData("""{ "a": ["One", "Eins"], "b": ["{n, plural, one {# jar} other {# jars}}", "{m} Gläser"] }""", "de-DE: b has other arguments than the English text")]
    [InlineData("""{ "a": ["One", "Eins"], "b": ["{n, plural, one {# jar} other {# jars}}", "'{n} Gläser'"] }""",
        "de-DE: b: behind a straight apostrophe, {n} is no argument. Write ‘ or ’ in its place")]
    [InlineData("""{ "a": ["One", "Eins {"], "b": ["{n, plural, one {# jar} other {# jars}}", "{n, plural, other {# Gläser}}"] }""",
        "de-DE: a can't be read: look at its braces (U_UNMATCHED_BRACES)|de-DE: b lacks the plural's form one")]
    [InlineData("{ \"a\": [\"One\", \"Eins\"],\n\n\"a\": [\"One\", \"Ein\"] }", "texts_de-DE.json, line 3: there is another \"a\" above")]
    [InlineData("{\n\"a\": [\"One\", \"Eins\"]\n\"b\": [] }", "texts_de-DE.json, line 3: '\"' is invalid after a value. Expected either ',', '}', or ']'.")]
    [InlineData("[]", "texts_de-DE.json, line 1: all of it has to stand between { and }")]
    public void A_translation_that_does_not_fit_the_script_stops_the_build(string german, string mistakes) =>
        Assert.Equal(mistakes.Split('|').Select(static mistake => $"s: error: {mistake}"), Assert.Throws<StoryException>(() => Translate(german, [])).Message.Split('\n'));

    [Fact]
    public void A_translator_gets_what_is_to_be_done()
    {
        var writer = new StringWriter { NewLine = "\n" };
        Workshop.Scenes.TextTables.Print(new Draft(), "de-DE", writer);
        Assert.Equal("""
            // What is said in German. Beside each line stands the English from which it was made.
            {
              "cast.pim": ["Pim", "Pim"],
              // It was: "cast.brack": ["Mrs. Brack", "Frau Brack"]
              "cast.brack": ["Ms. Brack", ""],
              "cast.zoe": ["Zoe", ""]
            }

            """, writer.ToString());

        // Printed once more before the translator gets to it.
        var again = new StringWriter { NewLine = "\n" };
        Workshop.Scenes.TextTables.Print("draft", "texts_de-DE.json", new Draft().Texts!, writer.ToString(), again);
        Assert.Equal(writer.ToString(), again.ToString());
    }

    /// <summary>Each way through an <see cref="Script.If"/> begins with what was shown before it.</summary>
    [Fact]
    public void A_gesture_comes_with_the_next_line_on_every_way()
    {
        Statement bow = Gesture(_ann, "bow");
        Chapter chapter = Tell(
            bow,
            If(Sim["late"], then: [Say(_ann, "late", "You’re late.")], otherwise: [If(Sim["early"], then: [Say(_ann, "early", "Already?")], otherwise: [Say(_ann, "there", "There you are.")])]),
            Say(_ann, "soup", "Soup?"));
        ProtoLogicGraph scene = Assert.Single(chapter.Scenes);
        Assert.Equal(["late", "early", "there"], scene.Nodes!.Where(node => Place.AllOf(node).Exists(place => place.Value == ((Show)bow).Effects[0])).Select(static node => node.Name));

        string key = Assert.Throws<StoryException>(static () => Tell(Gesture(_ann, "bow"), If(Sim["late"], then: [Say(_ann, "late", "You’re late.")]), Say(_ann, "soup", "Soup?"))).Message;
        Assert.StartsWith("story/night: error: night.kitchen.soup: ", key);
    }

    [Fact]
    public void Scenes_and_answers_need_names_of_their_own()
    {
        Assert.Equal("story/night: error: night.kitchen: the scene has no line", Assert.Throws<StoryException>(static () => Tell(Enter(_ann, seat: 1))).Message);
        (Statement Choice, string Mistake)[] rows =
        [
            (Choose("share"), "there is no answer to choose"),
            (Choose("share", Option("all", "All"), Option("half", "Half"), Option("all", "All of it")), "several answers have the name 'all'"),
            (Choose("share", Option("", "All")), "an answer has no name"),
        ];
        foreach ((Statement choice, string mistake) in rows)
            Assert.Equal($"story/night: error: night.kitchen.share: {mistake}", Assert.Throws<StoryException>(() => Tell(choice)).Message);
        Assert.Equal("Night1.cs(12): error: ann can't enter to seat 6: there are 1 to 5",
            Assert.Throws<StoryException>(static () => Enter(_ann, seat: 6, file: "Night1.cs", line: 12)).Message);
        Assert.Equal("night.kitchen.tea: has more answers than the 1 for which there is room", Assert.Single(Tell(Choose("tea", Option("yes", "Yes"), Option("no", "No"))).FindCrowded(1)));
        Scene kitchen = Scene("kitchen", set: "kitchen", Say(_ann, "soup", "Soup?")), again = Scene("kitchen", set: "kitchen", Say(_ann, "tea", "Tea?"));
        Assert.Equal("story/night: error: night.kitchen: several scenes have this name",
            Assert.Throws<StoryException>(() => new Chapter("story/night", new Company(Sim["beat"], Sim["roots"][0], [_ann]), kitchen, again)).Message);
    }

    /// <summary>Else each decision would double all that follows, up to the next line that everybody reads.</summary>
    [Fact]
    public void A_chapter_with_many_decisions_stays_small()
    {
        int[] people = [.. Enumerable.Range(0, 7)];
        Chapter chapter = Tell(
        [
            .. people.Select(static i => If(Sim["trust"] > i, then: [Add(Sim["friends"], 1)], otherwise: [If(Sim["met"], then: [Set(Sim["late"], i)])])),
            .. people.Select(static i => If(Sim["met"], then: [If(Sim["friends"] == i, then: [Say(_ann, $"bye_{i}", "Bye.")])])),
            Say(_ann, "end", "The end."),
        ]);
        Assert.InRange(chapter.CommandsWith([]).Sum(static command => Place.AllOf(command.Value).Count), 1, 10_000);
    }

    /// <summary>Its key would be that of the last place.</summary>
    [Fact]
    public void A_line_stands_at_one_place()
    {
        Statement soup = Say(_ann, "soup", "Soup?");
        Assert.StartsWith("story/night: error: night.attic.soup: this line also stands at night.kitchen.soup. ", Assert.Throws<StoryException>(
            () => new Chapter("story/night", new Company(Sim["beat"], Sim["roots"][0], [_ann]), Scene("kitchen", set: "kitchen", soup), Scene("attic", set: "attic", soup))).Message);
    }

    /// <summary>Such as a question that can be asked again. .NET counts the calls only where they fill all of the stack.</summary>
    [Theory]
    [InlineData("Stack overflow.\nRepeated 90000 times:\n---\n   at Lyrra.Workshop.Stories.Marrowfen.get_Night2()\n---\n   at Lyrra.Workshop.Stories.Marrowfen.get_Chapters()", "Night2.cs")]
    [InlineData("Stack overflow.\n   at Lyrra.Workshop.Stories.Marrowfen.get_Chapters()\n   at System.Linq.Enumerable.Any()\n   at Lyrra.Workshop.Stories.Marrowfen.get_Night2()\n   at System.Linq.Enumerable.Any()\n   at Lyrra.Workshop.Stories.Marrowfen.get_Night2()", "Night2.cs")]
    [InlineData("Stack overflow.\nRepeated 90000 times:\n---\n   at Lyrra.Workshop.Stories.Marrowfen+GoldenMoment..ctor(System.String, System.String, GoldenMoment)\n---", "Night2.cs")]
    [InlineData("Stack overflow.\n   at Lyrra.Workshop.Scenes.Chapter.get_End()\n   at Lyrra.Workshop.Scenes.Chapter.get_End()", null)]
    [InlineData("   at Lyrra.Workshop.Stories.Marrowfen.get_Night2()\n   at Lyrra.Workshop.Stories.Marrowfen.get_Night2()", null)]
    public void A_piece_that_contains_itself_is_found(string errors, string? file) => Assert.Equal(file, Path.GetFileName(EndlessPiece.Find(errors))?.Split('(')[0]);

    [Fact]
    public void A_scene_can_be_called_end_and_a_name_that_two_would_have_is_told()
    {
        var chapter = new Chapter("story/night", new Company(Sim["beat"], Sim["roots"][0], [_ann]), Scene("end", set: "kitchen", Say(_ann, "bye", "Bye.")));
        Assert.Distinct(chapter.Graph.Nodes!.Select(static node => node.Name));
        Assert.Equal("story/night: error: night.kitchen.tea.yes: several lines or answers have this name",
            Assert.Throws<StoryException>(static () => Tell(Choose("tea", Option("yes", "Yes")), Say(_ann, "tea.yes", "Yes."))).Message);
    }

    [Fact]
    public void Texts_are_given_their_arguments()
    {
        Chapter chapter = Tell(
            Say(_ann, "hello", "Hello, {name}. {n, plural, one {# jar of {kind}} other {# jars}}?", ("n", 2), ("name", "you")),
            Choose("share", Option("all", "All, {name}")),
            Say(_ann, "sign", "It says '{name}'.", ("name", "you")),
            Say(_ann, "more", "{n, plural, one {'{ name } and {n}'} other {#}}", ("name", "you"), ("n", 2)),
            Say(_ann, "right", "It's {name}'s. ''{name}'', '{' and '{you}'.", ("name", "you")));
        var data = new GameProtoData { Extensions = chapter.Scenes.ToDictionary(static scene => scene.Name!, static scene => (ProtoBase)scene) };
        Assert.Equal(
            [
                "hello: the text has the argument 'kind', which it isn't given",
                "more: behind a straight apostrophe, {name} is no argument. Write ‘ or ’ in its place",
                "more: behind a straight apostrophe, {n} is no argument. Write ‘ or ’ in its place",
                "share.all: the text has the argument 'name', which it isn't given",
                "sign: behind a straight apostrophe, {name} is no argument. Write ‘ or ’ in its place",
            ],
            Definitions.Complete(data, chapter.Texts).Where(static mistake => mistake.StartsWith("night.kitchen")).Select(static mistake => mistake.Replace("night.kitchen.", "")));
    }

    /// <summary>As the weather office has them, in whose folder they are looked up.</summary>
    [Fact]
    public void A_name_that_the_story_does_not_have_stops_the_build()
    {
        var pim = new Person("pim", "Pim");
        Chapter chapter = new("story/night", new Company(Sim["beat"], Sim["roots"][0], [pim]),
            Scene("office", set: "mixing_room", music: "ofice",
                Enter(pim, seat: 2, mood: "prod", wear: ["gloves", "glove"]),
                Say(pim, "hello", "Hello.", mood: "glad"),
                If(Sim["late"], then: [Gesture(pim, "fict"), Show(Effects.PlaySound("Play_stemp")), Say(pim, "late", "Late.", mood: "gald")]),
                Set(Sim["roots"][0]["weather"], "frozt"),
                Choose("where", Option("out", "Out", Feel(pim, "calm")))),
            Scene("street", set: "landin", Say(pim, "bye", "Bye.")));
        Assert.Equal(
            ["night.office.hello: music 'ofice'", "night.office.hello: mood of pim 'prod'", "night.office.hello: clothing of pim 'glove'",
                "night.office.late: gesture of pim 'fict'", "night.office.late: sound 'Play_stemp'", "night.office.late: mood of pim 'gald'",
                "night.office.where: weather 'frozt'", "night.street.bye: set 'landin'"],
            NameChecks.FindMistakes(chapter, null, new Marrowfen().NamesFor(chapter.Company)).Select(static mistake => mistake.Split(". There are")[0].Replace("there is no ", "")));
    }

    /// <summary>The lantern's weathers are lights of its square, and no sounds.</summary>
    [Fact]
    public void Each_story_says_which_names_it_has()
    {
        Chapter chapter = new("story/evening", new Company(Sim["beat"], Sim["roots"][0], [_ann]),
            Scene("square", set: "square", music: "lantren", weather: "dusk", Set(Sim["roots"][0]["weather"], "wind"), Say(_ann, "hello", "Hello.")));
        Assert.Equal(["music 'lantren'. There are: lantern", "weather 'wind'. There are: dusk, late, night, dawn, spring"],
            NameChecks.FindMistakes(chapter, null, new Lantern().NamesFor(chapter.Company)).Select(static mistake => mistake.Split("there is no ")[1]));
    }

    /// <summary>In conditions, changes and texts. What isn't a value can be a member, and what may fail isn't asked for.</summary>
    [Fact]
    public void A_value_or_a_person_that_the_story_does_not_have_stops_the_build()
    {
        Person zoe = new("zoe", "Zoe"), boat = new("boat", "");
        Chapter chapter = Tell(
            Set(Sim["shraed"], Sim["now"]),
            Say(_ann, "soup", "{n} spoons.", ("n", Sim["spons"])),
            If(Sim["shared"] & (_ann.Values["hungri"] == 1) & (Terms.Optional(Sim["old"]) == Terms.Null), then: [Set(Sim["roots"][0]["prp"], "boot"), Say(_ann, "thanks", "Thanks.")]),
            Set(Sim["spoons"], "many"),
            Enter(zoe, seat: 2),
            Say(_ann, "who", "Who is that?"),
            Say(zoe, "me", "Me."),
            Set(boat.Values["oars"], 2),
            Set(boat.Values["ores"], 2),
            Say(_ann, "row", "Row."),
            If(Sim["shared"], then: [Add(Sim["spoons"], 1)], otherwise: [If(Sim["boat"], then: [Say(_ann, "boat", "A boat.")])]));
        var sim = new ProtoSimulation
        {
            Values = new() { Values = new() { ["shared"] = new ProtoBoolValue(), ["spoons"] = new ProtoIntValue(), ["boat"] = new ProtoVarValue { Value = (Term)"" } } },
            Extensions = new() { ["ann"] = new ProtoScriptedObject { Name = "ann", Values = Of("seat", "mood") }, ["boat"] = new ProtoScriptedObject { Name = "boat", Values = Of("oars") }, ["stage"] = new ProtoScriptedObject { Name = "stage", Values = Of([.. Company.StageValues.Keys]) } },
        };
        Assert.Equal(
            [
                "soup: there is no value 'shraed'. There are: shared, spoons, boat", "soup: there is no value 'spons'. There are: shared, spoons, boat",
                "thanks: there is no value of ann 'hungri'. There are: seat, mood",
                "thanks: there is no value of the stage 'prp'. There are: set, music, weather, speaker, spoke, spoke_before",
                "who: 'spoons' can't be set to 'many'", "who, me: there is no person of the Company 'zoe'. There are: ann",
                "row: there is no value of boat 'ores'. There are: oars", "boat: 'boat' is neither true nor false: compare it, with == or >",
            ],
            NameChecks.FindMistakes(chapter, sim, new Dictionary<string, KnownNames>()).Select(static mistake => mistake.Replace("night.kitchen.", "")));

        static ProtoValueCollection Of(params string[] names) => new() { Values = names.ToDictionary(static name => name, static _ => (IProtoValue)new ProtoVarValue()) };
    }

    /// <summary>The weather office with other words.</summary>
    private sealed class Draft : Story
    {
        public override string Project => "marrowfen";

        public override IReadOnlyDictionary<string, string> Texts => new Dictionary<string, string> { ["cast.pim"] = "Pim", ["cast.brack"] = "Ms. Brack", ["cast.zoe"] = "Zoe" };

        public override GameProtoData Write() => throw new System.NotSupportedException();
    }

    private static readonly Person _ann = new("ann", "Ann");

    private static Term Sim => Terms.Name("sim");

    private static IReadOnlyDictionary<string, IReadOnlyDictionary<string, string>> Translate(string german, List<string> gaps) => Workshop.Scenes.TextTables.Translate(
        "s", new Dictionary<string, string> { ["a"] = "One", ["b"] = "{n, plural, one {# jar} other {# jars}}" }, new Dictionary<string, string> { ["de-DE"] = german }, gaps);

    private static Chapter Tell(params Statement[] statements) =>
        new("story/night", new Company(Sim["beat"], Sim["roots"][0], [_ann]), Scene("kitchen", set: "kitchen", statements));
}
