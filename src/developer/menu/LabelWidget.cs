namespace CV.Praxel;

/// <summary>Shows its name and picture.</summary>
public class LabelWidget : CloneableWidget
{
    public override string Type => "label";
}
