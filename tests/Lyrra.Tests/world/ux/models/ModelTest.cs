/*
 * Gives the model tests a manager that runs with the engine, a short way to show an object, and a
 * figure with clips to show. The constructor hooks Manager.Update into the frame, so objects made
 * by Show move on only when a test runs frames.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Tests;

namespace Lyrra.Tests.Presentation.Models;

/// <summary>A test with shown objects: each frame updates their manager, before the bodies are updated.</summary>
public abstract class ModelTest : ContentTest
{
    protected ModelTest()
    {
        Manager = new UXManager(null);
        Engine.Steps.Add(FrameSlot.Input, 0, Manager.Update);
    }

    internal UXManager Manager { get; }

    /// <summary>
    /// The definition is always named "person", which shows in the name of a body whose prefab is
    /// missing. A parameter given twice keeps its last value.
    /// </summary>
    internal ScriptableUXObject Show(ProtoModel model, params ReadOnlySpan<(string Name, object? Value)> parameters)
    {
        var given = new Dictionary<string, object?>();
        foreach ((string name, object? value) in parameters) given[name] = value;
        return ScriptableUXObject.Create(Manager, null, new ProtoUX { Name = "person", Model = model }, null, given);
    }

    /// <summary>A figure with a material, and clips: "idle" and "wave" for ever, "die" once.</summary>
    internal static SceneObject Figure()
    {
        SceneObject root = SceneObject.CreateTemplate("Figure"), arm = SceneObject.CreateTemplate("arm", parent: root);
        arm.Add<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Lit")) { Colour = new Colour(0.5f, 1, 1) };
        // The player sits on a child, so that a test can tell the body from the part that is
        // animated.
        ClipPlayer player = SceneObject.CreateTemplate("moved", parent: root).Add<ClipPlayer>();
        foreach ((string name, WrapMode mode) in ((string, WrapMode)[])[("idle", WrapMode.Loop), ("wave", WrapMode.Loop), ("die", WrapMode.Once)])
        {
            var clip = new AnimationClip { Name = name, WrapMode = mode };
            // The last key is at 2, which makes each clip two seconds long; tests count on that
            // length.
            clip.Add("hand:localPosition.y", new Curve([new(0, 0), new(2, 2)]));
            player.Add(clip);
        }
        return root;
    }

    internal static FixedPointNumber Number(double number) => FixedPointNumber.Create(number);
}
