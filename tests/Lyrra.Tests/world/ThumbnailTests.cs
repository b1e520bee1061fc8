using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using CV.Engine;
using CV.Praxel;
using Stage;
using Xunit;

namespace Lyrra.Tests.Presentation;

public sealed class ThumbnailTests : WidgetTest
{
    private readonly List<string> _drawn = [];

    public ThumbnailTests()
    {
        Write("lamp.json", """{ "object": { "name": "lamp", "components": { "BoxCollider": { "size": [2, 4, 2] } } } }""");
        AddressablesManager.Start(Engine);
        AddressablesManager.EnableLog = false;
    }

    private int Models => Engine.Scenes.Active!.Tops.Count(static root => root.Name.StartsWith("lamp"));

    [Fact]
    public void Still_pictures_are_made_one_a_frame_and_leave_no_model()
    {
        Assert.Null(ThumbnailCamera.AddThumbnail("lamp", 8, 8));
        Assert.Equal("No ThumbnailCamera in scene.", Assert.Single(TakeLog()));
        Make(""" "id": "camera", "components": { "Camera": {}, "ThumbnailCamera": { "thumbCam": "#camera:Camera" } } """);
        Thumbnail[] pictures = [.. new[] { "a", "b", "c" }.Select(name => ThumbnailCamera.AddThumbnail("lamp", 8, 8, true, ThumbCalculateOffset.AutoFromColliders, () => _drawn.Add($"{name} {Time.Frame}"))!)];
        ThumbnailCamera.RemoveThumbnail(pictures[2], true);
        RunUntil(() => _drawn.Count == 2);
        Engine.Run(frames: 3);
        Assert.Equal(["a", "b"], _drawn.Select(static drawn => drawn[..1]));
        Assert.NotEqual(_drawn[0][2..], _drawn[1][2..]);
        Assert.Equal((ThumbStatus.Done, ThumbStatus.Done, ThumbStatus.CleanedUp, 0), (pictures[0].Status, pictures[1].Status, pictures[2].Status, Models));
        Assert.Equal((true, null), (pictures[0].Texture is { IsAlive: true }, pictures[2].Texture));
    }

    [Fact]
    public void A_picture_can_be_taken_out_while_another_is_drawn()
    {
        Make(""" "id": "camera", "components": { "Camera": {}, "ThumbnailCamera": { "thumbCam": "#camera:Camera" } } """);
        Thumbnail? second = null;
        Thumbnail first = ThumbnailCamera.AddThumbnail("lamp", 8, 8, true, onRendered: () => ThumbnailCamera.RemoveThumbnail(second))!;
        second = ThumbnailCamera.AddThumbnail("lamp", 8, 8, true)!;
        RunUntil(() => first.Status == ThumbStatus.Done);
        Engine.Run(frames: 5);
        Assert.Equal((ThumbStatus.Waiting, 0), (second.Status, Models));
    }

    [Fact]
    public void A_faulty_listener_leaves_the_scene_its_lights()
    {
        Make(""" "components": { "CVLightingManager": {} }, "children": [ { "name": "Day" } ] """);
        Make(""" "id": "camera", "components": { "Camera": {}, "ThumbnailCamera": { "thumbCam": "#camera:Camera" } } """);
        Engine.Run(frames: 1);
        CVLightingManager.CurrentLightSet = "Day";
        Thumbnail picture = ThumbnailCamera.AddThumbnail("lamp", 8, 8, true, onRendered: () => throw new System.InvalidOperationException("It listens badly."))!;
        picture.OnRendered += () => _drawn.Add("told");
        RunUntil(() => picture.IsRendered);
        Assert.Equal(("Day", "told"), (CVLightingManager.CurrentLightSet, Assert.Single(_drawn)));
        Assert.Contains("It listens badly.", Assert.Single(TakeLog()));
    }

    /// <summary>The model fills the picture at a distance of 14.</summary>
    [Theory]
    [InlineData(-1, -1, 10, 10), InlineData(2, -1, 10, 12), InlineData(9, -1, 10, 10), InlineData(-1, 3, 25, 17), InlineData(-1, 30, 25, 25)]
    public void A_model_stays_near_its_place(float zoomOut, float zoomIn, float offset, float expected)
    {
        Make(""" "id": "camera", "components": { "Camera": { "fieldOfView": 16.2602 }, "ThumbnailCamera": { "thumbCam": "#camera:Camera" } } """);
        Thumbnail live = ThumbnailCamera.AddThumbnail("lamp", 8, 8, false, ThumbCalculateOffset.AutoFromColliders, () => _drawn.Add("drawn"))!;
        RunUntil(() => live.Status == ThumbStatus.Ready);
        Engine.Run(frames: 2);
        Assert.Equal((14, "drawn"), (System.MathF.Round(live.Instantiated!.Transform.Position.Z, 2), Assert.Single(_drawn)));
        live.Offset = new Vector3(0, 0, offset);
        (live.ZoomOutThreshold, live.ZoomInThreshold) = (zoomOut, zoomIn);
        Assert.Equal(expected, live.Instantiated.Transform.Position.Z, 0.01f);
        ThumbnailCamera.ClearThumbnails();
        Engine.Run(frames: 1);
        Assert.Equal(0, Models);
    }
}
