// An outline that lights up: u_flash_time goes from 0 to a little over 0.7, the glow swells and fades. At 0 there is none.
precision mediump float;
varying vec4 v_fragmentColor;
varying vec2 v_uv0;
uniform sampler2D u_texture;
uniform float u_flash_time;

void main() {
    vec4 color = texture2D(u_texture, v_uv0) * v_fragmentColor;
    float glow = 0.6 * sin(3.1416 * min(u_flash_time / 0.7, 1.0));
    gl_FragColor = vec4(mix(color.rgb, vec3(color.a), glow), color.a);
}
