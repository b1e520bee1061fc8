using System;
using System.Collections.Generic;
using System.Numerics;
using CV.Core;
using CV.Praxel;
using Stage;
using Stage.Animation;
using Stage.Drawing;
using Stage.Tests;
using Xunit;
using Bounds = Stage.Bounds;

namespace Lyrra.Tests.Presentation;

public class ScriptableUXCameraTests : EngineTest
{
    private readonly Camera _eye;
    private readonly ScriptableUXCamera _camera;

    public ScriptableUXCameraTests()
    {
        var owner = new SceneObject("eye");
        _eye = owner.Add<Camera>();
        _camera = owner.Add<ScriptableUXCamera>();
        _eye.Transform.Position = new Vector3(0, 1, 0);
        Engine.Run(frames: 2);
    }

    [Fact]
    public void The_camera_follows_its_values_and_they_follow_what_else_moves_it()
    {
        Assert.Equal((new Vector3(0, 1, 0), 60.0), (Place, View));
        Set("position", new FVector3(1, 2, 3));
        Set("rotation", new FVector3(0, 90, 0));
        Set("fov", 40L);
        ((ISettable)_camera.Offset.Position).Set(new FVector3(0, 0, 1));
        _camera.Offset.FOV.Set((FixedPointNumber)5);
        Engine.Run(frames: 1);
        Assert.True(Vector3.Distance(new Vector3(2, 2, 3), _eye.Transform.Position) < 1e-5f);
        Assert.Equal((45f, 40.0), (_eye.FieldOfView, View));

        (_eye.Transform.Position, _eye.FieldOfView) = (new Vector3(7, 7, 7), 30);
        Engine.Run(frames: 1);
        Assert.Equal((new Vector3(7, 7, 6), 25.0), (Place, View));
        Engine.Run(frames: 3);
        Assert.Equal((new Vector3(7, 7, 7), new Vector3(7, 7, 6)), (_eye.Transform.Position, Place));
    }

    [Fact]
    public void A_view_that_shows_nothing_is_limited_and_still_reads_as_it_was_set()
    {
        Set("fov", -3L);
        Engine.Run(frames: 1);
        Assert.InRange(_eye.FieldOfView, 0.001f, 1);
        _eye.Transform.Position = Vector3.One;
        Engine.Run(frames: 1);
        Assert.Equal((Vector3.One, -3.0), (Place, View));
        Set("fov", 400L);
        Engine.Run(frames: 1);
        Assert.InRange(_eye.FieldOfView, 170, 179.9f);
    }

    [Fact]
    public void An_attached_camera_goes_with_its_home_unless_it_plays_in_a_film()
    {
        var home = new SceneObject("home");
        home.Transform.Position = new Vector3(5, 0, 0);
        Set("home_object", home);
        Engine.Run(frames: 1);
        Assert.Equal((new Vector3(0, 1, 0), 5.0), (Place, (double)_camera.HomeTransform.Position.x.Get()));
        Set("attached", true);
        Engine.Run(frames: 1);
        Assert.Equal(home.Transform.Position, _eye.Transform.Position);

        _eye.SceneObject.Add<CameraBrain>();
        home.Transform.Position = Vector3.Zero;
        Engine.Run(frames: 2);
        Assert.Equal(new Vector3(5, 0, 0), Place);
    }

    [Fact]
    public void Each_film_of_an_episode_ends_with_the_view_from_before_the_first()
    {
        CameraBrain brain = _eye.SceneObject.Add<CameraBrain>();
        brain.Enabled = false;
        var film = new SceneObject("film");
        film.SetActive(false);
        var track = new CameraTrack { Name = "Cameras" };
        TimelinePlayer player = film.Add<TimelinePlayer>();
        player.Timeline = new Timeline { Tracks = [track] };
        for (int run = 0; run < 2; run++)
        {
            Set("cinematic", player);
            Assert.Equal((true, true, brain), (film.IsActive, brain.Enabled, player.GetBinding(track)));
            Set("fov", 10L);
            Set("cinematic", null);
            Assert.Equal((false, false, 60.0, 0.01f), (film.IsActive, brain.Enabled, View, _eye.Near));
        }

        // An episode that is left in the middle of one takes its view with it.
        Set("cinematic", player);
        EpisodePicture.Restore();
        film.DestroyNow();
        Engine.Run(frames: 1);
        Assert.Equal((false, 60.0), (brain.Enabled, View));
        Set("fov", 24L);
        _camera.EnterCinematicMode();
        Set("fov", 10L);
        _camera.ExitCinematicMode();
        Assert.Equal(24.0, View);
    }

    [Fact]
    public void Wide_screens_get_the_narrow_view()
    {
        foreach ((int width, int height, double view) in ((int, int, double)[])[(1200, 1000, 40), (1600, 1200, 39.9992), (1400, 900, 35), (1920, 1080, 30), (2400, 1080, 30)])
        {
            Platform.Resize(width, height);
            Engine.Run(frames: 1);
            Assert.Equal(view, (double)_camera.CalculateAspectFov(30, 40), view == 35 ? 0 : 4);
        }
        _eye.Aspect = 16f / 9;
        Assert.Equal(91.49, (double)_camera.HFOV, 2);
        _camera.HFOV = (FixedPointNumber)91.49;
        Assert.Equal(60, View, 1);
    }

    [Fact]
    public void Points_of_the_screen_lie_where_the_camera_sees_them()
    {
        Set("position", new FVector3(0, 0, -10));
        Engine.Run(frames: 1);
        Vector3 seen = _camera.WorldToScreen(new FVector3(1, 2, 5)).ToVector3();
        Assert.Equal(15, seen.Z, 3);
        Vector3 found = _camera.ScreenToWorld(new FVector3(seen with { Z = 5 })).ToVector3();
        Assert.True(Vector3.Distance(new Vector3(1, 2, 5), found) < 1e-3f, $"{found}");
    }

    [Fact]
    public void A_spotlight_holds_all_corners()
    {
        var box = new Bounds(new Vector3(0, 0, 10), new Vector3(2, 2, 0));
        var place = new FTransform(FVector3.Zero, new FVector3(0, 33, 0), FVector3.One);
        FTransform seen = _camera.GetSpotlightTransformForBounds(place, box);
        Assert.Equal(Math.Atan(Math.Sqrt(2) / 10) * 180 / Math.PI, (double)seen.Scale.x, 3);
        Assert.Equal((0.0, place), ((double)seen.Rotation.y, _camera.GetSpotlightTransformForBounds(place, new Bounds(Vector3.One, Vector3.Zero))));

        Vector3[] corners = ScriptableUXCamera.GetCorners(box);
        foreach ((double least, double most, double view) in ((double, double, double)[])[(2, 17, 9.66), (12, 17, 12), (2, 5, 5)])
        {
            (_camera.SpotlightFovMin, _camera.SpotlightFovMax) = ((FixedPointNumber)least, (FixedPointNumber)most);
            Assert.Equal(view, (double)_camera.CalculateSpotlightFov(Vector3.Zero, Vector3.UnitZ, box.Centre, corners), 2);
        }

        foreach ((float half, float up) in ((float, float)[])[(0.4f, 0), (1.4f, 1.8f), (100, 7)])
        {
            Vector3 position = Vector3.Zero;
            Assert.Equal((up > 0, up), (_camera.SpotlightHeightAdjust(ref position, half), MathF.Round(position.Y, 4)));
        }
        Assert.Equal(_camera.Transform.Get(), _camera.GetSpotlightTransform([null]));
    }

    private Vector3 Place => _camera.Position.Get().ToVector3();

    private double View => (double)_camera.FOV.Get();

    private void Set(string key, object? value) => ((ISettable)_camera.ScriptGet(key)!).Set(value);
}
