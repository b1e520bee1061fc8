using System;
using System.Collections.Generic;
using CV.Core;

namespace CV.Ivra.Minigames;

/// <summary>
/// A chess board of any size. Pieces know which moves are valid. Who moves one updates the board, and the piece's places and number of moves.
/// </summary>
public class Chess : StoredObject
{
    private static readonly StoredMembers<Chess> _stored = new();

    protected override StoredMembers Members => _stored;

    public struct Location(int row_, int column_) : ICVSerializable, IEquatable<Location>
    {
        public int row = row_;
        public int column = column_;

        public readonly void Serialize(ICVMemberSerializer serializer_)
        {
            if (column != 0) serializer_.SerializeMember(nameof(column), column);
            if (row != 0) serializer_.SerializeMember(nameof(row), row);
        }

        public void Deserialize(byte version_, string member_, object? value_)
        {
            if (member_ == nameof(column)) column = StoredMember.Convert<int>(value_);
            if (member_ == nameof(row)) row = StoredMember.Convert<int>(value_);
        }

        public readonly bool Equals(Location other) => row == other.row && column == other.column;

        public override readonly bool Equals(object? obj) => obj is Location other && Equals(other);

        public override readonly int GetHashCode() => HashCode.Combine(row, column);

        public override readonly string ToString() => $"({row}, {column})";

        public static bool operator ==(Location a, Location b) => a.Equals(b);

        public static bool operator !=(Location a, Location b) => !a.Equals(b);
    }

    public class Board : StoredObject
    {
        public int size;
        public Dictionary<Location, ChessPiece?> grid = [];

        public static readonly StoredMembers<Board> Stored = new()
        {
            { "grid", board => ref board.grid },
            { "size", board => ref board.size },
        };

        public Board(int size_) => size = size_;

        private Board()
        {
        }

        /// <summary>The piece at a location; null for an empty one.</summary>
        public ChessPiece? this[Location location_] => grid.GetValueOrDefault(location_);

        protected override StoredMembers Members => Stored;
    }
}
