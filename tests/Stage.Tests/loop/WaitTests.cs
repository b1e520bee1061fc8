/*
 * Checks when routines, timed calls and awaits go on, in frames of a sixtieth of a second. The
 * tests start their waits, let Engine.Run move the time on, and then compare frame numbers,
 * counts, log lines or the notes in _seen. The Runner made in the constructor owns the routines
 * and the calls made by name, so its state and that of its object decide which of them go on.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Threading;
using System.Threading.Tasks;
using Xunit;

namespace Stage.Tests.Loop;

public class WaitTests : EngineTest
{
    private static readonly List<string> _seen = [];

    private readonly Runner _runner;

    public WaitTests()
    {
        _seen.Clear();
        _runner = Engine.Scenes.Create("runner").Add<Runner>();
    }

    /// <summary>What a routine yields in frame 0, and the frame in which it goes on.</summary>
    public static TheoryData<string, int> Waits => new()
    {
        { "next", 1 }, { "half a second", 30 }, { "no time", 1 }, { "real", 15 }, { "until", 7 }, { "steps", 3 }, { "routine", 4 },
    };

    [Theory]
    [MemberData(nameof(Waits))]
    public void Routines_go_on_when_their_wait_is_over(string kind, int frame)
    {
        // At twice the speed Wait.Seconds(1) takes 0.5 s, or 30 frames, while RealSeconds(0.25f)
        // ignores the scale and takes 15. No time still costs one frame.
        Time.Scale = 2;
        // Zero means still waiting; the loop gives up at frame 100, so a wait that never ends
        // fails the test instead of hanging it.
        int wentOnAt = 0;
        _runner.StartRoutine(Steps());
        while (wentOnAt == 0 && Time.Frame < 100) Engine.Run(frames: 1);
        Assert.Equal(frame, wentOnAt);

        IEnumerator Steps()
        {
            yield return kind switch
            {
                // The new time scale counts from the first frame on.
                "half a second" => Wait.Seconds(1),
                "no time" => Wait.Seconds(0),
                "real" => Wait.RealSeconds(0.25f),
                "until" => Wait.Until(() => Time.Frame == 7),
                "steps" => Count(3),
                "routine" => _runner.StartRoutine(Count(4)),
                _ => null,
            };
            wentOnAt = (int)Time.Frame;
        }
    }

    [Fact]
    public void Routines_stop_by_handle_name_and_with_their_object()
    {
        Routine named = _runner.StartRoutine(_runner.Endless("named")), other = _runner.StartRoutine(Count(100));
        Routine handled = _runner.StartRoutine(Count(100)), self = _runner.StartRoutine(_runner.StopsItself());
        // A component that is off keeps its routines: "self" still gets its second step in the
        // frame below. Switching off the whole object, further down, does end them.
        _runner.Enabled = false;
        _runner.StopRoutine(nameof(Runner.Endless));
        _runner.StopRoutine(handled);
        Engine.Run(frames: 1);
        Assert.Equal((false, true, false, false), (named.IsRunning, other.IsRunning, handled.IsRunning, self.IsRunning));
        Assert.Equal(["named ended", "self ended"], _seen);

        _runner.SceneObject.SetActive(false);
        Assert.False(other.IsRunning);
        // Starting on an inactive object logs a line and doesn't throw.
        _runner.StartRoutine(Count(1));
        Assert.Equal(["'Count' can't run: its object 'runner' isn't active."], TakeLog());
    }

    [Fact]
    public void A_failing_routine_or_condition_ends_alone()
    {
        // The first routine throws in frame 1, after its null. The second is ended by its
        // condition and never reaches its own throw, so there are two log lines, not three.
        _runner.StartRoutine(Failing(fromCondition: false));
        _runner.StartRoutine(Failing(fromCondition: true));
        Routine other = _runner.StartRoutine(Count(3));
        Engine.Run(frames: 2);
        Assert.True(other.IsRunning);
        Assert.Equal(["InvalidOperationException: routine", "InvalidOperationException: condition"], TakeLog());

        static IEnumerator Failing(bool fromCondition)
        {
            yield return fromCondition ? Wait.Until(() => throw new InvalidOperationException("condition")) : null;
            throw new InvalidOperationException("routine");
        }
    }

    [Fact]
    public void Timed_calls_go_on_while_the_object_rests()
    {
        // Twelve frames are 0.2 s: Tick comes at 0.1, 0.15 and 0.2, Once at 0.2. The period of
        // Often is shorter than a frame, yet it is called just once in each, which gives 12.
        _runner.CallEvery("Tick", 0.1f, 0.05f);
        _runner.CallAfter("Once", 0.2f);
        _runner.CallEvery("Often", 0, 0.001f);
        _runner.SceneObject.SetActive(false);
        Engine.Run(frames: 12);
        Assert.Equal((3, 1, 12), (_runner.Ticks, _runner.Onces, _runner.Oftens));
        Assert.Equal((true, false), (_runner.HasCalls("Tick"), _runner.HasCalls("Once")));
        _runner.CancelCalls("Tick");
        Assert.True(_runner.HasCalls());
        _runner.CancelCalls();
        Engine.Run(frames: 5);
        Assert.Equal((3, 1, 12, false), (_runner.Ticks, _runner.Onces, _runner.Oftens, _runner.HasCalls()));
        _runner.CallAfter("Missing", 0);
        Assert.Equal(["'Runner' has no method 'Missing' to call without an argument."], TakeLog());
    }

    [Fact]
    public void Awaits_end_in_their_frame_and_on_the_main_thread()
    {
        Task task = Steps();
        // The waits add up: frame 1, 3 more frames to 4, then 0.1 s or 6 frames to 10. The worker
        // comes back in its own time, so frames run on until the task ends.
        Engine.Run(frames: 60);
        while (!task.IsCompleted) Engine.Run(frames: 1);
        Assert.Equal(["next 1", "count 4", "seconds 10", "until 20", "end 20", "error 21", "worker False", "main True"], _seen);

        static async Task Steps()
        {
            await Frame.Next();
            Note("next");
            await Frame.Count(3);
            Note("count");
            await Frame.Seconds(0.1f);
            Note("seconds");
            await Frame.Until(() => Time.Frame == 20);
            Note("until");
            await Frame.End();
            Note("end");
            // The failing condition ends the wait in the frame after End, which is why the error
            // is noted in 21.
            await Assert.ThrowsAsync<InvalidOperationException>(async () => await Frame.Until(() => throw new InvalidOperationException()));
            Note("error");
            await Frame.ToWorker();
            _seen.Add($"worker {MainThread.IsCurrent}");
            await Frame.ToMain();
            _seen.Add($"main {MainThread.IsCurrent}");
        }

        static void Note(string what) => _seen.Add($"{what} {Time.Frame}");
    }

    /// <summary>Code that waited for a time also sees that it has passed, however it is compared.</summary>
    [Fact]
    public void Waits_agree_with_the_times_that_are_shown()
    {
        // A failed assertion ends its task before checks goes up, so 200 tasks with two checks
        // each reach 400 only if all hold. Starting in frames 1 to 200 tries many float values of
        // Time.Now.
        int checks = 0;
        for (int i = 1; i <= 200; i++) Check(i).Forget();
        Engine.Run(frames: 400);
        Assert.Equal(400, checks);

        async Task Check(int frames)
        {
            await Frame.Count(frames);
            float start = Time.Now;
            await Frame.Seconds(0.4f);
            Assert.True(Time.Now >= start + 0.4f && Time.Now - start >= 0.4f);
            checks++;
            await Task.Delay(TimeSpan.FromMilliseconds(400), Engine.Clock, TestContext.Current.CancellationToken);
            Assert.True(Time.Now >= start + 0.8f - 1e-6f);
            checks++;
        }
    }

    [Fact]
    public void Delays_and_time_outs_obey_the_clock_of_the_frames()
    {
        var never = new TaskCompletionSource();
        using var source = new CancellationTokenSource(TimeSpan.FromMilliseconds(100), Engine.Clock);
        Task delay = Task.Delay(TimeSpan.FromHours(1), Engine.Clock, TestContext.Current.CancellationToken);
        Task timeOut = never.Task.WaitAsync(TimeSpan.FromMilliseconds(50), Engine.Clock, TestContext.Current.CancellationToken);
        long began = Engine.Clock.GetTimestamp();
        // Two frames are 33 ms, under both limits; the third reaches 50 ms and the sixth 100 ms.
        // The hour takes 3600 × 60 = 216,000 frames.
        Engine.Run(frames: 2);
        Assert.False(source.IsCancellationRequested || timeOut.IsCompleted);
        Engine.Run(frames: 1);
        Assert.True(timeOut.IsFaulted);
        Engine.Run(frames: 3);
        Assert.True(source.IsCancellationRequested);
        Assert.Equal(0.1, Engine.Clock.GetElapsedTime(began).TotalSeconds, 6);
        Engine.Run(frames: 216_000);
        Assert.True(delay.IsCompletedSuccessfully);
    }

    private static IEnumerator Count(int frames)
    {
        for (int i = 0; i < frames; i++) yield return null;
    }

    private sealed class Runner : ScriptBehaviour
    {
        public int Ticks { get; private set; }

        public int Onces { get; private set; }

        public int Oftens { get; private set; }

        /// <summary>
        /// The finally block runs only when the iterator is disposed, so its note proves that
        /// StopRoutine does that.
        /// </summary>
        public IEnumerator Endless(string name)
        {
            try
            {
                while (true) yield return null;
            }
            finally
            {
                _seen.Add($"{name} ended");
            }
        }

        public IEnumerator StopsItself()
        {
            try
            {
                yield return null;
                // The stop can't cut a running step short: the code goes on to the next yield,
                // where the routine ends and its finally block runs, so "went on" is never added.
                StopRoutine(nameof(StopsItself));
                yield return null;
                _seen.Add("went on");
            }
            finally
            {
                _seen.Add("self ended");
            }
        }

        private void Tick() => Ticks++;

        private int Once() => ++Onces;

        private void Often() => Oftens++;
    }
}
