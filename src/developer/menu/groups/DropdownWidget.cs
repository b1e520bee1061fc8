using System.Collections.Generic;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>Lists elements of the game. The widgets of its group belong to the chosen one.</summary>
public abstract class CollectionDisplayWidget : RequestWidget
{
    public DebugRequest CollectionDisplayRequest { get; } = new();

    public sealed override DebugRequest Request => CollectionDisplayRequest;

    protected object?[] Options { get; set; } = [];

    protected List<SceneObject> LinkedWidgets { get; set; } = [];

    protected SceneObject? Content { get; set; }

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        GetLinkedWidgets(data);
    }

    /// <summary>The group is hidden until something is chosen.</summary>
    public virtual void GetLinkedWidgets(SetupWidgetData data)
    {
        var api = new SelectionAPI();
        api.SetParentAPI(data.API);
        (Content, LinkedWidgets) = CreateGroup(data with { API = api });
        Content.SetActive(false);
    }

    public abstract void BroadcastOptionSelection(int index);

    protected abstract override void WhenDisabled();
}

/// <summary>Chooses the element from a drop-down list.</summary>
public class DropdownWidget : CollectionDisplayWidget
{
    [Authored] private ChoiceList? _dropDown = null;

    private object?[] _shownOptions = [];

    public override string Type => "dropdown";

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        _dropDown?.OnChange.Add(BroadcastOptionSelection);
        UpdateWidget();
        SubscribeToLabelUpdate();
    }

    public override void UpdateWidget()
    {
        Options = GetValueFromGame<object?[]>() ?? [];
        GetDropdownOptionNames();
    }

    public virtual void GetDropdownOptionNames()
    {
        bool isKept = Offer(_dropDown, "< Clear Selection >", Options, _shownOptions);
        _shownOptions = Options;
        if (!isKept) BroadcastOptionSelection(0);
    }

    /// <param name="index">0 for none.</param>
    public override void BroadcastOptionSelection(int index)
    {
        Content?.SetActive(index > 0);
        TellGroup(index);
    }

    /// <summary>Makes a widget belong to the element.</summary>
    public virtual void Broadcast(RequestWidget widget, int index) => Assign(widget, Options[index - 1]);

    protected static void Assign(RequestWidget widget, object? root)
    {
        widget.Request.root = root;
        widget.UpdateWidget();
    }

    /// <summary>Labels and the like belong to nothing.</summary>
    protected void TellGroup(int index)
    {
        if (index > 0)
        {
            foreach (SceneObject linked in LinkedWidgets)
            {
                if (linked.Get<RequestWidget>() is { } widget) Broadcast(widget, index);
            }
        }

        if (TextLabel is not null) TextLabel.Text = (index > 0 ? TextOf(Options[index - 1]) : Text) ?? "";
    }

    /// <summary>The choice is still seen when its tab comes back.</summary>
    protected override void WhenEnabled()
    {
        if (_dropDown is { Value: > 0 }) Content?.SetActive(true);
    }

    protected override void WhenDisabled() => Content?.SetActive(false);
}
