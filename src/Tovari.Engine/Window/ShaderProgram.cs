using System.Numerics;
using Raylib_cs;

namespace Tovari.Engine;

/// <summary>
/// A compiled shader with the places of its properties. Every property gets a value for every batch, so that nothing
/// of the batch before shines through.
/// </summary>
internal sealed unsafe class ShaderProgram
{
    private readonly uint id;
    private readonly int view;
    private readonly int light;
    private readonly Property[] properties;

    public ShaderProgram(Shader shader)
    {
        var source = Shader.Read("Common.glsl") + shader.Source;
        using var vertex = Shader.Read("Common.vert").ToUtf8Buffer();
        using var fragment = source.ToUtf8Buffer();
        id = Rlgl.LoadShaderCode(vertex.AsPointer(), fragment.AsPointer());
        view = Locate("_View");
        light = Locate("_Light");
        properties = [.. Shader.Uniform().Matches(source).Select((m, i) => new Property(m.Groups[2].Value, Locate(m.Groups[2].Value), m.Groups[1].Value, i))];
    }

    private readonly record struct Property(string Name, int Location, string Kind, int Slot);

    public void Apply(in DrawBatch batch, in Matrix4x4 worldToClip, Vector4 tint, Func<Texture?, uint> textureId)
    {
        Rlgl.EnableShader(id);
        Rlgl.SetUniformMatrix(view, Matrix4x4.Transpose(worldToClip));
        Rlgl.SetUniform(light, &tint, (int)ShaderUniformDataType.Vec4, 1);
        foreach (var property in properties)
        {
            if (property.Kind == "sampler2D")
            {
                var texture = property.Name == "_MainTex" && batch.Texture != null ? batch.Texture : Value(batch, property.Name).Texture;
                Rlgl.ActiveTextureSlot(property.Slot);
                Rlgl.EnableTexture(textureId(texture));
                var slot = property.Slot;
                Rlgl.SetUniform(property.Location, &slot, (int)ShaderUniformDataType.Int, 1);
                continue;
            }
            var number = Value(batch, property.Name).Number;
            var kind = property.Kind == "float" ? ShaderUniformDataType.Float : ShaderUniformDataType.Vec4;
            Rlgl.SetUniform(property.Location, &number, (int)kind, 1);
        }
    }

    public void Unload() => Rlgl.UnloadShaderProgram(id);

    private static MaterialValues.Entry Value(in DrawBatch batch, string name)
        => batch.Values != null && batch.Values.TryGet(name, out var own) ? own : batch.Material.Values.TryGet(name, out var shared) ? shared : default;

    private int Locate(string name)
    {
        using var text = name.ToUtf8Buffer();
        return Rlgl.GetLocationUniform(id, text.AsPointer());
    }
}
