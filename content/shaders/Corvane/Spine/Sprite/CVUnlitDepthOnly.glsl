// Writes how far away a character is, so that what lies behind it stays there; another material draws its colours.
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
    pixel = vec4(0, 0, 0, texture(_MainTex, uv).a * strength);
    if (pixel.a < 0.5) discard;
}
#endif
