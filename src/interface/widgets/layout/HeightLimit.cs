using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>Lets a label ask for the height of its lines, but for no more than some of them.</summary>
public class HeightLimit : SizeLimit
{
    private protected override Axis Limited => Axis.Vertical;

    /// <summary>A text that becomes smaller to fit in needs less.</summary>
    private protected override float SizeOf(MeshText label) => label.HeightWithin(most);
}
