// The shadow that a projector throws: a soft spot in the shape of a texture, fainter the further it has come.
#queue 3000
#blend Alpha
#property color _Color 0 0 0 0.6
#property texture _MainTex white

LINKED vec3 place;
LINKED vec3 facing;

#ifdef VERTEX
void main()
{
    vec4 world = _ObjectToWorld * vec4(vertexPosition, 1);
    gl_Position = _ViewProjection * world;
    // The shadow is drawn a hair in front of the surface that it lies on, or the surface would hide it.
    gl_Position.z -= 0.00002 * gl_Position.w;
    place = (_WorldToProjector * world).xyz;
    facing = normalInWorld(vertexNormal);
}
#else
void main()
{
    vec3 way = normalize(vec3(_WorldToProjector[0].z, _WorldToProjector[1].z, _WorldToProjector[2].z));
    float strength = 1.0 - smoothstep(0.1, 1.0, length(place.xy));
    strength *= 1.0 - smoothstep(0.0, 1.0, place.z);
    pixel = _Color;
    pixel.a *= strength * texture(_MainTex, PLACED(_MainTex, place.xy * 0.5 + 0.5)).a;
    // Only now: beside a pixel that is gone, a card can't tell which of the smaller copies of a texture to read.
    if (abs(place.z) >= 1.0 || strength <= 0.0 || dot(facing, way) > 0.0) discard;
}
#endif
