/*
 * Checks the order and the robustness of the hub's state changes: one change at a time, one
 * request waiting behind it, a history to go back through, and time limits on whatever holds a
 * change up. The nested states write each call into the static list _steps together with the state
 * that was current at that moment, and the test class adds the enter and exit events it receives
 * as a subscriber. Most tests check tasks directly after a request, because a change with nothing
 * to wait for finishes without a frame. Where time matters, they count engine frames.
 */
using System;
using System.Collections.Generic;
using System.Threading.Tasks;
using CV.Core;
using CV.Hub.Core;
using CV.Hub.Core.Flow;
using CV.Hub.Core.Util;
using CV.Praxel;
using Stage.Platform;
using Stage.Tests;
using Xunit;

namespace Lyrra.Tests.Hub;

using Event = CV.Core.Event;
using Task = System.Threading.Tasks.Task;

public class HubFlowTests : EngineTest, IEventHandler
{
    /// <summary>
    /// Static because the nested states write to it through Note. The constructor clears it, since
    /// xUnit makes a new object for each test but static fields stay.
    /// </summary>
    private static readonly List<string> _steps = [];

    public HubFlowTests()
    {
        _steps.Clear();
        GameManager.UX = new GameUX { Manager = new UXManager(null) };
        GameManager.UX.Manager.AddSubscription(this, HubScopedSubscription.Instance);
    }

    /// <summary>
    /// Reads the instance at each use instead of keeping it, so after HubFlow.Cleanup a test goes
    /// on with whatever Instance gives then.
    /// </summary>
    private static IHubFlow Flow => HubFlow.Instance;

    public override void Dispose()
    {
        GameManager.UX = null;
        base.Dispose();
    }

    void IEventHandler.OnEvent(IEventScope?[] scopes, Event happened)
    {
        if (happened is HubFlowStateEvent change) Note($"{change.GetType().Name} {change.FlowState}");
    }

    [Fact]
    public void One_state_goes_and_the_next_one_comes()
    {
        // The 1 is passed on as init data and appears in A's initialize step.
        Assert.True(Done(Flow.RequestFlowStateAsync(new First(), 1)));
        Assert.True(Done(Flow.RequestFlowStateAsync(new Second())));
        // B is initialized while A is still current, so a refusal at that point leaves A in place.
        // After that B becomes current, and only then does A hear of its exit. The empty places
        // are null states and missing init data.
        Assert.Equal(
            [
                "A initialize 1 during ", "HubFlowStateEnterEvent A during A", "A enter after  during A",
                "B initialize  during A", "HubFlowStateExitEvent A during B", "A exit to B during B", "HubFlowStateEnterEvent B during B",
                "B enter after A during B",
            ], _steps);
    }

    [Fact]
    public void During_a_change_one_request_waits()
    {
        // Enter doesn't return until Work is set, which keeps the change open for as long as the
        // test needs.
        var slow = new First { Work = new() };
        Task<bool> first = Flow.RequestFlowStateAsync(slow);
        Task<bool> second = Flow.RequestFlowStateAsync(new Second()), third = Flow.RequestFlowStateAsync(new First());
        // There is room for one waiting request, and the second has it. The third is answered with
        // false at once and isn't kept for later.
        Assert.False(Done(third));
        Assert.Equal(["HUB: Flow State is already changing, ignoring."], TakeLog());
        Engine.Run(frames: 9);
        Assert.False(first.IsCompleted || second.IsCompleted);
        slow.Work.SetResult();
        Assert.True(Done(first));
        // The request that waits takes a frame, and another one in which a new request comes first.
        Engine.Run(frames: 1);
        // The new request goes ahead of the one that has been waiting; that one follows a frame
        // later, and so B is current at the end.
        Assert.True(Done(Flow.RequestFlowStateAsync(new Third())));
        Engine.Run(frames: 1);
        Assert.True(Done(second));
        Assert.Equal("B", $"{Flow.CurrentFlowState}");
    }

    [Fact]
    public void A_click_that_had_to_wait_leads_nowhere_where_the_player_is_by_then()
    {
        var slow = new First { Work = new() };
        Flow.RequestFlowState(slow);
        // This click falls into the open change and has to wait. The late one, a frame later, is
        // carried out at once and comes before it.
        HubFlow.Navigate(typeof(Second), "early");
        slow.Work.SetResult();
        Engine.Run(frames: 1);
        HubFlow.Navigate(typeof(Second), "late");
        IHubFlowStateAsync? page = Flow.CurrentFlowState;
        Engine.Run(frames: 5);
        // Both clicks lead to the same type, so the name alone proves nothing. It must be the same
        // object: had the early click been carried out after all, another B would stand here.
        Assert.Equal(("B", page), ($"{page}", Flow.CurrentFlowState));
    }

    [Fact]
    public void The_way_back_is_known()
    {
        for (int i = 0; i < 25; i++) Flow.RequestFlowState(i % 2 == 0 ? typeof(First) : typeof(Second), i);
        // The last request was number 24, so 0 steps back means number 23, which is odd and
        // therefore Second.
        Assert.Equal(typeof(Second), Flow.GetPreviousFlowStateRequest(0)!.FlowStateType);
        // Twenty steps further back is 23 - 20 = 3. Number 2 is already forgotten, so the history
        // reaches back over 21 requests before the current one.
        Assert.Equal([3], Flow.GetPreviousFlowStateRequest(20)!.InitData!);
        Assert.Null(Flow.GetPreviousFlowStateRequest(21));
        _steps.Clear();
        Flow.RequestPreviousFlowState(0, null);
        Assert.Equal("B initialize 23 during A", _steps[0]);
        // When the history doesn't go back that far, the second argument is used instead; if that
        // is null too, a line is logged and the state stays.
        Flow.RequestPreviousFlowState(99, new HubFlowStateRequest(typeof(Third), null));
        Assert.Equal("C", $"{Flow.CurrentFlowState}");
        Flow.RequestPreviousFlowState(99, null);
        Assert.Equal(["HUB: Unable to request null state."], TakeLog());
    }

    /// <summary>Whatever a state does, the next request is carried out.</summary>
    [Fact]
    public void Bad_states_stop_nothing()
    {
        Flow.RequestFlowState(new First());
        // A null state, one that returns false and one that throws are treated alike: the answer
        // is false, and A remains current.
        IHubFlowStateAsync?[] refused = [null, new Third { Refuses = true }, new Third { FailsAt = "initialize" }];
        foreach (IHubFlowStateAsync? state in refused)
        {
            Assert.False(Done(Flow.RequestFlowStateAsync(state!)));
            Assert.Equal("HUB: Flow State failed to initialize.", TakeLog()[^1]);
        }

        // Neither type can be made into a state: string isn't one, and Picky has no constructor
        // without parameters. Both requests pass without an exception for the caller.
        Flow.RequestFlowState(typeof(string));
        Flow.RequestFlowState(typeof(Picky));
        Assert.Equal("A", $"{Flow.CurrentFlowState}");
        // Once a state has been initialized, a failure no longer stops the change. The answer is
        // true although entering B throws, and First still comes although leaving C throws.
        Assert.True(Done(Flow.RequestFlowStateAsync(new Second { FailsAt = "enter" })));
        Assert.True(Done(Flow.RequestFlowStateAsync(new Third { FailsAt = "exit" })));
        Assert.True(Done(Flow.RequestFlowStateAsync(new First())));
        Assert.Equal(2, TakeLog().Count);
    }

    [Fact]
    public void Changes_wait_for_holders_but_not_for_ever()
    {
        var holder = new Holder { HoldStateChange = true };
        Flow.RegisterHoldFlowState(holder);
        Task<bool> change = Flow.RequestFlowStateAsync(new First());
        Engine.Run(frames: 60);
        // The holder is asked before anything else happens, so not even initialize has been
        // called.
        Assert.Empty(_steps);
        holder.HoldStateChange = false;
        Engine.Run(frames: 1);
        Assert.True(Done(change));

        holder.HoldStateChange = true;
        change = Flow.RequestFlowStateAsync(new Second());
        // After 540 frames the change still waits, and after 601 it has gone on in spite of the
        // holder, leaving one line in the log.
        Engine.Run(frames: 9 * 60);
        Assert.False(change.IsCompleted);
        Engine.Run(frames: 61);
        Assert.True(Done(change));
        Assert.Single(TakeLog());
    }

    /// <summary>The next hub must not hear of it.</summary>
    [Fact]
    public void What_waits_when_the_hub_ends_never_goes_on()
    {
        var slow = new First { Work = new() };
        Task<bool> running = Flow.RequestFlowStateAsync(slow), waiting = Flow.RequestFlowStateAsync(new Second());
        // This ends the hub with one change open and one request waiting. Completing the work
        // afterwards must wake neither, so both tasks stay open for good and no state becomes
        // current.
        HubFlow.Cleanup();
        slow.Work.SetResult();
        Engine.Run(frames: 9);
        Assert.False(running.IsCompleted || waiting.IsCompleted);
        Assert.Null(Flow.CurrentFlowState);
        Assert.True(Done(Flow.RequestFlowStateAsync(new Third())));
    }

    [Fact]
    public void Limits_count_the_time_in_which_the_program_can_do_something()
    {
        var never = new TaskCompletionSource<bool>();
        Task<(bool, bool TimedOut)> wait = HubAsyncUtil.AwaitWithTimeoutReturn(never.Task, 10);
        Engine.Run(frames: 1);
        Platform.Send(new PlatformEvent(PlatformEventKind.Paused));
        Engine.Run(frames: 1);
        // The jump in time lies between pause and resume, and the wait is still open 60 frames
        // later, so paused time doesn't count towards the limit of 10.
        Platform.Skip(600);
        Platform.Send(new PlatformEvent(PlatformEventKind.Resumed));
        Engine.Run(frames: 60);
        Assert.False(wait.IsCompleted);

        // While the player is being asked something the limit stands still as well, for the jump
        // and for the frames that run inside the block.
        using (HubAsyncUtil.AskPlayer())
        {
            Platform.Skip(600);
            Engine.Run(frames: 60);
        }

        Assert.False(wait.IsCompleted);
        // With neither a pause nor a question, 600 more frames are enough to use up the limit.
        Engine.Run(frames: 10 * 60);
        Assert.Equal((false, true), Done(wait));

        // A task that is already complete wins even against a limit of 0, while an open one loses
        // at once.
        Assert.Equal((true, false), Done(HubAsyncUtil.AwaitWithTimeoutReturn(Task.FromResult(true), 0)));
        Assert.False(Done(HubAsyncUtil.AwaitWithTimeout(never.Task, 0)));
        var error = new InvalidOperationException();
        // The cast picks the overload for a plain Task, which swallows the exception and
        // completes. The overload with a result, on the next line, passes the same exception on.
        Assert.True(HubAsyncUtil.AwaitWithTimeout((Task)Task.FromException<bool>(error), 1).IsCompletedSuccessfully);
        Assert.Equal(error, HubAsyncUtil.AwaitWithTimeout(Task.FromException<bool>(error), 1).Exception!.InnerException);
    }

    [Fact]
    public void Listeners_hear_of_their_own_states()
    {
        List<string> heard = [];
        using (var listener = new FlowStateListener())
        {
            listener.AddListenerForFlowStateEnter<First>(_ =>
            {
                heard.Add("enter");
                // Added while the event is being delivered, so it is first heard when First is
                // entered the next time. That second time adds another one, which no longer gets a
                // turn.
                listener.AddListenerForFlowStateEnter<First>(_ => heard.Add("late"));
            });
            listener.AddListenerForFlowStateEnter<First>(_ => heard.Add("too"));
            listener.AddListenerForFlowStateExit<First>(_ => heard.Add("exit"));
            // Listeners go by the exact type: State is the base of all states here, yet "state" is
            // never heard.
            listener.AddListenerForFlowStateEnterOrExit<State>(_ => heard.Add("state"));
            listener.AddListenerForFlowStateEnterOrExit<Second>(_ => heard.Add("second"));
            Flow.RequestFlowState<First>();
            Flow.RequestFlowState<Second>();
            Flow.RequestFlowState<First>();
        }

        // The listener has been disposed, so this change, which would bring "exit" and "second",
        // adds nothing.
        Flow.RequestFlowState<Second>();
        Assert.Equal("enter too exit second second enter too late", string.Join(' ', heard));
    }

    /// <summary>
    /// Runs no frame on purpose: the task must be complete already. GetResult throws a failed
    /// task's own exception, not one wrapped in an AggregateException.
    /// </summary>
    private static T Done<T>(Task<T> task)
    {
        Assert.True(task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Reads the current state at the moment of the step, which is how the tests see when the
    /// change takes effect. Without a state the text ends after "during ".
    /// </summary>
    private static void Note(string step) => _steps.Add($"{step} during {Flow.CurrentFlowState}");

    private sealed class Holder : IHoldHubFlowState
    {
        public bool HoldStateChange { get; set; }
    }

    /// <summary>
    /// A state whose behaviour is set from outside: Work keeps Enter open, Refuses makes Initialize
    /// return false, and FailsAt names the beginning of the step that throws.
    /// </summary>
    private abstract class State(string name) : IHubFlowStateAsync
    {
        public TaskCompletionSource? Work { get; init; }

        public bool Refuses { get; init; }

        public string? FailsAt { get; init; }

        public override string ToString() => name;

        public bool Initialize(object?[]? initData)
        {
            Do($"initialize {string.Join(' ', initData ?? [])}");
            return !Refuses;
        }

        public async Task Enter(IHubFlowStateAsync? prevState)
        {
            // Enter is async, so an exception from Do ends up in its task. Initialize and Exit
            // aren't, and throw straight at the caller, so the flow has to cope with both.
            Do($"enter after {prevState}");
            if (Work is not null) await Work.Task;
        }

        public Task Exit(IHubFlowStateAsync nextState)
        {
            Do($"exit to {nextState}");
            return Task.CompletedTask;
        }

        private void Do(string step)
        {
            // The step is noted before it may throw, so a failed step is in the list too.
            Note($"{name} {step}");
            if (FailsAt is not null && step.StartsWith(FailsAt)) throw new InvalidOperationException(step);
        }
    }

    /// <summary>
    /// The constructor without parameters lets the flow create this state from its type alone, as
    /// the requests by type need.
    /// </summary>
    private sealed class First() : State("A");

    private sealed class Second() : State("B");

    private sealed class Third() : State("C");

    private sealed class Picky(int number) : State($"{number}");
}
