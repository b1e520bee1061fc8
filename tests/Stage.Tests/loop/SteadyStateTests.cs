/*
 * Checks that a busy scene allocates nothing per frame, with 10,000 updating components, 1,000
 * routines, 1,000 awaiting tasks and a repeated call. The first 50 frames run unmeasured, so what
 * is set up or grown there doesn't count. The next 50 must add zero bytes on this thread.
 */
using System;
using System.Collections;
using System.Threading.Tasks;
using Xunit;

namespace Stage.Tests.Loop;

public class SteadyStateTests : EngineTest
{
    [Fact]
    public void A_frame_allocates_nothing()
    {
        Mover first = Engine.Scenes.Create("first").Add<Mover>();
        for (int i = 1; i < 10_000; i++) Engine.Scenes.Create("mover").Add<Mover>();
        for (int i = 0; i < 1000; i++)
        {
            first.StartRoutine(Wait());
            Await().Forget();
        }

        first.CallEvery("Tick", 0, 0);
        Engine.Run(frames: 50);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Engine.Run(frames: 50);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // Both counts include the unmeasured frames and show that the work was really done.
        Assert.Equal((100, 100), (first.Frames, first.Ticks));

        static IEnumerator Wait()
        {
            while (true) yield return null;
        }

        static async Task Await()
        {
            while (true) await Frame.Next();
        }
    }

    private sealed class Mover : ScriptBehaviour
    {
        public int Frames { get; private set; }

        public int Ticks { get; private set; }

        protected override void EachFrame()
        {
            Frames++;
            Transform.LocalPosition += System.Numerics.Vector3.UnitX;
            // Switching itself off and on in its own update must cost neither memory nor a frame.
            Enabled = false;
            Enabled = true;
            if (Transform.Position.X < 0) throw new InvalidOperationException();
        }

        private void Tick() => Ticks++;
    }
}
