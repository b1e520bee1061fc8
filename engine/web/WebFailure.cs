namespace Stage.Web;

/// <summary>How far a request came that didn't succeed.</summary>
public enum WebFailure
{
    None,
    /// <summary>It can never be sent: the address or a header is wrong. Trying again doesn't help.</summary>
    NeverSent,
    /// <summary>Nobody answered: there are no headers.</summary>
    NoAnswer,
    /// <summary>An answer came, with headers and perhaps a body, but it says no.</summary>
    Refused,
    /// <summary>Headers and a part of the body came.</summary>
    BrokenOff,
    Aborted,
}
