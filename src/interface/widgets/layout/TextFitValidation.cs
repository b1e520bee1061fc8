using System;
using System.Threading.Tasks;
using CV.Engine;
using Stage;
using Stage.Text;

namespace CV.UI;

/// <summary>
/// Finds texts that are too long for their place, as those of another language may be. Offered to programs that build on this one.
/// </summary>
public static class TextFitValidation
{
    public static void SetTextAndCheck(MeshText field, string? text)
    {
        field.Text = text ?? "";
        TextContentValidation(field);
    }

    /// <summary>Writes a line into the log in the next frame, when the text has its place.</summary>
    public static async void TextContentValidation(MeshText? field)
    {
        try
        {
            await WaitFrame(1);
            if (Describe(field) is { } problem) Log.Warning(problem);
        }
        catch (Exception error)
        {
            Log.Exception(error);
        }
    }

    public static async Task WaitFrame(int count)
    {
        if (count > 0) await Frame.Count(count);
    }

    internal static string? Describe(MeshText? field)
    {
        if (field is not { IsAlive: true } || !field.IsOverflowing && !field.IsTruncated) return null;
        string mode = field.Overflow == TextOverflow.Overflow ? "Overflow" : "Truncate";
        int hidden = field.PlainText.Length - Math.Max(field.FirstOverflowing, 0);
        (string side, float needed, float there) = field.Wraps
            ? ("Height", field.PreferredHeight, field.RectTransform.Size.Y)
            : ("Width", field.PreferredWidth, field.RectTransform.Size.X);
        return FormattableString.Invariant(
            $"Text did not fit: {field.Transform.ScenePath()}: \n{side}:{needed} vs {there} {mode}:{hidden} \nText:\"{field.Text}\"");
    }
}
