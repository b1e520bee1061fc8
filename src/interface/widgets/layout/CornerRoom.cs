using System.Linq;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Leaves a corner free for a button, on the object around a title. Before the title would have to be smaller than the text below it, it
/// moves below the button and takes the whole width.
/// </summary>
public class CornerRoom : ScriptBehaviour
{
    private (string? Text, float Width, float TextSize, bool HasButton) _for;

    [Authored]
    public MeshText? Title, Text;

    [Authored]
    public SceneObject? Button;

    /// <summary>The room that the button takes of the object, from its upper right corner.</summary>
    [Authored]
    public float Size = 32;

    protected override void EachFrame()
    {
        if (Title is not { IsAlive: true } title || Text is not { IsAlive: true } text || SceneObject.Get<ColumnLayout>() is not { } room) return;
        var now = (title.Text, room.RectTransform.Size.X, text.FontSize, Button is not { IsAlive: true, IsActive: false });
        if (_for == now) return;
        _for = now;
        // Words are measured at the title's full size.
        float longest = title.PlainText.Split(' ').Max(word => title.Measure(word).X) * text.FontSize / title.MaxFontSize;
        bool isBelow = longest > now.X - Size;
        room.Padding = isBelow ? new Insets(0, 0, now.Item4 ? Size : 0, 0) : new Insets(0, Size, 0, 0);
    }
}
