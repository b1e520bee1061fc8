using System;
using System.Linq;
using Stage;
using Stage.Text;
using Stage.UI;

namespace CV.Praxel;

/// <summary>A widget that belongs to a value.</summary>
public abstract class RequestWidget : CloneableWidget
{
    protected IDebugAPI API { get; private set; } = null!;

    /// <summary>Shows the value.</summary>
    [Authored]
    public MeshText? RequestLabel { get; set; }

    protected bool Subscribed { get; private set; }

    public abstract DebugRequest Request { get; }

    public override void SetupSelf(SetupWidgetData data)
    {
        base.SetupSelf(data);
        API = data.API;
        Request.pathID = DataReader.GetValueFromData<string>(data.widgetData, "pathID");
    }

    /// <summary>The default where the value can't be read: the log says why.</summary>
    public virtual T? GetValueFromGame<T>() => Read<T>(Request);

    /// <summary>Shows the value as it is now.</summary>
    public virtual void UpdateWidget() => ShowText(TextOf(GetValueFromGame<object>()) ?? "-");

    /// <summary>From now on it shows the value anew after each request.</summary>
    public void SubscribeToLabelUpdate()
    {
        API.RequestReceivedAction += UpdateWidget;
        Subscribed = true;
    }

    public void UnsubscribeToLabelUpdate()
    {
        if (Subscribed) API.RequestReceivedAction -= UpdateWidget;
        Subscribed = false;
    }

    protected override void WhenDestroyed() => UnsubscribeToLabelUpdate();

    protected void ShowText(string text)
    {
        if (RequestLabel is not null) RequestLabel.Text = text;
    }

    /// <summary>
    /// Fills a drop-down list with elements, behind an entry that chooses none. The choice stays, without an event, while its element is
    /// there; false where it is gone.
    /// </summary>
    private protected static bool Offer(ChoiceList? list, string none, object?[] elements, object?[] before)
    {
        if (list is null) return true;
        int choice = list.Value, index = choice;
        list.Clear();
        list.Add([none, .. elements.Select(static element => TextOf(element) ?? "NULL")]);
        if (choice == 0) return true;
        object? chosen = before[choice - 1];
        if (index > elements.Length || !Equals(elements[index - 1], chosen)) index = Array.IndexOf(elements, chosen) + 1;
        list.SetSilently(index);
        return index > 0;
    }

    private protected T? Read<T>(DebugRequest request)
    {
        try
        {
            return API.GetValueFromLocation<T>(request);
        }
        catch (Exception error)
        {
            Log.Error($"Invalid request. {Describe(error)}");
            return default;
        }
    }
}
