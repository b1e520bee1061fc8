namespace CV.Praxel;

/// <summary>The same in less room.</summary>
public class MinimalAddingWidget : AddingWidget
{
    public override string Type => "miniadd";
}
