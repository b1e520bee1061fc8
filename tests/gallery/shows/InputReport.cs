/*
 * Rewrites the label on its own object in each frame, and keeps the last key and wheel movement in
 * fields because the input reports them only briefly.
 */
using System;
using System.Linq;
using Stage;
using Stage.Input;
using Stage.Text;

namespace Gallery;

/// <summary>Says what mouse, touches and keys do.</summary>
internal sealed class InputReport : ScriptBehaviour
{
    private string _keys = "none yet", _wheel = "0";

    protected override void EachFrame()
    {
        // If several keys go down in one frame, the last in the enum's order stays.
        foreach (Key key in Enum.GetValues<Key>().Where(Keyboard.WentDown)) _keys = $"{key}";
        if (Mouse.Wheel != default) _wheel = $"{Mouse.Wheel.X}, {Mouse.Wheel.Y}";
        string touches = string.Join("  ", Touches.All.ToArray().Select(touch => $"{touch.Phase} {touch.Position.X:0}, {touch.Position.Y:0}"));
        SceneObject.Get<MeshText>()!.Text = $"Mouse {Mouse.Position.X:0}, {Mouse.Position.Y:0}\nWheel {_wheel}\nLast key {_keys}\nTouches {touches}";
    }
}
