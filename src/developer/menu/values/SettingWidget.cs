using System;
using System.Globalization;
using Quorrel.UI;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Sets a value to what the developer types.</summary>
public class SettingWidget : ValueChangeRequestWidget
{
    [Authored] private CVButton? _setButton = null;
    [Authored] private InputField? _inputField = null;

    private object? _newSetValue;

    public override string Type => "set";

    public override object? ValueToChange => _newSetValue;

    /// <summary>Reads what was typed.</summary>
    protected Action? UpdateSetValue { get; private set; }

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        _setButton?.OnClick.Add(SetValue);
        GetValueType(DataReader.GetValueFromData<string>(data.widgetData, "valueType")
            ?? throw new ArgumentException("A field needs a \"valueType\": string, int or float."));
    }

    public override void UpdateWidget() => ShowText(TextOf(GetValueFromGame<object>()) ?? "NULL");

    /// <summary>Decides what can be typed. With an unknown type there is nothing to set.</summary>
    public void GetValueType(string valueType)
    {
        (UpdateSetValue, ContentType? content) = valueType.ToLowerInvariant() switch
        {
            "string" => (UpdateSetValueString, ContentType.Standard),
            "int" => (UpdateSetValueInt, ContentType.IntegerNumber),
            "float" => (UpdateSetValueFloat, ContentType.DecimalNumber),
            _ => ((Action?)null, (ContentType?)null),
        };
        if (_inputField is not null && content is not null) _inputField.ContentType = content.Value;
    }

    public void UpdateSetValueString() => _newSetValue = _inputField!.Text;

    public virtual void UpdateSetValueInt() => Parse(static text => int.Parse(text, CultureInfo.InvariantCulture));

    public void UpdateSetValueFloat() => Parse(static text => float.Parse(text, CultureInfo.InvariantCulture));

    /// <summary>Sends the value that was typed. Where that can't be read, the last good value is sent again.</summary>
    public virtual void SetValue()
    {
        if (UpdateSetValue is null) return;
        UpdateSetValue();
        Send(_newSetValue);
    }

    private void Parse(Func<string, object> parse)
    {
        try
        {
            _newSetValue = parse(_inputField!.Text);
        }
        catch (Exception error) when (error is FormatException or OverflowException)
        {
            Log.Error($"Invalid value in input field. {Describe(error)}");
        }
    }
}
