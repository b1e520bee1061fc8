// Blurs along one direction; "offsets" is the step between the places that are read. Two passes, across and up, blur a picture evenly.
#depth Off
#property texture _MainTex white
#property vector offsets

LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    uv = vertexUV;
}
#else
void main()
{
    pixel = texture(_MainTex, uv) * 0.4;
    pixel += (texture(_MainTex, uv + offsets.xy) + texture(_MainTex, uv - offsets.xy)) * 0.15;
    pixel += (texture(_MainTex, uv + offsets.xy * 2.0) + texture(_MainTex, uv - offsets.xy * 2.0)) * 0.1;
    pixel += (texture(_MainTex, uv + offsets.xy * 3.0) + texture(_MainTex, uv - offsets.xy * 3.0)) * 0.05;
}
#endif
