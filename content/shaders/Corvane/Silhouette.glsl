// Draws objects in one colour, which all of them share. What is see-through at a place isn't there, and what fades counts less.
#blend Alpha
#property color _SilhouetteColor 1 1 1 1
#property color _Color 1 1 1 1
#property texture _MainTex white

LINKED vec2 uv;
LINKED float share;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    uv = PLACED(_MainTex, vertexUV);
    share = vertexColour.a * _Color.a;
}
#else
void main()
{
    if (texture(_MainTex, uv).a < 0.5) discard;
    pixel = vec4(_SilhouetteColor.rgb, share);
}
#endif
