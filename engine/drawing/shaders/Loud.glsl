#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
}
#else
void main()
{
    pixel = vec4(1, 0, 1, 1);
}
#endif
