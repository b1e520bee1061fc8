using Stage;

namespace CV.Praxel;

/// <summary>Lets a label ask for the width of its words, until they go on in a new line.</summary>
public class WidthLimit : SizeLimit
{
    private protected override Axis Limited => Axis.Horizontal;
}
