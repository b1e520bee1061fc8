#queue 1000
#property color _SkyColor 0.35 0.55 0.85 1
#property color _HorizonColor 0.8 0.87 0.93 1
#property color _GroundColor 0.35 0.33 0.3 1

LINKED vec3 position;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    position = vertexPosition;
}
#else
void main()
{
    float height = normalize(position - _CameraPosition.xyz).y;
    float low = 1.0 - abs(height);
    pixel = mix(height > 0.0 ? _SkyColor : _GroundColor, _HorizonColor, low * low * low);
}
#endif
