/*
 * Compares a simulation with a plain model of it over many random games. Play draws the
 * definitions, notes in _sums what each calculated value adds up, and then lets Do take 60 steps,
 * each of which changes the simulation and the matching Numbers alike. After some steps the values
 * of all owners are written as text twice, once worked out by ValueOf from the Numbers and once
 * read from the simulation, and the texts must agree. A change to a definition here needs the same
 * change in the model.
 */
using System;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using CV.Ivra;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Effects;
using static Lyrra.Workshop.Terms;
using Random = System.Random;

namespace Lyrra.Tests.Simulation;

/// <summary>
/// Plays with values that are made of each other at random, in the simulation and its objects, and does the same to plain numbers beside them.
/// </summary>
[Collection("Loaded data")]
public sealed class RandomGameTests : SimTest
{
    private const int Levels = 4;

    private static readonly Term _hero = Name("sim")["hero"], _party = Name("sim")["party"];

    /// <summary>What each calculated value adds up, by its name. Those of a level only read lower ones.</summary>
    private readonly Dictionary<string, List<(Source From, string Name)>> _sums = [];
    /// <summary>
    /// The objects still in the game, by id. A removed one leaves this dictionary, though _chosen
    /// and _members may go on holding its numbers.
    /// </summary>
    private readonly Dictionary<int, Numbers> _objects = [];
    /// <summary>
    /// A list, as an object can join more than once and then counts that often.
    /// </summary>
    private readonly List<Numbers> _members = [];
    private readonly Numbers _simNumbers = new(Start);
    /// <summary>
    /// The same instance as in _objects, not a copy, so later changes to the object reach what
    /// reads the hero.
    /// </summary>
    private Numbers? _chosen;

    /// <summary>
    /// Define casts a random number from 0 to 3 to this type, so another source would need a higher
    /// limit there.
    /// </summary>
    private enum Source
    {
        Own,
        Sim,
        Hero,
        Party,
    }

    [Fact]
    public void Values_are_what_they_are_made_of()
    {
        // Each seed gets an instance of its own, since the fields hold the state of one game.
        for (int seed = 0; seed < 40; seed++)
        {
            using var game = new RandomGameTests();
            game.Play(seed);
        }
    }

    private void Play(int seed)
    {
        // One generator serves the definitions and the steps, so a seed gives the same game again.
        // A draw added or left out shifts those after it.
        var random = new Random(seed);
        ProtoScriptedObject soldier = new() { Name = "soldier", ScriptName = "soldier", Values = Define(random, "o") };
        ProtoValueCollection values = Define(random, "s");
        values.Values!["hero"] = new ProtoVarValue { Value = (Term)"" };
        values.Values["party"] = new ProtoListValue();
        values.Values["lost"] = new ProtoBoolValue();
        // Shuffled once more, so that hero, party and lost don't just stand at the end.
        values.Values = Shuffle(random, values.Values);
        Play(new ProtoSimulation { Values = values }, soldier);
        for (int step = 0; step < 60; step++)
        {
            string done = Do(random, soldier);
            // About two of three steps go unchecked, so several changes can pile up before the
            // values are read again.
            if (random.Next(3) > 0) continue;
            string wanted = string.Join(' ', Owners().Select(owner => Describe(owner.Numbers, owner.Script is ScriptedSim)));
            string given = string.Join(' ', Owners().Select(owner => Describe(owner.Script)));
            Assert.Equal($"{seed}/{step} {done}: {wanted}", $"{seed}/{step} {done}: {given}");
        }
    }

    /// <summary>
    /// The hero is listed apart because a removed one is no longer in _objects but still has to
    /// have the right values. While it is in the game, it is described twice.
    /// </summary>
    private IEnumerable<(object Script, Numbers Numbers)> Owners() =>
        [(Sim, _simNumbers), .. _objects.Select(entry => ((object)Get(entry.Key), entry.Value)), .. _chosen is null ? [] : new[] { (Sim.ScriptGet("hero").UnwrapGettable()!, _chosen) }];

    private string Do(Random random, ProtoScriptedObject soldier)
    {
        // 0 stands for no object yet. Then isSim is true, and the cases that need an object fail
        // their guards and end in the default, which sets n of the simulation.
        int id = _objects.Count == 0 ? 0 : _objects.Keys.ElementAt(random.Next(_objects.Count));
        bool isSim = id == 0 || random.Next(3) == 0;
        object target = isSim ? Sim : Get(id);
        Numbers numbers = isSim ? _simNumbers : _objects[id];
        // From 1 to 8, so that the limit of 5 in Rich can be crossed in both directions.
        long n = random.Next(1, 9);
        switch (random.Next(11))
        {
            case 0 or 1:
                ScriptedObject made = Make(soldier);
                _objects[made.InstanceID] = new Numbers(Sim.Now);
                return $"make {made.InstanceID}";
            case 2 when id > 0:
                _chosen = _objects[id];
                Sim.Process(() => Sim.ScriptSet("hero", Get(id)));
                return $"choose {id}";
            case 3 when id > 0:
                _members.Add(_objects[id]);
                Sim.Process(() => Add(_party, Call("get_sim", id)).Execute(Sim.Context));
                return $"join {id}";
            // The guard draws again, so two of three times this falls to the default instead of
            // removing the object.
            case 4 when id > 0 && random.Next(3) == 0:
                // A hero or party may still refer to these numbers, so they stay as they are, with
                // the ticks stopped at this moment.
                _objects[id].End = Sim.Now;
                _objects.Remove(id);
                Sim.Process(Get(id).Remove);
                return $"remove {id}";
            case 10 when id > 0:
                SimObject copy = null!;
                Sim.Process(() => copy = Get(id).Clone(null)!);
                Numbers one = _objects[id];
                // The order counts: setting Inner and Third can add coins, and Coins then puts the
                // original's count in place. The copy's clock starts anew: cloned after 4 seconds,
                // it takes over 1 tick and gets the next after 3 more seconds, the original after
                // 2.
                _objects[copy.InstanceID] = new Numbers(Sim.Now) { Plain = one.Plain, Inner = one.Inner, Third = one.Third, Coins = one.Coins, Before = one.TicksAt(Sim.Now) };
                return $"clone {id}";
            case 5:
                Sim.UpdateTo(Sim.Now.AddSeconds(n));
                return $"wait {n}";
            case 6 or 7:
                bool isLost = random.Next(2) == 0;
                // While lost is true the Broken values can't be made. The model stays untouched,
                // as a load must not change any of the compared values.
                Sim.Process(() => Sim.ScriptSet("lost", isLost));
                SaveAndLoad();
                Sim.Process(() => Sim.ScriptSet("lost", false));
                return isLost ? "load while something is lost" : "load";
            case 8:
                numbers.Inner = n;
                Sim.Process(() => ((object)target.ScriptGet("bag")!).ScriptSet("n", n));
                return $"{id} {isSim} bag {n}";
            case 9:
                numbers.Third = n;
                Sim.Process(() => target.ScriptGet("kin").ScriptGet(3L)!.ScriptSet("n", n));
                return $"{id} {isSim} kin {n}";
            default:
                numbers.Plain = n;
                Sim.Process(() => target.ScriptSet("n", n));
                return $"{id} {isSim} = {n}";
        }
    }

    /// <summary>
    /// Also fills _sums for this owner, so ValueOf works from the same draws as the definitions.
    /// </summary>
    private ProtoValueCollection Define(Random random, string owner)
    {
        var values = new Dictionary<string, IProtoValue>
        {
            ["n"] = new ProtoIntValue(),
            ["broken"] = Broken(),
            ["bag"] = new ProtoValueCollection
            {
                Values = Shuffle(random, new()
                {
                    ["clock"] = new ProtoInterval { Frequency = new() { Value = Value(TimeSpan.FromSeconds(3)) }, OnTick = new() { Name = "tick", Effects = [Add(Name("ticks"), 1)] } },
                    ["ticks"] = new ProtoIntValue(),
                    ["broken"] = Broken(),
                    ["n"] = new ProtoIntValue(),
                    ["coins"] = new ProtoIntValue(),
                    ["rich"] = Rich(),
                    ["twice"] = Calculated(random, (Name("n"), List(Name("n"))), (Name("n"), List())),
                }),
            },
            ["kin"] = new ProtoValueCollectionsByID { Values = Shuffle(random, new() { ["n"] = new ProtoIntValue(), ["broken"] = Broken(), ["coins"] = new ProtoIntValue(), ["rich"] = Rich(), ["twice"] = Calculated(random, (Name("n"), List(Name("n"))), (Name("n"), List())) }) },
        };
        for (int level = 0; level < Levels; level++)
        {
            string name = owner + level;
            List<(Source From, string Name)> parts = _sums[name] = [.. Enumerable.Range(0, 2).Select(_ =>
            {
                var from = (Source)random.Next(4);
                // The hero and the members of the party are soldiers, so their calculated values
                // begin with o.
                string other = from == Source.Own ? owner : from == Source.Sim ? "s" : "o";
                // Runs from -4 to level - 1: -4 and -3 give n, -2 the bag, -1 kin, the rest a
                // lower level. So o2 may read n, bag, kin and level 0 or 1, while level 0 has just
                // the first three. With parts from lower levels only, no circle can arise, not
                // even through the hero or the party.
                int below = random.Next(-4, level);
                return (from, below switch { < -2 => "n", -2 => "bag", -1 => "kin", _ => other + below });
            })];
            values[name] = Calculated(random, [.. parts.Select(part => TermOf(part.From, part.Name))]);
        }
        return new() { Values = Shuffle(random, values) };
    }

    /// <summary>The value of a part, and all that it has to hear of.</summary>
    private static (Term Value, Term Dependencies) TermOf(Source from, string name)
    {
        // For hero and party the dependencies include the reference itself besides the values
        // behind it, so a new hero or member counts as a change too. Without a hero or members the
        // part is 0, as in ValueOf.
        return from switch
        {
            Source.Own => (Read(Name(name)), List(Name(name))),
            Source.Sim => (Read(Name("sim")[name]), List(Name("sim")[name])),
            Source.Hero => (If(_hero == "", 0, Read(_hero[name])), List(_hero, Optional(_hero[name]))),
            _ => (Call("sum", _party.Map(one => Read(one[name]))).Infix("??", 0), List(_party) + _party.Map(one => one[name])),
        };

        // bag and kin are collections, so a few of their numbers are added up. ValueOf has to add
        // up the same ones, and the key 3 is the one that Do writes to.
        Term Read(Term value) => name switch { "bag" => value["twice"] + value["ticks"] + value["coins"], "kin" => value[3]["twice"] + value[3]["coins"], _ => value };
    }

    /// <summary>Pays a coin whenever it changes.</summary>
    private static ProtoBoolValue Rich() => new()
    {
        Exp = Name("n") > 5, DependsOn = Name("n"), LazyDefault = false, OnChange = new() { Name = "pay", Effects = [Add(Name("coins"), 1)] },
    };

    /// <summary>Can't be made in a load while something is lost.</summary>
    private static ProtoIntValue Broken() => new() { Exp = If(Name("sim")["lost"], Name("nothing"), 0), LazyDefault = false, Strict = true };

    /// <summary>
    /// Caching, laziness and the empty change handler are drawn at random. ValueOf knows nothing of
    /// them, so the value has to be the same with any mix.
    /// </summary>
    private static ProtoIntValue Calculated(Random random, params (Term Value, Term Dependencies)[] parts) => new()
    {
        Exp = parts[0].Value + parts[1].Value, DynamicDependencies = parts[0].Dependencies + parts[1].Dependencies, Cached = random.Next(4) > 0,
        LazyDefault = random.Next(2) == 0, OnChange = random.Next(2) == 0 ? new() { Name = "change", Effects = [] } : null,
    };

    /// <summary>
    /// Names and definitions stay together and only their order changes, which brings up mistakes
    /// that depend on what is made first.
    /// </summary>
    private static Dictionary<string, IProtoValue> Shuffle(Random random, Dictionary<string, IProtoValue> values)
    {
        KeyValuePair<string, IProtoValue>[] entries = [.. values];
        random.Shuffle(entries);
        return new(entries);
    }

    private string Describe(Numbers numbers, bool isSim) => string.Join(',', Enumerable.Range(0, Levels).Select(level => ValueOf(numbers, (isSim ? "s" : "o") + level)));

    private static string Describe(object owner) => string.Join(',', Enumerable.Range(0, Levels).Select(level => owner.ScriptGetAs<long>((owner is ScriptedSim ? "s" : "o") + level)));

    /// <summary>
    /// Works everything out afresh at each call, and ends because parts lie on lower levels. With
    /// Inner set from 0 to 6 and 7 seconds gone, bag is 12 + 2 ticks + 1 coin = 15.
    /// </summary>
    private long ValueOf(Numbers numbers, string name) => name switch
    {
        "n" => numbers.Plain,
        "bag" => numbers.Inner * 2 + numbers.TicksAt(Sim.Now) + numbers.Coins.Bag,
        "kin" => numbers.Third * 2 + numbers.Coins.Kin,
        _ => _sums[name].Sum(part => part.From switch
        {
            Source.Own => ValueOf(numbers, part.Name),
            Source.Sim => ValueOf(_simNumbers, part.Name),
            Source.Hero => _chosen is null ? 0 : ValueOf(_chosen, part.Name),
            _ => _members.Sum(member => ValueOf(member, part.Name)),
        }),
    };

    /// <summary>What an owner has that isn't calculated.</summary>
    private sealed class Numbers(DateTime begin)
    {
        public DateTime? End { get; set; }

        /// <summary>The ticks that a copy takes over.</summary>
        public long Before { get; init; }

        public long Plain { get; set; }

        public long Inner
        {
            get;
            set
            {
                // Pays as Rich does, for each crossing of the limit: 0 to 6 gives a coin, 6 to 8
                // none, 8 to 2 another. It must come before the assignment, while field still has
                // the old value.
                if (field > 5 != value > 5) Coins = (Coins.Bag + 1, Coins.Kin);
                field = value;
            }
        }

        public long Third
        {
            get;
            set
            {
                if (field > 5 != value > 5) Coins = (Coins.Bag, Coins.Kin + 1);
                field = value;
            }
        }

        public (long Bag, long Kin) Coins { get; set; }

        /// <summary>
        /// The division drops the rest, so 8 seconds give 2 ticks. Once End is set, the result no
        /// longer grows.
        /// </summary>
        public long TicksAt(DateTime now) => Before + (long)((End ?? now) - begin).TotalSeconds / 3;
    }
}
