using System;
using Quorrel.UI;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Offers some values, a button for each.</summary>
public class SetFixedWidget : ValueChangeRequestWidget
{
    public const int MaxButtonsNumber = 6;

    [Authored] private SetFixedButton[] _buttonComponents = [];

    public override string Type => "setfixed";

    public object? TargetValue => GetValueFromGame<object>();

    public override object? ValueToChange => TargetValue;

    public int NumberOfButtonsToDisplay { get; set => field = Math.Min(value, MaxButtonsNumber); }

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        object?[] nodes = DataReader.GetArrayFromData<object>(data.widgetData, "buttons")
            ?? throw new ArgumentException("There are no \"buttons\".");
        NumberOfButtonsToDisplay = nodes.Length;
        for (int i = 0; i < NumberOfButtonsToDisplay; i++) _buttonComponents[i].Setup(this, nodes[i], data);
    }

    /// <summary>A button that sets one value.</summary>
    [Authored]
    public class SetFixedButton
    {
        public CVButton? button;
        public MeshText? nameLabel;
        public Image? icon;

        private SetFixedWidget _owner = null!;
        private object? _value;
        private string? _pathID;

        /// <summary>Sends the button's value, or the one that is at its path then.</summary>
        public void SetTargetValue() =>
            _owner.Send(_value ?? _owner.API.GetValueFromLocation<object>(new DebugRequest { pathID = _pathID }));

        internal void Setup(SetFixedWidget owner, object? node, SetupWidgetData data)
        {
            _owner = owner;
            button.SetGameObjectActive(true);
            _value = data.dataReader.GetValueFromData<object>(node, "value");
            if (_value is null) _pathID = data.dataReader.GetValueFromData<string>(node, "pathID");
            button?.OnClick.Add(SetTargetValue);
            if (nameLabel is not null && data.dataReader.GetValueFromData<string>(node, "name") is { } name)
            {
                nameLabel.SetGameObjectActive(true);
                nameLabel.Text = name;
            }
            else if (icon is not null && data.dataReader.GetValueFromData<string>(node, "imagePath") is { } path)
            {
                icon.SetGameObjectActive(true);
                data.API.SetSprite(icon, path);
            }
        }
    }
}
