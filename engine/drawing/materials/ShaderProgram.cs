using System;
using System.Collections.Generic;
using System.IO;
using System.Linq;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>A shader's text that didn't compile. The message has its name, its keywords and what the driver says of which line.</summary>
public sealed class ShaderException(string message) : Exception(message);

/// <summary>
/// A compiled shader. One text holds both stages, told apart by VERTEX and FRAGMENT; shaders/common.glsl says what it can rely on.
/// </summary>
internal sealed class ShaderProgram : IDisposable
{
    /// <summary>Shader files know the tiling of a texture by this name behind its own.</summary>
    private const string TilingSuffix = "Place";

    /// <summary>How much is seen through the fog before a pixel.</summary>
    private const string Clearness = """
        float _Clearness()
        {
            float distance = _FogDistance.x / gl_FragCoord.w + _FogDistance.y * gl_FragCoord.z + _FogDistance.z;
            float clear = _FogCurve.w == 0.0 ? distance * _FogCurve.x + _FogCurve.y : exp(-pow(max(distance, 0.0) * _FogCurve.z, _FogCurve.w));
            return clamp(clear, 0.0, 1.0);
        }
        """;

    /// <summary>How opaque a mask is at a point in its space. Its picture has nine parts, as <see cref="PictureParts"/> says.</summary>
    private const string MaskAlpha = """
        in vec4 _MaskPoints;
        uniform sampler2D _MaskPicture;
        uniform sampler2D _OuterMaskPicture;
        uniform vec4 _MaskParts[8];
        float _Between(float at, float start, float end, float first, float last)
        {
            return mix(first, last, clamp((at - start) / max(end - start, 0.000001), 0.0, 1.0));
        }
        float _InTexture(float at, vec4 lines, vec4 uv)
        {
            return at < lines.y ? _Between(at, lines.x, lines.y, uv.x, uv.y)
                : at < lines.z ? _Between(at, lines.y, lines.z, uv.y, uv.z) : _Between(at, lines.z, lines.w, uv.z, uv.w);
        }
        float _MaskAlphaAt(sampler2D picture, int first, vec2 at)
        {
            vec4 x = _MaskParts[first], y = _MaskParts[first + 1];
            float alpha = texture(picture, vec2(_InTexture(at.x, x, _MaskParts[first + 2]), _InTexture(at.y, y, _MaskParts[first + 3]))).a;
            return at.x >= x.x && at.x < x.w && at.y >= y.x && at.y < y.w ? alpha : 0.0;
        }
        """;

    /// <summary>Code around the main function of a shader. It works with every shader, because it only looks at the result.</summary>
    private readonly record struct Wrapper(ShaderType Stage, ShaderUse Use, string Declaration, string Step);

    private static readonly Wrapper[] _wrappers =
    [
        new(ShaderType.VertexShader, ShaderUse.Clipped,
            "uniform vec4 _ClipPlanes[4]; out float gl_ClipDistance[4];",
            "for (int i = 0; i < 4; i++) gl_ClipDistance[i] = dot(_ClipPlanes[i], gl_Position);"),
        new(ShaderType.VertexShader, ShaderUse.Masked,
            "uniform vec4 _MaskAxes[4]; out vec4 _MaskPoints;",
            "for (int i = 0; i < 4; i++) _MaskPoints[i] = dot(_MaskAxes[i], gl_Position);"),
        new(ShaderType.FragmentShader, ShaderUse.Masked, MaskAlpha,
            """
            float mask = _MaskAlphaAt(_MaskPicture, 0, _MaskPoints.xy);
            #ifdef MASKED_TWICE
            mask *= _MaskAlphaAt(_OuterMaskPicture, 4, _MaskPoints.zw);
            #endif
            if (mask <= 0.0) discard;
            pixel.a *= mask;
            """),
        new(ShaderType.VertexShader, ShaderUse.LightMapped,
            "uniform vec4 _LightMapTiling; out vec2 _LightMapUV;",
            "_LightMapUV = vertexUV2 * _LightMapTiling.xy + _LightMapTiling.zw;"),
        // A mask ends where its picture is half there, however faint it is drawn.
        new(ShaderType.VertexShader, ShaderUse.Mask, "out float _MaskAlpha;", "_MaskAlpha = vertexColour.a;"),
        new(ShaderType.FragmentShader, ShaderUse.Mask, "in float _MaskAlpha;", "if (pixel.a < max(_MaskAlpha * 0.5, 0.004)) discard;"),
        new(ShaderType.FragmentShader, ShaderUse.Fogged, Clearness, "pixel.rgb = mix(_FogColour.rgb, pixel.rgb, _Clearness());"),
        new(ShaderType.FragmentShader, ShaderUse.FadingInFog, Clearness, "pixel.a *= _Clearness();"),
    ];

    private static readonly string _common = ReadBuiltIn("common")!;

    /// <summary>A value that the program takes from a material.</summary>
    private struct Uniform
    {
        public int Location;
        public UniformType Type;
        public ShaderProperty Property;
        /// <summary>Whether it is the tiling of the texture that the property names.</summary>
        public bool IsTiling;
        public int TextureUnit;
        public Vector4? Uploaded;
        /// <summary>Room for an array: shorter ones are filled up with zeros, so that nothing of the material before stays.</summary>
        public float[]? Numbers;
    }

    private readonly GraphicsDevice _device;
    private readonly GraphicsObject _program;
    private readonly int _viewProjection, _objectToWorld, _cameraPosition, _time, _clipPlanes, _lightsOn, _maskAxes, _maskParts, _lightMapTiling,
        _worldToProjector;
    private readonly Uniform[] _uniforms;
    private readonly int _firstMaskUnit, _lightMapUnit, _shadowUnit, _shadowDensity;
    private Viewpoint? _viewpoint;
    private long _viewpointNumber;

    /// <param name="uses">Beside its own ones, a shader can have the keywords of <see cref="ShaderUse"/>.</param>
    public ShaderProgram(GraphicsDevice device, string name, string text, IReadOnlyCollection<string> keywords, ShaderUse uses = default)
    {
        _device = device;
        GL gl = device.Gl;
        _program = new GraphicsObject(device, gl.CreateProgram(), static (gl, id) => gl.DeleteProgram(id));
        uint vertex = Compile(gl, ShaderType.VertexShader, name, text, keywords, uses);
        uint fragment = Compile(gl, ShaderType.FragmentShader, name, text, keywords, uses);
        gl.AttachShader(_program.Id, vertex);
        gl.AttachShader(_program.Id, fragment);
        gl.LinkProgram(_program.Id);
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        if (gl.GetProgram(_program.Id, ProgramPropertyARB.LinkStatus) == 0) throw Failure(name, keywords, gl.GetProgramInfoLog(_program.Id));

        _viewProjection = gl.GetUniformLocation(_program.Id, "_ViewProjection");
        _objectToWorld = gl.GetUniformLocation(_program.Id, "_ObjectToWorld");
        _cameraPosition = gl.GetUniformLocation(_program.Id, "_CameraPosition");
        _time = gl.GetUniformLocation(_program.Id, "_Time");
        _clipPlanes = gl.GetUniformLocation(_program.Id, "_ClipPlanes");
        _lightsOn = gl.GetUniformLocation(_program.Id, "_LightsOn");
        _worldToProjector = gl.GetUniformLocation(_program.Id, "_WorldToProjector");
        _maskAxes = gl.GetUniformLocation(_program.Id, "_MaskAxes");
        _maskParts = gl.GetUniformLocation(_program.Id, "_MaskParts");
        _lightMapTiling = gl.GetUniformLocation(_program.Id, "_LightMapTiling");
        _uniforms = FindUniforms(out _firstMaskUnit);
        _lightMapUnit = _firstMaskUnit + PictureMask.MostLevels;
        _shadowUnit = _lightMapUnit + 1;
        _shadowDensity = gl.GetUniformLocation(_program.Id, "_ShadowDensity");
        if (uses.HasFlag(ShaderUse.LightMapped)) gl.Uniform1(gl.GetUniformLocation(_program.Id, "_LightMap"), _lightMapUnit);
        if (uses.HasFlag(ShaderUse.Shadowed)) gl.Uniform1(gl.GetUniformLocation(_program.Id, "_Shadow"), _shadowUnit);
        if (!uses.HasFlag(ShaderUse.Masked)) return;
        gl.Uniform1(gl.GetUniformLocation(_program.Id, "_MaskPicture"), _firstMaskUnit);
        gl.Uniform1(gl.GetUniformLocation(_program.Id, "_OuterMaskPicture"), _firstMaskUnit + 1);
    }

    public GraphicsDevice Device => _device;

    /// <summary>The text of one of the engine's own shaders.</summary>
    public static string? ReadBuiltIn(string name)
    {
        using Stream? stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream($"shaders/{name}.glsl");
        return stream is null ? null : new StreamReader(stream).ReadToEnd();
    }

    /// <summary>Draws with this program from now on.</summary>
    /// <param name="texture">In place of the material's main texture.</param>
    public void Use(Viewpoint viewpoint, Material material, ShaderValues defaults, Texture? texture)
    {
        GL gl = _device.Gl;
        gl.UseProgram(_program.Id);
        if (_viewpoint != viewpoint || _viewpointNumber != viewpoint.Number)
        {
            (_viewpoint, _viewpointNumber) = (viewpoint, viewpoint.Number);
            Matrix4x4 viewProjection = viewpoint.ViewProjection;
            gl.UniformMatrix4(_viewProjection, 1, false, in viewProjection.M11);
            gl.Uniform4(_cameraPosition, new Vector4(viewpoint.Position, 1));
            gl.Uniform4(_time, viewpoint.Time);
        }

        foreach (ref Uniform uniform in _uniforms.AsSpan())
        {
            if (uniform.Type == UniformType.Sampler2D)
            {
                Texture? wanted = uniform.Property == ShaderProperty.MainTexture ? texture : null;
                (wanted ?? FindTexture(material, uniform.Property, defaults)).Bind(_device, uniform.TextureUnit);
            }
            else
            {
                Upload(gl, ref uniform, uniform.IsTiling ? new(material.TilingOf(uniform.Property)) : Find(material, uniform.Property, defaults));
            }
        }
    }

    /// <summary>Sets the place of the next shapes, while this program is used.</summary>
    public void SetObjectToWorld(in Matrix4x4 objectToWorld) => _device.Gl.UniformMatrix4(_objectToWorld, 1, false, in objectToWorld.M11);

    /// <summary>A bit for each light that shines on what is drawn next.</summary>
    public void SetLights(int lights)
    {
        if (_lightsOn >= 0) _device.Gl.Uniform1(_lightsOn, lights);
    }

    /// <summary>Sets the projector that throws the next shapes.</summary>
    public void SetProjector(in Matrix4x4 worldToProjector)
    {
        if (_worldToProjector >= 0) _device.Gl.UniformMatrix4(_worldToProjector, 1, false, in worldToProjector.M11);
    }

    /// <summary>Sets the shadow of the next shapes, for a program that has <see cref="ShaderUse.Shadowed"/>.</summary>
    public void SetShadow(ShadowPage shadow)
    {
        shadow.Texture.Bind(_device, _shadowUnit);
        _device.Gl.Uniform1(_shadowDensity, shadow.Density);
    }

    /// <summary>Sets the light map of the next shapes, for a program that has <see cref="ShaderUse.LightMapped"/>.</summary>
    public void SetLightMap(Texture lightMap, Vector4 tiling)
    {
        lightMap.Bind(_device, _lightMapUnit);
        _device.Gl.Uniform4(_lightMapTiling, tiling);
    }

    /// <summary>Cuts off everything behind one of the four planes, which are given in the space of OpenGL's cube.</summary>
    public void Clip(ReadOnlySpan<Vector4> planes) => _device.Gl.Uniform4(_clipPlanes, MemoryMarshal.Cast<Vector4, float>(planes));

    /// <summary>Fades the next shapes by the mask that they lie in, and by the one around that.</summary>
    /// <param name="planesToPicture">Takes planes from the space of the mesh to that of OpenGL's cube.</param>
    public void Mask(PictureMask mask, in Matrix4x4 planesToPicture)
    {
        Span<Vector4> axes = stackalloc Vector4[PictureMask.MostLevels * 2], parts = stackalloc Vector4[PictureMask.MostLevels * 4];
        int level = 0;
        for (PictureMask? at = mask; at is not null; level++, at = at.Outer)
        {
            at.Texture.Bind(_device, _firstMaskUnit + level);
            Matrix4x4 toMask = at.MeshToMask;
            axes[level * 2] = Vector4.Transform(new Vector4(toMask.M11, toMask.M21, toMask.M31, toMask.M41), planesToPicture);
            axes[level * 2 + 1] = Vector4.Transform(new Vector4(toMask.M12, toMask.M22, toMask.M32, toMask.M42), planesToPicture);
            (parts[level * 4], parts[level * 4 + 1], parts[level * 4 + 2], parts[level * 4 + 3]) = (at.Parts.X, at.Parts.Y, at.Parts.U, at.Parts.V);
        }

        _device.Gl.Uniform4(_maskAxes, MemoryMarshal.Cast<Vector4, float>(axes[..(level * 2)]));
        _device.Gl.Uniform4(_maskParts, MemoryMarshal.Cast<Vector4, float>(parts[..(level * 4)]));
    }

    public void Dispose() => _program.Dispose();

    /// <summary>The value of a property: the material's, or the global one, or the shader's default.</summary>
    public static ShaderValues.Value Find(Material material, ShaderProperty property, ShaderValues defaults)
    {
        if (!material.Values.TryGet(property, out ShaderValues.Value value) && !ShaderGlobals.Values.TryGet(property, out value))
            defaults.TryGet(property, out value);
        return value;
    }

    public static Texture FindTexture(Material material, ShaderProperty property, ShaderValues defaults) =>
        material.GetTexture(property) ?? ShaderGlobals.GetTexture(property)
        ?? (defaults.TryGet(property, out ShaderValues.Value value) && value.Reference is Texture { IsAlive: true } texture ? texture : Texture.White);

    private static void Upload(GL gl, ref Uniform uniform, ShaderValues.Value value)
    {
        if (uniform.Numbers is { } numbers)
        {
            ReadOnlySpan<float> given = value.Reference is Colour[] colours ? MemoryMarshal.Cast<Colour, float>(colours) : value.Reference as float[];
            given = given[..Math.Min(given.Length, numbers.Length)];
            given.CopyTo(numbers);
            numbers.AsSpan(given.Length).Clear();
            if (uniform.Type == UniformType.Float) gl.Uniform1(uniform.Location, numbers);
            else gl.Uniform4(uniform.Location, numbers);
            return;
        }

        if (uniform.Uploaded == value.Numbers) return;
        uniform.Uploaded = value.Numbers;
        switch (uniform.Type)
        {
            case UniformType.Int or UniformType.Bool: gl.Uniform1(uniform.Location, (int)value.Numbers.X); break;
            case UniformType.Float: gl.Uniform1(uniform.Location, value.Numbers.X); break;
            case UniformType.FloatVec2: gl.Uniform2(uniform.Location, value.Numbers.X, value.Numbers.Y); break;
            case UniformType.FloatVec3: gl.Uniform3(uniform.Location, value.Numbers.X, value.Numbers.Y, value.Numbers.Z); break;
            case UniformType.FloatVec4: gl.Uniform4(uniform.Location, value.Numbers); break;
        }
    }

    private Uniform[] FindUniforms(out int textures)
    {
        GL gl = _device.Gl;
        gl.UseProgram(_program.Id);
        var uniforms = new List<Uniform>();
        textures = 0;
        int count = gl.GetProgram(_program.Id, ProgramPropertyARB.ActiveUniforms);
        for (uint i = 0; i < count; i++)
        {
            string name = gl.GetActiveUniform(_program.Id, i, out int length, out UniformType type);
            int location = gl.GetUniformLocation(_program.Id, name);
            if (name is "_MaskPicture" or "_OuterMaskPicture" or "_MaskAxes[0]" or "_MaskParts[0]" or "_LightMap" or "_LightMapTiling"
                or "_Shadow" or "_ShadowDensity") continue;
            if (location < 0 || location == _viewProjection || location == _objectToWorld || location == _cameraPosition || location == _time
                || location == _clipPlanes || location == _lightsOn || location == _worldToProjector) continue;
            if (name.EndsWith("[0]")) name = name[..^3];
            var uniform = new Uniform { Location = location, Type = type, Property = name };
            if (length > 1 && type is UniformType.Float or UniformType.FloatVec4) uniform.Numbers = new float[type == UniformType.Float ? length : length * 4];
            if (name.EndsWith(TilingSuffix) && gl.GetUniformLocation(_program.Id, name[..^TilingSuffix.Length]) >= 0)
                uniform = uniform with { Property = name[..^TilingSuffix.Length], IsTiling = true };
            if (type == UniformType.Sampler2D) gl.Uniform1(location, uniform.TextureUnit = textures++);
            uniforms.Add(uniform);
        }

        return [.. uniforms];
    }

    private static uint Compile(GL gl, ShaderType stage, string name, string text, IReadOnlyCollection<string> keywords, ShaderUse uses)
    {
        var source = new StringBuilder("#version 330 core\n");
        source.Append(stage == ShaderType.VertexShader ? "#define VERTEX\n" : "#define FRAGMENT\n");
        foreach (string keyword in keywords) source.Append($"#define {keyword}\n");
        if (uses.HasFlag(ShaderUse.LightMapped)) source.Append("#define LIGHT_MAPPED\n");
        if (uses.HasFlag(ShaderUse.Shone)) source.Append("#define SHONE\n");
        if (uses.HasFlag(ShaderUse.MaskedTwice)) source.Append("#define MASKED_TWICE\n");
        if (uses.HasFlag(ShaderUse.Plain)) source.Append("#define PLAIN\n");
        if (uses.HasFlag(ShaderUse.Inside)) source.Append("#define INSIDE\n");
        if (uses.HasFlag(ShaderUse.Shadow)) source.Append("#define SHADOW\n");
        if (uses.HasFlag(ShaderUse.Shadowed)) source.Append("#define SHADOWED\n");
        source.Append(_common);
        Wrapper[] wrappers = Array.FindAll(_wrappers, wrapper => wrapper.Stage == stage && uses.HasFlag(wrapper.Use));
        if (wrappers.Length > 0) source.Append("\n#define main shaderMain");
        source.Append("\n#line 1\n").Append(text);
        if (wrappers.Length > 0)
        {
            source.Append("\n#undef main\n").AppendJoin('\n', wrappers.Select(wrapper => wrapper.Declaration));
            source.Append("\nvoid main() { shaderMain(); ").AppendJoin(' ', wrappers.Select(wrapper => wrapper.Step)).Append(" }");
        }

        uint shader = gl.CreateShader(stage);
        // Before version 4.20 the language knows the letters of ASCII alone. Some drivers insist on that, even in comments.
        gl.ShaderSource(shader, Encoding.ASCII.GetString(Encoding.ASCII.GetBytes(source.ToString())));
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0) return shader;
        string log = gl.GetShaderInfoLog(shader);
        gl.DeleteShader(shader);
        throw Failure(name, keywords, log);
    }

    private static ShaderException Failure(string name, IReadOnlyCollection<string> keywords, string log) =>
        new($"The shader {name} [{string.Join(' ', keywords)}] doesn't compile: {log.Trim()}");
}

/// <summary>Abilities that every shader has without knowing of them.</summary>
[Flags]
internal enum ShaderUse
{
    None = 0,
    /// <summary>Draws only what lies between four planes.</summary>
    Clipped = 1,
    /// <summary>Leaves nothing behind where it is transparent, so that its shape can be a mask.</summary>
    Mask = 2,
    /// <summary>Is as faint as the pictures that mask it.</summary>
    Masked = 16,
    /// <summary>Takes the colour of the fog with the distance.</summary>
    Fogged = 4,
    /// <summary>Fades out with the distance in fog, for things that only add light.</summary>
    FadingInFog = 8,
    /// <summary>Has the light of a light map in place of ambient light.</summary>
    LightMapped = 32,
    /// <summary>Draws only where a sprite is opaque all around.</summary>
    Inside = 64,
    /// <summary>Lights shine on it.</summary>
    Shone = 128,
    /// <summary>Draws only a shadow that is to be kept.</summary>
    Shadow = 256,
    /// <summary>Has a kept shadow.</summary>
    Shadowed = 512,
    /// <summary>Lies in another mask with the picture that masks it. Reading that one, too, takes software drawing long.</summary>
    MaskedTwice = 1024,
    /// <summary>Its main texture is white.</summary>
    Plain = 2048,
}
