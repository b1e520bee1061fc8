// Lengths are shares of the picture's height. The blur reads the picture itself or a smaller copy of it.
#depth Off
#property texture _MainTex white
#property texture _Blurred white
#property float _IsRound 0
#property float _Sharp 0.25
#property float _Radius 0
#property float _Aspect 1
#property int _Samples 16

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
    vec2 off = uv - 0.5;
    float far = _IsRound > 0.5 ? length(off * vec2(_Aspect, 1)) : abs(off.y);
    float radius = clamp((far - _Sharp) * 4.0, 0.0, 1.0) * _Radius;

    // Samples lie on a spiral, so that each stands for an equal part of the disc.
    vec4 sum = vec4(0);
    for (int i = 0; i < _Samples; i++)
    {
        float angle = float(i) * 2.3999632;
        float reach = sqrt((float(i) + 0.5) / float(_Samples)) * radius;
        sum += texture(_Blurred, uv + vec2(cos(angle) / _Aspect, sin(angle)) * reach);
    }

    float pixels = radius * float(textureSize(_MainTex, 0).y);
    pixel = mix(texture(_MainTex, uv), sum / float(_Samples), min(pixels, 1.0));
}
#endif
