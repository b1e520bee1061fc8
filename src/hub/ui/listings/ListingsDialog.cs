using System.Linq;
using CV.Core;
using CV.Engine;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core;
using CV.Praxel;

namespace CV.Hub.UI;

/// <summary>The catalog page.</summary>
public class ListingsDialog : TitleDialog, IEventHandler, IHubNavigableView
{
    /// <summary>Takes the clicks on all buttons of the page, those of its tiles too.</summary>
    public HubActionPathButtonHandler ButtonHandler { get; } = new();

    public override void Cleanup()
    {
        ButtonHandler.Cleanup();
        GameManager.UX?.Manager?.RemoveHandler(this);
        base.Cleanup();
    }

    public virtual void OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is HubEvent)
        {
            if (happened is HubNavigateRelativeEvent way && NavigateRelative(way.NavigateActionType)) way.SuccessCallback?.Invoke();
        }
        else if (happened.Names is { } names && (names.Contains("playepisode") || names.Contains("restartseries")))
        {
            CVAudioManager.SetMusic("silence");
        }
    }

    public bool NavigateRelative(NavigateRelativeType type) => DisplayEntryUtil.NavigateBelow(SceneObject, this, type);

    protected override void WhenWoken()
    {
        base.WhenWoken();
        ButtonHandler.Initialize(SceneObject);
        if (GameManager.UX?.Manager is { } events)
        {
            events.AddSubscription(this, HubScopedSubscription.Instance);
            events.AddSubscriber("playepisode", this);
            events.AddSubscriber("restartseries", this);
        }

        CVAudioManager.SetMusic("ambient_loop");
    }
}
