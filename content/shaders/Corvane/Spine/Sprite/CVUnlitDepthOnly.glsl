// Writes how far away a character is, so that what lies behind it stays there; another material draws its colours.
#include shaders/Scene/Fade
#queue 3000
#blend Keep
#depth Write
#property color _Color 1 1 1 1
#property texture _MainTex white

LINKED float strength;
LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    strength = vertexColour.a * _Color.a;
    uv = PLACED(_MainTex, vertexUV);
}
#else
void main()
{
    if (texture(_MainTex, uv).a < 0.5 || isFaded(strength)) discard;
    pixel = vec4(0);
}
#endif
