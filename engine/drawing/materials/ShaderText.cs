using System;
using System.Collections.Generic;
using System.Globalization;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Text;

namespace Stage.Drawing;

/// <summary>
/// The text of a shader, taken apart. Lines that begin with #include, #property, #queue, #blend, #depth, #outline, #shadow and #lamp are the
/// engine's; each leaves one line behind, so that the compiler counts as the author does.
/// </summary>
internal sealed class ShaderText
{
    private static readonly Dictionary<string, (ShaderPropertyKind Kind, string Type)> _kinds = new()
    {
        ["float"] = (ShaderPropertyKind.Float, "float"),
        ["int"] = (ShaderPropertyKind.Int, "int"),
        ["color"] = (ShaderPropertyKind.Colour, "vec4"),
        ["vector"] = (ShaderPropertyKind.Vector, "vec4"),
        ["texture"] = (ShaderPropertyKind.Texture, "sampler2D"),
        ["floats"] = (ShaderPropertyKind.Floats, "float"),
        ["colors"] = (ShaderPropertyKind.Colours, "vec4"),
    };

    private readonly HashSet<string> _included = [];

    private ShaderText()
    {
    }

    /// <summary>The text for the compiler, without the engine's own lines.</summary>
    public string Code { get; private set; } = "";

    /// <summary>Whether lights make a difference.</summary>
    public bool IsLit { get; private set; }

    /// <summary>Whether it has a shorter way for what no light shines on.</summary>
    public bool CanBeUnlit { get; private set; }

    /// <summary>Whether it has a shorter way for what has no picture.</summary>
    public bool CanBePlain { get; private set; }

    /// <summary>How far it blurs shadows that are kept, in units of the world; none for shaders without such shadows.</summary>
    public float? Shadow { get; private set; }

    /// <summary>A light of its own, that only it knows.</summary>
    public ShaderProperty? Lamp { get; private set; }

    /// <summary>
    /// How far around the picture of a sprite something is seen, in units of the world; none for shaders without a shorter way for insides.
    /// </summary>
    public float? Outline { get; private set; }

    /// <summary>Whether it looks different at any moment.</summary>
    public bool FollowsTime { get; private set; }

    public int Queue { get; private set; } = RenderQueue.Solid;

    public Blending Blending { get; private set; } = Blending.Replace;

    /// <summary>None for what suits the queue of the material.</summary>
    public DepthUse? Depth { get; private set; }

    public Dictionary<ShaderProperty, ShaderPropertyKind> Kinds { get; } = [];

    /// <summary>The values of properties until they are set.</summary>
    public ShaderValues Defaults { get; } = new();

    /// <exception cref="InvalidDataException">A line of the engine's makes no sense. The message has its number.</exception>
    public static ShaderText Read(string name, string text)
    {
        var read = new ShaderText();
        read.Code = read.Take(name, text);
        read.IsLit = read.Code.Contains("lightAt(", StringComparison.Ordinal);
        read.CanBeUnlit = read.Code.Contains("SHONE", StringComparison.Ordinal);
        read.CanBePlain = read.Code.Contains("PLAIN", StringComparison.Ordinal);
        read.FollowsTime = read.Code.Contains("_Time", StringComparison.Ordinal);
        return read;
    }

    private string Take(string name, string text)
    {
        var code = new StringBuilder(text.Length);
        int number = 0;
        foreach (ReadOnlySpan<char> line in text.AsSpan().EnumerateLines())
        {
            number++;
            try
            {
                code.Append(line.StartsWith('#') ? Take(line, number) : line).Append('\n');
            }
            catch (Exception error) when (error is FormatException or ArgumentException or IndexOutOfRangeException)
            {
                throw new InvalidDataException($"The shader {name} can't be read: line {number} is \"{line}\".");
            }
        }

        return code.ToString();
    }

    private string Take(ReadOnlySpan<char> line, int number)
    {
        string[] words = line.ToString().Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        switch (words[0])
        {
            case "#queue":
                Queue = int.Parse(words[1], CultureInfo.InvariantCulture);
                return "";
            case "#blend":
                Blending = Enum.Parse<Blending>(words[1]);
                return "";
            case "#depth":
                Depth = Enum.Parse<DepthUse>(words[1]);
                return "";
            case "#outline":
                Outline = float.Parse(words[1], CultureInfo.InvariantCulture);
                return "";
            case "#shadow":
                Shadow = float.Parse(words[1], CultureInfo.InvariantCulture);
                return "";
            case "#lamp":
                Lamp = words[1];
                return "";
            case "#include":
                return Include(words[1], number);
            case "#property":
                return Declare(words[2], words[1], words[3..]);
            default:
                return line.ToString();
        }
    }

    /// <summary>The text of another file of the program's content, once.</summary>
    private string Include(string address, int number)
    {
        if (!_included.Add(address)) return "";
        string text = Engine.Running?.Assets.ReadBuiltInText(address) ?? throw new FormatException();
        return $"#line 1\n{Take(address, text)}#line {number}\n";
    }

    /// <summary>An array has its length in place of a default.</summary>
    private string Declare(ShaderProperty property, string kindName, string[] value)
    {
        if (!_kinds.TryGetValue(kindName, out (ShaderPropertyKind Kind, string Type) found)) throw new FormatException();
        Kinds.Add(property, found.Kind);
        switch (found.Kind)
        {
            case ShaderPropertyKind.Floats or ShaderPropertyKind.Colours:
                return $"uniform {found.Type} {property.Name}[{int.Parse(value[0], CultureInfo.InvariantCulture)}];";
            case ShaderPropertyKind.Texture:
                Defaults.Set(property, new(default, value switch { ["black"] => Texture.Black, ["clear"] => Texture.Clear, _ => Texture.White }));
                return $"uniform sampler2D {property.Name}; uniform vec4 {property.Name}Place;";
            default:
                float[] numbers = [.. value.Select(word => float.Parse(word, CultureInfo.InvariantCulture)), 0, 0, 0, 0];
                Defaults.Set(property, new(new Vector4(numbers[0], numbers[1], numbers[2], numbers[3])));
                return $"uniform {found.Type} {property.Name};";
        }
    }
}

/// <summary>How new pixels join those that are there.</summary>
public enum Blending
{
    Replace,
    Alpha,
    /// <summary>For light: it only ever brightens.</summary>
    Add,
    /// <summary>The picture stays as it is; only distances are kept.</summary>
    Keep,
}

/// <summary>The use of the distance from the camera for a pixel.</summary>
public enum DepthUse
{
    /// <summary>The distance doesn't matter.</summary>
    Off,
    /// <summary>The pixel is seen where nothing lies before it.</summary>
    Read,
    /// <summary>The pixel is seen where nothing lies before it, and hides everything behind it.</summary>
    Write,
}
