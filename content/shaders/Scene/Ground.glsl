// Paper that lies on the ground, in the light of the sheets that stand on it. The light that moves through the scene makes a pool there.
#include shaders/Scene/Light
#queue 3000
#blend Alpha
#property texture _MainTex white

LINKED vec3 position;
LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    vec4 world = _ObjectToWorld * vec4(vertexPosition, 1);
    gl_Position = _ViewProjection * world;
    position = world.xyz;
    uv = PLACED(_MainTex, vertexUV);
}
#else
void main()
{
    pixel = texture(_MainTex, uv);
    pixel.rgb *= _AmbientEquator.rgb * _FXTintColor.rgb;
    vec3 way = _FXLightPosition.xyz - position;
    float near = max(0.0, 1.0 - dot(way, way) * _FXLightInvRangeSquared);
    // Golden on any paper: on violet stones the light of a lamp would be pink.
    pixel.rgb += (pixel.rgb * 0.5 + vec3(0.14, 0.1, 0.02)) * _FXLightColor.rgb * (_FXLightColor.w * near * near);
}
#endif
