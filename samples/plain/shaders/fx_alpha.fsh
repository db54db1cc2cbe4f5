// Particles cut out of a second picture: only where that one is opaque do they show.
varying vec4 v_fragmentColor;
varying vec2 v_uv0;
uniform sampler2D u_texture;
uniform sampler2D alphaTexture;
uniform float color_power;

void main() {
    vec4 color = texture2D(u_texture, v_uv0) * v_fragmentColor;
    gl_FragColor = vec4(color.rgb * color_power, color.a) * texture2D(alphaTexture, v_uv0).a;
}
