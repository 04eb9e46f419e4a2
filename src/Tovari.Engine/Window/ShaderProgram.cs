/*
 * Builds one OpenGL program from a shader's source and hands it the values of a batch before that
 * batch is drawn. The constructor compiles and links the vertex and fragment parts, then finds the
 * properties by matching a pattern on the same source that it compiled. Apply walks through that
 * list for each batch, and GetValue looks first in the batch, then in its material. Apply leaves
 * the program and its textures bound, so the draw call must follow it directly.
 */
using System.Numerics;
using Silk.NET.OpenGL;

namespace Tovari.Engine;

/// <summary>
/// A compiled shader with the locations of its properties. All properties are set for every batch, so that no values of the previous batch remain.
/// </summary>
internal sealed unsafe class ShaderProgram
{
    private readonly GL gl;
    private readonly uint id;
    private readonly int viewUniformLocation;
    private readonly int lightUniformLocation;
    private readonly Property[] properties;

    public ShaderProgram(GL gl, Shader shader)
    {
        this.gl = gl;
        var source = Shader.ReadSourceFile("Common.glsl") + shader.Source;
        id = gl.CreateProgram();
        CompileAndAttach(ShaderType.VertexShader, Shader.ReadSourceFile("Common.vert"), shader.Name);
        CompileAndAttach(ShaderType.FragmentShader, source, shader.Name);
        gl.LinkProgram(id);
        viewUniformLocation = gl.GetUniformLocation(id, "_View");
        lightUniformLocation = gl.GetUniformLocation(id, "_Light");
        // The slot counts all properties, not only textures: a float followed by a sampler2D puts
        // that texture into slot 1. The slots may have gaps, but no two textures share one. A
        // property that the linked program doesn't use gets the location -1, for which OpenGL
        // ignores the value.
        properties = [.. Shader.UniformPattern().Matches(source).Select((m, i) => new Property(m.Groups[2].Value, gl.GetUniformLocation(id, m.Groups[2].Value), m.Groups[1].Value, i))];
    }

    private readonly record struct Property(string Name, int Location, string Kind, int Slot);

    public void Apply(in DrawBatch batch, Matrix4x4 worldToClip, Vector4 lightColor, Func<Texture?, uint> getTextureId)
    {
        gl.UseProgram(id);
        // Not transposed: the rows of a Matrix4x4 are read as OpenGL's columns, which turns a
        // matrix for row vectors into one for column vectors.
        gl.UniformMatrix4(viewUniformLocation, 1, false, (float*)&worldToClip);
        gl.Uniform4(lightUniformLocation, lightColor);
        foreach (var property in properties)
        {
            if (property.Kind == "sampler2D")
            {
                // The batch's own picture takes precedence over a _MainTex among the values.
                var texture = property.Name == "_MainTex" && batch.Texture != null ? batch.Texture : GetValue(batch, property.Name).Texture;
                gl.ActiveTexture(TextureUnit.Texture0 + property.Slot);
                gl.BindTexture(TextureTarget.Texture2D, getTextureId(texture));
                gl.Uniform1(property.Location, property.Slot);
                continue;
            }
            var number = GetValue(batch, property.Name).Number;
            if (property.Kind == "float")
                gl.Uniform1(property.Location, number.X);
            else
                gl.Uniform4(property.Location, number);
        }
    }

    public void Unload() => gl.DeleteProgram(id);

    private static MaterialValues.Entry GetValue(in DrawBatch batch, string name)
        => batch.Values != null && batch.Values.TryGet(name, out var own) ? own : batch.Material.Values.TryGet(name, out var shared) ? shared : default;

    private void CompileAndAttach(ShaderType type, string source, string name)
    {
        var part = gl.CreateShader(type);
        gl.ShaderSource(part, source);
        gl.CompileShader(part);
        if (gl.GetShader(part, ShaderParameterName.CompileStatus) == 0)
            DebugLog.LogError($"{name} isn't a valid shader: {gl.GetShaderInfoLog(part)}");
        gl.AttachShader(id, part);
        // OpenGL keeps the compiled part until the program is deleted.
        gl.DeleteShader(part);
    }
}
