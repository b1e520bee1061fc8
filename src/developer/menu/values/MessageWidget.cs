using Quorrel.UI;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>Shows a long text, which can be copied.</summary>
public class MessageWidget : ValueChangeRequestWidget
{
    [Authored] private CVButton? _copyToClipboardButton = null, _refreshButton = null;
    [Authored] private MeshText? _buttonText = null;
    [Authored] private string _defaultButtonText = "", _copiedButtonText = "";

    public override string Type => "Message";

    public object? Message => GetValueFromGame<object>();

    public override object? ValueToChange => Message;

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        if (RequestLabel is not null) RequestLabel.Wraps = DataReader.GetValueFromData<bool>(data.widgetData, "expand");
        _copyToClipboardButton.Use(CopyToClipboard, isDisabled: DataReader.GetValueFromData<bool>(data.widgetData, "disableCopy"));
        _refreshButton.Use(UpdateWidget, isDisabled: DataReader.GetValueFromData<bool>(data.widgetData, "disableRefresh"));
    }

    public override void UpdateWidget()
    {
        base.UpdateWidget();
        ShowOnButton(_defaultButtonText);
    }

    public void CopyToClipboard()
    {
        RequestLabel?.Text.CopyToClipboard();
        ShowOnButton(_copiedButtonText);
    }

    private void ShowOnButton(string text)
    {
        if (_buttonText is not null) _buttonText.Text = text;
    }
}

internal static class OptionalButton
{
    /// <summary>Hides a button that data switch off.</summary>
    public static void Use(this CVButton? button, System.Action click, bool isDisabled)
    {
        if (isDisabled) button.SetGameObjectActive(false);
        else button?.OnClick.Add(click);
    }
}
