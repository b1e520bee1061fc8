using System;
using System.Linq;
using CV.Core;
using CV.Ivra.Minigames;
using Lyrra.Tests.Script;
using Lyrra.Workshop;
using Xunit;
using static Lyrra.Workshop.Terms;
using Random = CV.Core.Random;

namespace Lyrra.Tests.Simulation;

public class MinigameTests
{
    private readonly Context _scope = Context.Create(ScriptFunctions.Context).Set("rand", new Random(7));

    [Fact]
    public void Dice_count_as_their_total_and_show_each_die()
    {
        Term roll = Name("roll"), die = roll[0];
        _scope.Set("roll", new Random(7).RollDice(3, 6)).Set("other", Roll(2, 5, 5, 1));
        Scripts.Give(
            _scope, (RollDice(3, 6)["dice"].Map(die => die["value"]), "[1, 6, 6]"), (roll > 12.5, "true"), (12.5 < roll, "true"), (roll < 12.5, "false"),
            (roll == 13, "true"), (13 == roll, "true"), (roll > 13, "false"), (die < 1.5, "true"), (die == 1, "true"), (roll + 2, "15"), (2 + roll, "15"),
            (0.5 + roll, "13.5"), ((roll + Name("other"))["total"], "26"), ((roll + Name("other"))["count"], "7"), (Text($"{roll}"), "\"13\""), (roll, "13"),
            (Name("other")["high"].Call(3)["dice"].Map(die => die["value"]), "[2, 5, 5]"), (Name("other")["low"].Call(2)["total"], "3"),
            (Name("other")["high"].Call(0)["total"], "0"), (Call("max", roll, 5) == 13, "true"), (roll["count"], "3"), (die["sides"], "6"));

        Dice dice = Roll(2, 5);
        Assert.Same(dice, dice.High(2));
        Rows.Fail(
            ("ArgumentException", () => dice.Low(3)), ("ArgumentException", () => new Random(7).RollDice(0, 6)),
            ("ArgumentException", () => new Random(7).RollDice(1, 1)), ("ArgumentNullException d2_", () => _ = dice + null!));
        Assert.Equal("2 5", string.Join(' ', Copy(dice)));
    }

    [Fact]
    public void Cards_are_written_in_two_characters()
    {
        (string Text, int Id, string Written)[] rows =
        [
            ("as", 0, "A♠"), ("A♠", 0, "A♠"), ("KC", 26, "K♣"), ("AC", 38, "A♣"), ("KH", 39, "K♥"), ("AH", 51, "A♥"), ("TD", 22, "T♦"), ("XS", 67, "X♠"),
            ("KX", 64, "KX"), ("XX", 69, "XX"), ("JK", 70, "Jk0"), ("jk3", 73, "Jk3"), ("JK-5", 65, "X♣"), ("JS", 10, "J♠"),
        ];
        foreach ((string text, int id, string written) in rows)
        {
            Assert.True(Card.TryParse(text, out Card card), text);
            Assert.Equal((text, id, written), (text, card.ID, card.ToString()));
        }
        foreach (string text in (string[])["", "A", "1S", "AB", "ASX", "JK186", "JKx"]) Assert.False(Card.TryParse(text, out _), text);
        for (int id = 0; id <= 255; id++)
        {
            var card = new Card((byte)id);
            if (!card.IsJoker) Assert.Equal(id, new Card(card.Face, card.Suit).ID);
            Assert.Equal((card, card.Face, card.Suit), (Copy(card), Copy(card).Face, Copy(card).Suit));
        }
        Assert.Equal((54, 52, 237), (Card.NewDeck(2).Count, Card.NewDeck(-1).Count, Card.NewDeck(500).Count));
        Assert.Equal("Jk0 Jk1 A♠", string.Join(' ', Card.NewDeck(2).Take(3)));
    }

    [Fact]
    public void Scripts_deal_cards_and_count_with_faces()
    {
        Term New(Term code) => Name("cards")["new_card"].Call(code);
        _scope.Set("ace", Face.Ace).Set("king", Face.King).Set("two", Face.Two).Set("nine", Face.Nine).Set("eight", Face.Eight);
        Term ace = Name("ace"), king = Name("king");
        Scripts.Give(
            _scope, (NewCard("QH")["sprite_name"], "\"Q♥\""), (New("QH")["is_face_card"], "true"), (New(70)["is_joker"], "true"), (New("JK2")["sprite_name"], "\"Jk\""),
            (New("1S"), "<null>"), (New(300), "<null>"), (New("XS")["is_wild"], "false"), (New("QH") == New(40), "true"),
            (Name("cards")["new_deck"].Call(1)["count"], "53"), (king + 1 == ace, "true"), (1 + king == ace, "true"), (ace - 1 == king, "true"),
            (ace - 27 == king, "true"), (king + Value((byte)1) == ace, "true"), (king + Name("two"), "13"), (king + 2.5, "14.5"), (2.5 + king, "14.5"),
            (king - 2.5, "9.5"), (king - ace, "-1"), (Name("nine") - ace, "-5"), (Name("eight") - ace, "7"), (New("KH")["face"] == king, "true"));
    }

    [Fact]
    public void Chess_pieces_know_their_moves()
    {
        var board = new Chess.Board(8);
        T Put<T>(int row, int column, string owner = "player") where T : ChessPiece, new()
        {
            var piece = new T();
            piece.Init(new(row, column), owner);
            board.grid[piece.currentLocation] = piece;
            return piece;
        }
        string Moves(ChessPiece piece) => string.Join(' ', piece.GetAllValidMoves(board).Select(move => $"{move.row}{move.column}"));
        void Clear() => board.grid.Clear();

        Assert.Equal("13 20 22", Moves(Put<Knight>(0, 1)));
        Clear();
        Rook rook = Put<Rook>(0, 0);
        Put<Pawn>(0, 3, "other");
        Put<Pawn>(2, 0);
        Assert.Equal("01 02 03 10", Moves(rook));
        Clear();
        Queen queen = Put<Queen>(0, 0);
        Put<Pawn>(0, 1);
        Put<Pawn>(2, 2, "other");
        Put<Pawn>(1, 0);
        Assert.Equal("11 22", Moves(queen));

        Clear();
        Pawn pawn = Put<Pawn>(6, 4);
        Assert.Equal("44 54", Moves(pawn));
        Put<Pawn>(5, 3, "other");
        pawn.timesMoved = 1;
        Assert.Equal("53 54", Moves(pawn));
        Assert.Equal("24 34", Moves(Put<Pawn>(1, 4, "other")));

        Clear();
        King king = Put<King>(7, 4);
        Rook tower = Put<Rook>(7, 7);
        Assert.Equal("63 64 65 73 75 76", Moves(king));
        tower.timesMoved = 1;
        Assert.Equal("63 64 65 73 75", Moves(king));
        tower.timesMoved = 0;
        Put<King>(5, 4, "other");
        Put<Rook>(0, 5, "other");
        Assert.Equal("73", Moves(king));

        Clear();
        Pawn fifth = Put<Pawn>(3, 4), passed = Put<Pawn>(1, 3, "other");
        board.grid.Remove(passed.currentLocation);
        passed.currentLocation = new(3, 3);
        board.grid[passed.currentLocation] = passed;
        Assert.Equal((true, false), (fifth.CheckEnPassant(passed, new(2, 3), board), fifth.CheckEnPassant(passed, new(2, 5), board)));

        Chess.Board read = Copy(board);
        Assert.Equal((8, 2, new(1, 3), -1), (read.size, read.grid.Count, read[new(3, 3)]!.previousLocation, read[new(3, 3)]!.playerDirection));
    }

    private static Dice Roll(params int[] values) => new(values.Sum(), [.. values.Select(value => new Dice.Die { Sides = 6, Value = value })]);

    private static T Copy<T>(T value) => CVDeserializer.Base64DecodeAndDeserialize<T>(
        CVSerializer.SerializeAndBase64Encode(value!, SerializableTypes.Instance), SerializableTypes.Instance)!;
}
