// A surface with a pattern: each channel of the mask says where one of four colours lies on it. A see-through colour lies there thinly.
#include shaders/Scene/Surface
#property color _Color1 0 0 0 0
#property color _Color2 0 0 0 0
#property color _Color3 0 0 0 0
#property color _Color4 0 0 0 0
#property color _EmissionColor 0 0 0 0
#property texture _MainTex white
#property texture _PatternTex clear

LINKED vec2 uv;
LINKED vec2 patternUV;

#ifdef VERTEX
void main()
{
    placeSurface(vertexNormal);
    uv = PLACED(_MainTex, vertexUV);
    patternUV = PLACED(_PatternTex, vertexUV);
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
    pixel.rgb = lit(pixel.rgb);
#ifdef _EMISSION
    pixel.rgb += _EmissionColor.rgb;
#endif
}
#endif
