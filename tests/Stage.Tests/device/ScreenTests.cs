using System.Collections.Generic;
using System.Numerics;
using Stage.Device;
using Xunit;
using static Stage.Device.ScreenOrientation;

namespace Stage.Tests.Device;

public class ScreenTests : EngineTest
{
    [Fact]
    public void The_window_of_a_device_turns_with_it_and_each_shape_keeps_its_size()
    {
        Screen.Simulated = new SimulatedDevice("Phone", 1080, 1920, 420);
        Screen.Orientation = LandscapeLeft;
        Screen.Orientation = Portrait;
        Assert.Equal((720, 1280, Portrait), (Platform.Width, Platform.Height, Screen.Orientation));
        Platform.Resize(500, 900);
        Screen.Orientation = LandscapeRight;
        Assert.Equal((1280, 720), (Platform.Width, Platform.Height));
        Screen.Orientation = Portrait;
        Assert.Equal((500, 900), (Platform.Width, Platform.Height));
    }

    [Fact]
    public void The_window_of_a_device_can_be_turned_by_hand_and_turns_all_the_same_where_that_is_wanted()
    {
        Screen.Simulated = new SimulatedDevice("Phone", 1080, 1920, 420);
        Screen.Orientation = Portrait;
        Platform.Resize(900, 500);
        Screen.Orientation = LandscapeLeft;
        Screen.Orientation = Portrait;
        Assert.Equal((500, 900), (Platform.Width, Platform.Height));
        Screen.Orientation = Automatic;
        Platform.Resize(900, 500);
        Assert.Equal((1920, 1080), (Screen.Width, Screen.Height));
    }

    [Fact]
    public void An_automatic_orientation_stays_what_it_was_while_that_is_allowed()
    {
        (ScreenTurns Allowed, ScreenOrientation Expected)[] rows =
        [
            (ScreenTurns.Portraits, PortraitUpsideDown),
            (ScreenTurns.None, PortraitUpsideDown),
            (ScreenTurns.Landscapes, LandscapeLeft),
            (ScreenTurns.All, LandscapeLeft),
            (ScreenTurns.Portrait, Portrait),
        ];
        Screen.Orientation = PortraitUpsideDown;
        foreach ((ScreenTurns allowed, ScreenOrientation expected) in rows)
        {
            Screen.AllowedTurns = allowed;
            Screen.Orientation = Automatic;
            Assert.Equal((allowed, expected), (allowed, Screen.Orientation));
            Assert.Equal(expected is LandscapeLeft, Screen.Width > Screen.Height);
        }
    }

    [Fact]
    public void A_window_keeps_its_shape_and_an_upright_picture_stands_in_the_middle()
    {
        Assert.Equal((1280, 720, LandscapeLeft), (Screen.Width, Screen.Height, Screen.Orientation));
        Platform.Resize(1600, 900);
        Screen.Orientation = Portrait;
        Assert.Equal((1600, 506, 900), (Platform.Width, Screen.Width, Screen.Height));
        Assert.Equal(new Rect(547, 0, 506, 900), Screen.Area);
        Assert.Equal(new Vector2(253, 450), Screen.FromWindow(new Vector2(800, 450)));
        // All else fills the window, whatever its shape.
        Screen.Orientation = LandscapeLeft;
        Platform.Resize(390, 844);
        Assert.Equal((390, 844, LandscapeLeft), (Screen.Width, Screen.Height, Screen.Orientation));
    }

    [Fact]
    public void A_lower_resolution_means_fewer_pixels_in_the_same_window()
    {
        float inches = Screen.Width / Screen.Density;
        Screen.SetResolution(1280 / 3, 720 / 3);
        Assert.Equal((426, 240, 1280), (Screen.Width, Screen.Height, Platform.Width));
        Assert.Equal(new Rect(0, 0, 1280, 720), Screen.Area);
        Assert.Equal(new Rect(0, 0, 426, 240), Screen.SafeArea);
        Assert.Equal(inches, Screen.Width / Screen.Density, 0.1f);
        Screen.SetResolution(5000, 5000);
        Assert.Equal(1280, Screen.Width);
    }

    [Fact]
    public void A_simulated_device_has_its_own_size_whatever_the_window()
    {
        var safeArea = new Rect(0, 63, 1080, 1794);
        Screen.Simulated = new SimulatedDevice("Phone", 1080, 1920, 420)
        {
            SafeAreas = new Dictionary<ScreenOrientation, Rect> { [Portrait] = safeArea },
        };
        Screen.Orientation = Portrait;
        Platform.Resize(800, 600);
        Assert.Equal((1080, 1920, 420), (Screen.Width, Screen.Height, Screen.Density));
        Assert.Equal(safeArea, Screen.SafeArea);
        Assert.Equal(new Vector2(540, 960), Screen.FromWindow(new Vector2(400, 300)));
        Screen.Orientation = LandscapeLeft;
        Assert.Equal(new Rect(0, 0, 1920, 1080), Screen.SafeArea);
    }
}
