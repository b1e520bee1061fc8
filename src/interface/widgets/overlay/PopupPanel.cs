using CV.Praxel;
using Stage.Text;
using Stage.UI;

namespace Corvane.Kelvar.UI;

/// <summary>A title, a text and a picture. Offered to stories.</summary>
public class PopupPanel : CVWidget
{
    public MeshText? Title, Description;
    public Image? Image;

    public void Setup(SetupState setup)
    {
        GuiHelper.SetTextSafe(Title, setup.Title);
        GuiHelper.SetTextSafe(Description, setup.Description);
        GuiHelper.SetSprite(Image, setup.ImagePath);
    }

    public class SetupState
    {
        public string? Title { get; set; }

        public string? Description { get; set; }

        /// <summary>The address of a sprite.</summary>
        public string? ImagePath { get; set; }
    }
}
