using System.Collections;
using CV.Core;
using CV.Ivra;
using CV.Util;
using Stage;
using Stage.UI;

namespace CV.Praxel;

/// <summary>
/// Plays one way through the game: presses buttons by their names, and waits for what the session tells of it. Offered to developers'
/// scenes.
/// </summary>
public class SimulatedInput : ScriptBehaviour
{
    private const string AutoBattle = "AutoBattleToggle";

    public void AutomatedDungeonBattleTesting() => StartRoutine(RunSimulatedInput());

    public IEnumerator RunSimulatedInput()
    {
        while (FindActive("TapToPlayButton")?.Get<Button>() is not { Interactable: true }) yield return Wait.Seconds(1);
        ClickOnButtonInScene("TapToPlayButton");
        yield return new WaitForEvent("show_TownDialog");
        ClickOnButtonInScene("BattleIsland");
        yield return new WaitForEvent("show_SimpleDungeonSelectDialog");
        ClickOnScrollerButtonInUI(UIManager.Instance!.MainLayerRoot!.SceneObject, "SimpleDungeonSelectDialog", 3);
        yield return new WaitForEvent("show_DungeonPregameDialog");
        ClickOnButtonInScene("EnterDungeonButton");
        yield return new WaitForEvent("navigation_complete");
        ClickOnButtonInScene(AutoBattle);
        EventAction watch = new EventAction(GameManager.UX!.Manager, OnAutoBattleChanged).Subscribe("auto_battle_changed");
        try
        {
            yield return new WaitForEvent("show_LootDisplayDialog");
        }
        finally
        {
            // Even where the routine is stopped.
            watch.Unsubscribe();
        }

        ClickOnButtonInUI(UIManager.Instance!.HighLayerRoot!.SceneObject, "LootDisplayDialog", "ButtonAffirmative");
    }

    /// <summary>Switches the automatic battle on again.</summary>
    public void OnAutoBattleChanged(IEventScope?[] scopes, Event e)
    {
        if (e is NamedEvent { Params: { } changes } && !changes.GetAs<bool>("new_value")) ClickOnButtonInScene(AutoBattle);
    }

    public void ClickOnButtonInScene(string name) => Click(FindActive(name));

    /// <inheritdoc cref="ClickOnButtonInScene"/>
    public void AttemptToClickOnButtonInScene(string name) => ClickOnButtonInScene(name);

    public void ClickOnButtonInUI(SceneObject root, string dialogName, string buttonName) =>
        Click(Utility.GetNamedChildSubstring(root, dialogName).GetNamedChild(buttonName));

    /// <summary>Clicks on a cell of the list in a dialog, which may have to be made for that.</summary>
    public void ClickOnScrollerButtonInUI(SceneObject root, string dialogName, int index)
    {
        SceneObject? dialog = Utility.GetNamedChildSubstring(root, dialogName);
        if (dialog?.Get<ICellProvider>() is { } cells && dialog.FindComponent<ScrollView>() is { } list)
            Click(cells.GetCellView(list, index, 0)?.SceneObject);
    }

    private static SceneObject? FindActive(string name) => Stage.Engine.Current.Scenes.Find(name);

    private static void Click(SceneObject? target) =>
        PointerEvents.Send<IClickHandler>(target, new PointerData(), static (handler, data) => handler.OnPointerClick(data));
}

/// <summary>Fills a list that has cells only for what is in sight.</summary>
public interface ICellProvider
{
    /// <param name="dataIndex">Of the element that the cell shows.</param>
    /// <param name="cellIndex">The cell's index among the cells in sight.</param>
    Component? GetCellView(ScrollView list, int dataIndex, int cellIndex);
}
