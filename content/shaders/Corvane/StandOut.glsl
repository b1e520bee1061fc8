// Takes the colours from what a mask covers, draws an outline around that, and darkens the corners.
#depth Off
#property texture _MainTex white
#property texture _MaskTex black
#property float _DesaturateStrength 0
#property color _OutlineColor 1 1 1 1
#property int _OutlineWidth 0
#property float _VignettePower 0

LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    uv = vertexUV;
}
#else
float maskAt(vec2 place)
{
    vec3 mask = texture(_MaskTex, place).rgb;
    return max(mask.r, max(mask.g, mask.b));
}

void main()
{
    vec4 shown = texture(_MainTex, uv);
    float covered = maskAt(uv);
    shown.rgb = mix(shown.rgb, vec3(dot(shown.rgb, vec3(0.299, 0.587, 0.114))), clamp(covered * _DesaturateStrength, 0.0, 1.0));

    // Two rings: wide outlines would miss thin things with one. A loop, not a branch: software drawing skips it where no pixel needs it.
    float near = 0.0;
    vec2 width = vec2(_OutlineWidth) / vec2(textureSize(_MaskTex, 0));
    for (int i = _OutlineWidth > 0 && covered < 0.99 ? 0 : 24; i < 24; i++)
    {
        float angle = float(i) * 0.3926991;
        near = max(near, maskAt(uv + vec2(cos(angle), sin(angle)) * width * (i < 16 ? 1.0 : 0.5)));
    }

    shown.rgb = mix(shown.rgb, _OutlineColor.rgb, max(near - covered, 0.0) * _OutlineColor.a);

    vec2 toEdge = uv * (1.0 - uv) * 4.0;
    pixel = vec4(shown.rgb * pow(max(toEdge.x * toEdge.y, 0.0001), _VignettePower), shown.a);
}
#endif
