/*
 * Rolls on a table whose weights depend on earlier picks. Prepare fills a pooled State: it finds
 * the remembered KarmaState, works out the designed weights, lets the karma system adjust what is
 * remembered, and lays the result over the designed weights. SelectItems draws from that State and
 * reports each pick to the karma system, which records the consequences in KarmaState. Disposing
 * the State comes last, as it hands KarmaState to the datastore's cache and frees the State for
 * another roll.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra;

public partial class ProtoRandomTable
{
    /// <summary>A weighted roll in which the weights that the table remembers take the place of those that its authors gave.</summary>
    public class KarmaRoll : WeightedRoll
    {
        public override IDisposable Prepare(Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem)
        {
            KarmaDatastore datastore = FindDatastore(scope) ?? throw new InvalidOperationException(
                "Rolling a karma ProtoRandomTable in a context which does not have access to karma!");
            State state = State.Pool.Allocate();
            state.KarmaDatastore = datastore;
            state.KarmaSystem = table.KarmaSystem.EvaluateAs<IKarmaSystem>(scope) ?? StandardKarmaSystem.Instance;
            state.KarmaState = ResolveKarmaState(scope, table, datastore, state.KarmaSystem);
            PrepareWeights(state, scope, entries, defaultItem);
            // The karma system sees the designed weights as whole numbers. It has to run before
            // the loop below, because it may still rewrite the remembered weights that the loop
            // reads.
            var visible = new WeightedItem[entries.Count];
            for (int i = 0; i < visible.Length; i++) visible[i] = new WeightedItem(entries[i].Item, state.Weights[i].ToInt());
            state.KarmaSystem.PrepareWeights(scope, state.KarmaState, visible);
            for (int i = 0; i < visible.Length; i++)
            {
                // An item with no remembered weight keeps its designed one. Otherwise the total
                // moves with the weight: with designed weights 5 and 3, and 2 remembered for the
                // first, it goes from 8 to 8 - 5 + 2 = 5.
                if (!state.KarmaState.Weights.TryGetValue(visible[i].Item.KarmaIdHash, out int weight)) continue;
                state.TotalWeight -= (double)state.Weights[i];
                state.Weights[i] = FixedPointNumber.Create((long)weight);
                state.TotalWeight += weight;
            }
            return state;
        }

        public override IEnumerable<int> SelectItems(
            IDisposable state, Random random, Context scope, ProtoRandomTable table, List<IncludedItem> entries, ProtoRandomItem? defaultItem)
        {
            var karma = (State)state;
            // Picks are produced lazily, so the consequences of one take effect only when the
            // caller asks for it, just before it is handed over.
            foreach (int pick in base.SelectItems(state, random, scope, table, entries, defaultItem))
            {
                var selected = new WeightedItem(entries[pick].Item, karma.Weights[pick].ToInt());
                karma.KarmaSystem!.ApplySelectionConsequences(scope, karma.KarmaState!, selected);
                yield return pick;
            }
        }

        public KarmaState ResolveKarmaState(
            IScriptInspectable? context, ProtoRandomTable table, KarmaDatastore datastore, IKarmaSystem karmaSystem)
        {
            // A table rolled for the first time gets an empty state, cached at once. A state read
            // from storage may name items that the table no longer has, so it is versioned first;
            // one from elsewhere is used as it is.
            KarmaDatastore.LoadSource source = datastore.LoadState(table.KarmaKey!, out KarmaState? state);
            if (state is null) datastore.AddToCache(state = new KarmaState(table.KarmaKey!));
            else if (source == KarmaDatastore.LoadSource.Storage)
                karmaSystem.VersionWeights(context, state, table.GetPossibleItems(context));
            return state;
        }

        /// <summary>A story keeps it among the values of its simulation, which not every scope shows.</summary>
        private static KarmaDatastore? FindDatastore(IScriptInspectable? context) =>
            context.ScriptGetOrDefault<KarmaDatastore>("karma_datastore")
            ?? context.ScriptInspect<KarmaDatastore>("sim", "karma_datastore");

        public new class State : WeightedState
        {
            /// <summary>
            /// Each thread has a pool of its own; a field initializer would run for one thread
            /// only.
            /// </summary>
            [ThreadStatic]
            public static StrategyStatePool<State> Pool;

            public KarmaDatastore? KarmaDatastore;
            public IKarmaSystem? KarmaSystem;
            public KarmaState? KarmaState;

            public override void Dispose()
            {
                // Caching needs the references, so they are cleared only afterwards; a pooled
                // State then keeps no datastore or karma state alive.
                if (KarmaState is not null) KarmaDatastore?.AddToCache(KarmaState);
                (KarmaDatastore, KarmaSystem, KarmaState) = (null, null, null);
                Pool.Return(this);
            }
        }
    }
}
