#property texture _MainTex white

LINKED vec4 tint;
LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    tint = vertexColour * TINT;
    uv = PLACED(_MainTex, vertexUV);
}
#else
void main()
{
#ifdef PLAIN
    pixel = tint;
#else
    pixel = texture(_MainTex, uv) * tint;
#endif
}
#endif
