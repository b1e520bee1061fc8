// A solid surface with the light of the story.
#include shaders/Scene/Light
#property color _Color 1 1 1 1
#property texture _MainTex white

LINKED vec4 tint;
LINKED vec2 uv;
LINKED vec3 position;
LINKED vec3 facing;

#ifdef VERTEX
void main()
{
    vec4 world = _ObjectToWorld * vec4(vertexPosition, 1);
    gl_Position = _ViewProjection * world;
    tint = vertexColour * _Color;
    uv = PLACED(_MainTex, vertexUV);
    position = world.xyz;
    facing = normalInWorld(vertexNormal);
}
#else
void main()
{
    pixel = texture(_MainTex, uv) * tint;
    pixel.rgb = inScene(pixel.rgb, position, normalize(facing));
}
#endif
