using System;
using System.Collections.Generic;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra;

// The ways to pick. The order of their draws is what saved simulations replay: none while preparing, and the next one only when the next
// pick is asked for.
public partial class ProtoRandomTable
{
    /// <summary>The way in which the table picks now.</summary>
    public ITableStrategy DetermineStrategy(IScriptInspectable? context) =>
        !string.IsNullOrEmpty(KarmaKey) ? SingletonTableStrategy<KarmaRoll>.Instance
        : Range is null ? SingletonTableStrategy<WeightedRoll>.Instance
        : Independent.EvaluateAs<bool>(context) ? SingletonTableStrategy<IndependentRangedRoll>.Instance
        : SingletonTableStrategy<RangedRoll>.Instance;

    /// <summary>A way to pick among the items that take part in a roll.</summary>
    public interface ITableStrategy
    {
        /// <summary>Computes what the picks depend on. What it returns is disposed at the end of the roll.</summary>
        IDisposable Prepare(Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem);

        /// <summary>The positions of the picked items, each drawn when it is asked for.</summary>
        IEnumerable<int> SelectItems(
            IDisposable state, Random random, Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem);

        /// <summary>How likely the item is to be picked.</summary>
        double CalculateChanceModifier(IDisposable state, int index, List<IncludedItem> entries);
    }

    /// <summary>The one instance of a strategy: all that changes is in the states.</summary>
    public static class SingletonTableStrategy<T> where T : ITableStrategy, new()
    {
        public static T Instance { get; } = new();
    }

    /// <summary>Keeps states for later rolls. Each thread has its own pools.</summary>
    public struct StrategyStatePool<T> where T : class, new()
    {
        private Queue<T>? _lazyPool;

        public T Allocate() => _lazyPool is not null && _lazyPool.TryDequeue(out T? state) ? state : new T();

        public void Return(T state) => (_lazyPool ??= new Queue<T>()).Enqueue(state);
    }

    /// <summary>One number is drawn, and all items are picked whose band it falls into.</summary>
    public class RangedRoll : ITableStrategy
    {
        public IDisposable Prepare(Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem)
        {
            State state = State.Pool.Allocate();
            state.Range = table.Range.EvaluateAs<FixedPointNumber>(scope);
            state.Mins = new FixedPointNumber[entries.Count];
            state.Maxes = new FixedPointNumber[entries.Count];
            for (int i = 0; i < entries.Count; i++)
            {
                ProtoRandomItem item = entries[i].Item;
                scope.Set("item", item);
                state.Mins[i] = (item.Min ?? defaultItem?.Min).EvaluateAs<FixedPointNumber>(scope);
                state.Maxes[i] = (item.Max ?? defaultItem?.Max).EvaluateAs(scope, state.Range);
            }
            return state;
        }

        public virtual IEnumerable<int> SelectItems(
            IDisposable state, Random random, Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem)
        {
            var bands = (State)state;
            FixedPointNumber roll = random.Range(FixedPointNumber.Zero, bands.Range);
            for (int i = 0; i < entries.Count; i++)
            {
                if (bands.Holds(i, roll)) yield return i;
            }
        }

        public double CalculateChanceModifier(IDisposable state, int index, List<IncludedItem> entries)
        {
            var bands = (State)state;
            return (double)(bands.Maxes[index] - bands.Mins[index]) / (double)bands.Range;
        }

        public class State : IDisposable
        {
            [ThreadStatic]
            public static StrategyStatePool<State> Pool;

            public FixedPointNumber Range;
            public FixedPointNumber[] Mins = [];
            public FixedPointNumber[] Maxes = [];

            public bool Holds(int index, FixedPointNumber roll) => Mins[index] <= roll && roll < Maxes[index];

            public void Dispose() => Pool.Return(this);
        }
    }

    /// <summary>A number is drawn for each item.</summary>
    public class IndependentRangedRoll : RangedRoll
    {
        public override IEnumerable<int> SelectItems(
            IDisposable state, Random random, Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem)
        {
            var bands = (State)state;
            for (int i = 0; i < entries.Count; i++)
            {
                if (bands.Holds(i, random.Range(FixedPointNumber.Zero, bands.Range))) yield return i;
            }
        }
    }

    /// <summary>One item is picked, in proportion to the weights.</summary>
    public class WeightedRoll : ITableStrategy
    {
        public virtual IDisposable Prepare(Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem)
        {
            State state = State.Pool.Allocate();
            PrepareWeights(state, scope, entries, defaultItem);
            return state;
        }

        public static void PrepareWeights(
            WeightedState state, Context scope, IReadOnlyList<IncludedItem> entries, ProtoRandomItem? defaultItem)
        {
            state.TotalWeight = 0;
            state.Weights = new FixedPointNumber[entries.Count];
            for (int i = 0; i < entries.Count; i++)
            {
                ProtoRandomItem item = entries[i].Item;
                scope.Set("item", item);
                FixedPointNumber weight = (item.Weight ?? defaultItem?.Weight).EvaluateAs(scope, FixedPointNumber.One);
                state.Weights[i] = weight;
                state.TotalWeight += (double)weight;
            }
        }

        public virtual IEnumerable<int> SelectItems(
            IDisposable state, Random random, Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem)
        {
            int pick = random.Weights(((WeightedState)state).Weights);
            if (pick >= 0 && pick < entries.Count) yield return pick;
        }

        public double CalculateChanceModifier(IDisposable state, int index, List<IncludedItem> entries)
        {
            var weights = (WeightedState)state;
            return (double)weights.Weights[index] / weights.TotalWeight;
        }

        public abstract class WeightedState : IDisposable
        {
            public FixedPointNumber[] Weights = [];
            public double TotalWeight;

            public abstract void Dispose();
        }

        public class State : WeightedState
        {
            [ThreadStatic]
            public static StrategyStatePool<State> Pool;

            public override void Dispose() => Pool.Return(this);
        }
    }
}
