// A lit surface that can fade away. Only its front is drawn, so that nothing shines through from behind.
#include shaders/Scene/Surface
#queue 3000
#blend Alpha
#depth Write

#ifdef VERTEX
void main()
{
    placeSurface(vertexNormal);
}
#else
void main()
{
    if (dot(facing, _CameraPosition.xyz - position) < 0.0) discard;
    pixel = vec4(lit(tint.rgb), tint.a);
}
#endif
