/*
 * Holds the data of a chess game: a Location names a square by row and column, and a Board maps
 * locations to pieces. The rules of movement are in ChessPiece, which reads the Board through its
 * indexer and size. The grid is sparse, so an empty square may be missing from it or hold null.
 */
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

    /// <summary>
    /// The key of the board's grid, so equality and hash code must both rest on row and column, or
    /// lookups with a newly made Location would miss.
    /// </summary>
    public struct Location(int row, int column) : ICVSerializable, IEquatable<Location>
    {
        public int row = row;
        public int column = column;

        public readonly void Serialize(ICVMemberSerializer serializer)
        {
            // Zeros are left out, so (0, 3) is written as a column alone. Reading relies on a
            // fresh Location starting with both at 0.
            if (this.column != 0) serializer.SerializeMember(nameof(this.column), this.column);
            if (this.row != 0) serializer.SerializeMember(nameof(this.row), this.row);
        }

        public void Deserialize(byte version, string member, object? value)
        {
            // The field names are the stored names: renaming a field would leave older data
            // unread, since unknown members are skipped.
            if (member == nameof(this.column)) this.column = StoredMember.Convert<int>(value);
            if (member == nameof(this.row)) this.row = StoredMember.Convert<int>(value);
        }

        public readonly bool Equals(Location other) => this.row == other.row && this.column == other.column;

        public override readonly bool Equals(object? obj) => obj is Location other && Equals(other);

        public override readonly int GetHashCode() => HashCode.Combine(this.row, this.column);

        public override readonly string ToString() => $"({this.row}, {this.column})";

        public static bool operator ==(Location a, Location b) => a.Equals(b);

        public static bool operator !=(Location a, Location b) => !a.Equals(b);
    }

    public class Board : StoredObject
    {
        public int size;
        /// <summary>
        /// Keys are not checked against size, and a location off the board reads as empty. Callers
        /// that care must check the bounds themselves.
        /// </summary>
        public Dictionary<Location, ChessPiece?> grid = [];

        public static readonly StoredMembers<Board> Stored = new()
        {
            { "grid", board => ref board.grid },
            { "size", board => ref board.size },
        };

        public Board(int size) => this.size = size;

        private Board()
        {
        }

        /// <summary>The piece at a location; null for an empty one.</summary>
        public ChessPiece? this[Location location] => grid.GetValueOrDefault(location);

        protected override StoredMembers Members => Stored;
    }
}
