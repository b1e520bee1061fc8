using System.Text;

namespace CV.Core;

/// <summary>The rules that writer and reader of a container share, besides the <see cref="IDs"/>.</summary>
internal static class ContainerFormat
{
    /// <summary>Containers of later versions are read as this one, earlier ones not at all.</summary>
    public const byte Version = 4;

    /// <summary>An unpaired surrogate would come back as another character: better an error than a changed text.</summary>
    public static readonly UTF8Encoding Encoding = new(false, throwOnInvalidBytes: true);

    /// <summary>The string id of null.</summary>
    public const int NullString = int.MaxValue;

    /// <summary>Errors name at most so many of the members that lead to the fault, those next to it.</summary>
    public const int MostNamedMembers = 32;
}
