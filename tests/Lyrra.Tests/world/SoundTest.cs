using CV.Core;
using CV.Engine;
using CV.Praxel;
using Stage.Sound;
using Stage.Tests;

namespace Lyrra.Tests.Presentation;

/// <summary>A test with the sounds of two projects, which play as soon as their banks are loaded.</summary>
public abstract class SoundTest : ContentTest
{
    protected SoundTest()
    {
        foreach (string project in new[] { "hub.sound", "story" })
        {
            Write($"{project}_init.json", Bank(project, "init", """
                "project": { "parameters": { "MusicVolume": 1 }, "switches": { "music": "none" }, "states": { "ground": "none" } }
                """));
            Write($"{project}_common.json", Bank(project, "common", $$"""
                "sounds": {
                    "tone": { "tone": { "length": 0.1 } }, "long": { "tone": { "length": 60 } }, "hum": { "tone": { "length": 0.1 }, "loop": true },
                    "music": { "by": "music", "choices": { "theme": "tone" } },
                    "step": { "by": "ground", "choices": { "sand": "tone" } } },
                "events": { "play": [ { "play": "tone" } ], "long": [ { "play": "long" } ], "hum": [ { "play": "hum" } ], "{{project}}": [ { "play": "tone" } ], "music": [ { "play": "music" } ], "step": [ { "play": "step" } ] }
                """));
            foreach (string bank in new[] { "init", "common" })
            {
                Write($"{project}.assets.wwisedata.{bank}assetwrapper.asset.json",
                    $$"""{ "data": "Wrapper", "fields": { "soundBank": "{{project}}_{{bank}}" } }""");
            }
        }

        Engine.Sound.Initialize(new SoundSettings());
        Project = null;
    }

    protected static string? Project
    {
        set => UXManager.OverrideGameConfig(value is null ? [] : new() { ["project_name"] = value });
    }

    public override void Dispose()
    {
        UXManager.OverrideGameConfig(null);
        base.Dispose();
    }

    protected static void LoadBanks()
    {
        bool hasEnded = false;
        CVAudioManager.TryLoadDefaultSoundBanks(() => hasEnded = true);
        RunUntil(() => hasEnded);
    }

    private static string Bank(string project, string name, string content) => $$"""
        { "data": "SoundBank", "fields": { "languages": { "SFX": { "id": "{{project}}/{{name}}", {{content}} } } } }
        """;

    /// <summary>The tests' own types are those that content can name here.</summary>
    public sealed class Wrapper : SoundBankAssetWrapper;
}
