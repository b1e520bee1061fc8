#ifdef VERTEX
void main()
{
    gl_Position = _ViewProjection * (_ObjectToWorld * vec4(vertexPosition, 1));
}
#else
void main()
{
    pixel = vec4(1, 0, 1, 1);
}
#endif
