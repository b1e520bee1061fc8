// Lit by what a probe has gathered of the light around an object: seven vectors, worked out at the corners. The light that moves through
// the scene is among it; only the tint comes on top.
#include shaders/Scene/Light
#property color _Color 1 1 1 1
#property texture _MainTex white
#property vector _SHAr 0 0 0 1
#property vector _SHAg 0 0 0 1
#property vector _SHAb 0 0 0 1
#property vector _SHBr 0 0 0 0
#property vector _SHBg 0 0 0 0
#property vector _SHBb 0 0 0 0
#property vector _SHC 0 0 0 1

LINKED vec4 tint;
LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    uv = PLACED(_MainTex, vertexUV);
    vec3 n = normalInWorld(vertexNormal);
    vec4 even = vec4(n, 1), twisted = n.xyzz * n.yzzx;
    vec3 light = vec3(dot(_SHAr, even), dot(_SHAg, even), dot(_SHAb, even))
        + vec3(dot(_SHBr, twisted), dot(_SHBg, twisted), dot(_SHBb, twisted))
        + _SHC.rgb * (n.x * n.x - n.y * n.y);
    tint = vertexColour * _Color * vec4(max(light, 0.0), 1);
}
#else
void main()
{
    pixel = texture(_MainTex, uv) * tint;
    pixel.rgb = pixel.rgb * _FXTintColor.rgb + _FXTintAdd.rgb;
}
#endif
