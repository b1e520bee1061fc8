// Cut paper. Its outline catches the light of the upper left, and throws a soft shadow on what lies below it: to the right and downwards on
// the screen, however the sheet turns or is mirrored. Puppets and sets share it; the picture needs mipmaps, and room around what is cut out.
// Lamps have to stand a little in front of it: a light in its own plane shines past it.
#include shaders/Scene/Surface
#include shaders/Scene/Fade
#queue 3000
#blend Alpha
#outline 0.14
#shadow 0.034
// The dye of grey paper. Other paper keeps its colour.
#property color _Dye 1 1 1 1
#property texture _MainTex white

LINKED vec2 uv;
#ifndef SHONE
// The colour of white paper in this light. Without a lamp it changes evenly between the corners.
LINKED vec3 light;
#endif

#ifdef VERTEX
void main()
{
    // Sprites don't say where they face: to the front.
    placeSurface(dot(vertexNormal, vertexNormal) > 0.0 ? vertexNormal : vec3(0, 0, -1));
    uv = PLACED(_MainTex, vertexUV);
#ifndef SHONE
    light = lightAt(position, normalize(facing)) * _FXTintColor.rgb;
#endif
}
#else
vec3 shown(vec3 colour)
{
#ifdef SHONE
    return lit(colour);
#else
    return colour * light + _FXTintAdd.rgb;
#endif
}

vec3 dyed(vec3 sheet)
{
    float most = max(sheet.r, max(sheet.g, sheet.b)), least = min(sheet.r, min(sheet.g, sheet.b));
    return mix(sheet * _Dye.rgb, sheet, smoothstep(0.03, 0.07, most - least)) * tint.rgb;
}

#ifdef INSIDE
// Far from any outline there is neither a rim nor a shadow.
void main()
{
    pixel = vec4(shown(dyed(texture(_MainTex, uv).rgb)), 1.0);
}
#else
// In units of the world: about 2, 4, 7 and 8 pixels of a picture 1920 wide that shows a stage.
const float edge = 0.0075;
const vec2 shadowWay = vec2(0.014, -0.025);
const float shadowBlur = 0.034;

// How opaque the sheet is around a point; 0 where that isn't seen.
float around(vec2 point, vec2 right, vec2 up, float texels, float blur, bool isSeen)
{
    // Loops, not branches: software drawing skips them where no pixel needs them, which is nearly everywhere.
    float sum = 0.0, near = 0.0, level = log2(max(blur * texels, 1.0));
    for (int i = isSeen ? 0 : 1; i < 1; i++) near = textureLod(_MainTex, point, ceil(level) + 1.0).a;
    for (int i = near > 0.0 ? 0 : 4; i < 4; i++)
        sum += textureLod(_MainTex, point + (right * float((i & 1) * 2 - 1) + up * float((i & 2) - 1)) * (blur * 0.33), level).a;
    return sum * 0.25;
}

void main()
{
    // The way in the texture to a unit of the world to the right on the screen, and up. Where a sheet bends, its inner side is squeezed and
    // its outer one is stretched: there it counts as wide as high.
    vec2 size = vec2(textureSize(_MainTex, 0)), right = dFdx(uv) * size, up = dFdy(uv) * size;
    float across = length(right), along = length(up), texels = min(across, along) / max(length(dFdx(position)), 0.000001);
    right *= texels / max(across, 0.000001) / size;
    up *= texels / max(along, 0.000001) / size;

#ifdef SHADOW
    // It is kept with fewer pixels than the sheet has. That blurs it, too.
    float kept = across / texels;
    pixel = vec4(around(uv, right, up, texels, sqrt(max(shadowBlur * shadowBlur - 0.46 * kept * kept, 0.0)), true));
#else
    vec4 sheet = texture(_MainTex, uv);
    float rim = clamp(sheet.a - texture(_MainTex, uv + (up - right) * edge).a, 0.0, 1.0);
    // Only now: beside a pixel that is gone, a card can't tell which of the smaller copies of a texture to read.
    if (isFaded(tint.a)) discard;

    vec2 from = uv - right * shadowWay.x - up * shadowWay.y;
#ifdef SHADOWED
    float shadow = texture(_Shadow, from).a;
    // It is as soft as the whole sheet is large. Pieces that are squeezed or stretched come near to the softness of the others.
    float stretch = clamp(_ShadowDensity / texels, 0.5, 1.5);
    shadow += (stretch - 1.0) * shadow * (1.0 - shadow) * (5.3 * shadow - 1.85);
#else
    float shadow = around(from, right, up, texels, shadowBlur, sheet.a < 0.99);
#endif
    shadow *= 0.42 * (1.0 - sheet.a);

    vec3 colour = shown(mix(dyed(sheet.rgb), vec3(1.0, 0.97, 0.9), rim * 0.42));
    float alpha = sheet.a + shadow;
    pixel = vec4(mix(vec3(0.05, 0.03, 0.12), colour, sheet.a / max(alpha, 0.001)), alpha);
#endif
}
#endif
#endif
