// The air around a lantern, on a square. It is as bright as the light that moves through the scene, and comes and goes with it.
#queue 3000
#blend Add
#property color _Color 1 1 1 1
#property vector _FXLightColor 0 0 0 0

LINKED vec2 way;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    way = vertexUV * 2.0 - 1.0;
}
#else
void main()
{
    float near = max(0.0, 1.0 - dot(way, way));
    // Most of it lies close to the flame.
    float light = near * near * (0.3 + 1.2 * near * near * near * near) * _FXLightColor.w;
    // Less than a step of a colour, differently for each pixel: so wide a fade would have rings.
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5;
    pixel = vec4(max(_Color.rgb * (_Color.a * light) + grain / 255.0, 0.0), 1);
}
#endif
