using CV.Praxel;
using Stage;
using Stage.UI;

namespace Quorrel.UI;

/// <summary>The program's button.</summary>
public class CVButton : Button
{
    /// <summary>Published when it is clicked; empty for nothing.</summary>
    [Authored]
    public string UXEvent { get; set; } = "";

    /// <summary>What a click on it shows.</summary>
    [Authored]
    public TapFXManager.TapQuality CurrentTapQuality { get; set; }
}
