// What every shader can rely on. A shader's file holds both stages, the vertex stage between "#ifdef VERTEX" and "#else".
//
// Some lines at its beginning are for the engine:
//   #include shaders/Scene/Light     the text of another file, by its address
//   #queue 3000                      where it is drawn: 2000 is solid (as without this line), 3000 transparent
//   #blend Alpha                     Replace (as without this line), Alpha, Add, or Keep to write distances only
//   #depth Write                     Write, Read or Off; without this line solid things write and transparent ones read
//   #outline 0.1                     for sprites in layers: they show nothing farther than this from their picture, in units of the world; and where
//                                    that is opaque all around, INSIDE is defined: a shorter way, which is drawn first and hides what lies behind
//   #shadow 0.03                     how far it blurs the shadows of sprites and characters, in units of the world: they are kept, as is said below
//   #lamp _LampColour                a light of the shader's own, that shines where the fourth number isn't 0
//   #property float _Cutoff 0.5      also int, color, vector (up to four numbers), texture (white, black or clear), and floats and
//                                    colors, which are arrays of a length
// A property is a uniform that materials set, or all shaders are given at once. Beside a texture _MainTex there is a vec4
// _MainTexPlace: how often it repeats, then its offset; PLACED(_MainTex, uv) is where to read it.
// Keywords of the material and of the whole program are defined. So is SHONE, where a light shines on what is drawn, or a light map or a lamp;
// and PLAIN, where _MainTex is known to be white.
//
// A kept shadow is drawn once for each size in the world, with SHADOW defined and mostly with fewer pixels than _MainTex has. Its red is the alpha
// of _Shadow from then on, at the same UV: there SHADOWED is defined, and _ShadowDensity is how many pixels of _MainTex a unit of the world had.
// What is drawn may be a tenth larger or smaller. What can't keep its shadow is drawn with neither of them.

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

// To the world, and from there to the picture.
// Small meshes are drawn together: their vertices come in the world, and _ObjectToWorld changes nothing.
uniform mat4 _ObjectToWorld;
uniform mat4 _ViewProjection;

// In the world.
uniform vec4 _CameraPosition;

// From the world into the space of a projector, where its picture and its reach go from -1 to 1.
uniform mat4 _WorldToProjector;

// Seconds: with the speed of the scene, and without it.
uniform vec4 _Time;

// The light of the scene, each value in four numbers. Wherever there is fog, the engine mixes it into what a shader makes of an object
// of the scene: shaders don't have to.
layout(std140) uniform _Scene
{
    // From above, from the sides, from below.
    vec4 _AmbientSky;
    vec4 _AmbientEquator;
    vec4 _AmbientGround;

    vec4 _FogColour;
    vec4 _FogCurve;
    vec4 _FogDistance;

    // Where a light is, with 1; or the direction towards it, with 0.
    vec4 _LightPositions[16];
    // The colour of a light, with 1 / range².
    vec4 _LightColours[16];
    // Where a spot shines, with the cosine of half its angle.
    vec4 _LightDirections[16];
};

// A bit for each light that shines on what is drawn.
uniform int _LightsOn;

// Light that was worked out beforehand, where a renderer has some: only what the fragment stage asks for has it.
#if defined(LIGHT_MAPPED) && !defined(VERTEX)
uniform sampler2D _LightMap;
in vec2 _LightMapUV;
#endif

#ifdef SHADOWED
uniform sampler2D _Shadow;
uniform float _ShadowDensity;
#endif

// The light on a point of the world that faces a direction: multiply a surface's own colour with it. What has no normals, like sprites
// and lines, takes light from all sides.
vec3 lightAt(vec3 position, vec3 facing)
{
    bool isFlat = length(facing) < 0.0001;
    facing /= max(length(facing), 0.0001);
    vec3 light = mix(_AmbientEquator, facing.y > 0.0 ? _AmbientSky : _AmbientGround, abs(facing.y)).rgb;
#if defined(LIGHT_MAPPED) && !defined(VERTEX)
    light = texture(_LightMap, _LightMapUV).rgb;
#endif
    // Up to the last light that is on.
    for (int i = 0; (_LightsOn >> i) != 0; i++)
    {
        if ((_LightsOn & (1 << i)) == 0) continue;
        vec3 way = _LightPositions[i].xyz - position * _LightPositions[i].w;
        float far = dot(way, way) * _LightColours[i].w;
        vec3 towards = way / max(length(way), 0.0001);
        float edge = _LightDirections[i].w;
        float cone = smoothstep(edge, mix(edge, 1.0, 0.2), -dot(towards, _LightDirections[i].xyz));
        float strength = clamp(5.0 - 5.0 * far, 0.0, 1.0) / (1.0 + 25.0 * far);
        light += _LightColours[i].rgb * (isFlat ? 1.0 : max(dot(facing, towards), 0.0)) * cone * strength;
    }

    return light;
}

#ifdef VERTEX
// From the space of the object: gl_Position = placeInPicture(vertexPosition). A shader that moves corners elsewhere has to keep them within the bounds
// of the mesh: where something has changed, only that part of the picture is drawn anew.
vec4 placeInPicture(vec3 position)
{
    return _ViewProjection * (_ObjectToWorld * vec4(position, 1));
}

// Where a surface faces in the world, however its object is stretched or mirrored.
vec3 normalInWorld(vec3 normal)
{
    mat3 m = mat3(_ObjectToWorld);
    mat3 turn = mat3(cross(m[1], m[2]), cross(m[2], m[0]), cross(m[0], m[1]));
    vec3 facing = turn * normal * sign(determinant(m));
    return facing / max(length(facing), 0.0000001);
}
#endif
