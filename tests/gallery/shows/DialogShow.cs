/*
 * Copies one built-in dialog template at a time onto a stage object and fills the parts it finds
 * there with sample content. WhenStarted shows the example at the authored index, and Next moves
 * that index on and shows the next one. Show empties the stage first, then looks parts up by name
 * and passes over many that are missing, so one routine serves templates of different structure.
 * For a title dialog it also starts a routine that finishes the work two frames later.
 */
using System;
using System.Collections;
using System.Linq;
using CV.Praxel;
using Stage;
using Stage.Drawing;
using Stage.Text;
using Stage.UI;

namespace Gallery;

/// <summary>Shows the dialogs' templates one after the other, with short and very long texts in English and in German.</summary>
internal sealed class DialogShow : ScriptBehaviour
{
    private const string Long = "The letter is longer than you thought, and the lamp burns low. You turn a page, and then another one. "
        + "Somewhere below, a door is opened and closed again.\n\n";

    /// <summary>
    /// Template is a path below "UI/". Buttons go by position to the children of the template's
    /// button row, so an empty string keeps a place without giving it a label.
    /// </summary>
    private static readonly (string Template, string Title, string Text, string[] Buttons)[] _examples =
    [
        ("Dialogs/MessageBox", "A knock", "Somebody is at the door.", ["", "Open"]),
        ("Dialogs/MessageBox", "Verbindung unterbrochen", "Der Server antwortet gerade nicht. Dein Fortschritt ist gesichert.", ["Abbrechen", "Erneut versuchen"]),
        ("Dialogs/MessageBox", "Datenschutzgrundverordnungserklärung", Long + Long + Long + Long, ["Benachrichtigungen", "Einverstanden"]),
        ("Dialogs/MessageBox", "", "No title, and one answer.", ["", "OK"]),
        ("Dialogs/ImageMessageBox", "A view", "You can see the whole valley from here.", ["Not now", "Look closer"]),
        ("Dialogs/ScriptedDialog", "The letter", "You know the hand that wrote it, and you know what it wants.", ["Read it.", "Burn it.", "Verstecke ihn unter der losen Diele, bevor jemand hereinkommt, und tu so, als wäre nichts gewesen."]),
        ("Dialogs/ScriptedDialog", "The letter", Long + Long + Long + Long, ["Read it.", "Burn it.", "Hide it.", "Eat it.", "Fold it.", "Sing it."]),
        ("Dialogs/ScriptedPopup", "Fundstück", "Ein Schlüssel, noch warm.", ["Einstecken", "Liegen lassen"]),
        ("Dialogs/ScriptedExclusivePopup", "", "Is that your voice?", ["Yes."]),
        ("Dialogs/TemplateDialog", "Settings", "", []),
        ("Base/TitleDialog", "", "", []),
        ("Dialogs/LoadingIndicator", "", "Connecting", []),
        ("Dialogs/PopupDialog", "Eine Brücke bauen?", "Sie hält ein Leben lang, wenn du gutes Holz nimmst.", ["Lieber nicht", "Bauen"]),
        ("Dialogs/PopupDialog_Input", "A name for the boat", "It will be painted on the bow.", ["", "Paint it"]),
        ("Dialogs/NotificationPrompt", "Shall I call you?", "I can tell you when the next chapter is there.", ["No, thanks", "Yes, please"]),
        ("Dialogs/Toaster", "A new chapter", "The Marrowfen Weather Office goes on.", ["Open"]),
        ("Dialogs/Widgets/DebugButton", "", "", ["Open the gate"]),
    ];

    [Authored] private SceneObject? _stage = null;

    /// <summary>The one that is shown.</summary>
    [Authored] private int _example = 0;

    public void Next()
    {
        // There are 17 examples, so after index 16 comes (16 + 1) % 17 = 0.
        _example = (_example + 1) % _examples.Length;
        Show();
    }

    protected override void WhenStarted() => Show();

    /// <summary>The dialog's first frame would take the invitation back.</summary>
    private static IEnumerator Invite(TitleDialog title)
    {
        yield return null;
        yield return null;
        LoadingBar.Hide();
        title.SetCVID("12345");
        title.ShowTapToPlay(true);
        title.TapToPlayLabel!.Text = "Tap to play";
    }

    private void Show()
    {
        // ToArray takes a snapshot, because destroying a child at once changes the collection that
        // is being walked.
        foreach (Transform before in _stage!.Transform.Children.ToArray()) before.SceneObject.DestroyNow();
        (string template, string title, string text, string[] buttons) = _examples[_example];
        SceneObject shown = Engine.Current.Assets.LoadBuiltIn<SceneObject>($"UI/{template}")!.Copy(_stage.Transform);
        // Goes straight to the revealed state and full alpha, so that a template that begins
        // transparent can be seen without its usual opening.
        shown.Get<TransitionManager>()?.RevealImmediate();
        if (shown.Get<CanvasGroup>() is { } group) group.Alpha = 1;
        // A toaster offers its labels as properties. For other templates the same text is written
        // to both "text" and "message", and Write ignores a name that the template lacks.
        if (shown.Get<Toaster>() is { } toaster)
        {
            (toaster.TitleLabel!.Text, toaster.MessageLabel!.Text) = (title, text);
            Image icon = Find("Icon")!.Get<Image>()!;
            icon.SceneObject.SetActive(true);
            icon.Sprite = Engine.Current.Assets.LoadBuiltIn<Sprite>("UI/Icons/bell");
        }
        else
        {
            Write("title", title);
            Write("text", text);
            Write("message", text);
        }

        if (Find("picture")?.Get<Image>() is { } picture) picture.Sprite = Engine.Current.Assets.LoadBuiltIn<Sprite>("UI/Evening/sky");
        if (Find("Speaker")?.Get<Image>() is { } speaker) speaker.Sprite = Engine.Current.Assets.LoadBuiltIn<Sprite>("UI/Base/Sprites/FTUE_FTUEChar_Intro");
        if (shown.Get<TitleDialog>() is { } start)
        {
            // The bar is set up before the routine starts, since Invite hides it again.
            LoadingBar.Setup(LoadingBar.LoadingStates.Login);
            StartRoutine(Invite(start));
        }

        if (Find("Reward icon")?.Get<Image>() is { } reward) reward.Sprite = Engine.Current.Assets.LoadBuiltIn<Sprite>("UI/Icons/star");
        Write("Reward label", "You get");
        Write("Amount", "20");
        if (Find("contents") is { } contents) contents.SetActive(true);
        if (Find("Costs") is { } costs)
        {
            costs.SetActive(true);
            foreach ((string icon, string name, string amount) in (ReadOnlySpan<(string, string, string)>)[("star", "Sterntaler", "12 / 5"), ("bell", "Glockenblumenblätter", "1 / 3")])
            {
                SceneObject cost = Engine.Current.Assets.LoadBuiltIn<SceneObject>("UI/Widgets/Cost")!.Copy(costs.Transform);
                // The local Find searches from the dialog's root, where it could meet the first
                // cost's parts again; searching from the copy keeps each cost's icon, name and
                // amount its own.
                UIHelperExtensions.Find(cost.Transform, "Icon")!.Get<Image>()!.Sprite = Engine.Current.Assets.LoadBuiltIn<Sprite>($"UI/Icons/{icon}");
                (UIHelperExtensions.Find(cost.Transform, "Name")!.Get<MeshText>()!.Text, UIHelperExtensions.Find(cost.Transform, "Amount")!.Get<MeshText>()!.Text) = (name, amount);
            }
        }

        // The first match wins: "choices", then "buttons", then the stage itself if the template
        // is a bare button, which is then the stage's child. Without a match row is null, the
        // comparison with a null count is false, and the loop doesn't run.
        Transform? row = Find("choices")?.Transform ?? Find("buttons")?.Transform ?? (shown.Get<Button>() is null ? null : _stage.Transform);
        for (int i = 0; i < row?.Children.Count; i++)
        {
            string label = i < buttons.Length ? buttons[i] : "";
            // With ["", "OK"] in "buttons", child 0 is switched off and child 1 reads "OK";
            // children past the array's end count as empty and go off too. In other rows nothing
            // is switched, and a child without a label keeps the template's text.
            if (row.Name == "buttons") row.Children[i].SceneObject.SetActive(label.Length > 0);
            if (label.Length > 0) row.Children[i].SceneObject.GetBelow<MeshTextUI>(includeInactive: true)!.Text = label;
        }

        SceneObject? Find(string name) => UIHelperExtensions.Find(shown.Transform, name);

        void Write(string name, string words)
        {
            if (Find(name)?.Get<MeshText>() is { } label) label.Text = words;
        }
    }
}
