/*
 * Unlocks, lists and shows achievements through the Achievements facade, with the outcome shown as
 * rows or a message of the ResultsPanel.
 */
using Stage.UI;

namespace Ormelle;

/// <summary>Tries out achievements.</summary>
public class AchievementsPanel : ResultsPanel
{
    private string achievementName = "";

    protected override string ContentName => "AchievementsPanelContent";

    public void OnUnlockAchievement()
    {
        // Nothing is awaited, so the message below says only that the request was sent.
        Achievements.UnlockAchievement(achievementName);
        ShowMessage("Achievement unlock fired and forgotten!");
    }

    public async void ListAchievements()
    {
        AchievementsResult result = await Achievements.GetAchievements();
        // A missing list counts as an error even when the status is Ok.
        if (result.status != AchievementStatus.Ok || result.achievements is not { } achievements)
        {
            ShowMessage($"Error result, status: {result.status}");
            return;
        }

        RemoveRows();
        foreach (Achievement achievement in achievements) AddRow(("Name", achievement.name), ("isLocked", achievement.isLocked));
    }

    public void ShowAchievementsPanel() => Achievements.ShowAchievementsPanel();

    public void Exit() => Close();

    protected override void WhenStarted()
    {
        InputField field = Find("achievementNameInputField").Get<InputField>()!;
        field.OnChange.Add(text => achievementName = text);
        // The handler hears only of changes, so the text already in the field is taken over here.
        achievementName = field.Text;
    }
}
