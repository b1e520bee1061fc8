using System.Numerics;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Loads pictures of any size into the image on its object, and makes it as large as they fit into the room that it had.</summary>
public class ConstrainedImage : ScriptBehaviour
{
    private const float Nothing = 0.00001f;

    /// <summary>The room, once it is known.</summary>
    private Vector2? _box;

    /// <summary>Takes the room. In a row or grid that is only known after the first layout.</summary>
    public void Initialize()
    {
        if (_box is not null || Transform is not RectTransform rect) return;
        Layout.Update();
        Vector2 box = rect.Size;
        if (SceneObject.Get<LayoutElement>() is { } layout)
        {
            if (layout.PreferredWidth > 0) box.X = layout.PreferredWidth;
            if (layout.PreferredHeight > 0) box.Y = layout.PreferredHeight;
        }

        _box = box;
    }

    public void UnsafeLoadTexture(string? tex)
    {
        Initialize();
        GuiHelper.LoadTexture(SceneObject.Get<RawImage>(), tex, _ => Constrain());
    }

    public void UnsafeSetSprite(string? sprite)
    {
        Initialize();
        GuiHelper.SetSprite(SceneObject.Get<Image>(), sprite, _ => Constrain());
    }

    /// <summary>Fits the image to its picture.</summary>
    public void Constrain()
    {
        Initialize();
        if (!IsAlive || _box is not { } box || Transform is not RectTransform rect) return;
        Vector2 content = SceneObject.Get<RawImage>()?.Texture is { } texture
            ? new Vector2(texture.Width, texture.Height)
            : SceneObject.Get<Image>()?.Sprite?.Rect.Size ?? Vector2.Zero;
        if (box.X < Nothing || box.Y < Nothing || content.X < Nothing || content.Y < Nothing) return;
        Vector2 size = content * float.Min(box.X / content.X, box.Y / content.Y);
        if (SceneObject.Get<LayoutElement>() is not { } layout)
        {
            rect.SetSize(Axis.Horizontal, size.X);
            rect.SetSize(Axis.Vertical, size.Y);
            return;
        }

        if (layout.PreferredWidth != -1) layout.PreferredWidth = size.X;
        if (layout.MinWidth != -1) layout.MinWidth = size.X;
        if (layout.PreferredHeight != -1) layout.PreferredHeight = size.Y;
        if (layout.MinHeight != -1) layout.MinHeight = size.Y;
    }
}
