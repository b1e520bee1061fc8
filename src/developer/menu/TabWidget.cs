using System.Runtime.CompilerServices;
using CV.Core;
using Quorrel.UI;
using Stage;

namespace CV.Praxel;

/// <summary>The button of a tab. It knows the widgets that it shows.</summary>
public class TabWidget : CloneableWidget
{
    private static readonly PerEngine<StrongBox<int>> _lastTabID = new(static () => new StrongBox<int>());

    /// <summary>Marks the tab that is shown.</summary>
    [Authored] private SceneObject? _selection = null;

    /// <summary>Of the tab that was selected last, also in a menu that is gone.</summary>
    public static int LastTabID
    {
        get => _lastTabID.Current.Value;
        private set => _lastTabID.Current.Value = value;
    }

    [Authored]
    public CVButton? Button { get; set; }

    public override string Type => "tab";

    public SceneObject? Content { get; private set; }

    public bool IsResized { get; private set; }

    /// <summary>The height of the panel while the tab is shown; 0 for the panel's own.</summary>
    public int Height { get; private set; }

    /// <summary>A number that is the same for the same data, so that a new menu finds the tab again.</summary>
    public int ID { get; private set; }

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        MenuWidget menu = data.menu;
        Button?.OnClick.Add(() => menu.ShowMenuTab(this));
        Height = DataReader.GetValueFromData<int>(data.widgetData, "height");
        Content = menu.SetupContent(menu.WidgetContainer, Type + " content", AnchorPresets.HorStretchTop);
        ID += menu.CreateWidgets(data with { parentTransform = Content.Transform }, "widgets").Count;
        Content.SetActive(false);
        SetupFinalization();
    }

    public void ManualSetup(SceneObject content, string text, int height)
    {
        (Content, Height) = (content, height);
        if (TextLabel is not null) TextLabel.Text = text;
        TextLabel.SetGameObjectActive(true);
        SetupFinalization();
    }

    public void ManualSetup(SceneObject content, string iconPath, IDebugAPI api, int height)
    {
        (Content, Height) = (content, height);
        api.SetSprite(Image, iconPath);
        Image.SetGameObjectActive(true);
        SetupFinalization();
    }

    /// <summary>A press first shows the tab, which takes away all marks, and then marks it.</summary>
    public void SetupFinalization()
    {
        IsResized = Height != 0;
        Button?.OnClick.Add(ShowSelection);
        unchecked
        {
            if (!string.IsNullOrEmpty(Text)) ID += Text.GetHashCode();
            if (!string.IsNullOrEmpty(ImagePath)) ID += ImagePath.GetHashCode();
            ID += Height;
        }
    }

    public void ShowSelection()
    {
        LastTabID = ID;
        _selection?.SetActive(true);
    }

    public void DisableSelection() => _selection?.SetActive(false);
}
