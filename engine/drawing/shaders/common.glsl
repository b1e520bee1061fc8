// What every shader can rely on. Its file holds both stages, the vertex stage between "#ifdef VERTEX" and "#else".

// From the corners of what is drawn. LINKED declares a value that the vertex stage hands on to the fragment stage.
#ifdef VERTEX
layout(location = 0) in vec3 vertexPosition;
layout(location = 1) in vec4 vertexColour;
layout(location = 2) in vec2 vertexUV;
#define LINKED out
#else
#define LINKED in
out vec4 pixel;
#endif

// From the world to the target: place = _ViewProjection * vec4(position, 1).
uniform mat4 _ViewProjection;

// The main texture.
uniform sampler2D _MainTex;
