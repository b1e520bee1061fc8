using System;
using System.IO;

namespace CV.Core;

public static partial class ScriptMath
{
    /// <summary>Whole numbers in a row, up or down, both ends included.</summary>
    public sealed class Range : BaseList<int>, ICVSerializableValue, IEquatable<Range>
    {
        private int _count;

        public Range() : this(0, 0)
        {
        }

        public Range(int from, int to) => Init(from, to);

        public int From { get; private set; }

        public int To { get; private set; }

        /// <summary>1 or -1; 0 for a single number.</summary>
        public int Step { get; private set; }

        public override int Count => _count;

        protected override int GetItem(int index) => (uint)index < (uint)_count ? From + index * Step : throw new IndexOutOfRangeException();

        public override bool Contains(int item) => Step > 0 ? From <= item && item <= To : To <= item && item <= From;

        public override int IndexOf(int item) => Contains(item) ? Step * (item - From) : -1;

        public override string ToString() => $"[{From}..{To}]";

        public void Serialize(BinaryWriter writer)
        {
            writer.Write(From);
            writer.Write(To);
        }

        public void Deserialize(BinaryReader reader) => Init(reader.ReadInt32(), reader.ReadInt32());

        public bool Equals(Range? other) => other is not null && From == other.From && To == other.To;

        public override bool Equals(object? obj) => Equals(obj as Range);

        public override int GetHashCode() => HashCode.Combine(From, To);

        public static bool operator ==(Range? a, Range? b) => a is null ? b is null : a.Equals(b);

        public static bool operator !=(Range? a, Range? b) => !(a == b);

        private void Init(int from, int to)
        {
            long distance = Math.Abs((long)to - from);
            if (distance >= int.MaxValue) throw new ArgumentOutOfRangeException(nameof(to), $"{from}..{to} holds too many numbers.");
            (From, To, Step, _count) = (from, to, Math.Sign((long)to - from), (int)distance + 1);
        }
    }
}
