/*
 * Teaches the script layer to convert between its own CVColor and the two engine colours, and to
 * calculate with Colour. Register fills the shared tables of ScriptConvert and ScriptMath, so it
 * has to run before scripts rely on these pairs.
 */
using CV.Core;
using Stage;
using static CV.Core.ScriptMath;

namespace CV.Praxel;

/// <summary>The engine's colours in scripts. Of two kinds of colours, the first decides what the result is.</summary>
internal static class ColourTypes
{
    public static void Register()
    {
        ScriptConvert.RegisterExact<CVColor, Colour>(static color => color.ToEngineColor());
        ScriptConvert.RegisterExact<Colour, CVColor>(static colour => new(colour));
        // Channels are scaled by 255 and cut to their lowest eight bits: 1 gives 255, while 2
        // gives 510 and ends up as 254.
        ScriptConvert.RegisterExact<CVColor, Colour32>(
            static color => new(Channel(color.r), Channel(color.g), Channel(color.b), Channel(color.a)));
        // Goes by way of Colour, which turns the bytes into the fractions that CVColor is made
        // from.
        ScriptConvert.RegisterExact<Colour32, CVColor>(static colour => new((Colour)colour));
        ScriptConvert.RegisterExact<Colour, Colour32>(static colour => colour);
        ScriptConvert.RegisterExact<Colour32, Colour>(static colour => colour);

        // The second operand is converted to the kind of the first, so swapping the operands swaps
        // the kind of the result; that is why the mixed pairs are defined once for each order.
        Add.Define<Colour, Colour>(static (a, b) => a + b);
        Add.Define<Colour, CVColor>(static (a, b) => a + b.ToEngineColor());
        Add.Define<CVColor, Colour>(static (a, b) => a + new CVColor(b));
        Sub.Define<Colour, Colour>(static (a, b) => a - b);
        Sub.Define<Colour, CVColor>(static (a, b) => a - b.ToEngineColor());
        Sub.Define<CVColor, Colour>(static (a, b) => a - new CVColor(b));
        // Symmetric also covers number * colour. Division has no such flag, as number / colour is
        // a different sum.
        Mul.DefineByNumber<Colour, float>(static (colour, number) => colour * number, symmetric: true);
        Div.DefineByNumber<Colour, float>(static (colour, number) => colour / number);
    }

    /// <summary>Channels beyond 0 to 1 wrap around.</summary>
    private static byte Channel(FixedPointNumber channel) => unchecked((byte)(channel * 255).ToLong());
}
