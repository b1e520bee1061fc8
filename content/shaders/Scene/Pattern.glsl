// The same with a pattern: each channel of the mask says where one of four colours lies on the surface. One that is see-through lies there
// thinly.
#include shaders/Scene/Light
#property color _Color 1 1 1 1
#property color _Color1 0 0 0 0
#property color _Color2 0 0 0 0
#property color _Color3 0 0 0 0
#property color _Color4 0 0 0 0
#property color _EmissionColor 0 0 0 0
#property texture _MainTex white
#property texture _PatternTex clear

LINKED vec4 tint;
LINKED vec2 uv;
LINKED vec2 patternUV;
LINKED vec3 position;
LINKED vec3 facing;

#ifdef VERTEX
void main()
{
    vec4 world = _ObjectToWorld * vec4(vertexPosition, 1);
    gl_Position = _ViewProjection * world;
    tint = vertexColour * _Color;
    uv = PLACED(_MainTex, vertexUV);
    patternUV = PLACED(_PatternTex, vertexUV);
    position = world.xyz;
    facing = normalInWorld(vertexNormal);
}
#else
void main()
{
    vec4 mask = texture(_PatternTex, patternUV);
    pixel = texture(_MainTex, uv);
    pixel.rgb = mix(pixel.rgb, _Color1.rgb, mask.r * _Color1.a);
    pixel.rgb = mix(pixel.rgb, _Color2.rgb, mask.g * _Color2.a);
    pixel.rgb = mix(pixel.rgb, _Color3.rgb, mask.b * _Color3.a);
    pixel.rgb = mix(pixel.rgb, _Color4.rgb, mask.a * _Color4.a);
    pixel *= tint;
    pixel.rgb = inScene(pixel.rgb, position, normalize(facing));
#ifdef _EMISSION
    pixel.rgb += _EmissionColor.rgb;
#endif
}
#endif
