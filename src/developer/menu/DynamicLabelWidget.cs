namespace CV.Praxel;

/// <summary>Shows a value.</summary>
public class DynamicLabelWidget : RequestWidget
{
    public DebugRequest DynamicLabelRequest { get; } = new();

    public override string Type => "dynamiclabel";

    public override DebugRequest Request => DynamicLabelRequest;

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        UpdateWidget();
        SubscribeToLabelUpdate();
    }
}
