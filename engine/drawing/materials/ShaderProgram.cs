using System;
using System.Collections.Generic;
using System.IO;
using System.Numerics;
using System.Text;
using Silk.NET.OpenGL;

namespace Stage.Drawing;

/// <summary>A shader's text that didn't compile. The message has its name, its keywords and what the driver says of which line.</summary>
public sealed class ShaderException(string message) : Exception(message);

/// <summary>
/// A compiled shader. One text holds both stages, told apart by VERTEX and FRAGMENT; shaders/common.glsl says what it can rely on.
/// </summary>
public sealed class ShaderProgram : IDisposable
{
    private static readonly string _common = ReadText("common");
    private readonly GraphicsDevice _device;
    private readonly GraphicsObject _program;
    private readonly Dictionary<string, int> _places = [];

    public ShaderProgram(GraphicsDevice device, string name, string text, params IReadOnlyList<string> keywords)
    {
        _device = device;
        GL gl = device.Gl;
        _program = new GraphicsObject(device, gl.CreateProgram(), static (gl, id) => gl.DeleteProgram(id));
        uint vertex = Compile(gl, ShaderType.VertexShader, name, text, keywords);
        uint fragment = Compile(gl, ShaderType.FragmentShader, name, text, keywords);
        gl.AttachShader(_program.Id, vertex);
        gl.AttachShader(_program.Id, fragment);
        gl.LinkProgram(_program.Id);
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        if (gl.GetProgram(_program.Id, ProgramPropertyARB.LinkStatus) == 0) throw Failure(name, keywords, gl.GetProgramInfoLog(_program.Id));
    }

    /// <summary>One of the engine's own shaders.</summary>
    public static ShaderProgram BuiltIn(GraphicsDevice device, string name, params IReadOnlyList<string> keywords) =>
        new(device, name, ReadText(name), keywords);

    /// <summary>Draws with this shader from now on; values can be set only then.</summary>
    public void Use() => _device.Gl.UseProgram(_program.Id);

    public void Set(string name, float value) => _device.Gl.Uniform1(Place(name), value);

    public void Set(string name, Vector4 value) => _device.Gl.Uniform4(Place(name), ref value);

    public void Set(string name, in Matrix4x4 value) => _device.Gl.UniformMatrix4(Place(name), 1, false, in value.M11);

    public void Set(string name, Texture texture, int unit)
    {
        texture.Bind(_device, unit);
        _device.Gl.Uniform1(Place(name), unit);
    }

    public void Dispose() => _program.Dispose();

    /// <summary>A value that the shader doesn't use has the place -1, which OpenGL ignores.</summary>
    private int Place(string name)
    {
        if (!_places.TryGetValue(name, out int place)) _places[name] = place = _device.Gl.GetUniformLocation(_program.Id, name);
        return place;
    }

    private static uint Compile(GL gl, ShaderType stage, string name, string text, IReadOnlyList<string> keywords)
    {
        var source = new StringBuilder("#version 330 core\n");
        source.Append(stage == ShaderType.VertexShader ? "#define VERTEX\n" : "#define FRAGMENT\n");
        foreach (string keyword in keywords) source.Append($"#define {keyword}\n");
        source.Append(_common).Append("\n#line 1\n").Append(text);

        uint shader = gl.CreateShader(stage);
        gl.ShaderSource(shader, source.ToString());
        gl.CompileShader(shader);
        if (gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0) return shader;
        string log = gl.GetShaderInfoLog(shader);
        gl.DeleteShader(shader);
        throw Failure(name, keywords, log);
    }

    private static ShaderException Failure(string name, IReadOnlyList<string> keywords, string log) =>
        new($"The shader {name} [{string.Join(' ', keywords)}] doesn't compile: {log.Trim()}");

    private static string ReadText(string name)
    {
        using Stream stream = typeof(ShaderProgram).Assembly.GetManifestResourceStream($"shaders/{name}.glsl")
            ?? throw new FileNotFoundException($"There is no built-in shader {name}.");
        return new StreamReader(stream).ReadToEnd();
    }
}
