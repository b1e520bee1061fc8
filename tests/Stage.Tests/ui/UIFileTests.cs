using System.Numerics;
using Stage.Platform;
using Stage.UI;
using Xunit;
using static Stage.Platform.PlatformEventKind;

namespace Stage.Tests.UI;

public class UIFileTests : ContentTest
{
    [Fact]
    public void A_panel_written_in_a_file_works()
    {
        Write("Panel.json", """
            { "objects": [
              { "name": "Events", "components": { "EventSystem": { "dragThreshold": 9 } } },
              { "name": "Canvas", "rect": {}, "components": { "Canvas": {}, "CanvasScaler": { "referenceSize": [640, 360] } },
                "children": [
                  { "name": "Row", "rect": { "anchorMin": [0, 0], "anchorMax": [1, 1] },
                    "components": { "RowLayout": { "padding": [20, 20, 0, 0], "spacing": 10, "expandsWidth": true, "expandsHeight": true } },
                    "children": [
                      { "id": "mute", "name": "Mute", "components": { "Image": { "colour": "#ff0000" },
                        "Toggle": { "value": true, "disabled": { "tint": "#808080" },
                                    "onChange": [ { "target": "#volume:Slider", "method": "SetSilently", "argument": 3 } ] } } },
                      { "id": "volume", "name": "Volume", "components": { "Image": {},
                        "Slider": { "value": 7, "max": 10, "wholeNumbers": true },
                        "EventTrigger": { "entries": [
                          { "kind": "Enter", "onEvent": [ { "target": "#mute:Toggle", "method": "SetSilently", "argument": true } ] } ] } } }
                    ] }
                ] }
            ] }
            """);
        Engine.Scenes.Load("Panel");
        Engine.Run(frames: 2);
        var toggle = Engine.Scenes.Find<Toggle>()!;
        var slider = Engine.Scenes.Find<Slider>()!;
        Assert.Equal((true, 7, 9, 2), (toggle.Value, slider.Value, EventSystem.Current!.DragThreshold, slider.Canvas!.ScaleFactor));
        Assert.Equal((new Vector2(295, 360), 20), (toggle.RectTransform.Size, toggle.RectTransform.OffsetMin.X));

        Send(new PlatformEvent(ButtonDown, 0, 100, 300));
        Send(new PlatformEvent(ButtonUp, 0, 100, 300));
        Assert.Equal((false, 3), (toggle.Value, slider.Value));
        Send(new PlatformEvent(PointerMoved, 0, 1000, 300));
        Assert.True(toggle.Value);
    }

    private void Send(PlatformEvent happened)
    {
        Platform.Send(happened);
        Engine.Run(frames: 1);
    }
}
