using System;
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;

namespace Stage;

/// <summary>The result of the methods of <see cref="Frame"/>. The wait begins when it is awaited.</summary>
public readonly struct FrameAwait : ICriticalNotifyCompletion
{
    private readonly Question? _question;
    private readonly float _seconds;
    private readonly int _frames;
    private readonly bool _isAtEnd;

    internal FrameAwait(int frames = 1, float seconds = 0, bool isAtEnd = false, Func<bool>? condition = null)
    {
        (_frames, _seconds, _isAtEnd) = (Math.Max(frames, 1), seconds, isAtEnd);
        if (condition is not null) _question = new Question(condition);
    }

    public bool IsCompleted => false;

    public FrameAwait GetAwaiter() => this;

    public void GetResult() => _question?.Error?.Throw();

    public void OnCompleted(Action continuation) => UnsafeOnCompleted(continuation);

    public void UnsafeOnCompleted(Action continuation)
    {
        if (MainThread.IsCurrent) Begin(continuation);
        else BeginOnMainThread(this, continuation);
    }

    private static void BeginOnMainThread(FrameAwait wait, Action continuation) => MainThread.Post(() => wait.Begin(continuation));

    private void Begin(Action continuation)
    {
        FrameAwaits awaits = Engine.Current.Awaits;
        if (_isAtEnd) awaits.AddToEnd(continuation);
        else awaits.Add(new FrameAwaits.Entry(continuation, Time.Frame + _frames, Delay.Scaled(_seconds), _question));
    }

    /// <summary>A condition that fails ends the wait: the error is thrown where it is awaited.</summary>
    internal sealed class Question(Func<bool> condition)
    {
        public ExceptionDispatchInfo? Error { get; private set; }

        public bool IsAnswered
        {
            get
            {
                try
                {
                    return condition();
                }
                catch (Exception error)
                {
                    Error = ExceptionDispatchInfo.Capture(error);
                    return true;
                }
            }
        }
    }
}
