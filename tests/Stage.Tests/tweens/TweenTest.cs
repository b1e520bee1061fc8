using System;
using System.Numerics;

namespace Stage.Tests.Tweens;

/// <summary>A test with something to move. A tween that was just made needs one frame to begin.</summary>
public abstract class TweenTest : EngineTest
{
    protected TweenTest() => Box = Engine.Scenes.Create("box", rectangle: true).Transform;

    protected Transform Box { get; }

    protected float X => Box.LocalPosition.X;

    protected void Pass(double seconds) => Engine.Run(frames: (long)Math.Round(seconds * 60));

    protected void Begin() => Engine.Run(frames: 1);

    protected static Vector3 Right(float x) => new(x, 0, 0);
}
