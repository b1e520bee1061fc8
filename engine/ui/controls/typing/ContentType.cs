namespace Stage.UI;

/// <summary>What a player may type. The numbers are known outside.</summary>
public enum ContentType
{
    Standard = 0,
    Autocorrected = 1,
    IntegerNumber = 2,
    DecimalNumber = 3,
    Alphanumeric = 4,
    Name = 5,
    EmailAddress = 6,
    /// <summary>Dots are shown in its place.</summary>
    Password = 7,
    /// <summary>Digits, shown as dots.</summary>
    Pin = 8,
    Custom = 9,
}

/// <summary>How typing stands. The numbers are known outside.</summary>
public enum KeyboardStatus
{
    Visible = 0,
    Done = 1,
    Canceled = 2,
    LostFocus = 3,
}
