#property texture _MainTex white
#property color _Paper 1 0.9 0.72 1
#property float _Grain 0.08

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
    // The film trembles a little, eighteen times a second.
    float frame = floor(_Time.x * 18);
    vec2 place = uv + vec2(sin(frame * 12.9), cos(frame * 78.2)) * 0.0015;
    float light = dot(texture(_MainTex, place).rgb, vec3(0.3, 0.59, 0.11));
    light += (fract(sin(dot(floor(uv * 240) + frame, vec2(12.9898, 78.233))) * 43758.5453) - 0.5) * _Grain;
    vec2 way = uv - 0.5;
    pixel = vec4(_Paper.rgb * light * (1.1 - dot(way, way) * 1.6), 1);
}
#endif
