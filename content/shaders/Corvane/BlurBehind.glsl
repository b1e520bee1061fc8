// Shows a part of the blurred picture that the main camera has left for all, where it lies on the screen. For what lies behind dialogs.
#queue 3000
#blend Alpha
#property color _Color 1 1 1 1
#property texture _MainTex white
#property texture _GrabBlurTexture black

LINKED vec4 tint;
LINKED vec2 uv;
LINKED vec3 onScreen;

#ifdef VERTEX
void main()
{
    gl_Position = placeInPicture(vertexPosition);
    tint = vertexColour * _Color;
    uv = PLACED(_MainTex, vertexUV);
    onScreen = vec3(gl_Position.xy + gl_Position.w, gl_Position.w * 2.0);
}
#else
void main()
{
    pixel = vec4(texture(_GrabBlurTexture, onScreen.xy / onScreen.z).rgb, texture(_MainTex, uv).a) * tint;
}
#endif
