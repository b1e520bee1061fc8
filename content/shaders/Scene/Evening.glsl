// A sky of torn paper. The grey of its picture says how near to the horizon a sheet is, and the scene gives the colours: above, the light from
// the sky; in the middle, the light from the ground; at the horizon, the fog.
#queue 3000
#property texture _MainTex white

LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    uv = PLACED(_MainTex, vertexUV);
}
#else
void main()
{
    float low = texture(_MainTex, uv).r * 2.0;
    pixel = vec4(mix(mix(_AmbientSky.rgb, _AmbientGround.rgb, min(low, 1.0)), _FogColour.rgb, max(low - 1.0, 0.0)), 1);
}
#endif
