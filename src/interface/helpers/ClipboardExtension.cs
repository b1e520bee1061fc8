/*
 * Puts a string on the clipboard, with null as empty text.
 */
using Stage.Input;

namespace CV.Praxel;

public static class ClipboardExtension
{
    public static void CopyToClipboard(this string? text) => TextEntry.Clipboard = text ?? "";
}
