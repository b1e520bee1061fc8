/*
 * Checks which dialogs are on screen as the hub goes from one flow state to another. Each nested
 * state lists the dialog controls it wants; the tests request states, let frames run and compare
 * the dialogs below the UI root with what is expected. Hooks from the base class slow a dialog's
 * leaving or make its steps throw. The last test mixes requests, delays and failures at random and
 * checks that screen and current state agree in the end.
 */
using System.Collections.Generic;
using System.Linq;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.App.FlowStates;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Hub.UI;
using CV.Praxel;
using Lyrra.Tests.Presentation;
using Stage;
using Xunit;

namespace Lyrra.Tests.Hub;

public class DialogFlowTests : DialogTest
{
    /// <summary>
    /// The random test passes these as types, so HubFlow has to create a new state for each
    /// request.
    /// </summary>
    private static readonly System.Type[] _states = [typeof(Catalog), typeof(Story), typeof(Stacked), typeof(Empty)];

    /// <summary>
    /// The UX object is static; Dispose takes it away again, so that no other test inherits it.
    /// </summary>
    public DialogFlowTests() => GameManager.UX = new GameUX { Manager = new UXManager(null) };

    /// <summary>The dialogs that there are; those in brackets can't be seen.</summary>
    private string Shown => string.Join(' ', UI.Transform.Children.Select(static child => child.SceneObject.Get<DialogBase>()!)
        .Select(Name).Order());

    public override void Dispose()
    {
        GameManager.UX = null;
        base.Dispose();
    }

    [Fact]
    public void States_hand_their_dialogs_on()
    {
        Go(new Catalog());
        // The names are sorted, so the order in which dialogs arrive doesn't matter. Tip is there
        // but hidden, because Catalog's control has showOnEnter set to false.
        Assert.Equal("(Tip) Card Page", Shown);
        Page page = Find<Page>();
        Card card = Find<Card>();
        List<string> happened = [];
        // Set only now, so that the list holds what the second change does and not how the first
        // dialogs came.
        Dialog.Happens = (dialog, what) => happened.Add($"{dialog.GetType().Name} {what}");
        Go(new Story());
        Assert.Equal("Card Page Question", Shown);
        // Both states want Page with the same settings, so the same object stays and goes through
        // no step at all. Story's Card control is built with other arguments, and its Card is a
        // new object.
        Assert.Equal((page, false), (Find<Page>(), card == Find<Card>()));
        Assert.DoesNotContain(happened, step => step.StartsWith("Page"));
        Go(new Empty());
        Assert.Equal("", Shown);
    }

    [Fact]
    public void Stacked_states_keep_what_lies_below()
    {
        UI.RegisterDialogType<HubSettingsDialog>(UI.Transform, Address, DialogMode.Fullscreen);
        Go(new Catalog());
        Page page = Find<Page>();
        Go(new SettingsFlowState());
        Assert.Equal("(Tip) Card HubSettingsDialog Page", Shown);
        Go(new SettingsFlowState());
        // Stacking the same state twice gives two dialogs, not one that is shared.
        Assert.Equal("(Tip) Card HubSettingsDialog HubSettingsDialog Page", Shown);
        bool isTaken = false;
        GameManager.UX!.Manager.Publish(new HubNavigateRelativeEvent("test", NavigateRelativeType.None) { SuccessCallback = () => isTaken = true });
        // No frame runs after Publish, so the callback must have been called before it returned.
        Assert.True(isTaken);
        // A state that isn't stacked clears both settings dialogs, but takes over the Page that
        // lay beneath them.
        Go(new Catalog());
        Assert.Equal((page, "(Tip) Card Page"), (Find<Page>(), Shown));
    }

    /// <summary>The player gets on without them.</summary>
    [Fact]
    public void Dialogs_that_do_not_come_are_left_out()
    {
        UI.RegisterDialogType<Card>(UI.Transform, "broken", DialogMode.Popup);
        Go(new Catalog());
        Assert.Equal("(Tip) Page", Shown);
        // Registering the type again replaces the broken address. From here on Card can be loaded,
        // and what keeps it away is the exception before it is shown.
        UI.RegisterDialogType<Card>(UI.Transform, Address, DialogMode.Popup);
        Dialog.Happens = static (dialog, what) =>
        {
            if (dialog is Card && what == "pre_show") throw new System.InvalidOperationException("It fails.");
        };
        // Catalog has to be left first, so that entering it again goes through the loading of Card
        // with the new address.
        Go(new Empty());
        Go(new Catalog());
        Assert.Equal("(Tip) Page", Shown);
        Go(new Unknown());
        Assert.Equal("", Shown);
        TakeLog();
    }

    [Fact]
    public void A_dialog_that_comes_too_late_has_no_state_any_more()
    {
        HubFlow.Instance.RequestFlowState(new Catalog());
        // No frame lies between the two requests, so Catalog's dialogs can't have come yet. The 30
        // frames then give them time to arrive, and none may remain.
        HubFlow.Instance.RequestFlowState(new Empty());
        Assert.Empty(UI.Transform.Children);
        Engine.Run(frames: 30);
        Assert.Equal("", Shown);

        // A dialog that doesn't go holds nothing up.
        Go(new Story());
        Dialog.TimeToGo = static () => 1000_000;
        Task<bool> change = HubFlow.Instance.RequestFlowStateAsync(new Empty());
        // The dialog would need far longer than the test runs, so the change has to give up on it:
        // not yet after 540 frames, but by 660.
        Engine.Run(frames: 9 * 60);
        Assert.False(change.IsCompleted);
        Engine.Run(frames: 2 * 60);
        Assert.True(change.IsCompleted);
    }

    /// <summary>However requests and dialogs come together, in the end the player sees the dialogs of the current state, and no others.</summary>
    [Fact]
    public void Every_way_ends_with_the_right_dialogs()
    {
        // The fixed seed makes the run repeatable. The hooks draw from the same generator, so one
        // more or one fewer draw anywhere changes all that follows.
        var random = new System.Random(7);
        Dialog.TimeToGo = () => random.Next(12);
        string[] failing = ["pre_show", "show", "hide", "cleanup"];
        Dialog.Happens = (_, what) =>
        {
            // The number is drawn first, for steps that can't fail as well; about one in fifteen
            // of those listed throws.
            if (random.Next(15) == 0 && System.Array.IndexOf(failing, what) >= 0) throw new System.InvalidOperationException("It fails.");
        };
        for (int run = 0; run < 300; run++)
        {
            // One to six requests with zero to eight frames between them, while a dialog takes up
            // to eleven to go. Many requests thus fall into a change that is still running.
            for (int i = random.Next(1, 7); i > 0; i--)
            {
                HubFlow.Instance.RequestFlowState(_states[random.Next(_states.Length)]);
                Engine.Run(frames: random.Next(9));
            }

            // Now and then the hub ends in the middle of things. There is nothing to compare then,
            // and the next run starts with a new hub.
            if (random.Next(9) == 0)
            {
                HubFlow.Cleanup();
                foreach (Transform child in UI.Transform.Children) child.SceneObject.Destroy();
                continue;
            }

            // Sixty frames let the running change, and a request that may wait behind it, come to
            // rest before the comparison.
            Engine.Run(frames: 60);
            List<IDialogControlFlow> controls = (HubFlow.Instance.CurrentFlowState as BaseDialogHubFlowState)?.DialogFlowControls ?? [];
            // A control whose dialog failed has no current one and is dropped by OfType, so it
            // must be missing on screen too. The run number is on both sides only to appear in the
            // message when the test fails.
            Assert.Equal(
                (run, string.Join(' ', controls.Select(static control => control.CurrentDialog).OfType<DialogBase>().Select(Name).Order())),
                (run, Shown));
        }

        TakeLog();
    }

    private static string Name(DialogBase dialog) => dialog.IsShowing ? dialog.GetType().Name : $"({dialog.GetType().Name})";

    /// <summary>
    /// The change must end without an exception within ten frames; whether its answer is true isn't
    /// looked at.
    /// </summary>
    private void Go(IHubFlowStateAsync state)
    {
        Task<bool> change = HubFlow.Instance.RequestFlowStateAsync(state);
        Engine.Run(frames: 10);
        Assert.True(change.IsCompletedSuccessfully);
    }

    /// <summary>
    /// Hidden dialogs are found too. If there is none of this type, First throws and the test
    /// fails.
    /// </summary>
    private T Find<T>() where T : DialogBase => UI.Transform.Children.Select(static child => child.SceneObject.Get<T>()).OfType<T>().First();

    private sealed class Catalog : BaseDialogHubFlowState
    {
        /// <summary>
        /// The list is made once for each state object, so a state keeps its controls, while two
        /// Catalogs have separate ones.
        /// </summary>
        public override List<IDialogControlFlow> DialogFlowControls { get; } =
            [new DialogFlowControl<Page>(), new DialogFlowControl<Card>(), new DialogFlowControl<Tip>(showOnEnter: false)];
    }

    private sealed class Story : BaseDialogHubFlowState
    {
        public override List<IDialogControlFlow> DialogFlowControls { get; } =
            [new DialogFlowControl<Page>(), new DialogFlowControl<Card>(Fading, true), new DialogFlowControl<Question>()];
    }

    private sealed class Stacked : BaseStackedDialogHubFlowState
    {
        public override List<IDialogControlFlow> DialogFlowControls { get; } = [new DialogFlowControl<Question>()];
    }

    private sealed class Unknown : BaseDialogHubFlowState
    {
        public override List<IDialogControlFlow> DialogFlowControls { get; } = [new DialogFlowControl<MessageBox>()];
    }

    private sealed class Empty : BaseDialogHubFlowState;
}
