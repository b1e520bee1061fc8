using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using CV.Core;

namespace CV.Ivra.Minigames;

public enum Face : byte
{
    Ace,
    Two,
    Three,
    Four,
    Five,
    Six,
    Seven,
    Eight,
    Nine,
    Ten,
    Jack,
    Queen,
    King,
}

public enum Suit : byte
{
    Clubs,
    Hearts,
    Spades,
    Diamonds,
}

/// <summary>A playing card: one of the 52, one of which only the face or the suit counts, the wild card, or a joker with a number.</summary>
public struct Card : ICVSerializableValue, IScriptInspectable, IEquatable<Card>
{
    // Where each kind begins among the ids. Spades and diamonds go up from the ace, clubs and hearts down from the king.
    public const byte SPADES = 0, DIAMONDS = 13, CLUBS = 26, HEARTS = 39, WILD_FACES = 52, WILD_SUITS = 65, WILD_CARD = 69, JOKER = 70;

    /// <summary>How cards are written, by face and suit; X stands for any. Suits can also be written as letters.</summary>
    public const string FACE_CHARS = "A23456789TJQKX", SUIT_CHARS = "♣♥♠♦XCHSD";

    private const int FaceCount = 13, SuitCount = 4;

    public static readonly IReadOnlyList<Face?> FACES = Enum.GetValues<Face>().Select(static face => (Face?)face).ToArray();
    public static readonly IReadOnlyList<Suit?> SUITS = Enum.GetValues<Suit>().Select(static suit => (Suit?)suit).ToArray();
    public static readonly Card WildCard = new(WILD_CARD);

    private static readonly ScriptMembers<Card> _members = new ScriptMembers<Card>()
        .Value("face", card => card.Face)
        .Value("id", card => card.ID)
        .Value("is_face_card", card => card.IsFaceCard)
        .Value("is_joker", card => card.IsJoker)
        .Value("is_wild", card => card.IsWild)
        .Value("sprite_name", card => card.SpriteName)
        .Value("suit", card => card.Suit);

    public Card(byte id)
    {
        ID = id;
        (Face, Suit) = IDToFS(id);
    }

    public Card(Face? cardFace, Suit? cardSuit)
    {
        (Face, Suit) = (cardFace, cardSuit);
        ID = (byte)((cardFace, cardSuit) switch
        {
            ({ } face, Minigames.Suit.Spades) => SPADES + (int)face,
            ({ } face, Minigames.Suit.Diamonds) => DIAMONDS + (int)face,
            ({ } face, Minigames.Suit.Clubs) => HEARTS - 1 - (int)face,
            ({ } face, Minigames.Suit.Hearts) => WILD_FACES - 1 - (int)face,
            ({ } face, _) => WILD_FACES + (int)face,
            (null, { } suit) => WILD_SUITS + (int)suit,
            _ => WILD_CARD,
        });
    }

    public byte ID { get; private set; }

    public Suit? Suit { get; private set; }

    public Face? Face { get; private set; }

    /// <summary>Jokers are wild too.</summary>
    public readonly bool IsWild => Face is null && Suit is null;

    public readonly bool IsJoker => ID >= JOKER;

    public readonly bool IsFaceCard => Face is Minigames.Face.Jack or Minigames.Face.Queen or Minigames.Face.King;

    public readonly string SpriteName => IsJoker ? "Jk" : ToString();

    public static Card ByID(byte id) => new(id);

    public static Card Joker(int number) => new(unchecked((byte)(JOKER + number)));

    public static Card Get(Face? face, Suit? suit) => new(face, suit);

    /// <summary>The jokers, then the cards in the order of a new deck.</summary>
    public static List<Card> NewDeck(int jokerCount)
    {
        int jokers = Math.Clamp(jokerCount, 0, byte.MaxValue - JOKER);
        var deck = new List<Card>(jokers + WILD_FACES);
        for (int number = 0; number < jokers; number++) deck.Add(Joker(number));
        for (byte id = 0; id < WILD_FACES; id++) deck.Add(ByID(id));
        return deck;
    }

    /// <summary>The card that an id or a text stands for.</summary>
    public static Card? NewCard(object? value)
    {
        if (value.IsNumeric() && ScriptConvert.TryConvert(value, out byte id)) return ByID(id);
        return ScriptConvert.TryConvert(value, out string? text) && TryParse(text, out Card card) ? card : null;
    }

    public static (Face? Face, Suit? Suit) IDToFS(byte id) => id switch
    {
        < DIAMONDS => ((Face)id, Minigames.Suit.Spades),
        < CLUBS => ((Face)(id - DIAMONDS), Minigames.Suit.Diamonds),
        < HEARTS => ((Face)(HEARTS - 1 - id), Minigames.Suit.Clubs),
        < WILD_FACES => ((Face)(WILD_FACES - 1 - id), Minigames.Suit.Hearts),
        < WILD_SUITS => ((Face)(id - WILD_FACES), null),
        < WILD_CARD => (null, (Suit)(id - WILD_SUITS)),
        _ => default,
    };

    /// <summary>Reads a face and a suit, as in "QH" and "Q♥", or a joker with or without a number.</summary>
    public static bool TryParse(string? written, out Card card)
    {
        card = default;
        string text = written?.ToUpperInvariant() ?? "";
        if (text.StartsWith("JK", StringComparison.Ordinal))
        {
            int number = 0;
            if (text.Length > 2 && !int.TryParse(text.AsSpan(2), NumberStyles.Integer, CultureInfo.InvariantCulture, out number)) return false;
            if (number > byte.MaxValue - JOKER) return false;
            card = Joker(number);
            return true;
        }
        if (text.Length != 2) return false;
        int face = FACE_CHARS.IndexOf(text[0]), suit = SUIT_CHARS.IndexOf(text[1]);
        if (face < 0 || suit < 0) return false;
        suit %= SuitCount + 1;
        card = new Card(face == FaceCount ? null : (Face)face, suit == SuitCount ? null : (Suit)suit);
        return true;
    }

    /// <summary>The functions that scripts find under "cards".</summary>
    public static Context BuildCardsContext() => Context.Create().SetFunction("new_deck", NewDeck).SetFunction("new_card", NewCard);

    public readonly bool ScriptTryGet(object? key, out object? result) => _members.TryGet(this, key, out result);

    public readonly void Serialize(BinaryWriter writer) => writer.Write(ID);

    public void Deserialize(BinaryReader reader) => this = new Card(reader.ReadByte());

    public readonly bool Equals(Card other) => ID == other.ID;

    public override readonly bool Equals(object? obj) => obj is Card card && Equals(card);

    public override readonly int GetHashCode() => ID.GetHashCode();

    public static bool operator ==(Card a, Card b) => a.Equals(b);

    public static bool operator !=(Card a, Card b) => !a.Equals(b);

    public override readonly string ToString() =>
        IsJoker ? $"Jk{ID - JOKER}" : $"{FACE_CHARS[(int?)Face ?? FaceCount]}{SUIT_CHARS[(int?)Suit ?? SuitCount]}";

    internal static void Register()
    {
        ScriptMath.Add.Register<Face, TypeMap.Number>(static (face, number) => Move(ScriptMath.Add, (Face)face!, number, 1), symmetric: true);
        ScriptMath.Sub.Register<Face, TypeMap.Number>(static (face, number) => Move(ScriptMath.Sub, (Face)face!, number, -1));
        // From one face to the other by the shorter way, with a preference for going up.
        ScriptMath.Sub.Define<Face, Face>(static (a, b) =>
        {
            var steps = (long)Turn((long)a - (long)b);
            return Boxed.Of(steps > 7 ? steps - FaceCount : steps);
        });
        ScriptFunctions.Register("cards", BuildCardsContext);
    }

    /// <summary>Whole numbers lead to another face. Beside a fraction or another face, a face counts as a number.</summary>
    private static object? Move(InFixOperator<object?> computation, Face face, object? number, int direction)
    {
        object? value = number.ToScriptNumber();
        return value is long steps && number.UnwrapGettable() is not Enum
            ? Turn((long)face + steps % FaceCount * direction)
            : computation.Apply(Boxed.Of((long)face), value);
    }

    /// <summary>After the king comes the ace.</summary>
    private static Face Turn(long position) => (Face)((position % FaceCount + FaceCount) % FaceCount);
}
