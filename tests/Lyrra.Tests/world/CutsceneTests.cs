using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using System.Reflection;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Lyrra.Tests.Presentation.Models;
using Stage;
using Stage.Animation;
using Stage.Assets;
using Stage.Drawing;
using Stage.Physics;
using Xunit;

namespace Lyrra.Tests.Presentation;

public class CutsceneTests : ModelTest
{
    protected override IReadOnlyList<Assembly> Components => [.. base.Components, typeof(TimelineController).Assembly];

    [Fact]
    public void States_steer_their_animator_and_tell_the_object()
    {
        string Modify(string exit) => $$"""{ "$type": "ModifyBool", "name": "armed", "value": true, "onExit": "{{exit}}" }""";
        Write("steered.json", $$"""
            { "data": "AnimatorController", "fields": {
              "parameters": [ { "name": "next", "type": "Trigger" }, { "name": "fired", "type": "Trigger" }, { "name": "armed", "type": "Bool" }, { "name": "pace", "type": "Float" },
                { "name": "mood", "type": "Int" }, { "name": "other", "type": "Int", "default": 7 }, { "name": "dice", "type": "Int" }, { "name": "drawn", "type": "Float" } ],
              "layers": [ { "name": "Body", "states": {
                "Rest": { "to": [ { "state": "Draw", "when": ["next"] } ] },
                "Draw": { "to": [ { "state": "Aim", "when": ["next"] } ], "behaviours": [ {{Modify("Revert")}},
                  { "$type": "ModifyFloat", "name": "pace", "value": 2.5 }, { "$type": "ModifyInt", "name": "mood", "value": 3, "fromOtherInt": "" }, { "$type": "ModifyTrigger", "name": "fired", "resetOnExit": true },
                  { "$type": "RaiseEventInState", "onEnterEvent": "drawing", "onExitEvent": "drawn" } ] },
                "Aim": { "to": [ { "state": "Rest", "when": ["next"] } ], "behaviours": [ { "$type": "ModifyBool", "name": "armed", "value": true, "onExit": "Set" },
                  { "$type": "ModifyInt", "name": "mood", "value": 3, "fromOtherInt": "other" }, { "$type": "RandomizeInt", "name": "dice", "low": 1, "high": 3 }, { "$type": "RandomizeFloat", "name": "drawn", "low": 4, "high": 5 } ] } } } ] } }
            """);
        ScriptableUXObject person = Show(new ProtoModel());
        Engine.Run(frames: 1);
        SceneObject body = person.GameObject!;
        var animator = body.Add<Animator>();
        animator.Controller = Engine.Assets.Load<AnimatorController>("steered").Wait();
        var heard = new List<string>();
        foreach (string name in (string[])["EnterState:armed", "ExitState:armed", "drawing", "drawn"])
            Manager.AddSubscription(new EventAction(Manager, (_, _) => heard.Add(name)), new NamedSubscription(name));
        Engine.Run(frames: 2);

        Next();
        Assert.Equal((true, 2.5f, 3, true), (animator.GetBool("armed"), animator.GetFloat("pace"), animator.GetInt("mood"), animator.GetBool("fired")));
        Next();
        // The next state needs the bool, too.
        Assert.Equal((true, 7, false), (animator.GetBool("armed"), animator.GetInt("mood"), animator.GetBool("fired")));
        Assert.InRange(animator.GetFloat("drawn"), 4, 5);
        Next();
        Assert.False(animator.GetBool("armed"));
        Assert.Equal("EnterState:armed drawing drawn ExitState:armed", string.Join(' ', heard));

        var thrown = new HashSet<int>();
        for (int i = 0; i < 60; i++)
        {
            for (int step = 0; step < 3; step++) Next();
            thrown.Add(animator.GetInt("dice"));
        }

        Assert.Equal([1, 2, 3], thrown.Order());

        void Next()
        {
            animator.SetTrigger("next");
            Engine.Run(frames: 2);
        }
    }

    [Fact]
    public void A_character_that_walks_into_a_slot_plays_in_the_cutscene()
    {
        ScriptableUXCamera eye = MakeCamera();
        TimelineController film = MakeFilm("Hero");
        TimelineSlot slot = film.SceneObject.GetBelow<TimelineSlot>()!;
        var player = film.SceneObject.Get<TimelinePlayer>()!;
        CameraBrain brain = eye.SceneObject.Get<CameraBrain>()!;
        TimelineParticipant extra = MakePerson("extra"), hero = MakePerson("hero"), second = MakePerson("hero");

        Walk(extra, 0);
        Assert.Equal((false, PlayState.Stopped), (slot.Filled, player.State));
        // A person who is destroyed in a slot leaves it to others.
        slot.StartTimelineOnSlotFilled = false;
        Walk(second, 0);
        Assert.True(slot.Filled);
        second.SceneObject.DestroyNow();
        Assert.False(slot.Filled);
        slot.StartTimelineOnSlotFilled = true;
        Walk(hero, 0);
        Engine.Run(frames: 1);
        Assert.Equal((PlayState.Playing, true, true, true), (player.State, hero.IsInTimeline(), brain.Enabled, film.VirtualCamera!.Enabled));
        Assert.Same(hero.Animator, player.GetBinding(slot.TimelineTrack));
        Walk(hero, 50);
        Assert.True(slot.Filled);
        Engine.Run(frames: 70);
        Assert.Equal((PlayState.Stopped, false, false, false, false), (player.State, slot.Filled, hero.IsInTimeline(), brain.Enabled, film.VirtualCamera.Enabled));
        Assert.Null(player.GetBinding(slot.TimelineTrack));

        // The film is destroyed in the middle.
        Walk(hero, 0);
        Engine.Run(frames: 1);
        Assert.True(hero.IsInTimeline() && brain.Enabled);
        film.SceneObject.DestroyNow();
        Assert.False(hero.IsInTimeline() || brain.Enabled);
    }

    [Fact]
    public void Faults_of_a_cutscene_leave_camera_and_characters_free()
    {
        ScriptableUXCamera eye = MakeCamera();
        TimelineController film = MakeFilm("Hero", "Hero", "Friend");
        Engine.Run(frames: 1);
        Assert.Contains("has two slots", Assert.Single(TakeLog()));
        TimelineSlot[] slots = [.. film.Transform.Children.Select(child => child.SceneObject.Get<TimelineSlot>()!)];
        Assert.Equal([true, false, true], slots.Select(slot => slot.TimelineTrack is not null));

        TimelineParticipant hero = MakePerson("hero");
        slots[0].FillSlot(hero);
        film.SceneObject.Get<TimelinePlayer>()!.Timeline = null;
        Engine.Run(frames: 2);
        Assert.Contains("can't be played", Assert.Single(TakeLog()));
        Assert.False(hero.IsInTimeline() || eye.SceneObject.Get<CameraBrain>()!.Enabled);

        film.SceneObject.Get<TimelinePlayer>()!.Timeline = film.Timeline;
        film.DestroyOnCompletion = true;
        slots[2].FillSlot(hero);
        Engine.Run(frames: 80);
        Assert.False(film.IsAlive);
    }

    private ScriptableUXCamera MakeCamera()
    {
        SceneObject eye = Engine.Scenes.Create("eye");
        eye.Tag = "MainCamera";
        eye.Add<Camera>();
        eye.Add<CameraBrain>().Enabled = false;
        return eye.Add<ScriptableUXCamera>();
    }

    private TimelineController MakeFilm(params string[] tracks)
    {
        Write("film.json", """
            { "data": "Timeline", "fields": { "duration": 1, "tracks": [ { "$type": "AnimationTrack", "name": "Hero", "clips": [] }, { "$type": "AnimationTrack", "name": "Friend", "clips": [] } ] } }
            """);
        string slots = string.Join(", ", tracks.Select((track, i) =>
            $$"""{ "transform": { "position": [{{i * 10}}, 0, 0] }, "components": { "BoxCollider": { "isTrigger": true }, "TimelineSlot": { "trackName": "{{track}}", "slotTags": ["hero"], "startTimelineOnSlotFilled": true } } }"""));
        Write("set.json", $$"""
            { "object": { "id": "film", "components": {
                "TimelinePlayer": { "timeline": "film", "playAutomatically": false }, "VirtualCamera": { "enabled": false },
                "TimelineController": { "timeline": "film", "virtualCamera": "#film:VirtualCamera" } },
              "children": [ {{slots}} ] } }
            """);
        return Engine.Assets.LoadBuiltIn<SceneObject>("set")!.Copy().Get<TimelineController>()!;
    }

    private TimelineParticipant MakePerson(string tag)
    {
        SceneObject person = Engine.Scenes.Create(tag);
        person.Transform.Position = new Vector3(50, 0, 0);
        person.Add<BoxCollider>();
        var participant = person.Add<TimelineParticipant>();
        (participant.Animator, participant.SlotTags) = (person.Add<Animator>(), ["walker", tag]);
        return participant;
    }

    private void Walk(TimelineParticipant person, float x)
    {
        person.Transform.Position = new Vector3(x, 0, 0);
        Engine.Run(frames: 2);
    }
}
