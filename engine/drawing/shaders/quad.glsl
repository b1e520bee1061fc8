LINKED vec4 tint;
LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = _ViewProjection * vec4(vertexPosition, 1);
    tint = vertexColour;
    uv = vertexUV;
}
#else
void main()
{
    pixel = texture(_MainTex, uv) * tint;
}
#endif
