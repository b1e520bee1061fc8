namespace CV.Hub.UI;

/// <summary>The menu over a story.</summary>
public class GlobalStoryMenuDialog : HubGenericDialog
{
    public const string Address = "hub/ui/Dialogs/Menus/GlobalStory/GlobalStoryMenu_Main.prefab";
}

/// <summary>The settings over a story.</summary>
public class GlobalStorySettingsDialog : HubGenericDialog;

/// <summary>The same languages, with a look that fits over a story.</summary>
public class GlobalStoryLocSettingsDialog : HubLocSettingsDialog;
