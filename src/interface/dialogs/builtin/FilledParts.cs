using System.Collections.Generic;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Shows parts of a dialog only while there is something in them, so that stories and code fill a text and need not care about the object
/// around it. In between, scripts may still show and hide the parts themselves.
/// </summary>
public class FilledParts : ScriptBehaviour
{
    [Authored]
    public List<FilledPart> Parts = [];

    protected override void WhenWoken()
    {
        foreach (FilledPart part in Parts)
        {
            if (part.FilledBy.Count > 0 || part.Part is null) continue;
            var texts = new List<TextGraphic>();
            part.Part.GetAllBelow(texts, includeInactive: true);
            part.FilledBy.AddRange(texts);
        }
    }

    /// <summary>Texts may have changed meanwhile: the parts must not be seen for a frame as they were before.</summary>
    protected override void WhenEnabled() => ShowParts();

    protected override void EachFrame() => ShowParts();

    private void ShowParts()
    {
        foreach (FilledPart part in Parts)
        {
            bool isFilled = part.FilledBy.Exists(static by => IsFilled(by));
            if (part.WasFilled == isFilled || part.Part is not { IsAlive: true } shown) continue;
            part.WasFilled = isFilled;
            shown.SetActive(isFilled);
        }
    }

    private static bool IsFilled(Graphic? by) => by switch
    {
        { IsAlive: false } => false,
        TextGraphic text => text.Text.Length > 0,
        Image image => image.Sprite is not null && image.SceneObject.IsActive,
        _ => false,
    };
}

[Authored]
public class FilledPart
{
    public SceneObject? Part;

    /// <summary>
    /// Texts that aren't empty, and images that have a sprite and are active. One of them is enough. Where none is named, it is every text below
    /// the part.
    /// </summary>
    public List<Graphic> FilledBy = [];

    internal bool? WasFilled { get; set; }
}
