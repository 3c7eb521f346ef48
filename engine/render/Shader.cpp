/*
 * Compiles and links GLSL programs and hands out three built-in ones. Those are built on first
 * request and kept in a map by name, with a shortcut pointer for the standard one. forgetShaders()
 * empties both, so the next request builds anew for whatever context graphicsContext() reports by
 * then. Without a context a shader comes back with program 0 and nothing is compiled.
 */
#include "engine/base/Log.h"
#include "engine/render/Graphics.h"
#include "engine/render/Renderer.h"

#include <GLES2/gl2.h>

#include <map>

namespace engine {

namespace {

// Scale and offset alone place a point: with an x scale of 0.0025 and an offset of -1, x 800 lands
// on 1, the right edge.
const char* const vertexSource = R"(
attribute vec2 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform vec4 u_view;
varying lowp vec4 v_color;
varying vec2 v_texCoord;
void main()
{
    gl_Position = vec4(a_position * u_view.xy + u_view.zw, 0.0, 1.0);
    v_color = a_color;
    v_texCoord = a_texCoord;
})";

// Half a number's bits do not reach every pixel of a large sheet.
const char* const precision = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
#define PRECISE highp
#else
#define PRECISE mediump
#endif
)";

const char* const standardSource = R"(
varying lowp vec4 v_color;
varying PRECISE vec2 v_texCoord;
uniform sampler2D u_texture;
void main()
{
    gl_FragColor = texture2D(u_texture, v_texCoord) * v_color;
})";

// The weighted sum is linear, so a colour multiplied by its alpha stays so, and alpha itself
// passes unchanged. The weights add up to 1, which keeps white white.
const char* const greySource = R"(
precision mediump float;
varying lowp vec4 v_color;
varying PRECISE vec2 v_texCoord;
uniform sampler2D u_texture;
void main()
{
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    gl_FragColor = vec4(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.a);
})";

// A discarded pixel leaves no trace in the stencil buffer either, which mere transparency would
// not achieve. An alpha equal to the threshold is dropped as well.
const char* const markingSource = R"(
precision mediump float;
varying lowp vec4 v_color;
varying PRECISE vec2 v_texCoord;
uniform sampler2D u_texture;
uniform float u_threshold;
void main()
{
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    if (color.a <= u_threshold)
        discard;
    gl_FragColor = color;
})";

std::map<std::string, Ptr<Shader>>& built()
{
    static std::map<std::string, Ptr<Shader>> shaders;
    return shaders;
}

// The one that nearly everything asks for, every time.
Shader* standardShader = nullptr;

unsigned compile(unsigned kind, const std::string& source, const std::string& name)
{
    const unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    int good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (good)
        return shader;
    char message[512] = "";
    glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    log("the shader %s is refused: %s", name.c_str(), message);
    glDeleteShader(shader);
    return 0;
}

Shader* kept(const std::string& name, const char* fragment)
{
    // A reference to the map's own slot, so the assignment below stores the new shader there. A
    // slot left null by a failed build is tried again at the next call.
    auto& shader = built()[name];
    if (!shader)
        shader = Shader::fromSource(vertexSource, std::string(precision) + fragment, name);
    return shader.get();
}

} // namespace

Shader* Shader::fromSource(const std::string& vertex, const std::string& fragment,
                           const std::string& name)
{
    auto* shader = new Shader;
    shader->autorelease();
    shader->context = graphicsContext();
    // Where nothing is drawn, every shader is good.
    if (!shader->context)
        return shader;
    const unsigned parts[] = {compile(GL_VERTEX_SHADER, vertex, name),
                              compile(GL_FRAGMENT_SHADER, fragment, name)};
    shader->program = glCreateProgram();
    for (const unsigned part : parts)
        if (part) {
            glAttachShader(shader->program, part);
            // Goes with the program.
            glDeleteShader(part);
        }
    // Bound locations take effect at linking, so this has to come before it.
    glBindAttribLocation(shader->program, 0, "a_position");
    glBindAttribLocation(shader->program, 1, "a_color");
    glBindAttribLocation(shader->program, 2, "a_texCoord");
    if (!parts[0] || !parts[1])
        return nullptr;
    glLinkProgram(shader->program);
    int good = 0;
    glGetProgramiv(shader->program, GL_LINK_STATUS, &good);
    if (!good) {
        log("the shader %s does not link", name.c_str());
        return nullptr;
    }
    shader->viewUniform = glGetUniformLocation(shader->program, "u_view");
    shader->thresholdUniform = glGetUniformLocation(shader->program, "u_threshold");
    return shader;
}

Shader* Shader::standard()
{
    if (!standardShader)
        standardShader = kept("standard", standardSource);
    return standardShader;
}

Shader* Shader::grey()
{
    return kept("grey", greySource);
}

Shader* Shader::marking()
{
    return kept("marking", markingSource);
}

Shader::~Shader()
{
    // Program numbers belong to a context; in a later one the same number could be another
    // shader's.
    if (program && context == graphicsContext())
        glDeleteProgram(program);
}

void forgetShaders()
{
    // The map holds the reference, this is a bare pointer that could dangle once the map is
    // cleared.
    standardShader = nullptr;
    built().clear();
}

} // namespace engine
