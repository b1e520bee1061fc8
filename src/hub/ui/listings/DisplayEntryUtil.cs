using System;
using CV.Hub.Behaviours.ActionPaths;
using CV.Hub.Core;
using CV.Hub.Core.DataProviders.Catalog.Models.Interfaces;
using Stage;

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
    /// <param name="nextEntry">What comes after a finished one.</param>
    public static void SetEntryAndButtonHandler(
        SceneObject root, HubActionPathButtonHandler handler, ICatalogProviderEntry? entry, ICatalogProviderEntry? nextEntry = null) =>
        throw new NotImplementedException("DisplayEntryUtil.SetEntryAndButtonHandler is missing");
}
