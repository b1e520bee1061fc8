// A solid surface with the light of the story.
#include shaders/Scene/Surface
#property texture _MainTex white

LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    placeSurface(vertexNormal);
    uv = PLACED(_MainTex, vertexUV);
}
#else
void main()
{
    pixel = texture(_MainTex, uv) * tint;
    pixel.rgb = lit(pixel.rgb);
}
#endif
