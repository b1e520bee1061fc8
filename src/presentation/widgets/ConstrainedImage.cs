using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Loads pictures of any size into the image on its object.</summary>
public class ConstrainedImage : ScriptBehaviour
{
    public void UnsafeLoadTexture(string? tex_) => GuiHelper.LoadTexture(SceneObject.Get<RawImage>(), tex_);

    public void UnsafeSetSprite(string? sprite_) => GuiHelper.SetSprite(SceneObject.Get<Image>(), sprite_);
}
