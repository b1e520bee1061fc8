namespace CV.Praxel;

/// <summary>An <see cref="AddingWidget"/> that takes less room.</summary>
public class MinimalAddingWidget : AddingWidget
{
    public override string Type => "miniadd";
}
