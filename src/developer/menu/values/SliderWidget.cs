using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Sets a value to a number from a range. The slider starts where its template stands, whatever the value is.</summary>
public class SliderWidget : ValueChangeRequestWidget
{
    [Authored] private Slider? _slider = null;

    private float _numberValue;

    public override string Type => "slider";

    public override object ValueToChange => _numberValue;

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        if (_slider is null) return;
        _slider.WholeNumbers = DataReader.GetValueFromData<bool>(data.widgetData, "wholeNumbers");
        _slider.Min = DataReader.GetValueFromData<float>(data.widgetData, "minValue");
        _slider.Max = DataReader.GetValueFromData<float>(data.widgetData, "maxValue");
        _slider.OnChange.Add(UpdateNumberValue);
    }

    public void UpdateNumberValue(float value)
    {
        _numberValue = value;
        UpdateWidget();
    }

    /// <summary>Sends the slider's value. The button of the template calls this.</summary>
    public void SendNewValue() => Send(_numberValue);
}
