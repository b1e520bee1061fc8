using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;
using Quorrel.UI;
using Stage;
using Stage.Text;

namespace CV.Praxel;

/// <summary>
/// Shows a map of texts, a row for each entry that there is at the beginning. Only its button reads the values anew.
/// </summary>
public class KeyValuePairWidget : RequestWidget
{
    /// <summary>A row with two texts, and one with two buttons.</summary>
    [Authored] private SceneObject? _kvpTemplate = null, _buttonsTemplate = null;

    [Authored] private string _defaultButtonText = "", _copiedButtonText = "";

    private readonly DebugRequest _kvpRequest = new();
    private readonly List<KvpComponents> _kvpComponents = [];
    private MeshText? _buttonText;

    public override string Type => "Kvp";

    public override DebugRequest Request => _kvpRequest;

    public Dictionary<string, string>? KeyValuePairs => GetValueFromGame<Dictionary<string, string>>();

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        foreach ((string key, string value) in KeyValuePairs ?? throw new ArgumentException($"There is no map at '{Request.pathID}'."))
        {
            List<MeshText> labels = AddRow<MeshText>(_kvpTemplate!);
            (labels[0].Text, labels[1].Text) = (key, value);
            _kvpComponents.Add(new KvpComponents(labels[0], labels[1]));
        }

        bool disableCopy = DataReader.GetValueFromData<bool>(data.widgetData, "disableCopy");
        bool disableRefresh = DataReader.GetValueFromData<bool>(data.widgetData, "disableRefresh");
        if (disableCopy && disableRefresh) return;
        List<CVButton> buttons = AddRow<CVButton>(_buttonsTemplate!);
        _buttonText = buttons[0].SceneObject.GetBelow<MeshText>(includeInactive: true);
        ShowOnButton(_defaultButtonText);
        buttons[0].Use(CopyToClipboard, disableCopy);
        buttons[1].Use(UpdateWidget, disableRefresh);
    }

    public void CopyToClipboard()
    {
        var text = new StringBuilder();
        foreach (KvpComponents row in _kvpComponents) text.Append(row.KeyLabel.Text).Append(": ").Append(row.ValueLabel.Text).Append('\n');
        text.ToString().CopyToClipboard();
        ShowOnButton(_copiedButtonText);
    }

    /// <summary>An entry that is gone keeps its last value.</summary>
    public override void UpdateWidget()
    {
        ShowOnButton(_defaultButtonText);
        if (_kvpComponents.Count == 0 || KeyValuePairs is not { } fresh) return;
        foreach (KvpComponents row in _kvpComponents) row.ValueLabel.Text = fresh.GetValueOrDefault(row.KeyLabel.Text, row.ValueLabel.Text);
    }

    private List<T> AddRow<T>(SceneObject template) where T : class
    {
        var parts = new List<T>();
        template.Copy(Transform).GetAllBelow(parts, includeInactive: true);
        return parts;
    }

    private void ShowOnButton(string text)
    {
        if (_buttonText is not null) _buttonText.Text = text;
    }

    /// <summary>The texts of a row. Labels keep their text as it was given, so that the key is found in there.</summary>
    public sealed record KvpComponents(MeshText KeyLabel, MeshText ValueLabel);
}
