// A character that is dressed in up to three layers. Where a layer's mask is white, a gradient gives its shades their colours.
#include shaders/Scene/Surface
#include shaders/Scene/Fade
#queue 2450
#property texture _MainTex white
#property texture _MainTex1 clear
#property texture _MainTex2 clear
#property texture _Mask0 black
#property texture _Mask1 black
#property texture _Mask2 black
#property texture _Grad0 clear
#property texture _Grad1 clear
#property texture _Grad2 clear
// How a gradient joins its layer: 0 replaces, 1 multiplies, 2 keeps light and shade.
#property int _Blend0 0
#property int _Blend1 0
#property int _Blend2 0
// How a layer lies on those below: 0 covers, 1 multiplies, 2 adds.
#property int _BlendMode 0

LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    placeSurface(vertexNormal);
    uv = vertexUV;
}
#else
vec4 layer(vec4 cloth, sampler2D mask, sampler2D gradient, int blend)
{
    float shade = dot(cloth.rgb, vec3(0.3, 0.59, 0.11));
    vec4 dye = texture(gradient, vec2(shade, 0.5));
    vec3 dark = 2.0 * cloth.rgb * dye.rgb, light = 1.0 - 2.0 * (1.0 - cloth.rgb) * (1.0 - dye.rgb);
    vec3 dyed = blend == 1 ? cloth.rgb * dye.rgb : blend == 2 ? mix(dark, light, step(0.5, cloth.rgb)) : dye.rgb;
    return vec4(mix(cloth.rgb, dyed, texture(mask, uv).r * dye.a), cloth.a);
}

vec4 over(vec4 below, vec4 cloth)
{
    vec3 joined = _BlendMode == 1 ? below.rgb * cloth.rgb : _BlendMode == 2 ? below.rgb + cloth.rgb : cloth.rgb;
    return vec4(mix(below.rgb, joined, cloth.a), max(below.a, cloth.a));
}

void main()
{
    pixel = layer(texture(_MainTex, PLACED(_MainTex, uv)), _Mask0, _Grad0, _Blend0);
    pixel = over(pixel, layer(texture(_MainTex1, PLACED(_MainTex1, uv)), _Mask1, _Grad1, _Blend1));
    pixel = over(pixel, layer(texture(_MainTex2, PLACED(_MainTex2, uv)), _Mask2, _Grad2, _Blend2));
    if (pixel.a < 0.5 || isFaded(tint.a)) discard;
    pixel = vec4(lit(pixel.rgb * tint.rgb), 1);
}
#endif
