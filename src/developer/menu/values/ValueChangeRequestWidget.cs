namespace CV.Praxel;

/// <summary>A widget that changes a value. It never redraws itself: that follows from the request.</summary>
public abstract class ValueChangeRequestWidget : RequestWidget
{
    public ValueChangeRequest ValueChangeRequest { get; } = new();

    public sealed override DebugRequest Request => ValueChangeRequest;

    /// <summary>The value that the widget stands for.</summary>
    public abstract object? ValueToChange { get; }

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        UpdateWidget();
        SubscribeToLabelUpdate();
    }

    public override void UpdateWidget() => ShowText(TextOf(ValueToChange) ?? "NULL");

    protected void Send(object? value)
    {
        ValueChangeRequest.newValue = value;
        API.Process(ValueChangeRequest);
    }
}
