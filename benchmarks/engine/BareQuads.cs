/*
 * Draws a fixed set of random quads with plain OpenGL calls, through one program, one vertex
 * layout and a white texture of one pixel. The constructor makes all of these and needs a GL whose
 * context is current. Draw then works out every corner on the processor, uploads them and issues a
 * single indexed call. It sets its own blending, texture, program and layout each time, but leaves
 * the choice of target and viewport to the caller, and it neither waits for the result nor
 * presents it.
 */
using System;
using System.Numerics;
using Silk.NET.OpenGL;
using Stage;

namespace Lyrra.Benchmarks;

/// <summary>The least that OpenGL needs to draw tinted, turned quads of 8 pixels: what the engine is measured against.</summary>
internal sealed unsafe class BareQuads
{
    public const int Width = 1280, Height = 720;

    /// <summary>
    /// The corners are already in clip space when they come in, so the shader passes them on
    /// unchanged.
    /// </summary>
    private const string VertexCode = """
        #version 330
        layout(location = 0) in vec2 place;
        layout(location = 1) in vec4 colour;
        layout(location = 2) in vec2 part;
        out vec4 tint;
        out vec2 uv;
        void main() { gl_Position = vec4(place, 0, 1); tint = colour; uv = part; }
        """;

    private const string PixelCode = """
        #version 330
        in vec4 tint;
        in vec2 uv;
        uniform sampler2D picture;
        out vec4 pixel;
        void main() { pixel = texture(picture, uv) * tint; }
        """;

    /// <summary>
    /// Uploaded byte for byte. A field that is added, moved or retyped needs the same change in
    /// DescribeVertices, which derives its offsets from this order.
    /// </summary>
    private struct Corner(Vector2 place, Colour32 colour, Vector2 uv)
    {
        public Vector2 Place = place;
        public Colour32 Colour = colour;
        public Vector2 UV = uv;
    }

    private readonly GL _gl;
    private readonly Corner[] _corners;
    private readonly uint _program, _layout, _buffer, _picture;

    /// <summary>
    /// The count fixes the size of the corner array and of the index buffer, so the number of quads
    /// can't change later.
    /// </summary>
    public BareQuads(GL gl, int count)
    {
        _gl = gl;
        _corners = new Corner[count * 4];
        Quads = new (Vector2, Colour32)[count];
        var random = new Random(1);
        for (int i = 0; i < count; i++)
        {
            Quads[i] = (new Vector2(random.Next(Width), random.Next(Height)),
                new Colour32((byte)random.Next(256), (byte)random.Next(256), (byte)random.Next(256), 200));
        }

        // Quads must be filled and the layout and buffer must exist before DescribeVertices, which
        // binds both and sizes the indices by Quads.Length.
        _program = MakeProgram();
        _layout = _gl.GenVertexArray();
        _buffer = _gl.GenBuffer();
        DescribeVertices();
        _picture = _gl.GenTexture();
        _gl.BindTexture(TextureTarget.Texture2D, _picture);
        _gl.TexImage2D<byte>(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, 1, 1, 0, PixelFormat.Rgba, PixelType.UnsignedByte, [255, 255, 255, 255]);
        // The default filter for shrinking reads mipmaps. This texture has only level 0 and would
        // count as incomplete with it, so a filter without mipmaps is chosen.
        _gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
    }

    /// <summary>
    /// Readable from outside so that other ways of drawing can use the very same places and tints.
    /// </summary>
    public (Vector2 Place, Colour32 Tint)[] Quads { get; }

    /// <summary>Draws the quads into the target that is bound, turned by an angle.</summary>
    public void Draw(float degrees, Vector2 offset = default)
    {
        (float sine, float cosine) = MathF.SinCos(degrees * (MathF.PI / 180));
        // The two half edges, 4 pixels long each, at right angles. At 0 degrees they are (4, 0)
        // and (0, 4), so a quad at (100, 100) reaches from 96 to 104 both ways.
        Vector2 pixel = new(2f / Width, 2f / Height), right = new Vector2(cosine, sine) * 4, up = new Vector2(-sine, cosine) * 4;
        for (int i = 0; i < Quads.Length; i++)
        {
            (Vector2 place, Colour32 tint) = Quads[i];
            // The offset is in pixels too, as it is added before the scaling to clip space.
            place += offset;
            _corners[i * 4] = new Corner((place - right - up) * pixel - Vector2.One, tint, Vector2.Zero);
            _corners[i * 4 + 1] = new Corner((place - right + up) * pixel - Vector2.One, tint, Vector2.UnitY);
            _corners[i * 4 + 2] = new Corner((place + right + up) * pixel - Vector2.One, tint, Vector2.One);
            _corners[i * 4 + 3] = new Corner((place + right - up) * pixel - Vector2.One, tint, Vector2.UnitX);
        }

        _gl.ClearColor(0, 0, 0, 1);
        _gl.Clear(ClearBufferMask.ColorBufferBit);
        _gl.Enable(EnableCap.Blend);
        _gl.BlendFunc(BlendingFactor.SrcAlpha, BlendingFactor.OneMinusSrcAlpha);
        _gl.ActiveTexture(TextureUnit.Texture0);
        _gl.BindTexture(TextureTarget.Texture2D, _picture);
        _gl.UseProgram(_program);
        _gl.BindVertexArray(_layout);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _buffer);
        // Gives the buffer a new store each time, so the driver needn't wait until an earlier
        // frame has finished reading the old one.
        _gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, _corners, BufferUsageARB.StreamDraw);
        _gl.DrawElements(PrimitiveType.Triangles, (uint)Quads.Length * 6, DrawElementsType.UnsignedInt, null);
    }

    /// <summary>
    /// Compiles and links both shaders. A mistake in either shows as a failed link, and the
    /// exception carries the linker's log.
    /// </summary>
    private uint MakeProgram()
    {
        uint program = _gl.CreateProgram();
        foreach ((ShaderType type, string code) in ((ShaderType, string)[])[(ShaderType.VertexShader, VertexCode), (ShaderType.FragmentShader, PixelCode)])
        {
            uint shader = _gl.CreateShader(type);
            _gl.ShaderSource(shader, code);
            _gl.CompileShader(shader);
            _gl.AttachShader(program, shader);
        }

        _gl.LinkProgram(program);
        return _gl.GetProgram(program, ProgramPropertyARB.LinkStatus) != 0 ? program : throw new InvalidOperationException(_gl.GetProgramInfoLog(program));
    }

    /// <summary>
    /// Records in the layout where each attribute lies in a Corner and which indices to use. Each
    /// pointer takes the array buffer bound at the time of the call, so _buffer has to be bound
    /// first.
    /// </summary>
    private void DescribeVertices()
    {
        _gl.BindVertexArray(_layout);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _buffer);
        _gl.EnableVertexAttribArray(0);
        _gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), null);
        _gl.EnableVertexAttribArray(1);
        _gl.VertexAttribPointer(1, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(Corner), (void*)sizeof(Vector2));
        _gl.EnableVertexAttribArray(2);
        _gl.VertexAttribPointer(2, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)(sizeof(Vector2) + sizeof(Colour32)));

        var indices = new uint[Quads.Length * 6];
        // Two triangles share the corners 0 and 2: i % 6 from 0 to 5 gives 0, 1, 2, 2, 3, 0, and i
        // / 6 * 4 moves on to the next quad's corners.
        for (int i = 0; i < indices.Length; i++) indices[i] = (uint)(i / 6 * 4 + (i % 6 < 3 ? i % 6 : (i % 6 - 1) % 4));
        // This binding belongs to the active layout, which is why Draw needs to bind the layout
        // alone to find its indices.
        _gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _gl.GenBuffer());
        _gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StaticDraw);
        _gl.BindVertexArray(0);
    }
}
