using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Reflection;
using System.Text.Json;
using CV.Config;
using CV.Core;
using CV.ICU;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Desktop.Publisher;
using Stage;
using Stage.Animation;
using Stage.Assets;
using Stage.Platform;
using Xunit;

namespace Lyrra.Desktop.Tests;

/// <summary>The content that ships with the program, as the program reads it.</summary>
[Collection("Engine")]
public sealed class ContentTests : IDisposable
{
    private readonly Engine _engine = new(new EngineSettings
    {
        Platform = new NullPlatform(),
        Components = [typeof(StringTableManager).Assembly, typeof(Options).Assembly, Assembly.Load("Gallery")],
    });

    public ContentTests() => SceneLayers.SetNames();

    public void Dispose() => _engine.Dispose();

    [Fact]
    public void Everything_in_the_content_folder_loads()
    {
        string folder = Directory.CreateTempSubdirectory().FullName, catalog = Path.Combine(folder, "catalog.json");
        new CatalogBuilder(_engine.Assets).Build(_engine.Assets.Folder, catalog);
        Assert.True(File.Exists(catalog));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void The_settings_are_those_of_this_version_and_send_nothing()
    {
        var config = new PraxelBuildConfig();
        config.LoadFromJson(_engine.Assets.ReadBuiltInText("config")!);
        Assert.Equal(typeof(PraxelBuildConfig).Assembly.GetName().Version!.ToString(3), config.bundleVersion);
        Assert.Equal(("dev_offline", ""), (config.GetValue("environment", ""), config.GetValue("telemetryEndpoint", "")));
    }

    [Fact]
    public void The_story_beside_the_program_speaks_the_player_s_language()
    {
        string folder = Path.Combine(_engine.Assets.Folder, "stories");
        using JsonDocument index = JsonDocument.Parse(File.ReadAllBytes(Path.Combine(folder, "index.json")));
        string PathOf(string kind) => Path.Combine(folder, index.RootElement.GetProperty("lantern").GetProperty(kind).GetString()!);
        byte[] data = File.ReadAllBytes(PathOf("version"));
        _engine.Assets.LoadCatalog(PathOf("catalog"));
        _engine.Run(frames: 2);

        StringTableManager.Instance.Tables = new EngineStringTables(_engine.Localizer);
        StringTableManager.Instance.LoadStringTable("lantern", null);
        GameProtoData.LoadData("lantern", CVDeserializer.Deserialize<GameProtoData>(data, SerializableTypes.Instance)!);
        try
        {
            var village = (ProtoSimulation)ProtoValueCollection.ProtoContext.ScriptGet("proto_data").ScriptGet("lantern").ScriptGet("ux_sim").ScriptGet("sim")!;
            var oil = (BaseValue)new ScriptedSim(village, new DateTime(2030, 1, 1)).ScriptGet("oil")!;
            string In(string locale)
            {
                _engine.Localizer.Selected = _engine.Localizer.Find(locale)!;
                var steps = new MessageFormat(StringTableManager.Instance.GetLocalizedString("lantern.text"), new CultureInfo(locale));
                return $"{oil.Param<LocalizedString>("friendly_name")}: {steps.Format(["steps"], [new Formattable(8L)])}";
            }
            Assert.Equal("Oil: She shines 8 steps ahead. Here, it will be dark tonight.", In("en-US"));
            Assert.Equal("Öl: Sie leuchtet 8 Schritte weit. Hier bleibt es heute Nacht dunkel.", In("de-DE"));
        }
        finally
        {
            GameProtoData.UnloadData("lantern");
            StringTableManager.Instance.Tables = null;
        }
    }

    /// <summary>Stories play before the cameras of these scenes.</summary>
    [Theory]
    [InlineData("Main")]
    [InlineData(SingleStory.Scene)]
    public void Cutscenes_can_have_the_camera(string scene)
    {
        Operation<SceneContent> load = _engine.Scenes.Source!.Load(scene)!;
        while (!load.IsDone) _engine.Run(frames: 1);
        ScriptableUXCamera camera = load.Result!.Objects.Select(static top => top.Get<ScriptableUXCamera>()).First(static camera => camera is not null)!;
        Assert.False(camera.SceneObject.Get<CameraBrain>()!.Enabled);
    }

    public static TheoryData<string> Pages =>
        [.. Directory.EnumerateFiles(Path.Combine(AppContext.BaseDirectory, "content", "gallery"), "*.json").Select(file => Path.GetFileNameWithoutExtension(file))];

    [Theory]
    [MemberData(nameof(Pages))]
    public void Every_page_of_the_gallery_plays(string page)
    {
        List<string> problems = [];
        void Note(LogEntry entry)
        {
            if (entry.Kind != LogKind.Log) problems.Add(entry.Text);
        }

        PublisherPlatform.Start(_engine, static () => System.Threading.Tasks.Task.CompletedTask);
        Log.Written += Note;
        _engine.Scenes.Load($"gallery/{page}");
        _engine.Run(frames: 90);
        Log.Written -= Note;
        Assert.Empty(problems);
    }

    [Fact]
    public void The_engine_s_demonstration_tells_what_happens()
    {
        TextWriter console = Console.Out;
        var told = new StringWriter();
        Console.SetOut(told);
        _engine.Scenes.Load("demo/core");
        _engine.Run(frames: 120);
        Console.SetOut(console);
        Assert.Equal(
            ["Good evening!", "Left lantern is lit by its Flame; there is oil for 1 more", "the right lantern burns, and says so itself",
                "Visitor number 3 comes in.", "Guten Abend!", "Visitor has gone", "1 scene is left"],
            Array.ConvertAll(told.ToString().Trim().Split(Environment.NewLine), line => line.Trim().Split("  ", 2)[1]));
    }
}
