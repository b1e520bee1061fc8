// What every shader can rely on. Its file holds both stages, the vertex stage between "#ifdef VERTEX" and "#else".
//
// Some lines at its beginning are for the engine:
//   #queue 3000                      where it is drawn: 2000 is solid (as without this line), 3000 transparent
//   #blend Alpha                     Replace (as without this line), Alpha, Add, or Keep to write distances only
//   #depth Write                     Write, Read or Off; without this line solid things write and transparent ones read
//   #property float _Cutoff 0.5      also int, color, vector (up to four numbers), texture (white or black), and floats and colors,
//                                    which are arrays of a length
// A property is a uniform that materials set, or all shaders are given at once. Beside a texture _MainTex there is a vec4
// _MainTexPlace: how often it repeats, then its offset; PLACED(_MainTex, uv) is where to read it.
// Keywords of the material and of the whole program are defined.

// From the corners of what is drawn. LINKED declares a value that the vertex stage hands on to the fragment stage.
#ifdef VERTEX
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec4 vertexColour;
layout(location = 2) in vec2 vertexUV;
layout(location = 3) in vec2 vertexUV2;
layout(location = 4) in vec3 vertexNormal;
#define LINKED out
#else
#define LINKED in
out vec4 pixel;
#endif

#define PLACED(texture, uv) ((uv) * texture##Place.xy + texture##Place.zw)

// To the world, and from there to the picture: gl_Position = _ViewProjection * (_ObjectToWorld * vec4(vertexPosition, 1)).
// Small meshes are drawn together: their vertices come in the world, and _ObjectToWorld changes nothing.
uniform mat4 _ObjectToWorld;
uniform mat4 _ViewProjection;

// In the world.
uniform vec4 _CameraPosition;

// Seconds: with the speed of the scene, and without it.
uniform vec4 _Time;
