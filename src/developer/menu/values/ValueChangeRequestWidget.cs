namespace CV.Praxel;

/// <summary>A widget that changes a value. It never redraws itself: that follows from the request.</summary>
public abstract class ValueChangeRequestWidget : RequestWidget
{
    public ValueChangeRequest ValueChangeRequest { get; } = new();

    public sealed override DebugRequest Request => ValueChangeRequest;

    /// <summary>The value that the widget stands for.</summary>
    public abstract object? ValueToChange { get; }

    public override void SetupSelf(SetupWidgetData data_)
    {
        base.SetupSelf(data_);
        UpdateWidget();
        SubscribeToLabelUpdate();
    }

    public override void UpdateWidget() => ShowText(TextOf(ValueToChange) ?? "NULL");

    protected void Send(object? value_)
    {
        ValueChangeRequest.newValue = value_;
        API.Process(ValueChangeRequest);
    }
}
