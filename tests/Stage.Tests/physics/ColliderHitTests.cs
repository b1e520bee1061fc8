using System.Collections.Generic;
using System.Linq;
using System.Numerics;
using Stage.Drawing;
using Stage.Physics;
using Stage.Platform;
using Stage.Tests.UI;
using Stage.UI;
using Xunit;

namespace Stage.Tests.Physics;

public class ColliderHitTests : UITest
{
    private const int Middle = 640;

    [Fact]
    public void Pointers_find_what_cameras_see_behind_the_UI()
    {
        EventSystem events = Engine.Scenes.Create("events").Add<EventSystem>();
        Camera near = Engine.Scenes.Create("near").Add<Camera>(), above = Engine.Scenes.Create("above").Add<Camera>();
        (near.Layers, above.Layers, above.Depth) = (LayerMask.Of("Default"), LayerMask.Of("UI"), 1);
        SceneObject far = Add("far", 20), close = Add("close", 10), shown = Add("shown above", 50);
        shown.Layer = 5;
        var hits = new List<Hit>();
        events.FindHits(new Vector2(Middle, 360), hits);
        Assert.Equal(
            [(shown, above, 49.5f), (close, near, 9.5f), (far, near, 19.5f)],
            hits.Select(hit => (hit.Object!, hit.Camera!, hit.Distance)));

        Clicked clicked = close.Add<Clicked>();
        shown.SetActive(false);
        Click();
        SceneObject button = Make("button", new Rect(Middle - 10, 350, 20, 20)).SceneObject;
        button.Add<Image>();
        Click();
        Assert.Equal(1, clicked.Count);
    }

    private void Click()
    {
        foreach (PlatformEventKind kind in (PlatformEventKind[])[PlatformEventKind.ButtonDown, PlatformEventKind.ButtonUp])
        {
            Platform.Send(new PlatformEvent(kind, 0, Middle, 360));
            Engine.Run(frames: 1);
        }
    }

    private SceneObject Add(string name, float distance)
    {
        SceneObject added = Engine.Scenes.Create(name);
        added.Transform.Position = new Vector3(0, 0, distance);
        added.Add<BoxCollider>();
        return added;
    }

    private sealed class Clicked : ScriptBehaviour, IClickHandler
    {
        public int Count { get; private set; }

        public void OnPointerClick(PointerData data) => Count++;
    }
}
