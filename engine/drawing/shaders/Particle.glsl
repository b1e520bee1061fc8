#queue 3000
#blend Alpha
#property color _TintColor 1 1 1 1
#property texture _MainTex white

LINKED vec4 tint;
LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    tint = vertexColour * _TintColor;
    uv = PLACED(_MainTex, vertexUV);
}
#else
void main()
{
    pixel = texture(_MainTex, uv) * tint;
}
#endif
