/*
 * Times two ways of drawing the same turned quads: corners worked out here and sent straight to
 * OpenGL, and calls to QuadBatch. SetUp makes the quads, the hidden window and the OpenGL objects,
 * then sets target, blending and texture once for both. Each benchmark turns the quads by one more
 * degree, clears, draws and ends with Finish, so the time includes the work of the graphics driver
 * and not just the handing over of commands. The first Quads entries of the shared arrays are
 * used, so Quads may not exceed 10,000.
 */
using System;
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Silk.NET.OpenGL;
using Stage;
using Stage.Drawing;
using Stage.Platform;
using Texture = Stage.Drawing.Texture;

namespace Lyrra.Benchmarks;

/// <summary>Tinted, turned quads of 8 pixels drawn by the engine beside a bare OpenGL loop that draws the same ones.</summary>
public unsafe class QuadBenchmarks
{
    private const int Width = 1280, Height = 720;

    /// <summary>
    /// Places arrive in clip space, from -1 to 1, so no matrix is needed. The three locations must
    /// match the attribute numbers in PrepareBareLoop.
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

    /// <summary>
    /// The sampler is never assigned, so it keeps its starting value of 0 and reads texture unit 0.
    /// </summary>
    private const string PixelCode = """
        #version 330
        in vec4 tint;
        in vec2 uv;
        uniform sampler2D picture;
        out vec4 pixel;
        void main() { pixel = texture(picture, uv) * tint; }
        """;

    /// <summary>
    /// Copied to the vertex buffer as it lies in memory: the order and types of the fields must
    /// agree with the offsets in PrepareBareLoop.
    /// </summary>
    private struct Corner(Vector2 place, Colour32 colour, Vector2 uv)
    {
        public Vector2 Place = place;
        public Colour32 Colour = colour;
        public Vector2 UV = uv;
    }

    private readonly (Vector2 Place, Colour32 Tint)[] _quads = new (Vector2, Colour32)[10_000];
    private readonly Corner[] _corners = new Corner[40_000];
    private Engine _engine = null!;
    private Display _display = null!;
    private QuadBatch _batch = null!;
    private Texture _white = null!;
    private GL _gl = null!;
    private uint _program, _layout, _buffer;
    private float _degrees;

    [Params(3_000, 10_000)]
    public int Quads { get; set; }

    [GlobalSetup]
    public void SetUp()
    {
        // The fixed seed gives the same quads in each run, which keeps results comparable.
        var random = new Random(1);
        for (int i = 0; i < _quads.Length; i++)
        {
            _quads[i] = (new Vector2(random.Next(Width), random.Next(Height)),
                new Colour32((byte)random.Next(256), (byte)random.Next(256), (byte)random.Next(256), 200));
        }

        _engine = new Engine(new EngineSettings { Platform = new SdlPlatform(new WindowSettings { Title = "Quads", Hidden = true }) });
        _display = new Display(_engine);
        _batch = new QuadBatch(_display.Device);
        _white = new Texture(1, 1, TextureFormat.Rgba32);
        _white.SetPixels([255, 255, 255, 255]);
        _gl = _display.Device.Gl;
        PrepareBareLoop();
        // BareLoop sets neither target, blending nor texture itself and relies on what is set
        // here.
        _display.Device.Target = _display.Target;
        _display.Device.Blending = Blending.Alpha;
        _white.Bind(_display.Device);
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        _batch.Dispose();
        _display.Dispose();
        _engine.Dispose();
    }

    [Benchmark(Baseline = true)]
    public void BareLoop()
    {
        _degrees += 1;
        (float sine, float cosine) = MathF.SinCos(_degrees * (MathF.PI / 180));
        // Half of 8 pixels is 4, so right and up lead from the centre to the edges of the turned
        // quad. Multiplying by pixel and taking away 1 turns pixels into clip space: x = 640 gives
        // 640 * 2 / 1280 - 1 = 0, the middle.
        Vector2 pixel = new(2f / Width, 2f / Height), right = new Vector2(cosine, sine) * 4, up = new Vector2(-sine, cosine) * 4;
        for (int i = 0; i < Quads; i++)
        {
            (Vector2 place, Colour32 tint) = _quads[i];
            _corners[i * 4] = new Corner((place - right - up) * pixel - Vector2.One, tint, Vector2.Zero);
            _corners[i * 4 + 1] = new Corner((place - right + up) * pixel - Vector2.One, tint, Vector2.UnitY);
            _corners[i * 4 + 2] = new Corner((place + right + up) * pixel - Vector2.One, tint, Vector2.One);
            _corners[i * 4 + 3] = new Corner((place + right - up) * pixel - Vector2.One, tint, Vector2.UnitX);
        }

        _display.Device.Clear(Colour.Black);
        _gl.UseProgram(_program);
        _gl.BindVertexArray(_layout);
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _buffer);
        _gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, _corners.AsSpan(0, Quads * 4), BufferUsageARB.StreamDraw);
        // With an element buffer bound through the layout, null means an offset of zero into it,
        // not missing indices.
        _gl.DrawElements(PrimitiveType.Triangles, (uint)Quads * 6, DrawElementsType.UnsignedInt, null);
        _gl.Finish();
    }

    [Benchmark]
    public void Batch()
    {
        _degrees += 1;
        _display.Device.Clear(Colour.Black);
        _batch.ViewProjection = Projection.Pixels(Width, Height);
        for (int i = 0; i < Quads; i++) _batch.Draw(_white, _quads[i].Place, new Vector2(8), _quads[i].Tint, _degrees);
        _batch.Flush();
        _gl.Finish();
    }

    /// <summary>
    /// Builds the program, the vertex layout and the indices for the largest number of quads, so
    /// that BareLoop only has to send corners.
    /// </summary>
    private void PrepareBareLoop()
    {
        _program = _gl.CreateProgram();
        foreach ((ShaderType type, string code) in ((ShaderType, string)[])[(ShaderType.VertexShader, VertexCode), (ShaderType.FragmentShader, PixelCode)])
        {
            uint shader = _gl.CreateShader(type);
            _gl.ShaderSource(shader, code);
            _gl.CompileShader(shader);
            _gl.AttachShader(_program, shader);
        }

        _gl.LinkProgram(_program);
        // Compile results aren't read one by one: a shader that failed to compile makes linking
        // fail too, and so ends up here.
        if (_gl.GetProgram(_program, ProgramPropertyARB.LinkStatus) == 0) throw new InvalidOperationException(_gl.GetProgramInfoLog(_program));

        _layout = _gl.GenVertexArray();
        _gl.BindVertexArray(_layout);
        _buffer = _gl.GenBuffer();
        _gl.BindBuffer(BufferTargetARB.ArrayBuffer, _buffer);
        _gl.EnableVertexAttribArray(0);
        _gl.VertexAttribPointer(0, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), null);
        _gl.EnableVertexAttribArray(1);
        // The bytes are normalised, so 255 reaches the shader as 1.
        _gl.VertexAttribPointer(1, 4, VertexAttribPointerType.UnsignedByte, true, (uint)sizeof(Corner), (void*)sizeof(Vector2));
        _gl.EnableVertexAttribArray(2);
        _gl.VertexAttribPointer(2, 2, VertexAttribPointerType.Float, false, (uint)sizeof(Corner), (void*)(sizeof(Vector2) + sizeof(Colour32)));

        var indices = new uint[_quads.Length * 6];
        // Six indices for each quad's four corners: 0, 1, 2, then 2, 3, 0. The second quad, i = 6
        // to 11, gives 4, 5, 6, 6, 7, 4.
        for (int i = 0; i < indices.Length; i++) indices[i] = (uint)(i / 6 * 4 + (i % 6 < 3 ? i % 6 : (i % 6 - 1) % 4));
        // The layout remembers the element buffer bound while it is active, so this must come
        // before the layout is unbound below.
        _gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _gl.GenBuffer());
        _gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, indices, BufferUsageARB.StaticDraw);
        _gl.BindVertexArray(0);
    }
}
