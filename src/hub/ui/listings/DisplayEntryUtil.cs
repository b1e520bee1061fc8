using System;
using System.Collections.Generic;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;
using Stage.UI;

namespace CV.Hub.UI;

/// <summary>Has buttons whose clicks the handler of its page or tile takes.</summary>
public interface IButtonController
{
    void SetButtonHandler(HubActionPathButtonHandler handler);
}

/// <summary>A page, or a part of one, that knows what back and home mean.</summary>
public interface IHubNavigableView
{
    /// <returns>Whether it went there.</returns>
    bool NavigateRelative(NavigateRelativeType type);
}

public static class DisplayEntryUtil
{
    /// <summary>Tells all that is below an object which entry it is about, and who takes the clicks on its buttons.</summary>
    /// <param name="nextEntry">The entry that follows when this one is finished.</param>
    public static void SetEntryAndButtonHandler(
        SceneObject root, HubActionPathButtonHandler handler, ICatalogProviderEntry? entry, ICatalogProviderEntry? nextEntry = null)
    {
        SetEntry(root, entry);
        SetButtonHandler(root, handler);
        ReInitializeAll(root, handler, entry, nextEntry);
    }

    public static void SetEntry(SceneObject root, ICatalogProviderEntry? entry) => ForEach<IDisplayCatalogEntry>(root, part => part.SetCatalogEntry(entry));

    public static void SetButtonHandler(SceneObject root, HubActionPathButtonHandler handler) =>
        ForEach<IButtonController>(root, part => part.SetButtonHandler(handler));

    /// <summary>Each button keeps its path, and leads to these entries.</summary>
    public static void ReInitializeAll(
        SceneObject root, HubActionPathButtonHandler handler, ICatalogProviderEntry? entry, ICatalogProviderEntry? nextEntry) =>
        ForEach<Button>(root, button =>
        {
            if (PathOf(button) is not { } path) return;
            path.ReInitialize(path.actionPath, [entry, nextEntry]);
            handler.AddOrReplaceButton(button);
        });

    /// <summary>Null for a button that does something else.</summary>
    internal static HubActionPathBehaviour? PathOf(Button button) =>
        (button as HubActionPathButtonBehaviour)?.ActionPath ?? button.SceneObject.Get<HubActionPathBehaviour>();

    /// <summary>The first view below a page that goes there; the page itself isn't asked.</summary>
    internal static bool NavigateBelow(SceneObject root, IHubNavigableView page, NavigateRelativeType type)
    {
        List<IHubNavigableView> views = [];
        root.GetAllBelow(views);
        return views.Exists(view => view != page && view.NavigateRelative(type));
    }

    /// <summary>From the top down, inactive ones too.</summary>
    private static void ForEach<T>(SceneObject root, Action<T> tell) where T : class
    {
        List<T> parts = [];
        root.GetAllBelow(parts, includeInactive: true);
        foreach (T part in parts) tell(part);
    }
}
