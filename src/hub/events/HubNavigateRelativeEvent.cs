namespace CV.Hub.Core;

/// <summary>The player goes back, or home. What that means is up to the page on display, which then calls the success callback.</summary>
public class HubNavigateRelativeEvent(string? source, NavigateRelativeType navigateActionType) : HubEvent(source)
{
    public static new string Name => "HubNavigateRelative";

    public NavigateRelativeType NavigateActionType { get; } = navigateActionType;
}

public enum NavigateRelativeType
{
    None = 0,
    Back = 1,
    Home = 2,
}
