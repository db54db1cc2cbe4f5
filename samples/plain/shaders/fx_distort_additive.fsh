// Particles that shimmer: red and green of a second picture tell how far to the side each point is looked up. Made for
// effects that add their light.
varying vec4 v_fragmentColor;
varying vec2 v_uv0;
uniform sampler2D u_texture;
uniform sampler2D alphaTexture;
uniform float color_power;

void main() {
    const float reach = 0.2;
    vec2 shift = (texture2D(alphaTexture, v_uv0).rg - 0.5) * reach;
    vec4 color = texture2D(u_texture, v_uv0 + shift) * v_fragmentColor;
    gl_FragColor = vec4(color.rgb * color_power, color.a);
}
