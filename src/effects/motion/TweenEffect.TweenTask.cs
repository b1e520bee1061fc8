using System;
using System.Collections.Concurrent;
using System.Collections.Generic;
using CV.Core;
using CV.Ivra;
using Eases = CV.Core.Easing.Ease;

namespace CV.Praxel;

public partial class TweenEffect
{
    /// <summary>Moves a value from its start to its target, once or several times.</summary>
    public sealed class TweenTask : Task
    {
        private static readonly ConcurrentQueue<TweenTask> _pool_ = new();
        private static readonly Func<double, double> _linear = Eases.Linear;

        /// <summary>The scope of a target that moves, and of the effects.</summary>
        public IScriptInspectable? Context;

        /// <summary>The target is an expression, which is evaluated for each step.</summary>
        public bool Dynamic;

        public bool Log;
        public IValue? Value;
        public object? From, To;

        /// <summary>Of one pass.</summary>
        public TimeSpan Duration;

        public Func<double, double> Ease = _linear;

        /// <summary>Gives the value between start and target.</summary>
        public Func<object?, object?, object?, object?>? Func;

        /// <summary>The number of passes.</summary>
        public double MaxT = 1;

        /// <summary>Each second pass runs backwards.</summary>
        public bool Bounce;

        /// <summary>Jumps to its end when it is cancelled.</summary>
        public bool CompleteOnCancel;

        /// <summary>Run after each step.</summary>
        public List<Effect>? UpdateEffects;

        /// <summary>Takes the steps of a plain number, in place of <see cref="Func"/> and <see cref="Value"/>.</summary>
        private ISettable<FixedPointNumber>? _number;

        private FixedPointNumber _start, _distance;

        private TweenTask(object? instigator, ITimeProvider? time) : base(instigator, time)
        {
        }

        /// <summary>Takes a task from the pool. It comes back to the pool when it ends, so it has to be started.</summary>
        public static TweenTask Get(object? instigator, ITimeProvider? time)
        {
            if (!_pool_.TryDequeue(out TweenTask? task)) return new TweenTask(instigator, time);
            task.State = TaskState.Pending;
            task.Time = time;
            return task;
        }

        /// <summary>Moves a plain number without a call of a script in each step. Any other value is left to <see cref="Func"/>.</summary>
        internal void MoveNumber()
        {
            if (Dynamic || Value is not ISettable<FixedPointNumber> number || !From.IsNumeric() || !To.IsNumeric()) return;
            _number = number;
            _start = ScriptConvert.Convert<FixedPointNumber>(From);
            _distance = ScriptConvert.Convert<FixedPointNumber>(To) - _start;
        }

        public override void Start(ITimeProvider? time)
        {
            base.Start(time);
            if (!Log) return;
            string text = string.Join(" ", "TWEEN START:", Describe(Value), "from", Describe(From), "to", Describe(To), "duration", Duration);
            Stage.Log.Info(text);
        }

        public override void Update()
        {
            base.Update();
            if (State != TaskState.Active) return;
            double position = Duration > TimeSpan.Zero ? Math.Min(Elapsed / Duration, MaxT) : MaxT;
            UpdateTo(position);
            if (State == TaskState.Active && position >= MaxT) State = TaskState.Complete;
        }

        /// <summary>An error ends the tween where it is.</summary>
        /// <param name="position">In passes.</param>
        public void UpdateTo(double position)
        {
            try
            {
                double share = Ease(ShareAt(position));
                IValue? value = Value;
                if (_number is not null) _number.Set(_start + _distance * FixedPointNumber.Create(share));
                else if (value is not null && From is not null && To is not null)
                    value.Set(Func!(From, Dynamic ? ((Expression)To).Evaluate(Context).UnwrapGettable() : To, share));
                if (UpdateEffects is not null) RunEffects(UpdateEffects, Context = Context.WhenLate(), value, share);
            }
            catch (Exception error)
            {
                Stage.Log.Exception(error);
                if (State != TaskState.Active) return;
                CompleteOnCancel = false;
                Cancel();
            }
        }

        public override string ToString() => "Tween";

        internal static void RunEffects(List<Effect>? effects, IScriptInspectable? context, IValue? value, object share) =>
            effects.ExecuteAll(context.With("tween", new Dictionary<string, object?> { ["value"] = value, ["t"] = share }));

        internal static string Describe(object? value) => $"{ScriptFunctions.Print(value)} ({value.GetTypeDeclarationName(false)})";

        protected override void Reset()
        {
            // One of its own effects may have cancelled the task, which is then still at work: it isn't used again.
            bool isFree = State != TaskState.Cancelled;
            if (State != TaskState.Complete && CompleteOnCancel) UpdateTo(MaxT);
            base.Reset();
            (Context, Value, From, To, Func, UpdateEffects, _number) = (null, null, null, null, null, null, null);
            Dynamic = Log = Bounce = CompleteOnCancel = false;
            (Duration, Ease, MaxT) = (TimeSpan.Zero, _linear, 1);
            State = TaskState.Pooled;
            if (isFree) _pool_.Enqueue(this);
        }

        /// <summary>How far the tween is between its start and its target.</summary>
        private double ShareAt(double position)
        {
            // The last pass ends at an end, and not where the next one would begin.
            if (position >= MaxT && MaxT % 1 == 0) return Bounce ? MaxT % 2 : 1;
            double share = position % 1;
            return Bounce && position % 2 >= 1 ? 1 - share : share;
        }
    }
}
