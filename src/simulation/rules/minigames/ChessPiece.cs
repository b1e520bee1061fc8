/*
 * Base for chess pieces, with the checks that their rules of movement share. A subclass supplies
 * CheckValidMove, and GetAllValidMoves tries it on each square of the board. IsInCheck turns the
 * question round and asks the pieces of other owners, through Attacks, whether they reach a
 * square. Nothing here moves a piece, so whoever does must keep currentLocation in step with the
 * board's grid: the list of moves starts from the field, the search for attackers from the grid.
 */
using System;
using System.Collections.Generic;
using CV.Core;
using static CV.Ivra.Minigames.Chess;

namespace CV.Ivra.Minigames;

public abstract class ChessPiece : StoredObject
{
    public string? friendlyName;
    public Location startingLocation;
    public Location currentLocation;
    public Location previousLocation;
    public int timesMoved;

    /// <summary>The side: pieces of the same owner don't take each other.</summary>
    public string? owner;

    /// <summary>1 for the side that moves towards the first row, -1 for the other.</summary>
    public int playerDirection = 1;

    public static readonly StoredMembers<ChessPiece> Stored = new()
    {
        { "currentLocation", piece => ref piece.currentLocation },
        { "friendlyName", piece => ref piece.friendlyName },
        { "owner", piece => ref piece.owner },
        { "playerDirection", piece => ref piece.playerDirection },
        { "previousLocation", piece => ref piece.previousLocation },
        { "startingLocation", piece => ref piece.startingLocation },
        { "timesMoved", piece => ref piece.timesMoved },
    };

    protected override StoredMembers Members => Stored;

    /// <summary>
    /// Sets the piece's own fields only; placing it on the board is left to the caller. The owner
    /// "player" gets direction 1, any other owner -1.
    /// </summary>
    public void Init(Location startingLocation, string owner)
    {
        this.owner = owner;
        this.startingLocation = currentLocation = previousLocation = startingLocation;
        playerDirection = owner == "player" ? 1 : -1;
    }

    /// <summary>
    /// Must judge from the location passed in, which hides the field of the same name, because
    /// Attacks passes the square where the grid holds the piece.
    /// </summary>
    public abstract bool CheckValidMove(Board board, Location currentLocation, Location targetLocation);

    /// <summary>Row by row.</summary>
    public List<Location> GetAllValidMoves(Board board)
    {
        List<Location> moves = [];
        foreach (Location location in LocationsOf(board))
        {
            if (CheckValidMove(board, currentLocation, location)) moves.Add(location);
        }
        return moves;
    }

    /// <summary>Whether a piece of another owner attacks the location.</summary>
    public bool IsInCheck(Location location, Board board)
    {
        // The board is read as it stands. A piece that asks about a square it might step to is
        // still on its old square, where it can block a line of attack.
        foreach (Location from in LocationsOf(board))
        {
            if (board[from] is { } piece && piece.owner != owner && piece.Attacks(board, from, location)) return true;
        }
        return false;
    }

    /// <summary>Whether the target is on the board, and free or held by another owner.</summary>
    public bool MoveValidityPreReqs(Board board, Location currentLocation, Location targetLocation) =>
        LocationInBounds(targetLocation.row, targetLocation.column, board)
        && (board[targetLocation] is not { } piece || piece.owner != owner);

    /// <summary>Whether there is a piece between two locations on a straight line or a diagonal.</summary>
    public bool pieceInBetween(Location currentLocation, Location targetLocation, Board board)
    {
        int rows = targetLocation.row - currentLocation.row, columns = targetLocation.column - currentLocation.column;
        // False here means only that there is no line to search, as for a knight's jump; it does
        // not make the move valid.
        if (rows != 0 && columns != 0 && Math.Abs(rows) != Math.Abs(columns)) return false;
        int steps = Math.Max(Math.Abs(rows), Math.Abs(columns));
        // Both ends are left out. From (0, 0) to (3, 3) it looks at (1, 1) and (2, 2); between
        // neighbouring squares it looks at nothing.
        for (int step = 1; step < steps; step++)
        {
            var location = new Location(currentLocation.row + Math.Sign(rows) * step, currentLocation.column + Math.Sign(columns) * step);
            if (!LocationInBounds(location.row, location.column, board)) return false;
            if (board[location] is not null) return true;
        }
        return false;
    }

    public bool LocationInBounds(int row, int column, Board board) =>
        row >= 0 && row < board.size && column >= 0 && column < board.size;

    /// <summary>The row as the owner counts it, from 1.</summary>
    public int getRank(int row, Board board) => playerDirection == 1 ? board.size - row : row + 1;

    public int getHorizontalMovement(Location currentLocation, Location targetLocation) =>
        targetLocation.column - currentLocation.column;

    /// <summary>
    /// Positive towards the first row, whoever owns the piece: from row 6 to 4 gives 2, from row 1
    /// to 3 gives -2. Multiplied by playerDirection, both sides' advances are positive.
    /// </summary>
    public int getVerticalMovement(Location currentLocation, Location targetLocation) => currentLocation.row - targetLocation.row;

    /// <summary>
    /// To be overridden by a piece that attacks other squares than it can move to. The same goes
    /// for one whose CheckValidMove calls IsInCheck: two such pieces of different owners could
    /// otherwise ask each other without end.
    /// </summary>
    protected virtual bool Attacks(Board board, Location from, Location target) => CheckValidMove(board, from, target);

    private static IEnumerable<Location> LocationsOf(Board board)
    {
        for (int row = 0; row < board.size; row++)
        {
            for (int column = 0; column < board.size; column++) yield return new Location(row, column);
        }
    }
}
