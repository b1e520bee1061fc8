using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Sets a value to an element of a list that the game has.</summary>
public class ValueSelectWidget : ValueChangeRequestWidget
{
    [Authored] private ChoiceList? _dropDown = null;

    private readonly DebugRequest _optionValuesRequest = new();
    private object?[] _options = [], _shownOptions = [];

    public override string Type => "select";

    public override object? ValueToChange => ValueChangeRequest.newValue;

    public override void SetupSelf(SetupWidgetData data)
    {
        _optionValuesRequest.pathID = data.dataReader.GetValueFromData<string>(data.widgetData, "optionsPathID");
        base.SetupSelf(data);
        _dropDown?.OnChange.Add(SendUpdatedRequest);
    }

    /// <summary>Reads the options.</summary>
    public override T? GetValueFromGame<T>() where T : default => Read<T>(_optionValuesRequest);

    public override void UpdateWidget()
    {
        _options = GetValueFromGame<object?[]>() ?? [];
        GetDropdownOptionNames();
    }

    public void GetDropdownOptionNames()
    {
        bool isKept = Offer(_dropDown, "< CLEAR SELECTION >", _options, _shownOptions);
        _shownOptions = _options;
        if (!isKept) ShowChoice(null);
    }

    /// <param name="index">0 for no value.</param>
    public void SendUpdatedRequest(int index)
    {
        object? chosen = index < 1 ? null : _options[index - 1];
        Send(chosen);
        ShowChoice(chosen);
    }

    private void ShowChoice(object? chosen)
    {
        if (TextLabel is not null) TextLabel.Text = TextOf(chosen) ?? Text ?? "";
    }
}
