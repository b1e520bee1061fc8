/*
 * Checks that what a script writes through a RenderSettingsInspector arrives in
 * RenderSettings.Current, in the background of the main camera, or is taken over from a light set.
 * The tests write script values through the inspector and then compare the engine's own
 * properties, so a mistake in naming or conversion shows up as a wrong engine value. Engine state
 * is shared within a test, which is why the order of writes, camera creation and destruction
 * matters. CreateCamera supplies the camera that background_color is resolved to.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Script;

public class RenderSettingsInspectorTests : EngineTest
{
    private static readonly Colour _red = new(1, 0, 0);

    private readonly RenderSettingsInspector _settings = new(null);

    /// <summary>
    /// Looked up again at each use, so an assertion reads whichever settings are current then.
    /// </summary>
    private static RenderSettings Scene => RenderSettings.Current;

    [Fact]
    public void Settings_are_written_all_at_once_or_one_by_one()
    {
        (string Key, object Written, Func<object> Engine, object Expected)[] cases =
        [
            ("ambient_equator_color", CVColor.red, () => Scene.AmbientEquator, _red),
            ("ambient_ground_color", CVColor.red, () => Scene.AmbientGround, _red),
            ("ambient_intensity", 0.5, () => Scene.AmbientIntensity, 0.5f),
            ("ambient_light", CVColor.red, () => Scene.AmbientLight, _red),
            ("ambient_mode", "trilight", () => Scene.AmbientMode, AmbientMode.Trilight),
            ("ambient_sky_color", CVColor.red, () => Scene.AmbientSky, _red),
            ("default_reflection_mode", "custom", () => Scene.ReflectionMode, ReflectionMode.Custom),
            ("flare_fade_speed", 2L, () => Scene.FlareFadeSpeed, 2f),
            ("flare_strength", 2L, () => Scene.FlareStrength, 2f),
            ("fog", true, () => Scene.Fog, true),
            ("fog_color", CVColor.red, () => Scene.FogColour, _red),
            ("fog_density", 0.25, () => Scene.FogDensity, 0.25f),
            ("fog_end_distance", 50L, () => Scene.FogEnd, 50f),
            ("fog_mode", "exponential", () => Scene.FogMode, FogMode.Exponential),
            ("fog_start_distance", 5L, () => Scene.FogStart, 5f),
            ("halo_strength", 2L, () => Scene.HaloStrength, 2f),
            ("reflection_bounces", 3L, () => Scene.ReflectionBounces, 3),
            ("reflection_intensity", 0.5, () => Scene.ReflectionIntensity, 0.5f),
            ("subtractive_shadow_color", CVColor.red, () => Scene.SubtractiveShadow, _red),
        ];
        // Has to be read before the dictionary is written: the loop below puts these values back
        // one member at a time.
        object[] before = Array.ConvertAll(cases, one => one.Engine());
        // A key listed twice in the table would throw here, in ToDictionary.
        _settings.Set(new ScriptDictionary(cases.ToDictionary(one => (object)one.Key, one => (object?)one.Written)));
        for (int i = 0; i < cases.Length; i++)
        {
            (string key, _, Func<object> engine, object expected) = cases[i];
            object member = _settings.ScriptGet(key)!;
            // The values are compared as boxed objects, so their types count too: 0.5 is written
            // as a double but has to arrive as the float 0.5f, and 3L as the int 3. The key is in
            // the tuple so that a failure names its row.
            Assert.Equal((key, expected, expected, "UX"), (key, engine(), member.UnwrapGettable(), ((IScoped)member).Scope));
            ((ISettable)member).Set(before[i]);
            // The restored value is already of the engine's type, so this also shows that a member
            // accepts what the engine returned.
            Assert.Equal((key, before[i]), (key, engine()));
        }
    }

    [Fact]
    public void A_dictionary_changes_what_it_names_and_what_converts()
    {
        Camera camera = CreateCamera();
        camera.Background = _red;
        // The string "loud" is no colour, so fog_color keeps its default while the other entries
        // still take effect. The number 3 is accepted for fog_mode and becomes Linear. The
        // background is not named, so the camera stays red.
        _settings.Set(new ScriptDictionary(new Dictionary<object, object?>
        {
            ["fog"] = true, ["fog_density"] = 0.125, ["fog_mode"] = 3L, ["fog_color"] = "loud", ["halo_strength"] = 2L,
        }));
        Rows.AreEqual(
            (true, Scene.Fog), (0.125f, Scene.FogDensity), (2f, Scene.HaloStrength), (FogMode.Linear, Scene.FogMode),
            (new RenderSettings().FogColour, Scene.FogColour), (_red, camera.Background));
    }

    [Fact]
    public void The_background_is_that_of_the_main_camera_of_the_day()
    {
        // Fetched while there is no main camera, it reads as the default colour. The same member
        // is used for both cameras below, so it must look up the camera at each access.
        object background = _settings.ScriptGet("background_color")!;
        Assert.Equal(default(Colour), background.UnwrapGettable());
        for (int scene = 0; scene < 2; scene++)
        {
            Camera camera = CreateCamera();
            ((ISettable)background).Set(CVColor.red);
            Assert.Equal(_red, camera.Background);
            // Without this the first camera would still be there in the second round, and
            // CreateCamera expects the new one to be the main camera.
            camera.SceneObject.DestroyNow();
        }
    }

    [Fact]
    public void Home_is_what_the_current_light_set_holds_ready()
    {
        Camera camera = CreateCamera();
        var lights = new SceneObject("lights");
        // Kept inactive until both sets are below it and filled in, so the manager first becomes
        // active with its sets complete.
        lights.SetActive(false);
        CVRenderSettings day = AddSet("Default"), night = AddSet("night");
        (night.fog, night.fogColor, night.fogMode, night.fogDensity) = (true, new Colour(0, 0, 0.5f), FogMode.Exponential, 0.25f);
        (night.linearFogStart, night.linearFogEnd, night.ambientLight, night.mainBackgroundColor) = (3, 30, new Colour(0, 0.5f, 0), _red);
        lights.Add<CVLightingManager>();
        lights.SetActive(true);
        // One frame has to pass before "home" is asked for; it then gives the set named "Default".
        Engine.Run(1);
        Assert.Same(day, _settings.ScriptGet("home"));

        CVLightingManager.SetLightSet("night", force: false);
        Assert.Equal((false, true), (day.SceneObject.IsActive, night.SceneObject.IsActive));
        // A light set does not write the halo strength, so this 2 must survive applying "home".
        Scene.HaloStrength = 2;
        _settings.Set(_settings.ScriptGet("home"));
        Rows.AreEqual(
            (true, Scene.Fog), (night.fogColor, Scene.FogColour), (FogMode.Exponential, Scene.FogMode), (0.25f, Scene.FogDensity),
            (3f, Scene.FogStart), (30f, Scene.FogEnd), (night.ambientLight, Scene.AmbientLight), (_red, camera.Background),
            (2f, Scene.HaloStrength));
        // Switched off first, so that finding it on again proves that the scene object was
        // accepted in place of its CVRenderSettings.
        Scene.Fog = false;
        _settings.Set(night.SceneObject);
        Assert.True(Scene.Fog);

        IScriptInspectable view = night.AsScriptInspectable()!;
        Rows.AreEqual(
            (30f, view.ScriptGet("fog_end_distance")), (_red, view.ScriptGet("background_color")), (100f, day.ScriptGet("fog_end_distance")));
        // Destroying the parent takes both sets along: a view obtained earlier then reads zero,
        // and "home" is null.
        lights.DestroyNow();
        Rows.AreEqual((0f, view.ScriptGet("fog_end_distance")), (null, _settings.ScriptGet("home")));

        CVRenderSettings AddSet(string name)
        {
            var set = new SceneObject(name);
            set.Transform.SetParent(lights.Transform);
            return set.Add<CVRenderSettings>();
        }
    }

    private static Camera CreateCamera()
    {
        // The tag is set before the camera is added, and the assertion stops a test early if
        // another main camera is still around.
        Camera camera = new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        Assert.Same(camera, Camera.Main);
        return camera;
    }
}
