// A lit surface that can fade away. Only its front is drawn, so that nothing shines through from behind.
#include shaders/Scene/Light
#queue 3000
#blend Alpha
#depth Write
#property color _Color 1 1 1 1

LINKED vec4 tint;
LINKED vec3 place;
LINKED vec3 facing;

#ifdef VERTEX
void main()
{
    vec4 world = _ObjectToWorld * vec4(vertexPosition, 1);
    gl_Position = _ViewProjection * world;
    tint = vertexColour * _Color;
    place = world.xyz;
    facing = normalInWorld(vertexNormal);
}
#else
void main()
{
    if (dot(facing, _CameraPosition.xyz - place) < 0.0) discard;
    pixel = vec4(inScene(tint.rgb, place, normalize(facing)), tint.a);
}
#endif
