// Frosted glass: what lies behind it, from a small copy of the picture that begins at the lower left corner of the screen.
#queue 3000
#blend Alpha
#property color _Color 1 1 1 1
#property texture _MainTex white
#property texture _BehindGlass black

LINKED vec4 tint;
LINKED vec2 uv;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    tint = vertexColour * _Color;
    uv = PLACED(_MainTex, vertexUV);
}
#else
void main()
{
    vec2 size = vec2(textureSize(_BehindGlass, 0));
    vec2 place = gl_FragCoord.xy / 4.0;
    vec3 sum = vec3(0);
    for (int x = -2; x <= 2; x++)
    {
        for (int y = -2; y <= 2; y++) sum += texture(_BehindGlass, (place + vec2(x, y) * 1.5) / size).rgb;
    }

    pixel = vec4(mix(sum / 25.0, tint.rgb, 0.2), texture(_MainTex, uv).a * tint.a);
}
#endif
