namespace Tovari.Engine;

/// <summary>A shader with values for its properties. Shared by all objects that are drawn with it.</summary>
public sealed class Material(Shader shader) : EngineObject
{
    /// <summary>An unknown shader name is logged once, and the plain sprite shader is used instead.</summary>
    public Material(string shaderName) : this(Shader.FindOrPlain(shaderName))
    {
    }

    /// <summary>Draws the texture times the colour. The default for <see cref="Quads"/> with a texture.</summary>
    public static Material Plain { get; } = new(Shader.Plain);

    /// <summary>
    /// Draws only the colour. The default for <see cref="Quads"/> without a texture. Faster than <see cref="Plain"/>, because it reads no texture.
    /// </summary>
    internal static Material Untextured { get; } = new(Shader.Untextured);

    public override string Name { get; set; } = shader.Name;

    public Shader Shader { get; set; } = shader;

    /// <summary>Whether the material brightens the picture behind it instead of covering it, for fire, light and sparks.</summary>
    public bool Additive { get; set; }

    public MaterialValues Values { get; } = new();

    /// <summary>Returns a copy with another shader and the same values.</summary>
    public Material WithShader(string shaderName)
    {
        var copy = new Material(shaderName) { Additive = Additive };
        copy.Values.Add(Values);
        return copy;
    }

    public Texture? MainTexture
    {
        get => Values.GetTexture("_MainTex");
        set => Values.SetTexture("_MainTex", value);
    }

    public void SetTexture(string name, Texture? value) => Values.SetTexture(name, value);

    public void SetFloat(string name, float value) => Values.SetFloat(name, value);

    public void SetColor(string name, Color value) => Values.SetColor(name, value);
}
