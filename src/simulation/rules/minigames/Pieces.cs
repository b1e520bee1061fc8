/*
 * Decides which moves each kind of chess piece may make. CheckValidMove first asks
 * MoveValidityPreReqs, then tests the shape of the move, and for pieces that slide, looks for
 * anything in the way. The king also tests for check and can castle, and a pawn's en passant has
 * its own method, CheckEnPassant. The answers rest on the state that the pieces carry, such as
 * timesMoved and previousLocation, so that must be up to date before a move is judged.
 */
using System;
using static CV.Ivra.Minigames.Chess;

namespace CV.Ivra.Minigames;

public class Knight : ChessPiece
{
    public Knight() => friendlyName = "Knight";

    /// <summary>
    /// Nothing looks for pieces in between, since a knight jumps over them.
    /// </summary>
    public override bool CheckValidMove(Board board, Location currentLocation, Location targetLocation) =>
        MoveValidityPreReqs(board, currentLocation, targetLocation)
        && (Math.Abs(getVerticalMovement(currentLocation, targetLocation)), Math.Abs(getHorizontalMovement(currentLocation, targetLocation)))
            is (1, 2) or (2, 1);
}

public class Bishop : ChessPiece
{
    public Bishop() => friendlyName = "Bishop";

    /// <summary>
    /// The diagonal is tested first, so pieceInBetween is only asked about squares that lie on one
    /// line.
    /// </summary>
    public override bool CheckValidMove(Board board, Location currentLocation, Location targetLocation) =>
        MoveValidityPreReqs(board, currentLocation, targetLocation) && IsLine(currentLocation, targetLocation)
        && !pieceInBetween(currentLocation, targetLocation, board);

    /// <summary>Whether the two are on a diagonal.</summary>
    internal static bool IsLine(Location from, Location target) =>
        from != target && Math.Abs(from.row - target.row) == Math.Abs(from.column - target.column);
}

public class Rook : ChessPiece
{
    public Rook() => friendlyName = "Rook";

    public override bool CheckValidMove(Board board, Location currentLocation, Location targetLocation) =>
        MoveValidityPreReqs(board, currentLocation, targetLocation) && IsLine(currentLocation, targetLocation)
        && !pieceInBetween(currentLocation, targetLocation, board);

    /// <summary>Whether the two are in one row or in one column.</summary>
    internal static bool IsLine(Location from, Location target) => from.row == target.row != (from.column == target.column);
}

public class Queen : ChessPiece
{
    public Queen() => friendlyName = "Queen";

    /// <summary>
    /// A queen's line is a bishop's or a rook's, so a change to either IsLine changes the queen
    /// too.
    /// </summary>
    public override bool CheckValidMove(Board board, Location currentLocation, Location targetLocation) =>
        MoveValidityPreReqs(board, currentLocation, targetLocation)
        && (Bishop.IsLine(currentLocation, targetLocation) || Rook.IsLine(currentLocation, targetLocation))
        && !pieceInBetween(currentLocation, targetLocation, board);
}

public class King : ChessPiece
{
    public King() => friendlyName = "King";

    /// <summary>
    /// A step into check still falls through to checkCastle, which refuses it because it needs two
    /// columns.
    /// </summary>
    public override bool CheckValidMove(Board board, Location currentLocation, Location targetLocation) =>
        MoveValidityPreReqs(board, currentLocation, targetLocation)
        && (IsStep(currentLocation, targetLocation) && !IsInCheck(targetLocation, board) || checkCastle(targetLocation, board));

    /// <summary>Whether the king can castle towards the target, two columns away. The rook is moved by who moves the king.</summary>
    public bool checkCastle(Location targetLocation, Board board)
    {
        int columns = getHorizontalMovement(currentLocation, targetLocation);
        if (timesMoved != 0 || targetLocation.row != currentLocation.row || Math.Abs(columns) != 2) return false;
        // The loop below starts one step away, so the king's own square is tested here.
        if (IsInCheck(currentLocation, board)) return false;
        // No end condition is needed: the walk stops at the first piece or at the edge of the
        // board.
        for (int steps = 1; ; steps++)
        {
            // Only the sign of the distance counts: with -2 from column 4, the walk visits 3, 2, 1
            // and 0 until something stops it.
            var location = new Location(currentLocation.row, currentLocation.column + Math.Sign(columns) * steps);
            if (!LocationInBounds(location.row, location.column, board)) return false;
            // Only the square the king crosses and the one it lands on must be free of check.
            // Squares further on, which only the rook passes, may be attacked.
            if (steps <= 2 && IsInCheck(location, board)) return false;
            if (board[location] is { } piece) return piece is Rook { timesMoved: 0 };
        }
    }

    /// <summary>Whether the king itself would be safe there doesn't count: two kings would ask each other forever.</summary>
    protected override bool Attacks(Board board, Location from, Location target) =>
        IsStep(from, target) && MoveValidityPreReqs(board, from, target);

    /// <summary>
    /// Leaves out the test for check, so that Attacks can use it without asking the other king in
    /// return.
    /// </summary>
    private static bool IsStep(Location from, Location target) =>
        from != target && Math.Abs(from.row - target.row) <= 1 && Math.Abs(from.column - target.column) <= 1;
}

public class Pawn : ChessPiece
{
    public Pawn() => friendlyName = "Pawn";

    public override bool CheckValidMove(Board board, Location currentLocation, Location targetLocation)
    {
        if (!MoveValidityPreReqs(board, currentLocation, targetLocation)) return false;
        // Makes forward positive for both players: direction -1 and a movement of -2 give 2.
        int ahead = playerDirection * getVerticalMovement(currentLocation, targetLocation);
        // Straight ahead the target must be empty, and pieceInBetween covers the square that a
        // double step passes. Sideways there must be a piece to take, so en passant, whose target
        // is empty, is refused here.
        return Math.Abs(getHorizontalMovement(currentLocation, targetLocation)) switch
        {
            0 => (ahead == 1 || ahead == 2 && timesMoved == 0) && !board.grid.ContainsKey(targetLocation)
                && !pieceInBetween(currentLocation, targetLocation, board),
            1 => ahead == 1 && board[targetLocation] is not null,
            _ => false,
        };
    }

    /// <summary>Whether the pawn can take the one that moved last, by going to the square that it passed over.</summary>
    public bool CheckEnPassant(ChessPiece? previousPiece, Location targetLocation, Board board) =>
        previousPiece is Pawn previous
        && getRank(currentLocation.row, board) == 5
        && Math.Abs(previous.previousLocation.row - previous.currentLocation.row) == 2
        && !board.grid.ContainsKey(targetLocation)
        && previous.currentLocation.row == currentLocation.row
        && Math.Abs(previous.currentLocation.column - currentLocation.column) == 1
        && targetLocation.column == previous.currentLocation.column
        && playerDirection * getVerticalMovement(currentLocation, targetLocation) == 1;
}
