/*
 * Forwards to the static methods of LocalizedString, so that both can be called on a null receiver
 * as well.
 */
using System.Collections.Generic;
using System.Diagnostics.CodeAnalysis;

namespace CV.Core;

public static class LocalizationExtensions
{
    public static LocalizedString Join(this IList<LocalizedString>? strings, string delimiter) => LocalizedString.Join(strings, delimiter);

    public static bool IsNullOrEmpty([NotNullWhen(false)] this LocalizedString? s) => LocalizedString.IsNullOrEmpty(s);
}
