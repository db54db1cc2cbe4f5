// Particles with a relief under a lamp. The colours of a second picture are the ways in which its surface looks: red to
// the right, green up, blue to the eye, each from 0 (the other way) to 1.
precision highp float;
varying vec4 v_fragmentColor;
varying vec2 v_uv0;
uniform sampler2D u_texture;
uniform sampler2D alphaTexture;
uniform float color_power;
uniform vec4 u_diffuseM, u_ambientM;   // of the particles
uniform vec4 u_diffuseL, u_ambientL;   // of the lamp
uniform vec4 u_lightPosInLocalSpace;
uniform vec2 u_contentSize;            // of the picture

void main() {
    vec3 surface = normalize(texture2D(alphaTexture, v_uv0).rgb * 2.0 - 1.0);
    vec3 place = vec3(vec2(v_uv0.x, 1.0 - v_uv0.y) * u_contentSize, 0.0);
    float facing = max(dot(surface, normalize(u_lightPosInLocalSpace.xyz - place)), 0.0);
    vec3 light = (u_ambientM * u_ambientL + u_diffuseM * u_diffuseL * facing).rgb;

    vec4 color = texture2D(u_texture, v_uv0) * v_fragmentColor;
    gl_FragColor = vec4(color.rgb * light * color_power, color.a);
}
