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

    public void Init(Location startingLocation_, string owner_)
    {
        owner = owner_;
        startingLocation = currentLocation = previousLocation = startingLocation_;
        playerDirection = owner_ == "player" ? 1 : -1;
    }

    public abstract bool CheckValidMove(Board board_, Location currentLocation_, Location targetLocation_);

    /// <summary>Row by row.</summary>
    public List<Location> GetAllValidMoves(Board board_)
    {
        List<Location> moves = [];
        foreach (Location location in LocationsOf(board_))
        {
            if (CheckValidMove(board_, currentLocation, location)) moves.Add(location);
        }
        return moves;
    }

    /// <summary>Whether a piece of another owner attacks the location.</summary>
    public bool IsInCheck(Location location_, Board board_)
    {
        foreach (Location from in LocationsOf(board_))
        {
            if (board_[from] is { } piece && piece.owner != owner && piece.Attacks(board_, from, location_)) return true;
        }
        return false;
    }

    /// <summary>Whether the target is on the board, and free or held by another owner.</summary>
    public bool MoveValidityPreReqs(Board board_, Location currentLocation_, Location targetLocation_) =>
        LocationInBounds(targetLocation_.row, targetLocation_.column, board_)
        && (board_[targetLocation_] is not { } piece || piece.owner != owner);

    /// <summary>Whether there is a piece between two locations on a straight line or a diagonal.</summary>
    public bool pieceInBetween(Location currentLocation_, Location targetLocation_, Board board_)
    {
        int rows = targetLocation_.row - currentLocation_.row, columns = targetLocation_.column - currentLocation_.column;
        if (rows != 0 && columns != 0 && Math.Abs(rows) != Math.Abs(columns)) return false;
        int steps = Math.Max(Math.Abs(rows), Math.Abs(columns));
        for (int step = 1; step < steps; step++)
        {
            var location = new Location(currentLocation_.row + Math.Sign(rows) * step, currentLocation_.column + Math.Sign(columns) * step);
            if (!LocationInBounds(location.row, location.column, board_)) return false;
            if (board_[location] is not null) return true;
        }
        return false;
    }

    public bool LocationInBounds(int row_, int column_, Board board_) =>
        row_ >= 0 && row_ < board_.size && column_ >= 0 && column_ < board_.size;

    /// <summary>The row as the owner counts it, from 1.</summary>
    public int getRank(int row_, Board board_) => playerDirection == 1 ? board_.size - row_ : row_ + 1;

    public int getHorizontalMovement(Location currentLocation_, Location targetLocation_) =>
        targetLocation_.column - currentLocation_.column;

    public int getVerticalMovement(Location currentLocation_, Location targetLocation_) => currentLocation_.row - targetLocation_.row;

    protected virtual bool Attacks(Board board, Location from, Location target) => CheckValidMove(board, from, target);

    private static IEnumerable<Location> LocationsOf(Board board)
    {
        for (int row = 0; row < board.size; row++)
        {
            for (int column = 0; column < board.size; column++) yield return new Location(row, column);
        }
    }
}
