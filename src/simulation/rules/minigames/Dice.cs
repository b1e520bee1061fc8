/*
 * Models a finished roll as a read-only list of dice together with its total. The public
 * constructors, the + operator and Pick each set Total and DieList together, since Total is stored
 * and not summed again on reading. High and Low choose dice through Pick and give a new roll
 * unless all are wanted. Register teaches the script engine to treat a roll as its total and a die
 * as its value, and offers the "dice" functions.
 */
using System;
using System.Collections;
using System.Collections.Generic;
using System.Linq;
using CV.Core;
using Random = CV.Core.Random;

namespace CV.Ivra.Minigames;

/// <summary>A roll of dice, which stays as it fell. It counts as its total; scripts also see the single dice.</summary>
/// <remarks>Not an untyped list: scripts would then add and compare the dice one by one.</remarks>
public class Dice : StoredObject, IList<Dice.Die>, IScriptInspectable
{
    public int Total;
    public List<Die> DieList = [];

    public static readonly StoredMembers<Dice> Stored = new()
    {
        { "DieList", "dice", dice => ref dice.DieList },
        { "Total", "total", dice => ref dice.Total },
        new ScriptMembers<Dice>()
            .Function("high", dice => dice.High)
            .Function("low", dice => dice.Low),
    };

    private object?[]? _kept;

    /// <summary>Draws once for each die.</summary>
    public Dice(Random random, int count_, int sides_)
    {
        // A roll has at least one die, and a die at least two sides; anything less is refused
        // before a number is drawn.
        if (count_ < 1) throw new ArgumentException("count_ < 1");
        if (sides_ < 2) throw new ArgumentException("sides_ < 2");
        for (int i = 0; i < count_; i++)
        {
            var die = new Die { Sides = sides_, Value = random.Range(1, sides_) };
            DieList.Add(die);
            Total += die.Value;
        }
    }

    /// <summary>
    /// Takes both as given: the total must already match the dice, and the list is used without
    /// being copied.
    /// </summary>
    public Dice(int total, List<Die> dieList) => (Total, DieList) = (total, dieList);

    private Dice()
    {
    }

    public int Count => DieList.Count;

    public bool IsReadOnly => true;

    protected override StoredMembers Members => Stored;

    public Die this[int index] { get => DieList[index]; set => throw new NotImplementedException(); }

    public static Dice Roll(Random random, int count, int sides) => new(random, count, sides);

    /// <summary>The functions that scripts find under "dice".</summary>
    public static Context BuildDiceContext() => Context.Create().SetFunction("roll", Roll);

    /// <summary>
    /// Lets C# code use a roll where a number is expected, for instance in a comparison with a
    /// target. A null roll throws.
    /// </summary>
    public static implicit operator int(Dice dice) => dice.Total;

    /// <summary>
    /// Joins two rolls without changing either: 3 and 5 plus a single 4 give three dice with a
    /// total of 12. The new list is separate, but the Die objects in it are shared with the old
    /// rolls.
    /// </summary>
    public static Dice operator +(Dice d1_, Dice d2_)
    {
        ArgumentNullException.ThrowIfNull(d1_);
        ArgumentNullException.ThrowIfNull(d2_);
        return new Dice(d1_.Total + d2_.Total, [.. d1_.DieList, .. d2_.DieList]);
    }

    /// <summary>The highest dice, in ascending order.</summary>
    public Dice High(int count) => Pick(count, DieList.Count - count);

    /// <summary>The lowest dice, in ascending order.</summary>
    public Dice Low(int count) => Pick(count, 0);

    /// <summary>
    /// Named members such as "total" and "high" come first; a key that they don't know is passed on
    /// to the list of dice.
    /// </summary>
    public bool ScriptTryGet(object? key, out object? result) =>
        Members.Script.TryGet(this, ref _kept, key, out result) || DieList.ScriptTryGet(key, out result);

    public override string ToString() => Total.ToString();

    public bool Contains(Die item) => DieList.Contains(item);

    public int IndexOf(Die item) => DieList.IndexOf(item);

    public void CopyTo(Die[] array, int arrayIndex) => DieList.CopyTo(array, arrayIndex);

    public IEnumerator<Die> GetEnumerator() => DieList.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// The members of IList that would change the list throw, as does the indexer's setter, because
    /// Total would not follow such a change.
    /// </summary>
    void ICollection<Die>.Add(Die item) => throw new NotImplementedException();

    void ICollection<Die>.Clear() => throw new NotImplementedException();

    bool ICollection<Die>.Remove(Die item) => throw new NotImplementedException();

    void IList<Die>.Insert(int index, Die item) => throw new NotImplementedException();

    void IList<Die>.RemoveAt(int index) => throw new NotImplementedException();

    internal static void Register()
    {
        // A roll converts to any number type by way of its total, and the die below by way of its
        // value.
        ScriptConvert.Register<Dice, TypeMap.Number>(
            static (object? dice, Type type, out object? result) => ScriptConvert.Apply(((Dice)dice!).Total, type, out result));
        ScriptConvert.Register<Die, TypeMap.Number>(
            static (object? die, Type type, out object? result) => ScriptConvert.Apply(((Die)die!).Value, type, out result));
        // Adding two rolls keeps the single dice, so High and Low still work on the sum. Adding a
        // number, as below, gives only a number.
        ScriptMath.Add.Define<Dice, Dice>(static (a, b) => a + b);
        ScriptMath.Add.Register<Dice, TypeMap.Number>(
            static (dice, number) => ScriptMath.Add.Apply(Boxed.Of((long)((Dice)dice!).Total), number), symmetric: true);
        // Compares the total with the number; symmetric covers the case in which the number stands
        // on the left.
        ScriptMath.Compare.Register<Dice, TypeMap.Number>(
            static (dice, number) => ScriptMath.Compare.Apply(Boxed.Of((long)((Dice)dice!).Total), number), symmetric: true);
        ScriptMath.Compare.Register<Die, TypeMap.Number>(
            static (die, number) => ScriptMath.Compare.Apply(Boxed.Of((long)((Die)die!).Value), number), symmetric: true);
        ScriptFunctions.Register("dice", BuildDiceContext);
    }

    private Dice Pick(int count, int first)
    {
        // More dice than were rolled is an error, while zero or a negative count gives an empty
        // roll with a total of 0.
        if (count > DieList.Count) throw new ArgumentException("count_ >= DieList.Count");
        // Returns this same object, with the dice in the order in which they fell, not sorted.
        if (count == DieList.Count) return this;
        // For 5, 2, 6, 3 the sorted values are 2, 3, 5, 6. High(2) skips 4 - 2 = 2 and keeps 5 and
        // 6, total 11; Low(2) skips none and keeps 2 and 3, total 5.
        List<Die> dice = DieList.OrderBy(static die => die.Value).Skip(first).Take(count).ToList();
        return new Dice(dice.Sum(static die => die.Value), dice);
    }

    public class Die : StoredObject, IScriptInspectable, IComparable<Die>, IComparable
    {
        public int Sides;
        public int Value;

        public static readonly StoredMembers<Die> Stored = new()
        {
            { "Sides", "sides", die => ref die.Sides },
            { "Value", "value", die => ref die.Value },
        };

        protected override StoredMembers Members => Stored;

        public static implicit operator int(Die die) => die.Value;

        /// <summary>
        /// Only the value counts, so a 3 on six sides ranks level with a 3 on twenty. Null comes
        /// before any die.
        /// </summary>
        public int CompareTo(Die? other) => other is null ? 1 : Value.CompareTo(other.Value);

        /// <summary>
        /// Null is let through to the typed overload, which ranks it lowest; an object of another
        /// type throws.
        /// </summary>
        int IComparable.CompareTo(object? obj) =>
            obj is null or Die ? CompareTo((Die?)obj) : throw new ArgumentException("Dice are only compared with dice and numbers");

        public bool ScriptTryGet(object? key, out object? result) => Members.Script.TryGet(this, key, out result);

        public override string ToString() => Value.ToString();
    }
}

public static class DiceExtensions
{
    /// <summary>
    /// Shorthand for Dice.Roll with the same checks: a count below 1 or fewer than 2 sides throws
    /// ArgumentException.
    /// </summary>
    public static Dice RollDice(this Random random, int count, int sides) => Dice.Roll(random, count, sides);
}
